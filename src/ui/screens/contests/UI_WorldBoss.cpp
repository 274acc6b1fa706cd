/*
 * Accompanies a boss fight and its end. Each rank notice updates the boss's life and the list of
 * the best, and is kept in `curRank` for the closing screen. A fall leads to ShowFailUI, whose
 * timer runs TimeUpdate until the wait is over or ReviveCb ends it. The first award sets `isOver`,
 * which keeps later falls and the time-up tip from showing, and opens UI_WorldBossReward. Both
 * screens leave by way of the running battle.
 */
#include "ui/screens/contests/UI_WorldBoss.h"

#include "combat/battle/SBattleControl.h"
#include "core/Factory_UI.h"
#include "core/FightView.h"
#include "core/InitValueDefs.h"
#include "data/Effects.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "model/AAvatarClient.h"
#include "protocol/levels.h"
#include "results/FightEvents.h"
#include "results/OnlineSubsystem.h"
#include "results/Tips.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/Markup.h"
#include "ui/framework/Prices.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/hud/UI_Fight.h"

using engine::Node;
using engine::Ref;

namespace {

/// Of the boss.
void ShowLife(int left) {
    StaticFuns::GetFightUIView().SetBossBlood(float(left), float(OnlineSubsystem::worldBossMaxHp));
}

/// The best of them, in order.
std::vector<WorldBossRankInfo> First(std::size_t count, std::vector<WorldBossRankInfo> ranks) {
    // Rank 1 comes first. The list is taken by value, so sorting and cutting leave the caller's
    // own untouched, and a list shorter than `count` stays as long as it is.
    std::ranges::sort(ranks, {}, &WorldBossRankInfo::iRank);
    ranks.resize(std::min(ranks.size(), count));
    return ranks;
}

void LeaveBoss() {
    if (const Ref<SBattleControl> battle = SBattleControl::Running()) battle->ExitLevelFail();
}

}  // namespace

void UI_WorldBoss::Declare(engine::Declaration& declare) {
    declare.Answer("ShowFailUI", &UI_WorldBoss::ShowFailUI);
    declare.Answer("ShowTimeUp", &UI_WorldBoss::ShowTimeUp);
    declare.Answer("OnExit", &UI_WorldBoss::OnExit);
    declare.Answer("OnAwardConfirm", &UI_WorldBoss::OnAwardConfirm);
}

void UI_WorldBoss::FirstFrame() {
    // The player counts as up from here on. ShowFailUI uses this moment to tell a new fall from
    // one that was remembered earlier.
    upSince = ATimeManagerClient::TotalSeconds();
    Hide("UIFail");
    Hide("Ranks");
    OnClick("Buttons_BuffAdd", &UI_WorldBoss::OnBuffRequest);
    OnClick("Button_Fuhuo", &UI_WorldBoss::OnFuhuo);
    if (Has("Button_Close")) OnClick("Button_Close", &UI_WorldBoss::OnExit);
    Listen(EventDefs::WorldBossRank, &UI_WorldBoss::WorldBossCallBack);
    Listen(EventDefs::WorldBossAward, &UI_WorldBoss::AwardItem);
    Listen(EventDefs::WorldBossBuff, &UI_WorldBoss::RefreshBuffView);
    Listen(EventDefs::AvatarRevivedEvent, &UI_WorldBoss::ReviveCb);
    RefreshBuffView();
}

void UI_WorldBoss::WorldBossCallBack(const GCWorldBossRankNotify& ranks) {
    constexpr std::size_t shown = 5;
    curRank = ranks;
    ShowLife(ranks.iBossCurHp);
    Show("Ranks");
    // Without a rank of his own in the notice the label keeps what it said before.
    if (ranks.myRankInfo) SetText("Label_MyRank", GetText("wodepaiming") + std::to_string(ranks.myRankInfo->iRank));
    FillList("Playerlist", First(shown, ranks.lRankInfos), [](const Cell& row, const WorldBossRankInfo& each) {
        row.SetText("Label_Level", std::to_string(each.iRank));
        row.SetText("Label_name", PlainText(each.sAvatarName));
        // The share comes as a fraction: 0.256 is shown as 25.6%.
        row.SetText("Label_count", fmt::format("{:.1f}%", each.fHurtPercent * 100));
    });
}

/// The boss and whoever else was against him leave the scene.
void UI_WorldBoss::AwardItem(const std::vector<ItemInfo>& rewards) {
    // `exchange` returns the old value, so only the first award clears the scene and opens the
    // closing screen; a repeated one ends here.
    if (std::exchange(isOver, true)) return;
    Hide("UIFail");
    ShowLife(0);
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    for (const Ref<Node>& enemy : scene->GetPartyOtherAll({PARTY::Friend})) {
        scene->DestroyParty(enemy, enemy->Get<Data_Body>()->Party, true);
        scene->DestroyMonster(enemy, false);
        StaticFuns::DisableScripts(*enemy);
        enemy->SetActive(false);
    }
    if (const Ref<Node> screen = Factory_UI::CreateUI(E_UIWORLDBOSSREWARD)) {
        screen->Get<UI_WorldBossReward>()->SetRewardData(rewards, curRank);
    }
}

// ---- what he can buy

void UI_WorldBoss::RefreshBuffView() {
    const auto& buffs = AWorldBossBuffDataLoader::Instance();
    const int bought = Me().activityManager.GetWorldBossBuyTime();
    // The number bought is also the level: after two purchases row 2 is in force and row 3 is for
    // sale. No current row is shown as no effect, and no next row as the highest level, without a
    // button to buy.
    const AWorldBossBuffData *const now = buffs.GetData(bought), *const next = buffs.GetData(bought + 1);
    Show("BuffBox", now || next);
    Show("upBuffObj", now);
    SetText("upBuffLv", LevelMark(bought));
    SetText("BuffState", fmt::format("[00ff00]{}: {}[-]\n[FFCC00]{}: {}[-]", GetText("curWorldBossEffect"),
                                     now ? now->sDes : GetText("none"), GetText("nextWorldBossEffect"),
                                     next ? next->sDes : GetText("yidadengjishangxian")));
    Show("Buttons_BuffAdd", next);
    if (next) ShowPrice(*this, "Label_zuanshi", {int(EMoneyType::Diamond), next->iPrice});
}

void UI_WorldBoss::OnBuffRequest() {
    // Read anew at the click, so that the price checked belongs to the level that would be bought
    // now. The request itself names neither level nor price.
    const int bought = Me().activityManager.GetWorldBossBuyTime();
    const AWorldBossBuffData* const next = AWorldBossBuffDataLoader::Instance().GetData(bought + 1);
    if (!next) return CommonTip("yidadengjishangxian");
    if (Me().GetMoney() < next->iPrice) return OnlineSubsystem::diamondNotEnough();
    AClientApis::WorldBossBuyBuffRequest();
}

// ---- after a fall

/// The wait runs from the moment that the server has told. It doesn't hear of every fall: then it runs from now on.
void UI_WorldBoss::ShowFailUI() {
    if (isOver || Me().CurHp() > 0) return;
    ATimeManagerClient& times = Me().timeManagerClient;
    const int passed = times.OnCheckTime(ETimeType::WorldBossColdTime);
    // The difference is the moment of the remembered fall. With the clock at 1000, `upSince` 970
    // and 50 seconds passed, it was at 950, before he last got up, so the time is remembered anew.
    // With 20 passed it was at 980 and belongs to this fall, so the wait goes on from there.
    if (passed == 0 || ATimeManagerClient::TotalSeconds() - passed < upSince) {
        times.OnRememberTime(ETimeType::WorldBossColdTime);
    }
    Show("UIFail");
    SetText("Button_Fuhuo", TemplateLocalText::Format("zuanshifuhuo", InitValueDefs::cReviveCost));
    // Ends a timer from an earlier call, so that two don't run side by side.
    Cancel(&UI_WorldBoss::TimeUpdate);
    Every(0, 1, &UI_WorldBoss::TimeUpdate);
}

void UI_WorldBoss::TimeUpdate() {
    const int passed = Me().timeManagerClient.OnCheckTime(ETimeType::WorldBossColdTime);
    // With a wait of 30 seconds and 12 passed, 18 are left. A longer absence gives 0 and not a
    // negative time.
    const int left = std::max(InitValueDefs::cWorldBossReviveColdTime - passed, 0);
    SetText("Label_TimeUpdate", Utils_MoneyFormate::GetFormatedTimeValue(left, true));
    if (left > 0) return;
    // ShowFailUI has put the price on this button. Once the wait is over the text says that it is
    // free, and the timer ends itself.
    SetText("Button_Fuhuo", GetText("mianfeifuhuo"));
    Cancel(&UI_WorldBoss::TimeUpdate);
}

// The request is the same whether the wait is over or not: the button's text is the only
// difference made here.
void UI_WorldBoss::OnFuhuo() { AClientApis::AvatarRevivedRequest(CGAvatarRevivedRequest::EType::WoldBoss); }

void UI_WorldBoss::ReviveCb() {
    if (const Ref<SBattleControl> battle = SBattleControl::Running()) battle->PlayerRevive();
    // Whatever fall was remembered now lies before this moment, so the next ShowFailUI won't count
    // its wait from the old one.
    upSince = ATimeManagerClient::TotalSeconds();
    Hide("UIFail");
    Cancel(&UI_WorldBoss::TimeUpdate);
}

// ---- the end

void UI_WorldBoss::ShowTimeUp() {
    // After the award the closing screen offers the way out, so the tip isn't needed.
    if (!isOver) UI_SystemTip::CreateTip(GetText("boss_time_up"), {*this, &UI_WorldBoss::OnAwardConfirm});
}

/// Asks first, as the battle's own button does.
void UI_WorldBoss::OnExit() {
    if (const Ref<UI_Fight> fight = UI_Fight::Instance()) fight->GoBackCity();
}
void UI_WorldBoss::OnAwardConfirm() { LeaveBoss(); }

void UI_WorldBossReward::FirstFrame() {
    OnClick("Button_Close", &UI_WorldBossReward::OnClose);
    OnClick("Buttons_BackCity", &UI_WorldBossReward::OnGetReward);
}

void UI_WorldBossReward::SetRewardData(const std::vector<ItemInfo>& rewards, const GCWorldBossRankNotify& ranks) {
    constexpr std::size_t shown = 7;
    // This is the life from the last rank notice. The 0 that AwardItem shows goes to the life bar
    // alone and doesn't change it.
    if (ranks.iBossCurHp > 0) SetText("Label_end", GetText("boss_escaped"));
    FillList("List", First(shown, ranks.lRankInfos), [](const Cell& row, const WorldBossRankInfo& each) {
        row.SetText("Label_rank", std::to_string(each.iRank));
        row.SetText("Label_name", PlainText(each.sAvatarName));
        row.SetText("Label_job", GetText(fmt::format("content{}", each.contentID)));
        row.SetText("Label_cisha", Utils_MoneyFormate::GetFormatedIntValue(each.iDPS));
        row.SetText("Label_top", Utils_MoneyFormate::GetFormatedIntValue(each.maxHurt));
    });
    const auto show = [&](const char* label, int item) {
        // Takes the first entry with this id, and an item that wasn't won is shown as 0.
        const auto won = std::ranges::find(rewards, item, &ItemInfo::contentID);
        SetText(label, Utils_MoneyFormate::GetFormatedIntValue(won == rewards.end() ? 0 : won->num));
    };
    show("Label_yuanbao", InitValueDefs::id_gold);
    show("Label_sw", InitValueDefs::id_prestige);
}

void UI_WorldBossReward::OnClose() {
    OnGetReward();
    OnCloseUI();
}
void UI_WorldBossReward::OnGetReward() { LeaveBoss(); }
