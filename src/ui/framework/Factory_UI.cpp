#include "core/Factory_UI.h"

#include "core/Level_Change.h"
#include "engine/Collider.h"
#include "engine/Log.h"
#include "engine/Renderer.h"
#include "engine/World.h"
#include "results/Tips.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/UI_Base.h"

using engine::Node;
using engine::Ref;

namespace {

/// A finger meets widgets and models. What has neither can't be touched, whatever its collider says.
void ReportUntouchable(const Node& screen) {
    for (const Ref<engine::Collider>& collider : screen.GetAllBelow<engine::Collider>(true)) {
        const Node& node = collider->node;
        if (node.Get<UIWidget>() || node.GetBelow<engine::Renderer>(true)) continue;
        engine::log::Error("\"{}\" in the layout \"{}\" can't be touched: it has no widget", node.name, screen.name);
    }
}

std::vector<ScreenKind> kinds;

const ScreenKind* Find(int kind) {
    const auto screen = std::ranges::find(kinds, kind, &ScreenKind::kind);
    return screen == kinds.end() ? nullptr : &*screen;
}

Ref<Node> loadingScreen;  // lives beside the scenes, so that it covers their change

}  // namespace

const std::vector<ScreenKind>& Factory_UI::Kinds() { return kinds; }

void Factory_UI::Register(std::initializer_list<ScreenKind> screens) {
    for (const ScreenKind& screen : screens) {
        const ScreenKind* const known = Find(screen.kind);
        if (!known) {
            kinds.push_back(screen);
        } else if (known->code != screen.code) {
            engine::log::Error("the screens \"{}\" and \"{}\" have one number", known->layout, screen.layout);
        }
    }
}

Ref<Node> Factory_UI::CreateUI(int kind) {
    const Ref<UI_ParentObj> root = UI_ParentObj::Instance();
    if (!root) return {};
    CloseUI(kind);
    const ScreenKind* const screen = Find(kind);
    if (!screen) {
        engine::log::Error("there is no screen of the kind {}", kind);
        return {};
    }
    // One tooltip at a time, whatever it tells of.
    if (kind == E_UIEQUIPTIP) CloseUI(E_UIITEMTIP);
    if (kind == E_UIITEMTIP) CloseUI(E_UIEQUIPTIP);
    if (kind == E_UILOADING && loadingScreen) return loadingScreen;

    const Ref<Node> layout = engine::LoadTemplate(std::string("Prefabs/UI/") + screen->layout);
    if (!layout) {
        engine::log::Error("the screen \"{}\" has no layout", screen->layout);
        CommonTip("notReadyYet");
        return {};
    }
    const Ref<Node> node = Instantiate(layout, kind == E_UILOADING ? nullptr : Ref<Node>(root->node));
    if (kind == E_UILOADING) {
        node->localPosition = root->node.localPosition;
        engine::KeepAcrossLoads(node);
        loadingScreen = node;
    }
    node->SetLayerOfAll(root->node.layer);
    ReportUntouchable(*node);
    UI_Base& code = static_cast<UI_Base&>(node->AddComponent(*screen->code));
    code.UITage = kind;
    code.SetPriority(screen->priority);
    code.After(0, &UI_Base::BindClose);
    // Who opens a screen stops walking; a notice or a banner opens none in his eyes.
    const Ref<Node> player = StaticFuns::GetSelfObject();
    if (player && kind != E_UISYSTEMNOTICE && kind != E_UICOMMONTIP) player->Send("StopMove");
    return node;
}

void Factory_UI::CloseUI(int kind) {
    const Ref<UI_ParentObj> root = UI_ParentObj::Instance();
    if (!root) return;
    for (const Ref<UI_Base>& screen : root->node.GetAllBelow<UI_Base>()) {
        if (screen->UITage == kind) return screen->OnCloseUI();
    }
}

Ref<Node> Factory_UI::GetUI(int kind) {
    const Ref<UI_ParentObj> root = UI_ParentObj::Instance();
    if (!root) return {};
    for (const Ref<Node>& child : root->node.Children()) {
        const Ref<UI_Base> screen = child->Get<UI_Base>();
        if (screen && screen->UITage == kind) return child;
    }
    return {};
}

void Level_Change::LevelGo(const std::string& scene) {
    engine::log::Debug("Level_Change LevelGo {}", scene);
    Factory_UI::CreateUI(E_UILOADING);
    engine::LoadScene(scene);
}
