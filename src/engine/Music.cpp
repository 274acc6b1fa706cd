// Music for the places of the game, by a small composer.
#include <algorithm>
#include <array>
#include <cmath>
#include <random>

#include "engine/Sounds.h"

namespace engine {
namespace {

using Mode = std::array<int, 7>;  // half tones above the key
constexpr Mode major{0, 2, 4, 5, 7, 9, 11}, dorian{0, 2, 3, 5, 7, 9, 10}, minor{0, 2, 3, 5, 7, 8, 10},
    phrygian{0, 1, 3, 5, 7, 8, 10};

struct Mood {
    const char* place;
    float key;  // Hz
    float beatsPerMinute;
    bool isTense;
    Mode scale;
    std::array<int, 8> chords;  // by the step of the scale on which each stands; a bar for each
};

// The first entry whose place occurs in the name is taken, so order matters for a name that holds
// two. The constructor uses the result of the search unchecked: some entry has to match whatever
// name comes.
constexpr Mood moods[] = {
    {"City", 131, 84, false, major, {0, 3, 5, 4, 0, 2, 3, 4}},
    {"Forest", 117, 76, false, dorian, {0, 6, 3, 0, 2, 6, 3, 4}},
    {"Cave", 110, 80, true, minor, {0, 0, 5, 5, 3, 0, 5, 6}},
    {"PVP", 123, 116, true, minor, {0, 5, 6, 0, 3, 5, 6, 4}},
    {"Boss", 104, 126, true, phrygian, {0, 0, 1, 0, 5, 3, 1, 1}},
    {"", 110, 70, false, major, {0, 5, 3, 4, 5, 2, 3, 4}},
};

constexpr int bars = 16, beats = 4;
constexpr Timbre strings{1.004f, 0.1f}, flute{1, 0.04f};

class Composer {
public:
    explicit Composer(const std::string& name)
        : mood(*std::find_if(std::begin(moods), std::end(moods),
                             [&](const Mood& each) { return name.find(each.place) != std::string::npos; })),
          beat(60 / mood.beatsPerMinute),
          seed(SeedOf(name)) {}

    Score Write() {
        // In seconds: at 84 beats a minute, 64 beats take about 45.7. The eight chords go round
        // twice.
        score.length = bars * beats * beat;
        for (int bar = 0; bar < bars; ++bar) {
            const int chord = mood.chords[std::size_t(bar % 8)];
            Chord(bar, chord);
            Harp(bar, chord);
            Tune(bar, chord);
            if (mood.isTense) Drums(bar);
        }
        // The score is moved out, so a composer writes one piece.
        return std::move(score);
    }

private:
    /// Steps count on through the octaves.
    float Pitch(int step) const {
        // The integer division counts whole octaves, the remainder picks the half tones. Step 9 in
        // major is 4 half tones and one octave up, about 2.52 times the key. A negative step would
        // index outside the scale.
        return float(mood.key * std::exp2(mood.scale[std::size_t(step % 7)] / 12.0 + step / 7));
    }
    // Place and length come in beats and are turned into seconds here; attack and release pass
    // through unchanged.
    void Play(float atBeat, float forBeats, int step, float level, Timbre timbre, float attack, float release,
              float side = 0) {
        const float pitch = Pitch(step);
        score.notes.push_back({atBeat * beat, level, {forBeats * beat, pitch, pitch, timbre, attack, release}, side});
    }

    void Chord(int bar, int chord) {
        const float start = float(bar * beats);
        for (int note = 0; note < 3; ++note) {
            // The three notes are folded into steps 7 to 13, so the chords stay in one octave:
            // chord 5 gives 12, 7 and 9. At 5.2 beats they overlap the next bar.
            Play(start, 5.2f, (chord + 2 * note) % 7 + 7, 0.2f, strings, beat, 0.5f, float(note - 1) * 0.6f);
        }
        const int pulses = mood.isTense ? 8 : 2;
        for (int i = 0; i < pulses; ++i) {
            const float length = float(beats) / float(pulses);
            Play(start + length * float(i), length * 1.2f, chord, i % 4 ? 0.3f : 0.4f, soft, 0.02f, 0.9f);
        }
    }

    void Harp(int bar, int chord) {
        constexpr int calm[] = {0, 2, 4, 7, 9, 7, 4, 2}, tense[] = {0, 4, 0, 2, 0, 4, 2, 4};
        for (int i = 0; i < 8; ++i) {
            const int step = chord + 7 + (mood.isTense ? tense : calm)[i];
            Play(float(bar * beats) + float(i) * 0.5f, 2.5f, step, i % 4 ? 0.13f : 0.18f, pluck, 0.006f, 1,
                 i % 2 ? 0.5f : -0.5f);
        }
    }

    /// Bars of one letter share their rhythm and their turns, each on its own chord.
    void Tune(int bar, int chord) {
        const char letter = "abacabaddedfdedg"[bar];
        // Seeding by the letter makes a repeated bar draw the same numbers again, so the order of
        // the draws below matters.
        std::minstd_rand random(seed + std::uint32_t(letter) * 7919);
        random.discard(3);
        const bool isEnd = bar % 4 == 3;
        int turn = int(random() % 3) * 2;
        for (int at = 0; at < beats;) {
            const int length = isEnd ? beats : std::min(1 + int(random() % 3), beats - at);
            // Raised by octaves to at least 10 and at most 3 below the last note, then lowered by
            // one octave if above 21. After 14, step 2 becomes 16. So the tune stays within steps
            // 10 to 21.
            int step = chord + turn;
            while (step < std::max(last - 3, 10)) step += 7;  // near the last one
            last = step > 21 ? step -= 7 : step;
            const float start = float(bar * beats + at);
            Play(start, float(length) + 0.4f, step, 0.3f, flute, 0.06f, 0.8f, 0.15f);
            Play(start + 0.75f, float(length) + 0.4f, step, 0.08f, flute, 0.06f, 0.8f, -0.8f);  // its echo
            // Modulo 7 this goes one step down, stays or goes one step up.
            turn = (turn + 6 + int(random() % 3)) % 7;
            at += length;
            // Maps 0 to 6 onto 0, 2 and 4, the notes of the chord; 6 becomes 0.
            if (at % 2 == 0) turn = turn / 2 * 2 % 6;  // what is stressed belongs to the chord
        }
    }

    void Drums(int bar) {
        // These notes skip Play because their lengths are in seconds whatever the tempo, and their
        // pitches are in Hz, outside the scale.
        for (const float at : {0.f, 1.5f, 2.f, 3.5f}) {
            const float start = (float(bar * beats) + at) * beat, level = at == 0 ? 0.8f : 0.45f;
            score.notes.push_back({start, level, {0.35f, 120, 45, pure}});
            score.notes.push_back({start, level, {0.12f, 900, 300, air}});
        }
    }

    const Mood& mood;
    float beat;  // seconds
    std::uint32_t seed;
    // Carried over from bar to bar, so a repeated bar may lie in another octave.
    int last = 14;  // step of the tune
    Score score{{}, 0, 0.22f};
};

}  // namespace

Score Compose(const std::string& name) { return Composer(name).Write(); }

}  // namespace engine
