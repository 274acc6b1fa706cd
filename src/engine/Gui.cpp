#include "engine/Gui.h"

#include "engine/Application.h"
#include "engine/Font.h"

namespace {

engine::Canvas* canvas = nullptr;

}  // namespace

void engine::Gui::Use(Canvas* newCanvas) { canvas = newCanvas; }

void engine::Gui::Label(Rect place, std::string_view text) {
    constexpr int fontSize = 16;
    if (!canvas || text.empty()) return;
    const float top = ScreenSize().y - place.y - 4;
    canvas->Text({place.x + 6, top - MeasureText(text, fontSize).y}, text, fontSize, {0.95f, 0.95f, 0.95f});
}

void engine::Gui::Picture(Rect place, const std::string& path) {
    if (!canvas) return;
    canvas->Picture({place.x, ScreenSize().y - place.y - place.height, place.width, place.height}, path, {});
}

void engine::Gui::Sign(Rect place, std::string_view text, float degrees) {
    if (!canvas || text.empty()) return;
    const int fontSize = int(place.height);
    const Vector2 middle{place.x + place.width / 2, ScreenSize().y - place.y - place.height / 2};
    canvas->Turn(middle, -degrees);
    canvas->Text(middle - MeasureText(text, fontSize) / 2, text, fontSize, {0.95f, 0.95f, 0.95f});
    canvas->EndTurn();
}
