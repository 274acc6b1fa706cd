#include "toolkit/Drawings.h"

using engine::Color;
using engine::Rect;
using engine::Vector2;

namespace Theme {
namespace {

/// The first whose word is in the name counts.
constexpr struct {
    std::string_view word;
    Hex sky, haze, hills, ground;
} countries[] = {
    {"forest", "5f9fd8", "cfe6f2", "3f7a4c", "2c5a34"},   {"snow", "7fa8cf", "eef5fb", "a9c2da", "dfeaf4"},
    {"cave", "1b2030", "4a4a66", "2d2f45", "1f2133"},     {"devil", "2a1020", "b8452f", "4a1a24", "2a0f18"},
    {"dragon", "3a1a18", "e08a3a", "5c2a20", "38180f"},   {"elite", "3d3a6b", "d99a8a", "4b4470", "2f2b4c"},
    {"treasure", "4a3a1c", "f0c860", "7a5a24", "4f3a18"}, {"", "6aa5d6", "f2e6c4", "8a9a58", "6b7a40"},
};

}  // namespace

void DrawLandscape(engine::Canvas& canvas, const std::string& name, Rect place, Color tint) {
    const auto& country =
        *std::ranges::find_if(countries, [&](const auto& row) { return name.find(row.word) != name.npos; });
    const Color hills = country.hills * tint, ground = country.ground * tint;
    const float wide = place.width, high = place.height, round = high * 0.06f;
    const auto at = [&](float x, float y) { return Vector2{place.x + x * wide, place.y + y * high}; };

    canvas.Round(place, round, country.sky * tint, country.haze * tint);
    const float sun = high * 0.18f;
    canvas.Round({place.x + wide * 0.7f, place.y + high * 0.6f, sun, sun}, sun, Color{1, 1, 0.9f, 0.8f} * tint,
                 Color{1, 1, 0.9f, 0.6f} * tint);
    canvas.Triangle({at(0, 0.2f), ground}, {at(0.3f, 0.72f), hills}, {at(0.62f, 0.2f), ground});
    canvas.Triangle({at(0.38f, 0.2f), ground}, {at(0.72f, 0.56f), hills}, {at(1, 0.2f), ground});
    canvas.Round({place.x, place.y, wide, high * 0.24f}, round, ground, Light(ground, 0.7f));
}

}  // namespace Theme
