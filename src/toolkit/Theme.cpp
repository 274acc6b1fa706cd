#include "toolkit/Theme.h"

#include "engine/Content.h"
#include "engine/Font.h"
#include "toolkit/Drawings.h"

using engine::Canvas;
using engine::Color;
using engine::Rect;

namespace Theme {
namespace {

struct Frame {
    std::string_view start;
    Hex top, bottom, edge;
    float radius;  // of its shorter side; 0.5: as round as can be
};

/// The first whose words the name begins with counts.
constexpr Frame frames[] = {
    // windows, and areas in them
    {"window", "2c3752", "181e2e", "c8a965", 0.03f},
    {"panel", "1d2537", "161c2a", "3d4965", 0.03f},
    {"title", "4a3f28", "2c2618", "c8a965", 0.2f},
    {"line", "4b566e", "4b566e", "00000000", 0},
    {"stage", "7d94c4", "39496e", "00000000", 0.06f},
    {"fact", "263049", "222b41", "00000000", 0.12f},
    {"row on", "4d6a9e", "34507f", "f6d98e", 0.08f},
    {"row", "2d3954", "242e45", "465470", 0.08f},
    {"list item on", "4d6a9e", "34507f", "f6d98e", 0},
    {"list item", "121824", "10141d", "5a6781", 0},
    // what is pressed
    {"button close", "a5504a", "6e2c2a", "e8a597", 0.25f},
    {"button gold", "e0ab48", "a06a20", "ffe6a6", 0.22f},
    {"button", "4a72b0", "2b4776", "8fb4ea", 0.22f},
    {"tab on", "5578b4", "34507f", "f6d98e", 0.16f},
    {"tab", "34425f", "273249", "50617f", 0.16f},
    {"input", "10141d", "161b27", "5a6781", 0.15f},
    // amounts, cells and bars
    {"purse", "10151f", "151b28", "56637e", 0.5f},
    {"price", "10151fd0", "10151fd0", "00000000", 0.5f},
    {"count", "ee5a4f", "b8322b", "ffd0c8", 0.5f},
    {"slot", "121824", "1b2335", "59657e", 0.12f},
    {"bar hp", "e8605a", "a52f2c", "00000000", 0.5f},
    {"bar mp", "559ce6", "2b5c97", "00000000", 0.5f},
    {"bar exp", "e2b54c", "96701f", "00000000", 0.5f},
    // the layers of a boss's life, from the last one up
    {"Blood01", "e8605a", "a52f2c", "00000000", 0.5f},
    {"Blood02", "ee9a44", "a35a17", "00000000", 0.5f},
    {"Blood03", "e2c94c", "96801f", "00000000", 0.5f},
    {"Blood04", "62b85c", "2c7030", "00000000", 0.5f},
    {"Blood05", "559ce6", "2b5c97", "00000000", 0.5f},
    {"Blood06", "a274e0", "583590", "00000000", 0.5f},
    {"bar", "0b0f17", "141a26", "4a5670", 0.5f},
    {"thumb", "c4cede", "7c889e", "f4f7fc", 0.5f},
    // the two sides of a card
    {"Card01", "5c3f7a", "2c1d44", "f6d98e", 0.08f},
    {"Card02", "3a4a6e", "202a42", "f6d98e", 0.08f},
    // over the scene
    {"hud gold", "e0ab48e8", "a06a20e8", "ffe6a6", 0.5f},
    {"hud", "1c2538c0", "121827c0", "7f93b880", 0.16f},
    {"round gold", "e0ab48", "a06a20", "ffe6a6", 0.5f},
    {"round dark", "2b3752d0", "151b2ad0", "c8d4ea", 0.5f},
    {"round cover", "0a0d14c0", "0a0d14c0", "00000000", 0.5f},
    {"round", "3d5c8c", "263b5e", "7fa3d8", 0.5f},
    {"state-green", "58c25c", "3a8f3e", "9be79e", 0.5f},
    {"state-yellow", "e8bd3e", "a9841d", "f7e08f", 0.5f},
    {"state-red", "dd5147", "9b2f28", "f29a93", 0.5f},
    {"state-gray", "7b828e", "555b65", "a9b0bb", 0.5f},
    {"backdrop", "33435f", "0f141f", "00000000", 0},
    {"shade", "00000099", "00000099", "00000000", 0},
};

/// Behind an item, by its quality. The first is for an empty cell.
constexpr Frame qualities[] = {
    {"none", "1b2335", "151b29", "00000000", 0.1f},   {"white", "6c7890", "333c4f", "00000000", 0.1f},
    {"green", "4f9a4c", "234a2b", "00000000", 0.1f},  {"blue", "3f7fc4", "1f3d68", "00000000", 0.1f},
    {"violet", "8f5fd0", "46296f", "00000000", 0.1f}, {"orange", "d88a36", "6f3f14", "00000000", 0.1f},
    {"gold", "d9bb3c", "756014", "00000000", 0.1f},   {"red", "d8564c", "6f2420", "00000000", 0.1f},
};
constexpr std::string_view qualityStart = "quality0";  // a number follows

/// Above the usual numbers stand the fine steps of holy equipment: four of them for each colour, up to 22.
const Frame& QualityFrame(const std::string& name) {
    const int number = std::atoi(name.c_str() + qualityStart.size()), last = int(std::size(qualities)) - 1;
    return qualities[std::clamp(number <= last ? number : number / 4 + 2, 0, last)];
}

const Frame* FindFrame(const std::string& name) {
    if (name.starts_with(qualityStart)) return &QualityFrame(name);
    const auto begins = [&](const Frame& frame) {
        return name.starts_with(frame.start) && (name.size() == frame.start.size() || name[frame.start.size()] == ' ');
    };
    const auto* const found = std::ranges::find_if(frames, begins);
    return found == std::end(frames) ? nullptr : found;
}

Rect Inside(Rect place, float border) {
    return {place.x + border, place.y + border, place.width - 2 * border, place.height - 2 * border};
}

/// Where it hides all that lies behind it.
Rect SolidPart(const Frame& frame, Rect place, Color tint) {
    if (tint.a * std::min(frame.top.a, frame.bottom.a) < 1) return {};
    return Inside(place, 3 + std::min(place.width, place.height) * frame.radius / 3);
}

void DrawFrame(Canvas& canvas, const Frame& frame, Rect place, Color tint) {
    // Whole pixels keep the edges sharp.
    const float left = std::round(place.x), low = std::round(place.y);
    place = {left, low, std::round(place.x + place.width) - left, std::round(place.y + place.height) - low};
    const float side = std::min(place.width, place.height), radius = side * frame.radius;
    const bool hasEdge = frame.edge.a > 0;
    // Each pixel of a large window counts where the processor draws: nothing lies below its area.
    const Rect hidden = SolidPart(frame, place, tint);
    if (hasEdge && side > 30) {  // it stands out from what lies behind
        const float deep = std::clamp(side / 20, 4.f, 24.f);
        const Color dark{0, 0, 0, 0.45f * tint.a};
        canvas.Round({place.x, place.y - deep / 4, place.width, place.height}, radius, dark, dark, deep, hidden);
    }
    const float border = hasEdge && side > 8 ? std::clamp(side / 40, 1.f, 2.f) : 0;
    if (border > 0) canvas.Round(place, radius, frame.edge * tint, Light(frame.edge, 0.6f) * tint, 1, hidden);
    const Rect inside = Inside(place, border);
    canvas.Round(inside, radius - border, frame.top * tint, frame.bottom * tint);
    if (!frame.start.starts_with("button") && frame.start != "tab on") return;
    const Color shine{1, 1, 1, 0.16f * tint.a}, faint{1, 1, 1, 0.03f * tint.a};
    canvas.Round({inside.x + 1, inside.y + inside.height / 2, inside.width - 2, inside.height / 2 - 1}, radius - border,
                 shine, faint);
}

/// The first letters of its words.
std::string Initials(std::string_view name) {
    std::string initials;
    bool isStart = true;
    for (const char letter : name) {
        const bool isWord = std::isalnum(static_cast<unsigned char>(letter));
        if (isWord && isStart && initials.size() < 2) initials += char(std::toupper(letter));
        isStart = !isWord;
    }
    return initials;
}

/// For a name that says nothing: initials on a colour that is always the same for that name.
void DrawInitials(Canvas& canvas, const std::string& name, Rect place, Color tint) {
    const float hue = float(std::hash<std::string>()(name) % 360);
    const auto part = [&](float shift) { return 0.4f + 0.2f * std::cos((hue + shift) / engine::degreesPerRadian); };
    const Color color = Color{part(0), part(120), part(240)} * tint;
    canvas.Round(place, std::min(place.width, place.height) * 0.15f, color, Light(color, 0.6f));
    const std::string initials = Initials(name);
    const int size = int(std::min(place.height * 0.5f, place.width * 0.6f));
    if (size < 8) return;
    const engine::Vector2 wide = engine::MeasureText(initials, size);
    canvas.Text({place.x + (place.width - wide.x) / 2, place.y + (place.height - wide.y) / 2}, initials, size,
                Color{1, 1, 1, 0.9f} * tint);
}

void DrawMade(Canvas& canvas, const std::string& name, Rect place, Color tint) {
    if (name.starts_with("LV_"))
        DrawLandscape(canvas, name, place, tint);
    else if (!DrawIcon(canvas, name, place, tint))
        DrawInitials(canvas, name, place, tint);
}

}  // namespace

bool HasPicture(const std::string& path) { return bool(engine::ContentFile(path, {".png", ".jpg"})); }

void DrawSprite(Canvas& canvas, const std::string& name, Rect place, Color tint) {
    if (name.empty() || name == "none" || canvas.Picture(place, "Images/" + name, tint)) return;
    const Frame* const frame = FindFrame(name);
    if (!frame) return DrawMade(canvas, name, place, tint);
    DrawFrame(canvas, *frame, place, tint);
    // A frame may carry a picture: "button icon sword".
    constexpr std::string_view mark = " icon ";
    const std::size_t icon = name.find(mark);
    const Rect inside = Inside(place, std::min(place.width, place.height) * 0.16f);
    if (icon != name.npos) DrawMade(canvas, name.substr(icon + mark.size()), inside, tint);
}

Rect SolidPart(const std::string& name, Rect place, Color tint) {
    const Frame* const frame = FindFrame(name);
    return frame && !HasPicture("Images/" + name) ? SolidPart(*frame, place, tint) : Rect();
}

void DrawTexture(Canvas& canvas, const std::string& path, Rect place, Color tint) {
    if (path.empty() || canvas.Picture(place, path, tint)) return;
    DrawMade(canvas, path.substr(path.rfind('/') + 1), place, tint);
}

}  // namespace Theme
