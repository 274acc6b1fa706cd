#include "ui/framework/UI_Base.h"

#include <map>

#include "engine/World.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

// Each priority has a hundred depths, and each of its screens ten of them or as many as it has panels.
constexpr int depthsOfPriority = 100, depthsOfScreen = 10;

Ref<UI_ParentObj> theRoot;

}  // namespace

void UI_Base::OnCloseUI() { engine::Destroy(Ref<Node>(node)); }

void UI_Base::BindClose() {
    for (const Ref<UIButton>& button : node.GetAllBelow<UIButton>(true)) {
        if (button->node.tag != "close" || button->node.Get<UIButtonMessage>()) continue;
        OnClick(Cell(button->node), &UI_Base::OnCloseUI);
    }
}

void UI_Base::SetPriority(int value) {
    priority = value;
    static std::vector<Ref<UI_Base>> screens;  // those that lie above others come after them
    std::erase_if(screens, [&](const Ref<UI_Base>& screen) { return !screen || screen == *this; });
    screens.emplace_back(*this);
    std::map<int, int> next;  // free depth of each priority
    for (const Ref<UI_Base>& screen : screens) {
        int& depth = next.try_emplace(screen->priority, screen->priority * depthsOfPriority).first->second;
        const auto panels = screen->node.GetAllBelow<UIPanel>(true);
        for (std::size_t i = 0; i < panels.size(); ++i) panels[i]->depth = depth + int(i);
        depth += std::max(int(panels.size()), depthsOfScreen);
    }
}

void UI_Page::Bind(Node& control, ClickBinding click) {
    const auto bound = control.GetAll<UIButtonMessage>();
    const auto own = std::ranges::find_if(
        bound, [&](const Ref<UIButtonMessage>& other) { return other->message.Target() == click.Target(); });
    (own == bound.end() ? control.Add<UIButtonMessage>() : *own)->message = std::move(click);
}

Ref<UI_ParentObj> UI_ParentObj::Instance() { return theRoot; }

void UI_ParentObj::Created() { theRoot = *this; }
