#include "core/Factory_UI.h"

#include "engine/Log.h"
#include "engine/World.h"
#include "ui/framework/UI_Base.h"

using engine::Node;
using engine::Ref;

namespace {

struct Screen {
    int kind;
    const char* layout;
    const char* component;  // a name, since the screens stand above this folder
};

constexpr Screen screens[] = {
    {E_UILOGIN, "00Denglu_Login", "UI_Login"},
    {E_UIALLServerList, "68_AllServerList", "UI_ShowAllServerList"},
};

}  // namespace

Ref<Node> Factory_UI::CreateUI(int kind) {
    const Ref<UI_ParentObj> root = UI_ParentObj::Instance();
    if (!root) return {};
    CloseUI(kind);
    const auto screen =
        std::find_if(std::begin(screens), std::end(screens), [&](const Screen& s) { return s.kind == kind; });
    if (screen == std::end(screens)) return {};
    const Ref<Node> layout = engine::LoadTemplate(std::string("Prefabs/UI/") + screen->layout);
    const engine::ComponentType* const type = engine::FindComponentType(screen->component);
    if (!layout || !type) {
        engine::log::Error("the screen \"{}\" can't be opened: it has no {}", screen->layout, type ? "layout" : "code");
        return {};
    }
    const Ref<Node> node = Instantiate(layout, root->node);
    node->SetLayerOfAll(root->node.layer);
    static_cast<UI_Base&>(node->AddComponent(*type)).UITage = kind;
    return node;
}

void Factory_UI::CloseUI(int kind) {
    const Ref<UI_ParentObj> root = UI_ParentObj::Instance();
    if (const Ref<Node> open = root ? root->GetUI(kind) : nullptr) open->Get<UI_Base>()->OnCloseUI();
}

std::vector<std::string> Factory_UI::Layouts() {
    std::vector<std::string> names;
    for (const Screen& screen : screens) names.emplace_back(screen.layout);
    return names;
}
