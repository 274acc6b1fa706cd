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
