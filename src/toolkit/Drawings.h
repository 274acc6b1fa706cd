// What the theme draws inside of its frames: small pictures from content/Images/icons.txt, and places for levels.
#pragma once

#include <string>

#include "engine/Canvas.h"

namespace Theme {

/// False when there is none for that name.
bool DrawIcon(engine::Canvas& canvas, const std::string& name, engine::Rect place, engine::Color tint);

/// The scene of that name, as its own camera sees it.
void DrawLandscape(engine::Canvas& canvas, const std::string& scene, engine::Rect place, engine::Color tint);

constexpr engine::Color Light(engine::Color color, float factor) {
    return {std::min(color.r * factor, 1.f), std::min(color.g * factor, 1.f), std::min(color.b * factor, 1.f), color.a};
}

/// "rrggbb" or "rrggbbaa", read by the compiler.
struct Hex : engine::Color {
    consteval Hex(const char* text) : Color{Part(text), Part(text + 2), Part(text + 4), 1} {
        if (text[6]) a = Part(text + 6);
    }

private:
    static constexpr float Part(const char* digits) { return float(Digit(digits[0]) * 16 + Digit(digits[1])) / 255; }
    static constexpr int Digit(char digit) { return digit <= '9' ? digit - '0' : digit - 'a' + 10; }
};

}  // namespace Theme
