// Samples of sound, made from tones. The same tones give the same samples on every machine.
#pragma once

#include <compare>
#include <cstdint>
#include <vector>

namespace engine {

constexpr int sampleRate = 44100;  // pairs a second: left, right

struct Timbre {
    float overtone = 1;  // its pitch, as a multiple of the tone's; uneven ones sound like metal
    float strength = 0;  // dies away sooner than the tone

    auto operator<=>(const Timbre&) const = default;
};
constexpr Timbre pure{1, 0}, soft{1, 0.06f}, pluck{2, 0.16f}, horn{1, 0.2f}, bell{3.5f, 0.1f}, metal{2.76f, 0.22f};
/// No tone but air. It holds what is below its pitch.
constexpr Timbre air{0, 0};

/// Glides from one pitch to another, swells and dies away.
struct Tone {
    float length = 0;        // seconds
    float from = 0, to = 0;  // Hz
    Timbre timbre;
    float attack = 0.004f;  // seconds
    float release = 1;      // the part of its length in which it dies away

    auto operator<=>(const Tone&) const = default;
};

struct Note {
    float start = 0;  // seconds
    float level = 1;
    Tone tone;
    float side = 0;  // from -1, left, to 1, right
};

struct Score {
    std::vector<Note> notes;
    float length = 0;  // seconds; a tone that goes on beyond it is heard at the start, for what comes round again
    float peak = 0.5f;
};

std::vector<std::int16_t> Render(const Score& score);

}  // namespace engine
