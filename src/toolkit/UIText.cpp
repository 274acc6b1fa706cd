#include "toolkit/UIText.h"

#include "engine/Collider.h"
#include "engine/Font.h"
#include "engine/Node.h"
#include "engine/World.h"
#include "toolkit/Markup.h"

using engine::Node;
using engine::Ref;

// ---- popup list

void UIPopupList::Declare(engine::Declaration& declare) {
    declare.Field("onChange", &UIPopupList::onChange);
    declare.Field("up", &UIPopupList::isOpenedUp);
}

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
    CallAll(onChange, "popup list");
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
    // Last in its screen, so that it stays above all of it.
    Node& screen = ScreenOf(node);
    list = engine::CreateNode("List", node);
    list->layer = node.layer;
    list->SetParent(screen);
    const Ref<UIPanel> panel = list->Add<UIPanel>();
    for (const Ref<UIPanel>& other : screen.GetAllBelow<UIPanel>()) {
        panel->depth = std::max(panel->depth, other->depth + 1);
    }
    for (std::size_t index = 0; index < items.size(); ++index) {
        const Ref<Node> item = engine::CreateNode("Item", list);
        item->layer = node.layer;
        item->localPosition.y = own->height * float(index + 1) * (isOpenedUp ? 1.f : -1.f);
        const Ref<UISprite> back = item->Add<UISprite>();
        back->spriteName = items[index].text == value ? "list item on" : "list item";
        back->width = own->width, back->height = own->height;
        item->Add<engine::BoxCollider>();
        const Ref<UILabel> label = item->Add<UILabel>();
        label->text = items[index].text;
        label->fontSize = 20;
        label->width = own->width, label->height = own->height;
        label->isFitted = true;
        label->depth = 1;
        item->Add<UIButtonMessage>()->message = ClickBinding(*this, &UIPopupList::Choose, int(index));
    }
}

void UIPopupList::PerFrame() {
    if (list && IsLeft(node) && IsLeft(*list)) CloseList();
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
    ScrollBack(-delta.y);
}

void UITextList::ScrollBack(float units) {
    scrolledBack += units;
    Show();
}

void UITextList::Show() {
    const Ref<UILabel> label = node.GetBelow<UILabel>();
    if (!label) return;
    label->text.clear();
    for (const std::string& line : lines) {
        if (!label->text.empty()) label->text += paragraphEnd;
        label->text += line;
    }
    const float high = engine::LineHeight(label->fontSize);
    // At the end there is no need to lay everything out for each new line.
    const auto most = [&] { return std::max(float(label->LineCount()) * high - label->height, 0.f); };
    scrolledBack = scrolledBack > 0 ? std::min(scrolledBack, most()) : 0;
    label->linesBelow = int(std::ceil(scrolledBack / high));
}
