/*
 * Shows the active points of the day as a number and a row of ten stars, with the behaviours that
 * bring them and the rewards they open. One callback draws it all from the avatar's component,
 * first with what is known and again whenever the event arrives. A table gives each behaviour the
 * screen where it is done and the conditions for going there, which are checked on the click.
 * Claiming a reward only sends a request.
 */
#include "ui/screens/contests/UI_ActivePoint.h"

#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "core/GameConstants.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/activities.h"
#include "results/Tips.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"
#include "ui/hud/NewGuideMgr.h"
#include "ui/hud/UI_Main.h"
#include "ui/screens/pvp/UI_Activity.h"
#include "ui/screens/shops/UI_RandomShop.h"

namespace {

using enum EActivePointBehavior;

// Both take a number and return what is still missing as a text, empty if nothing is. They differ
// in the number: this one is given a screen, the next a row of the guide.
constexpr auto byScreen = NewGuideMgr::WhatOpensModel;
constexpr auto byRow = NewGuideMgr::WhatOpensModelById;

/// Where each of them is done, and what the tutorial must have introduced before.
constexpr struct Way {
    EActivePointBehavior to;
    ENUM_UI screen;
    // Null means that no tutorial step is needed, and the number below is then not used.
    std::string (*whatOpens)(int) = nullptr;
    int introduced = 0;
    // Zero asks for no level.
    int level = 0;  // of the avatar
    // It matters only where the screen that opens has a UI_Activity. The other ways keep the
    // default.
    EActivity event = EActivity::Num;
} ways[] = {
    {Elite, E_UILEVEL_ELITE, nullptr, 0, UI_Main::eliteLevel},
    {Devil, E_UILEVEL_VIP, byRow, GameConstants::NewGuideVipLevel, 15},
    {Arena, E_UIDARENA, byScreen, E_UIDARENA},
    {WorldBoss, E_UIACTIVITY, byScreen, E_UIACTIVITY, 0, EActivity::WorldBoss},
    {DailyRound, E_UIDAILYMISSION, byRow, GameConstants::NewGuideDaily},
    {GuessWhat, E_UIACTIVITY, byScreen, E_UIACTIVITY, 0, EActivity::GuessWhat},
    {RefreshBlackMarket, E_UISHOP},
    {FriendInteraction, E_UIFriend},
    {Astral, E_UIASTRAL, byRow, GameConstants::NewGuideZhanxing},
    {TaoGold, E_UIEXCHANGE, byScreen, E_UIEXCHANGE},
    {DailyCheck, E_UIWELFARE, byScreen, E_UIWELFARE},
    {Rob, E_UIACTIVITY, byScreen, E_UIACTIVITY, 0, EActivity::RobPvp},
    {PVP, E_UIACTIVITY, byScreen, E_UIACTIVITY, 0, EActivity::PVP1V1},
};

}  // namespace

/// For buttons that a layout may add.
void UI_ActivePoint::Declare(engine::Declaration& declare) {
    declare.Answer("OnRecharge", &UI_ActivePoint::OnRecharge);
    declare.Answer("OnVipCard", &UI_ActivePoint::OnVipCard);
}

void UI_ActivePoint::FirstFrame() {
    // Listening comes before the request, so the answer finds its listener. The call in between
    // fills the screen while the answer is awaited.
    Listen(EventDefs::ActivePointEvent, &UI_ActivePoint::ActivePointCB);
    ActivePointCB();
    AClientApis::ActivePointStatusRequest();
}

void UI_ActivePoint::ActivePointCB() {
    const AActivePointComponent& points = Me().activePointComponentClient;
    const int current = points.CurrentActivePoint();
    SetText("Label_Star", fmt::format("{}/{}", current, points.TotalActivePoint()));
    UpdateStar(current, points.TotalActivePoint());
    FillList("Gridlist", points.LookupAllActivePoint(), [this](const Cell& row, const AActivePoint& point) {
        row.Root().name = fmt::format("Point{}", point.data->m_iID);
        row.SetText("Label_name", point.data->m_sBehavior);
        row.SetText("Label_count", fmt::format("{}/{}", point.FinishedTimes, point.data->m_iTimes));
        row.SetText("Label_huoyue", fmt::format("+{}", point.data->m_iAddActivePoint));
        row.SetText("Table_Goto", GetText(point.IsFinished() ? "finished" : "goto"));
        StaticFuns::EnableObject(row.Find("Table_Goto"), !point.IsFinished());
        OnClick(row, "Table_Goto", &UI_ActivePoint::OnGotoClick, point.data->m_iID);
    });
    FillList("Girdaward_Right", points.LookupAllActivePointPReward(),
             [&](const Cell& row, const AActivePointReward& reward) {
                 const AActivePointRewardData& data = *reward.data;
                 const AContentBase* const item = FindItem(data.m_iContentID);
                 if (item) ShowItem(*row.Find("AwardItem"), *item);
                 row.SetText("Label", TemplateLocalText::Format("needactivepoing", data.m_iActivePoint));
                 if (reward.bGet) row.SetText("Button_Lingqu", GetText("rewardgetted"));
                 // Exactly enough is enough: with 50 points a reward for 50 can be claimed and one
                 // for 60 can't. One already taken stays disabled.
                 StaticFuns::EnableObject(row.Find("Button_Lingqu"), !reward.bGet && current >= data.m_iActivePoint);
                 OnClick(row, "Button_Lingqu", &UI_ActivePoint::OnGetClick, data.m_iID);
             });
}

/// Each lit one stands for a tenth. The share's rounding decides at the borders: 3 of 10 light four, 7 of 10 seven.
void UI_ActivePoint::UpdateStar(int current, int total) {
    // The division is done in float and compared as double, and that decides the borders. 3/10
    // becomes about 0.30000001, just above 0.3, and lights the fourth star; 7/10 becomes about
    // 0.69999999, just below 0.7, and leaves the eighth dark. Dividing in double would light three
    // for 3 of 10. Without a total the share is 0 and no star is lit.
    const double share = total > 0 ? float(current) / float(total) : 0;
    for (int star = 1; star <= 10; ++star) {
        const bool isLit = share > (star - 1) / 10.0;
        Find<UISprite>(fmt::format("Sprite{:02}", star))->color =
            isLit ? engine::Color{} : engine::Color{0, 0, 0, 0.5f};
    }
}

// The tutorial is checked before the level, and the first obstacle is the one that the player is
// told. A behaviour without a way in the table does nothing.
void UI_ActivePoint::OnGotoClick(int behaviour) {
    const auto way = std::ranges::find(ways, EActivePointBehavior(behaviour), &Way::to);
    if (way == std::end(ways)) return;
    const std::string missing = way->whatOpens ? way->whatOpens(way->introduced) : "";
    if (!missing.empty()) return TextTip(missing);
    if (Me().GetLevel() < way->level) return OnlineSubsystem::lowLevelTip(way->level);
    const engine::Ref<engine::Node> screen = Factory_UI::CreateUI(way->screen);
    // If no screen comes up, this one stays open.
    if (!screen) return;
    if (way->screen == E_UISHOP) screen->Send("defaultShop", int(EShopType::RandomShop));
    // The event is handed to the new screen before this one closes, so that it can open at the
    // right contest.
    if (const auto events = screen->Get<UI_Activity>()) events->chosen = way->event;
    OnCloseUI();
}

void UI_ActivePoint::OnRecharge() { Factory_UI::CreateUI(E_UIPayment); }
void UI_ActivePoint::OnVipCard() { Factory_UI::CreateUI(E_UICOOKIESHOP); }

// Nothing is marked as taken here. The row changes when ActivePointCB draws it again.
void UI_ActivePoint::OnGetClick(int reward) { AClientApis::ActivePointRewardRequest(reward); }
