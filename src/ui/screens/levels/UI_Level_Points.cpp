#include "ui/screens/levels/UI_Level_Points.h"

#include "combat/battle/SBattleControl.h"
#include "core/GameConstants.h"
#include "core/InitValueDefs.h"
#include "core/Level_Change.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "protocol/endlesstower.h"
#include "protocol/levels.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_SystemNotice.h"
#include "ui/hud/NewGuideMgr.h"
#include "ui/hud/UI_Main.h"
#include "ui/screens/shops/UI_RandomShop.h"

using engine::Node;
using engine::Ref;

namespace {

/// Where he could grow stronger.
constexpr struct {
    const char* button;
    ENUM_UI screen;
} hints[] = {{"Jineng", E_UISKILL},    {"qianghua", E_UIREFINERY}, {"Taozhuang", E_UISUIT},
             {"Zhanxing", E_UIASTRAL}, {"evolve", E_UISUIT},       {"wing", E_UISHOP}};

/// Nothing once he may go there.
std::string WhatOpens(ENUM_UI screen) {
    if (screen == E_UIASTRAL) return NewGuideMgr::WhatOpensModelById(GameConstants::NewGuideZhanxing);
    return screen == E_UISHOP ? "" : NewGuideMgr::WhatOpensModel(screen);
}

/// They wait behind the results, until he asks for something that may be refused.
void DelayNotices(bool isDelayed) {
    if (const auto notices = UI_SystemNotice::Instance()) notices->SetDelayShow(isDelayed);
}

}  // namespace

void UI_Level_Points::FirstFrame() {
    const Ref<SBattleControl> battle = SBattleControl::Running();
    if (battle) style = battle->LvType();
    OnClick("Button_quding", &UI_Level_Points::OnMakeSure);
    OnClick("Button_fuhuo", &UI_Level_Points::OnFuhuo);
    OnClick("Button_tuichu", &UI_Level_Points::OnOnceMore);
    OnClick("Button_Close", &UI_Level_Points::OnExit);
    for (const auto& [button, screen] : hints) OnClick(button, &UI_Level_Points::OnHint, screen);
    Listen(EventDefs::AvatarRevivedEvent, &UI_Level_Points::ReviveCb);
    Listen(EventDefs::LevelEnd, &UI_Level_Points::LevelEndCb);

    const Ref<Data_LevelPoints> result = node.Get<Data_LevelPoints>();
    const bool isWon = result && !result->IsFailed;
    Show("Level_Chengong", isWon);
    Show("Level_shibai", !isWon);
    Show("Button_Close", !isWon);
    SetText("Label_Result", GetText(isWon ? "chenggong" : "shibai"));
    if (isWon) {
        if (const auto guide = NewGuideMgr::Instance()) guide->End();  // it tells how to fight
        ShowSuccess(*result);
    } else {
        ShowRewards(*this, "FailItems", result ? result->Items : std::vector<std::pair<int, int>>());
        ShowFailure();
    }
    DelayNotices(true);
}

void UI_Level_Points::Removed() { DelayNotices(false); }

void UI_Level_Points::ShowSuccess(const Data_LevelPoints& result) {
    const bool isTower = style == LvSubType::ENDLESSTOWER;
    const int times = isTower && Me().GetIntParamValue(ParamNameDefs::TowerDoubleReward) > 0 ? 2 : 1;
    SetText("Label01", Utils_MoneyFormate::GetFormatedTimeValue(int(result.UseTime), true));
    SetText("Label02", std::to_string(result.AckNum));
    SetText("Label03", fmt::format("{:.2f}%", result.KillNum));
    SetText("Label04", std::to_string(result.Money * times));
    SetText("Label05", std::to_string(result.Exp * times));
    SetText("Label06", std::to_string(result.SkillPoints * times));
    for (int star = 1; star <= 3; ++star) Show(fmt::format("Star0{}", star), result.Stars >= star);

    std::vector<std::pair<int, int>> rewards{{InitValueDefs::id_exp, result.Exp * times},
                                             {InitValueDefs::id_gold, result.Money * times}};
    std::erase_if(rewards, [](const auto& reward) { return reward.second <= 0; });
    rewards.insert(rewards.end(), result.Items.begin(), result.Items.end());
    ShowRewards(*this, "Grid01", rewards);
    if (isTower) {
        Find("Button_quding")->tag = "answer";  // Escape leaves
        Find("Button_quding")->GetBelow<UILabel>()->text = GetText("nextFloor");
        AddTowerExit("Button_quding");
    }
}

void UI_Level_Points::ShowFailure() {
    const bool isTower = style == LvSubType::ENDLESSTOWER;
    Show("Button_fuhuo", !isTower);
    if (isTower) return AddTowerExit("Button_tuichu");
    const bool hasItem = Me().inventoryComponentClient.CheckIfHaveItem(InitValueDefs::cReviveItemID, 1);
    SetText("LabelFuhuo", hasItem ? "-1" : fmt::format("-{}", InitValueDefs::cReviveCost));
    SetSprite("LabelFuhuoIcon", hasItem ? "fuhuo" : "zuanshi");
}

/// Who has had enough goes back to the city from any floor.
void UI_Level_Points::AddTowerExit(const char* beside) {
    constexpr float gap = 16;
    const Ref<Node> original = Find(beside), exit = Instantiate(original, original->Parent());
    exit->name = "BtnExitEndlessTower";
    exit->tag = "close";
    original->localPosition.x = (original->Get<UIWidget>()->width + gap) / 2;
    exit->localPosition.x = -original->localPosition.x;
    exit->Get<UIButton>()->SetNormalSprite("button");
    exit->GetBelow<UILabel>()->text = GetText("tuichu");
    OnClick("BtnExitEndlessTower", &UI_Level_Points::OnExit);
}

// ---- after a victory

void UI_Level_Points::OnMakeSure() {
    if (style == LvSubType::ENDLESSTOWER) {
        DelayNotices(false);
        AClientApis::EnterTowerRequest();
    } else if (style == LvSubType::EvilTREASURE) {
        OnExit();
    } else if (isAnswered) {
        Factory_UI::CreateUI(E_UIChoujiang);
        OnCloseUI();
    } else if (const Ref<SBattleControl> battle = SBattleControl::Running()) {
        isConfirmed = true;  // the cards aren't dealt yet
        battle->ClaimRewards();
    }
}

void UI_Level_Points::LevelEndCb() {
    isAnswered = true;
    Hide("Button_fuhuo");  // a level that has ended can't be fought on
    if (isConfirmed) OnMakeSure();
}

// ---- after a defeat

void UI_Level_Points::OnFuhuo() {
    DelayNotices(false);
    AClientApis::AvatarRevivedRequest(CGAvatarRevivedRequest::EType::Normal);
}

void UI_Level_Points::ReviveCb() {
    if (const Ref<SBattleControl> battle = SBattleControl::Running()) battle->PlayerRevive();
    OnCloseUI();
}

void UI_Level_Points::OnOnceMore() {
    DelayNotices(false);
    if (const Ref<SBattleControl> battle = SBattleControl::Running()) battle->OnceMore();
}
void UI_Level_Points::OnExit() {
    if (const Ref<SBattleControl> battle = SBattleControl::Running()) battle->ExitLevel();
}

/// What isn't open to him yet must not cost him his revival.
void UI_Level_Points::OnHint(ENUM_UI screen) {
    if (const std::string missing = WhatOpens(screen); !missing.empty()) {
        DelayNotices(false);
        if (const auto notices = UI_SystemNotice::Instance()) notices->AddSystemNotice(missing);
        return;
    }
    UI_Main::OnForgetUI(E_UIEMOCHENG);  // otherwise a floor of the tower leads back there
    UI_Level_Points_Delay::Open(screen);
    OnExit();
}

void UI_Level_Points_Delay::Open(ENUM_UI screen) {
    static Ref<UI_Level_Points_Delay> pending;
    if (!pending) {
        const Ref<Node> node = engine::CreateNode("UI_Level_Points_Delay");
        engine::KeepAcrossLoads(node);
        pending = node->Add<UI_Level_Points_Delay>();
    }
    pending->screen = screen;
}

/// It comes a moment after the city. Who has gone on by then, or has opened something else, doesn't need it any more.
void UI_Level_Points_Delay::SceneLoaded() {
    if (engine::TheWorld().SceneName() == LevelCtrl::main_city) return After(1, &UI_Level_Points_Delay::CreateUI);
    engine::Destroy(Ref<Node>(node));
}

void UI_Level_Points_Delay::CreateUI() {
    engine::Destroy(Ref<Node>(node));
    if (!NewGuideMgr::OpenWindows().empty()) return;
    if (screen == E_UISHOP) return UI_RandomShop::Open(EShopType::Wing);
    Factory_UI::CreateUI(screen);
}
