#include "ui/framework/UI_Base.h"

#include <set>

#include "engine/Log.h"
#include "engine/World.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

// Each priority has a hundred depths, and each of its screens ten of them or as many as it has panels.
constexpr int depthsOfPriority = 100, depthsOfScreen = 10;

Ref<UI_ParentObj> theRoot;

}  // namespace

void UI_Base::OnCloseUI() { engine::Destroy(Ref<Node>(node)); }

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

Ref<Node> UI_Page::Find(std::string_view name) const {
    Ref<Node> found = node.Find(name);
    if (!found) found = node.Find(name, true);
    static std::set<std::string> reported;
    if (!found && reported.insert(fmt::format("{}/{}", Type().name, name)).second) {
        engine::log::Error("the layout of {} has no \"{}\"", Type().name, name);
    }
    return found;
}

void UI_Page::SetText(std::string_view name, std::string text) const {
    if (const Ref<UILabel> label = Find<UILabel>(name)) label->text = std::move(text);
}

void UI_Page::Show(std::string_view name, bool isShown) const {
    if (const Ref<Node> found = Find(name)) found->SetActive(isShown);
}

Ref<UI_ParentObj> UI_ParentObj::Instance() { return theRoot; }

void UI_ParentObj::Created() { theRoot = *this; }
