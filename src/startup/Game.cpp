#include "startup/Game.h"

#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/InitValueDefs.h"
#include "core/MonoInstancePool.h"
#include "core/UEventUpdater.h"
#include "data/Texts.h"
#include "engine/Layers.h"
#include "results/OnlineSubsystem.h"
#include "tables/TemplateManager.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/UI_Base.h"

void Game::FirstFrame() {
    GameConfig::Init();
    InitValueDefs::Init();
    TemplateManager::LoadStartUpSet();
    UILabel::translate = TemplateLocalText::GetText;
    engine::KeepAcrossLoads(node);
    engine::LoadScene("LV_Login_01");
    MonoInstancePool::getInstance<UEventUpdater>(true);
    OnlineSubsystem::Init();
}

void Game::SceneLoaded() {
    if (!UI_ParentObj::Instance()) {
        const engine::Ref<engine::Node> root = engine::CreateNode("UIParent");
        root->layer = engine::Layer("GUI");
        root->localPosition = {1000, 1000, 1000};
        root->Add<UI_ParentObj>();
    }
    TemplateManager::Instance().AttachExcel();
    Factory_UI::CreateUI(E_UILOGIN);
}
