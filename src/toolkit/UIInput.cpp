#include "toolkit/UIInput.h"

#include "engine/Application.h"
#include "engine/Font.h"
#include "engine/Node.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"

using engine::Ref;

namespace {

Ref<UIInput> selected;

constexpr float caretWidth = 2;
constexpr engine::Color caretColor{1, 1, 1}, chosenColor{0.3f, 0.5f, 0.9f, 0.7f};

/// Where each letter begins, and where the text ends.
std::vector<std::size_t> StartsOf(std::string_view text) {
    std::vector<std::size_t> starts;
    for (std::string_view rest = text; !rest.empty(); engine::TakeLetter(rest)) {
        starts.push_back(text.size() - rest.size());
    }
    starts.push_back(text.size());
    return starts;
}

}  // namespace

void UIInput::Declare(engine::Declaration& declare) {
    declare.Field("label", &UIInput::label);
    declare.Field("prompt", &UIInput::prompt);
    declare.Field("limit", &UIInput::characterLimit);
    declare.Field("password", &UIInput::isPassword);
    declare.Field("value", &UIInput::value);
    declare.Field("onChange", &UIInput::onChange);
    declare.Field("onSubmit", &UIInput::onSubmit);
}

Ref<UIInput> UIInput::Selected() { return selected; }

void UIInput::Select(Ref<UIInput> field) {
    const Ref<UIInput> last = std::exchange(selected, std::move(field));
    if (last) last->composed.clear(), last->Show();
    if (selected) selected->Show();
}

Ref<UILabel> UIInput::Label() const { return label ? label : node.GetBelow<UILabel>(); }

void UIInput::FirstFrame() {
    const Ref<UIWidget> back = node.Get<UIWidget>();
    const Ref<UILabel> text = Label();
    if (text && back) {
        constexpr float margin = 12;
        depth = back->depth;
        if (!text->isFitted) text->width = back->width - 2 * margin;
    }
    starts = StartsOf(value);
    Show();
}

void UIInput::Disabled() {
    if (selected == *this) Select(nullptr);
    UIWidget::Disabled();
}

// What is written.

std::string_view UIInput::TextOf(Part part) const {
    return std::string_view(value).substr(starts[part.from], starts[part.to] - starts[part.from]);
}

std::string UIInput::ShownTextOf(Part part) const {
    return isPassword ? std::string(part.to - part.from, '*') : std::string(TextOf(part));
}

void UIInput::SetValue(std::string text) {
    const std::vector<std::size_t> letters = StartsOf(text);
    const std::size_t limit = characterLimit > 0 ? std::size_t(characterLimit) : letters.size();
    if (limit < letters.size()) text.resize(letters[limit]);
    if (text != value) Change(std::move(text), letters.size());
}

void UIInput::Change(std::string text, std::size_t newCaret) {
    const bool isNew = text != value;
    value = std::move(text);
    starts = StartsOf(value);
    MoveCaret(newCaret, false);
    if (isNew) CallAll(onChange, "input");
}

void UIInput::Write(std::string_view text) {
    std::string typed(text);
    std::erase_if(typed, [](char letter) { return static_cast<unsigned char>(letter) < ' ' || letter == 127; });
    const Part chosen = Chosen();
    std::vector<std::size_t> letters = StartsOf(typed);
    const std::size_t kept = LetterCount() - (chosen.to - chosen.from),
                      limit = std::size_t(std::max(characterLimit, 0));
    const std::size_t room = limit == 0 ? letters.size() : limit - std::min(kept, limit);
    if (room < letters.size()) typed.resize(letters[room]);
    const std::size_t newCaret = chosen.from + std::min(room, letters.size() - 1);
    Change(std::string(TextOf({0, chosen.from})) + typed + std::string(TextOf({chosen.to, LetterCount()})), newCaret);
}

// Who writes, and where.

void UIInput::ChooseAll() {
    Select(*this);
    MoveCaret(0, false);
    MoveCaret(LetterCount(), true);
}

void UIInput::MoveCaret(std::size_t place, bool isChoosing) {
    caret = std::min(place, LetterCount());
    if (!isChoosing) anchor = caret;
    caretMoved = engine::Time().realTime;
    Show();
}

void UIInput::OnPress(bool isDown) {
    if (!isDown) return;
    isFirstTap = selected != *this;
    Select(*this);
    MoveCaret(LetterUnder(CurrentTouch().position), false);
}

void UIInput::OnDrag(engine::Vector2) {
    if (!CurrentTouch().HasMoved()) return;
    CurrentTouch().isDrag = true;
    MoveCaret(LetterUnder(CurrentTouch().position), true);
}

void UIInput::OnClick() {
    if (std::exchange(isFirstTap, false) || selected != *this) ChooseAll();
}

void UIInput::SelectNext(bool isBackwards) const {
    auto fields = ScreenOf(node).GetAllBelow<UIInput>();
    std::erase_if(fields, [](const Ref<UIInput>& field) { return !field->IsEnabled(); });
    if (isBackwards) std::ranges::reverse(fields);
    const auto own = std::ranges::find(fields, selected);
    if (own != fields.end()) (own + 1 == fields.end() ? fields.front() : own[1])->ChooseAll();
}

bool UIInput::Take(const engine::Keystroke& stroke) {
    if (!stroke.text.empty()) {
        Write(stroke.text);
        return true;
    }
    const Part chosen = Chosen();
    const bool hasChosen = chosen.from != chosen.to, isChoosing = stroke.hasShift;
    const auto is = [&](std::string_view key) { return stroke.key == key; };
    if (stroke.hasControl) {
        if (is("A")) ChooseAll();
        if ((is("C") || is("X")) && hasChosen && !isPassword) {
            engine::SetClipboard(std::string(TextOf(chosen)));
            if (is("X")) Write("");
        }
        if (is("V")) Write(engine::Clipboard());
    } else if (is("Backspace") || is("Delete")) {
        if (!hasChosen) MoveCaret(is("Delete") ? caret + 1 : caret - std::min<std::size_t>(caret, 1), true);
        Write("");
    } else if (is("Left")) {
        MoveCaret(hasChosen && !isChoosing ? chosen.from : caret - std::min<std::size_t>(caret, 1), isChoosing);
    } else if (is("Right")) {
        MoveCaret(hasChosen && !isChoosing ? chosen.to : caret + 1, isChoosing);
    } else if (is("Home")) {
        MoveCaret(0, isChoosing);
    } else if (is("End")) {
        MoveCaret(LetterCount(), isChoosing);
    } else if (is("Tab")) {
        SelectNext(stroke.hasShift);
    } else if (is("Escape")) {
        Select(nullptr);
    } else if (is("Return")) {
        Select(nullptr);
        CallAll(onSubmit, "submit");
    } else {
        return false;
    }
    return true;
}

void UIInput::HandleKeys(engine::Input& input) {
    if (selected && IsLeft(selected->node)) Select(nullptr);
    for (const engine::Keystroke& stroke : std::vector(input.Keystrokes())) {
        const Ref<UIInput> field = selected;  // a key may lead to another one
        bool isTaken = false;
        if (field) Guard(*field, "input", [&] { isTaken = field->Take(stroke); });
        if (isTaken) input.EndPress(stroke.key);
    }
    if (!selected) return;
    if (selected->composed != input.Composed()) {
        selected->composed = input.Composed();
        if (!selected->composed.empty() && selected->caret != selected->anchor) selected->Write("");
        selected->Show();
    }
    if (!selected) return;  // whoever heard of the change may have closed it
    const Ref<UILabel> text = selected->Label();
    const Ref<UICamera> camera = UICamera::ForLayer(selected->node.layer);
    if (!text || !camera) return input.AskForText({});
    const engine::Rect place = selected->CaretPlace(text->Area());
    const engine::Vector3 corner = camera->WorldToScreen(text->node.ToWorld({place.x, place.y, 0}));
    const float scale = 1 / UICamera::UnitsPerPixel();
    input.AskForText({corner.x, corner.y, place.width * scale, place.height * scale});
}

// How it looks.

engine::Rect UIInput::Area() const {
    const Ref<UILabel> text = Label();
    if (!text) return UIWidget::Area();
    const engine::Vector3 middle = node.ToLocal(text->node.Position());
    const engine::Rect area = text->Area();
    return {area.x + middle.x, area.y + middle.y, area.width, area.height};
}

/// The first letter from which on all up to that one have room, with what is being composed.
std::size_t UIInput::FirstWithRoom(std::size_t last) const {
    const Ref<UILabel> text = Label();
    float room = text->width - caretWidth - engine::MeasureText(composed, text->fontSize).x;
    while (last > 0) {
        room -= engine::MeasureText(ShownTextOf({last - 1, last}), text->fontSize).x;
        if (room < 0) break;
        --last;
    }
    return last;
}

void UIInput::Show() {
    const Ref<UILabel> text = Label();
    if (!text) return;
    text->isTyped = true;
    const bool isWriting = selected == *this, isEmpty = value.empty() && !isWriting;
    text->shade.a = isEmpty ? 0.5f : 1;
    if (isEmpty) {
        text->text = UILabel::translate ? UILabel::translate(prompt) : prompt;
        return;
    }
    first = isWriting ? std::min(std::clamp(first, FirstWithRoom(caret), FirstWithRoom(LetterCount())), caret) : 0;
    const std::string before = isWriting ? ShownTextOf({first, caret}) + composed : "";
    float room = text->width - engine::MeasureText(before, text->fontSize).x;
    const std::size_t from = isWriting ? caret : 0;
    std::size_t last = from;
    while (last < LetterCount()) {
        room -= engine::MeasureText(ShownTextOf({last, last + 1}), text->fontSize).x;
        if (room < 0) break;
        ++last;
    }
    text->text = before + ShownTextOf({from, last});
}

engine::Rect UIInput::CaretPlace(engine::Rect place) const {
    const std::size_t at = ShownTextOf({first, caret}).size() + composed.size();
    engine::Rect line = Label()->PlaceOf(at, at, place);
    line.width = caretWidth;
    return line;
}

std::size_t UIInput::LetterUnder(engine::Vector2 finger) const {
    const Ref<UILabel> text = Label();
    const Ref<UICamera> camera = UICamera::ForLayer(node.layer);
    if (!text || !camera) return LetterCount();
    const float x = text->node.ToLocal(camera->ScreenToWorld({finger.x, finger.y, 0})).x;
    float left = text->PlaceOf(0, 0, text->Area()).x;
    if (x < left && first > 0) return first - 1;  // a drag beyond the edge moves the text
    std::size_t letter = first;
    for (; letter < LetterCount(); ++letter) {
        const float width = engine::MeasureText(ShownTextOf({letter, letter + 1}), text->fontSize).x;
        if (left + width / 2 > x) break;
        left += width;
    }
    return letter;
}

void UIInput::Draw(engine::Canvas& canvas, engine::Rect place) {
    const Ref<UILabel> text = Label();
    if (selected != *this || !text) return;
    const auto placeOf = [&](std::size_t from, std::size_t to) { return text->PlaceOf(from, to, place); };
    const auto byteOf = [&](std::size_t letter) {
        const std::size_t byte = ShownTextOf({first, std::max(letter, first)}).size();
        return std::min(byte, text->text.size());
    };
    const Part chosen = Chosen();
    if (composed.empty()) {
        canvas.Fill(placeOf(byteOf(chosen.from), byteOf(chosen.to)), chosenColor);
    } else {
        engine::Rect line = placeOf(byteOf(caret), byteOf(caret) + composed.size());
        canvas.Fill({line.x, line.y, line.width, 1}, caretColor);
    }
    if (std::fmod(engine::Time().realTime - caretMoved, 1.0) < 0.6) canvas.Fill(CaretPlace(place), caretColor);
}
