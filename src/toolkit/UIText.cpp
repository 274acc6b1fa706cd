#include "toolkit/UIText.h"

#include "engine/Collider.h"
#include "engine/Font.h"
#include "engine/Input.h"
#include "engine/Node.h"
#include "engine/World.h"
#include "toolkit/Markup.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

Ref<UIInput> selected;

std::size_t CountLetters(std::string_view text) {
    std::size_t count = 0;
    for (; !text.empty(); ++count) engine::TakeLetter(text);
    return count;
}

void RemoveLastLetter(std::string& text) {
    while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();
    if (!text.empty()) text.pop_back();
}

}  // namespace

// ---- input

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

Ref<UILabel> UIInput::Label() const { return label ? label : node.GetBelow<UILabel>(); }

void UIInput::SetValue(std::string text) {
    while (characterLimit > 0 && CountLetters(text) > std::size_t(characterLimit)) RemoveLastLetter(text);
    if (text == value) return;
    value = std::move(text);
    Show();
    for (const engine::Binding<>& binding : std::vector(onChange)) binding.Call("input");
}

void UIInput::OnClick() {
    isWholeChosen = selected != *this && !value.empty();
    selected = *this;
    Show();
}

void UIInput::Disabled() {
    if (selected == *this) selected = nullptr;
}

void UIInput::PerFrame() {
    if (selected != *this) return;
    const engine::Input& input = engine::TheInput();
    const bool isLeft = !input.Touches().empty() && input.Touches().front().phase == engine::TouchPhase::Began &&
                        HitNode(input.Touches().front().position) != Ref<Node>(node);
    bool isDone = isLeft || input.WasPressed("Escape"), isSubmitted = false;
    std::string text = value;
    for (const char byte : input.Typed()) {
        if (std::exchange(isWholeChosen, false) && byte != '\n') text = byte == '\b' ? " " : "";
        if (byte == '\b')
            RemoveLastLetter(text);
        else if (byte == '\n')
            isDone = isSubmitted = true;
        else
            text += byte;
    }
    SetValue(std::move(text));
    if (isDone && selected == *this) selected = nullptr;
    Show();
    if (!isSubmitted) return;
    for (const engine::Binding<>& binding : std::vector(onSubmit)) binding.Call("submit");
}

void UIInput::Show() const {
    const Ref<UILabel> shown = Label();
    if (!shown) return;
    const bool isWriting = selected == *this;
    const std::string hint = UILabel::translate ? UILabel::translate(prompt) : prompt;
    shown->text = value.empty() && !isWriting ? hint : isPassword ? std::string(CountLetters(value), '*') : value;
    if (isWriting && isWholeChosen) shown->text = "[u]" + shown->text + "[/u]";
    shown->shade.a = value.empty() && !isWriting ? 0.5f : 1;
    if (isWriting && std::fmod(engine::Time().realTime, 1.0) < 0.6) shown->text += "|";
}

// ---- popup list

void UIPopupList::Declare(engine::Declaration& declare) { declare.Field("onChange", &UIPopupList::onChange); }

void UIPopupList::Clear() {
    items.clear();
    CloseList();
}

void UIPopupList::AddItem(std::string text, std::any data) { items.push_back({std::move(text), std::move(data)}); }

void UIPopupList::SetValue(const std::string& text) {
    const Ref<UILabel> label = node.GetBelow<UILabel>();
    if (label) label->text = text;
    if (text == value) return;
    value = text;
    for (const engine::Binding<>& binding : std::vector(onChange)) binding.Call("popup list");
}

int UIPopupList::Index() const {
    for (std::size_t index = 0; index < items.size(); ++index) {
        if (items[index].text == value) return int(index);
    }
    return 0;
}

const std::any* UIPopupList::Data() const { return items.empty() ? nullptr : &items[std::size_t(Index())].data; }

void UIPopupList::OnClick() {
    if (list) return CloseList();
    const Ref<UIWidget> own = node.Get<UIWidget>();
    if (!own || items.empty()) return;
    list = engine::CreateNode("List", node);
    list->layer = node.layer;
    const Ref<UIPanel> above = node.GetAbove<UIPanel>();
    list->Add<UIPanel>()->depth = (above ? above->depth : 0) + 1;
    for (std::size_t index = 0; index < items.size(); ++index) {
        const Ref<Node> item = engine::CreateNode("Item", list);
        item->layer = node.layer;
        item->localPosition.y = -own->height * float(index + 1);
        const Ref<UISprite> back = item->Add<UISprite>();
        back->spriteName = "list item";
        back->width = own->width, back->height = own->height;
        item->Add<engine::BoxCollider>();
        const Ref<UILabel> label = item->Add<UILabel>();
        label->text = items[index].text;
        label->fontSize = 20;
        label->width = own->width, label->height = own->height;
        label->depth = 1;
        item->Add<UIButtonMessage>()->message = ClickBinding(*this, &UIPopupList::Choose, int(index));
    }
}

void UIPopupList::Choose(int index) {
    CloseList();
    if (index < int(items.size())) SetValue(std::string(items[std::size_t(index)].text));
}

void UIPopupList::CloseList() {
    engine::Destroy(list);
    list = nullptr;
}

// ---- text list

void UITextList::Declare(engine::Declaration& declare) { declare.Field("capacity", &UITextList::capacity); }

void UITextList::Add(std::string line) {
    lines.push_back(std::move(line));
    while (int(lines.size()) > std::max(capacity, 1)) lines.pop_front();
    Show();
}

void UITextList::Clear() {
    lines.clear();
    scrolledBack = 0;
    Show();
}

void UITextList::OnDrag(engine::Vector2 delta) {
    CurrentTouch().isDrag |= CurrentTouch().HasMoved();
    scrolledBack = std::max(scrolledBack - delta.y, 0.f);
    Show();
}

/// As many paragraphs as have room, up to the one that the player has scrolled to.
void UITextList::Show() {
    const Ref<UILabel> label = node.GetBelow<UILabel>();
    if (!label) return;
    const float high = engine::LineHeight(label->fontSize);
    const int room = std::max(int(label->height / high), 1);
    int skipped = int(scrolledBack / high), used = 0;
    std::string text;
    for (auto line = lines.rbegin(); line != lines.rend() && used < room; ++line) {
        const int count = int(LayOut(*line, label->fontSize, label->isWrapped ? label->width : 0).size());
        if (skipped >= count && line + 1 != lines.rend()) {
            skipped -= count;
            continue;
        }
        used += count;
        text = text.empty() ? *line : *line + "\n" + text;
    }
    label->text = text;
}
