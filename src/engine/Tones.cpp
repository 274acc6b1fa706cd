#include "engine/Tones.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <random>

namespace engine {
namespace {

/// Of a phase in turns, above -8. Near enough for the ear, and several times as fast as the library's.
float Sine(float phase) {
    phase += 8.5f;
    const float turn = phase - float(int(phase)) - 0.5f, bow = 8 * turn - 16 * turn * std::abs(turn);
    return bow * (0.775f + 0.225f * std::abs(bow));
}

class Oscillator {
public:
    explicit Oscillator(const Timbre& timbre) : timbre(timbre) {}

    float Next(float pitch, float fading) {
        const float step = pitch * (1.f / sampleRate);
        phase += step;
        over += step * timbre.overtone;
        phase -= float(int(phase));
        over -= float(int(over));
        return Sine(phase + timbre.strength * fading * Sine(over));
    }

private:
    Timbre timbre;
    float phase = 0, over = 0;
};

/// Noise through a filter that follows the pitch.
class Breath {
public:
    float Next(float pitch, float) {
        const float step = pitch * (6.2832f / sampleRate), noise = float(random()) * (1 / 1073741824.f) - 1;
        low += step * band;
        band += step * (noise - low - 0.8f * band);
        return 2 * low;
    }

private:
    std::minstd_rand random;
    float low = 0, band = 0;
};

template <class Source>
std::vector<float> Play(const Tone& tone, Source source) {
    std::vector<float> samples(std::size_t(tone.length * sampleRate));
    const float part = 1 / float(samples.size()), growth = 1 / (tone.attack * sampleRate), decay = 1 / tone.release;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const float at = float(i), rest = 1 - at * part, fading = rest * rest;
        const float up = std::min(at * growth, 1.f), down = std::min(rest * decay, 1.f);
        samples[i] = source.Next(tone.to + (tone.from - tone.to) * fading, fading) * up * down * down;
    }
    return samples;
}

void Add(const std::vector<float>& samples, const Note& note, std::vector<float>& sum) {
    const float left = note.level * std::min(1 - note.side, 1.f), right = note.level * std::min(1 + note.side, 1.f);
    std::size_t at = std::size_t(note.start * sampleRate) * 2 % sum.size();
    for (const float sample : samples) {
        sum[at] += sample * left;
        sum[at + 1] += sample * right;
        if ((at += 2) == sum.size()) at = 0;
    }
}

}  // namespace

std::vector<std::int16_t> Render(const Score& score) {
    std::vector<float> sum(std::size_t(score.length * sampleRate) * 2);
    if (sum.empty()) return {};
    std::map<Tone, std::vector<float>> played;  // music has each many times
    for (const Note& note : score.notes) {
        const auto [entry, isNew] = played.try_emplace(note.tone);
        if (isNew) {
            const bool isAir = note.tone.timbre == air;
            entry->second = isAir ? Play(note.tone, Breath()) : Play(note.tone, Oscillator(note.tone.timbre));
        }
        Add(entry->second, note, sum);
    }
    float highest = 1e-6f;
    for (const float each : sum) highest = std::max(highest, std::abs(each));
    std::vector<std::int16_t> samples(sum.size());
    std::transform(sum.begin(), sum.end(), samples.begin(),
                   [&](float each) { return std::int16_t(each / highest * score.peak * 32767); });
    return samples;
}

}  // namespace engine
