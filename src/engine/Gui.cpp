#include "engine/Gui.h"

#include "engine/Application.h"
#include "engine/Font.h"

namespace engine::Gui {
namespace {

constexpr int fontSize = 16;
constexpr Color ink{0.95f, 0.95f, 0.95f}, paper{0.05f, 0.06f, 0.09f, 0.85f}, raised{0.22f, 0.25f, 0.33f, 0.95f};

Canvas* canvas = nullptr;
Input* input = nullptr;
Rect edited;  // the text that the player types into

/// From the top to the bottom, where the canvas begins.
Rect FromBottom(Rect place) { return {place.x, ScreenSize().y - place.y - place.height, place.width, place.height}; }

void Fill(Rect place, Color color) {
    if (canvas) canvas->Fill(FromBottom(place), color);
}

bool IsTapped(Rect place) {
    for (const Touch& touch : input->Touches()) {
        if (touch.phase == TouchPhase::Ended && FromBottom(place).Contains(touch.position)) return true;
    }
    return false;
}

std::string Edit(Rect place, std::string text, bool hasLines) {
    if (IsTapped(place)) edited = place;
    const bool isEdited = edited == place;
    if (isEdited) input->AskForText(FromBottom(place));
    for (const Keystroke& stroke : isEdited ? input->Keystrokes() : std::vector<Keystroke>()) {
        text += stroke.text;
        if (stroke.key == "Return" && hasLines) text += '\n';
        if (stroke.key != "Backspace") continue;
        // A letter may be several bytes long.
        while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();
        if (!text.empty()) text.pop_back();
    }
    Fill(place, isEdited ? raised : paper);
    Label(place, isEdited ? text + "|" : text);
    return text;
}

}  // namespace

void Use(Canvas* newCanvas, Input& newInput) {
    canvas = newCanvas;
    input = &newInput;
}

void Box(Rect place) { Fill(place, paper); }

void Label(Rect place, std::string_view text) {
    if (!canvas || text.empty()) return;
    const Rect whole = FromBottom(place);
    canvas->Text({whole.x + 6, whole.y + whole.height - MeasureText(text, fontSize).y - 4}, text, fontSize, ink);
}

bool Button(Rect place, std::string_view text) {
    Fill(place, raised);
    Label(place, text);
    return IsTapped(place);
}

std::string TextField(Rect place, const std::string& text) { return Edit(place, text, false); }
std::string TextArea(Rect place, const std::string& text) { return Edit(place, text, true); }

}  // namespace engine::Gui
