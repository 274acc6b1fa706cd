#include "ui/screens/pvp/UI_Arena.h"

#include "actors/ModelManager.h"
#include "core/ApiDateTime.h"
#include "core/Factory_UI.h"
#include "core/InitValueDefs.h"
#include "core/Level_Change.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "engine/World.h"
#include "model/AArenaManagerClient.h"
#include "model/AAvatarClient.h"
#include "model/ATimeManagerClient.h"
#include "protocol/people.h"
#include "protocol/ranks.h"
#include "results/AvatarRequests.h"
#include "results/FightEvents.h"
#include "toolkit/Markup.h"
#include "toolkit/UIText.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"
#include "ui/framework/Prices.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/hud/UI_Main.h"
#include "ui/screens/company/UI_Rank.h"

namespace {

constexpr int opponents = 4;

AArenaManagerClient& ArenaManager() { return AArenaManagerClient::Instance(); }

/// "Rank: 12"
template <class Value>
std::string Named(const char* key, const Value& value) {
    return fmt::format("{}: {}", GetText(key), value);
}

}  // namespace

void UI_Arena::FirstFrame() {
    OnClick("Button_Close", &UI_Arena::PvPUIClose);
    OnClick("Buttons_All", &UI_Arena::OpenPaihang);
    OnClick("Buttons_LeftTime", &UI_Arena::ClearTime);
    OnClick("Buttons_LeftNum", &UI_Arena::OnBuyTime);
    OnClick("ButtonsLingjiang", &UI_Arena::ShowAward, true);
    OnClick("Button_backAward", &UI_Arena::ShowAward, false);
    OnClick("Buttons_award", &UI_Arena::ReceiveAward);
    Listen(EventDefs::ParamUpdateEvent, &UI_Arena::ShowMe);
    Listen(EventDefs::ArenResult, &UI_Arena::Refresh);
    Listen(EventDefs::PVPAward, &UI_Arena::PvPAward);
    Listen(EventDefs::PVPBroadcaset, &UI_Arena::PvPBroadcast);
    ShowMe();
    PvPAward({});
    Refresh();
    Every(0, 1, &UI_Arena::TimeUpdate);
    UI_Main::isLobbyWaiting = AClientApis::SelectArena(opponents);
    AClientApis::SelectArenaChallengeLogRequest();
}

void UI_Arena::ShowMe() {
    SetSprite("Spritehead", GetText(fmt::format("chead{}", Me().GetContentID())));
    SetText("Label_Avatarname", Me().AvatarName());
    SetText("Label_level", std::to_string(Me().GetLevel()));
    SetText("Label_me", std::to_string(Me().GetFightPower()));
    SetText("Buttons_shengwang", std::to_string(Me().GetIntParamValue(ParamNameDefs::Prestige)));
    SetText("Label_liansheng", Named("liansheng", Me().GetIntParamValue(ParamNameDefs::ArenaContinueWinNum)));
    for (const char* const rank : {"Label_paihang", "Label_JiangliRank"}) {
        SetText(rank, Named("paiming", Me().GetIntParamValue(ParamNameDefs::ArenaRank)));
    }
    SetText("Label_tili", Named("shengyutiaozhancishu", ArenaManager().GetValidChallengeNum()));
    ShowPrice(*this, "TimeCost", {int(EMoneyType::Diamond), InitValueDefs::ARENA_BUY_ARENACOOLDOWN_COST});
}

void UI_Arena::TimeUpdate() {
    const std::uint64_t today = ApiDateTime::Today();
    if (today != rewardDay && AClientApis::FetchArenaRewardRequest(false)) rewardDay = today;
    const int left = std::max(ArenaManager().GetColdTimeSeconds(), 0);
    for (const char* const part : {"Label_time", "SpriteSpeed"}) Show(part, left > 0);
    Show("Buttons_LeftTime", left > 0 && ArenaManager().GetValidChallengeNum() > 0);
    SetText("Label_time", Named("julixiacitiaozhanshijian", Utils_MoneyFormate::GetFormatedTimeValue(left, true)));
}

void UI_Arena::Refresh() {
    using Opponent = SelectArenaResult::ArenaRankInfo;
    FillList("Playerlist", ArenaManager().avatarList, [this](const Cell& row, const Opponent& each) {
        row.SetText("Label_cell_name", PlainText(each.sNickName));
        row.SetText("Label_cell_level", LevelMark(each.iAvatarLvl));
        row.SetText("Label_cell_paiming", fmt::format("{}{}{}", GetText("di"), each.iRank, GetText("ming")));
        const auto model = ModelManager::InitModelWithSuit(
            row.Find("Avata01"), {each.iContentID, each.iSuitID1, each.iSuitID2, each.iSuitID3});
        if (model) OnClick(Cell(*model), &UI_Arena::OnCheckAvatarInfo, each.iAvatarID);
        OnClick(row, "Buttons_Battle", &UI_Arena::OnChallenge, each.iAvatarID);
    });
}

// ---- where the buttons lead

/// Over a duel it leads back to the city.
void UI_Arena::PvPUIClose() {
    if (engine::TheWorld().SceneName() == LevelCtrl::pvp_level) Level_Change::LevelGo(LevelCtrl::main_city);
    UI_Main::OnForgetUI(E_UIDARENA);
    OnCloseUI();
}

void UI_Arena::OpenPaihang() {
    if (const auto ranks = Factory_UI::CreateUI(E_UIRANK)) ranks->Get<UI_Rank>()->mChoice = ETopType::TopOfArena;
}

void UI_Arena::OnChallenge(std::int64_t avatarID) { AClientApis::ArenaChallenge(avatarID); }
void UI_Arena::OnCheckAvatarInfo(std::int64_t avatarID) { AClientApis::CheckAvatarParamRequest(avatarID); }
void UI_Arena::ClearTime() { AClientApis::BuyArenaCoolDown(); }

void UI_Arena::OnBuyTime() {
    UI_SystemTip::CreateTip(TemplateLocalText::Format("arenaChallengeBuyNum", Me().GetArenaBuyNumCost()),
                            {*this, &UI_Arena::BuyArenaNum});
}
void UI_Arena::BuyArenaNum() { AClientApis::BuyArenaNumRequest(); }

// ---- what the day brings, and what has happened

void UI_Arena::ShowAward(bool isShown) { Show("Award", isShown); }

void UI_Arena::ReceiveAward() {
    AClientApis::FetchArenaRewardRequest(true);
    ShowAward(false);
}

void UI_Arena::PvPAward(const GCFetchArenaRewardResult& award) {
    const bool isThere = award.goldNum > 0;
    for (const char* const button : {"ButtonsLingjiang", "Buttons_award"}) {
        StaticFuns::EnableObject(Find(button), isThere);
    }
    const std::pair<int, int> items[] = {{InitValueDefs::id_gold, award.goldNum},
                                         {InitValueDefs::id_prestige, award.prestigeNum}};
    if (isThere) ShowRewards(*this, "AwardItems", items);
}

void UI_Arena::PvPBroadcast(const std::vector<SelectArenaChallengeLogResult::ArenaChallengeLog>& log) {
    const auto lines = Find<UITextList>("MoreBattle");
    lines->Clear();
    std::string line;
    for (const auto& duel : log) {
        const bool isMine = duel.sChallengeName == Me().AvatarName();
        const bool isWon = duel.iCombatResult == int(ArenaChallengeNotify::ECombatResult::Win);
        const char* const key = isMine  ? isWon ? "tiaozhanchenggong" : "tiaozhanshibai"
                                : isWon ? "beitiaozhanchenggong"
                                        : "beitiaozhanshibai";
        const int passed = int(ATimeManagerClient::TotalSeconds() - duel.iTime);
        line = TemplateLocalText::Format(key, Utils_MoneyFormate::GetFormatedTimeValue(passed, true),
                                         PlainText(isMine ? duel.sBeChallengeName : duel.sChallengeName));
        lines->Add(line);
    }
    SetText("Label_battleOnce", line);
}
