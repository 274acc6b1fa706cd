#include "engine/Sounds.h"

#include <algorithm>

namespace engine {
namespace {

struct Kind {
    std::vector<std::string> words;  // of which one is in the name
    float peak;
    std::vector<Note> notes;
};

/// The first that fits counts.
const std::vector<Kind>& Kinds() {
    static const std::vector<Kind> kinds{
        // the interface
        {{"mute"}, 0, {{0, 0, {0.5f}}}},
        {{"coin", "gold", "money"},
         0.3f,
         {{0, 0.7f, {0.18f, 932, 932, bell}},
          {0.07f, 0.6f, {0.2f, 1109, 1109, bell}},
          {0.13f, 0.8f, {0.45f, 1245, 1245, bell}}}},
        {{"taobao", "equip"},
         0.35f,
         {{0, 1, {0.1f, 900, 300, air}},
          {0.03f, 0.4f, {0.25f, 620, 600, metal, 0.008f}},
          {0.12f, 0.5f, {0.35f, 830, 820, metal, 0.008f}}}},
        {{"victory", "fanfare", "level"},
         0.5f,
         {{0, 0.7f, {0.3f, 294, 294, horn, 0.02f}},
          {0.16f, 0.7f, {0.3f, 440, 440, horn, 0.02f}},
          {0.32f, 0.7f, {0.5f, 494, 494, horn, 0.02f}},
          {0.64f, 0.5f, {1.6f, 294, 294, horn, 0.03f, 0.7f}, -0.4f},
          {0.64f, 0.5f, {1.6f, 370, 370, horn, 0.03f, 0.7f}, 0.4f},
          {0.64f, 0.6f, {1.6f, 587, 587, horn, 0.03f, 0.7f}},
          {0.64f, 0.7f, {1.2f, 147, 147, soft, 0.02f}}}},
        {{"fail", "lose"},
         0.4f,
         {{0, 0.7f, {0.5f, 392, 392, soft, 0.03f}},
          {0.3f, 0.7f, {0.6f, 311, 311, soft, 0.03f}},
          {0.65f, 0.9f, {1.2f, 262, 258, soft, 0.03f}}}},
        {{"click", "ui"}, 0.2f, {{0, 1, {0.09f, 620, 430, soft, 0.006f}}, {0, 0.3f, {0.05f, 1200, 600, air, 0.006f}}}},
        // bodies
        {{"step", "walk"},
         0.16f,
         {{0, 1, {0.09f, 110, 65, pure, 0.008f}}, {0.01f, 1.2f, {0.12f, 900, 350, air, 0.01f}}}},
        {{"dodge", "jump"}, 0.3f, {{0, 1, {0.3f, 1500, 400, air, 0.07f}}}},
        {{"death", "die"},
         0.5f,
         {{0, 1, {0.9f, 260, 90, horn, 0.02f}},
          {0, 0.4f, {0.7f, 390, 120, soft, 0.03f}},
          {0.35f, 1.5f, {0.5f, 500, 150, air, 0.02f}}}},
        {{"fall"}, 0.5f, {{0, 1, {0.35f, 130, 45, soft}}, {0, 1.5f, {0.3f, 900, 150, air}}}},
        {{"hurt", "hit"}, 0.5f, {{0, 1, {0.18f, 240, 85, horn}}, {0, 1.3f, {0.14f, 1600, 300, air, 0.002f}}}},
        // weapons
        {{"sword", "attack", "cut"},
         0.5f,
         {{0, 1.8f, {0.26f, 2200, 500, air, 0.05f}},
          {0.05f, 0.14f, {0.4f, 840, 820, metal, 0.01f}},
          {0.05f, 0.5f, {0.14f, 180, 90, soft}}}},
        {{"shot", "gun"}, 0.5f, {{0, 1.8f, {0.3f, 2200, 160, air, 0.002f}}, {0, 1, {0.2f, 230, 50, soft, 0.002f}}}},
        {{"bolt", "fire"},
         0.5f,
         {{0, 0.7f, {0.4f, 900, 260, soft, 0.02f}},
          {0, 0.3f, {0.35f, 1360, 390, bell, 0.03f}},
          {0, 1, {0.4f, 1800, 300, air, 0.04f}}}},
        {{"skill", "magic"},
         0.5f,
         {{0, 1, {0.7f, 400, 1800, air, 0.2f}},
          {0, 0.5f, {0.5f, 330, 330, bell, 0.02f, 1}, -0.4f},
          {0.08f, 0.5f, {0.5f, 440, 440, bell, 0.02f, 1}, 0.4f},
          {0.16f, 0.6f, {0.8f, 660, 660, bell, 0.02f}},
          {0.12f, 1, {0.5f, 160, 60, soft, 0.01f}}}},
        // anything else
        {{""}, 0.3f, {{0, 1, {0.2f, 330, 220, soft, 0.01f}}}},
    };
    return kinds;
}

}  // namespace

std::uint32_t SeedOf(const std::string& name) {
    std::uint32_t seed = 2166136261;
    for (const char each : name) seed = (seed ^ std::uint8_t(each)) * 16777619;
    return seed ^ seed >> 15;
}

Score ScoreOf(const std::string& clip) {
    std::string words = " " + clip;  // each in small letters after a blank
    std::transform(words.begin(), words.end(), words.begin(),
                   [](unsigned char each) { return std::isalpha(each) ? char(std::tolower(each)) : ' '; });
    const auto has = [&](const std::string& start) { return words.find(" " + start) != std::string::npos; };
    if (has("background")) return Compose(clip);

    const Kind& kind = *std::find_if(Kinds().begin(), Kinds().end(), [&](const Kind& each) {
        return std::any_of(each.words.begin(), each.words.end(), has);
    });
    // A higher number sounds heavier, and so do monsters.
    const long number = std::strtol(clip.c_str() + clip.find_last_not_of("0123456789") + 1, nullptr, 10);
    const float pitch = (has("monster") ? 0.7f : 1.f) * (1.06f - 0.06f * float(std::min(number, 8L))) +
                        float(SeedOf(clip) % 100) / 2000;
    Score score{kind.notes, 0, kind.peak};
    for (Note& note : score.notes) {
        note.tone.from *= pitch;
        note.tone.to *= pitch;
        note.tone.length /= pitch;
        score.length = std::max(score.length, note.start + note.tone.length);
    }
    return score;
}

}  // namespace engine
