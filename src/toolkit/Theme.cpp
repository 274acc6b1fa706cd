#include "toolkit/Theme.h"

namespace Theme {
namespace {

constexpr engine::Color edge{0.55f, 0.47f, 0.31f};

constexpr struct {
    std::string_view namePart;
    engine::Color color;
} fills[] = {
    {"button", {0.20f, 0.31f, 0.48f}}, {"panel", {0.13f, 0.16f, 0.23f}}, {"green", {0.30f, 0.69f, 0.31f}},
    {"yellow", {0.90f, 0.72f, 0.20f}}, {"red", {0.80f, 0.27f, 0.22f}},   {"gray", {0.45f, 0.47f, 0.50f}},
    {"", {0.24f, 0.28f, 0.36f}},
};

}  // namespace

void DrawSprite(engine::Canvas& canvas, std::string_view name, engine::Rect place, engine::Color tint) {
    if (name.empty()) return;
    const auto fill = std::find_if(std::begin(fills), std::end(fills),
                                   [&](const auto& row) { return name.find(row.namePart) != name.npos; });
    canvas.Fill(place, edge * tint);
    canvas.Fill({place.x + 2, place.y + 2, place.width - 4, place.height - 4}, fill->color * tint);
}

}  // namespace Theme
