#include "ui/framework/UI_Base.h"

#include <map>

#include "engine/Input.h"
#include "engine/World.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

// Each priority has a hundred depths, and each of its screens ten of them or as many as it has panels.
constexpr int depthsOfPriority = 100, depthsOfScreen = 10;

constexpr std::pair<const char*, std::string_view> keys[] = {{"Escape", "close"}, {"Return", "answer"}};
constexpr std::string_view onlyButton = "only";  // for both

Ref<UI_ParentObj> theRoot;

}  // namespace

void UI_Base::OnCloseUI() { engine::Destroy(Ref<Node>(node)); }

void UI_Base::BindClose() {
    for (const Ref<UIButton>& button : node.GetAllBelow<UIButton>(true)) {
        const Node& each = button->node;
        if (each.tag != "close" || each.Get<UIButtonMessage>() || each.Get<UIReaction>()) continue;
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

void UI_ParentObj::PerFrame() {
    engine::Input& input = engine::TheInput();
    for (const auto& [key, tag] : keys) {
        if (!input.WasPressed(key)) continue;
        std::vector<Ref<UIButton>> buttons = node.GetAllBelow<UIButton>();
        std::erase_if(buttons, [&](const Ref<UIButton>& button) {
            return button->node.tag != tag && button->node.tag != onlyButton;
        });
        std::ranges::stable_sort(buttons, std::greater(),
                                 [](const Ref<UIButton>& button) { return button->node.GetAbove<UIPanel>()->depth; });
        const auto tap = [](const Ref<UIButton>& button) { return TapUnlessCovered(button->node); };
        if (std::ranges::any_of(buttons, tap)) input.EndPress(key);
    }
}
