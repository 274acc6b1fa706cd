#include "ui/screens/levels/UI_LevelChoice.h"

#include "core/Events.h"
#include "core/Factory_UI.h"
#include "core/InitValueDefs.h"
#include "core/Testers.h"
#include "data/Missions.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "model/MissionText.h"
#include "model/MyAvatar.h"
#include "net/AClientApis.h"
#include "results/Tips.h"
#include "scene/Data_Body.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_SystemTip.h"

using engine::Ref;

namespace {

const ALevelInfo* RecordOf(const LevelAStruct& level) {
    return Me().levelComponentClient.FindLevelInfo(level.levelAID);
}

/// What can be bought more of, by the style of the level.
struct MoreRuns {
    LvSubType style;
    EVipWelfare welfare;
    FastBuyEvent::BuyType buyType;
    int (AAvatarCommon::*bought)() const;
};
constexpr MoreRuns moreRuns[] = {{LvSubType::ELITE, EVipWelfare::EliteLevelBuyCount,
                                  FastBuyEvent::BuyType::ElitelBuyType, &AAvatarCommon::GetEliteLevelCount},
                                 {LvSubType::DEVIL, EVipWelfare::DevilLevelBuyCount,
                                  FastBuyEvent::BuyType::DevilBuyType, &AAvatarCommon::GetDevilLevelCount}};

const MoreRuns* MoreOf(const LevelAStruct& level) {
    const auto found = std::ranges::find(moreRuns, LvSubType(level.levelABattleStyle), &MoreRuns::style);
    return found == std::end(moreRuns) ? nullptr : found;
}

/// What the player has chosen last, and the mission that he followed then.
struct LastChoice {
    int level = 0, mission = 0;
};
std::map<std::pair<std::int64_t, int>, LastChoice> lastChoices;  // by avatar, and by the kind of the screen

int FollowedMission() {
    const std::shared_ptr<AMission>& mission = DataManager::CurTask();
    return mission ? mission->mContentID() : 0;
}

std::string RunsLeftToday(const LevelAStruct& level) {
    const MoreRuns* const more = MoreOf(level);
    const ALevelInfo* const record = RecordOf(level);
    if (level.levelAMaxCompleteTimes < 1) return GetText("nolimit");
    return std::to_string(level.levelAMaxCompleteTimes + (more ? (Me().*more->bought)() : 0) -
                          (record ? record->dailyTime : 0));
}

}  // namespace

void UI_LevelChoice::BindChoice() {
    OnClick("Buttons03", &UI_LevelChoice::OnEnterLevel);
    OnClick("Buttons04", &UI_LevelChoice::OnRushLevel);
    OnClick("Buttons05", &UI_LevelChoice::OnTeam);
    if (Has("BuyBtn")) OnClick("BuyBtn", &UI_LevelChoice::OnBuy);
    Listen(EventDefs::ParamUpdateEvent, &UI_LevelChoice::RefreshChoice);
    RefreshChoice();
}

bool UI_LevelChoice::IsUnlocked(const LevelAStruct& level) {
    return Testers::bUnlockedAllLevel || Me().CheckLevelUnlocked(level.levelAID);
}

bool UI_LevelChoice::IsWanted(const LevelAStruct& level) {
    const std::shared_ptr<AMission>& mission = DataManager::CurTask();
    return mission && mission->data() &&
           (mission->data()->levelID == level.levelAID || mission->GetTargetID() == level.levelAID);
}

void UI_LevelChoice::ChooseToStay(int levelID) {
    lastChoices[{Me().AvatarID, UITage}] = {levelID, FollowedMission()};
    Choose(levelID);
}

int UI_LevelChoice::LastChosen() const {
    const LastChoice last = ValueIn(lastChoices, {Me().AvatarID, UITage});
    return last.mission == FollowedMission() ? last.level : 0;
}

void UI_LevelChoice::Choose(int levelID) {
    chosenID = levelID;
    const LevelAStruct* const level = Chosen();
    if (!level) return;
    const std::pair<int, int> brings[] = {{InitValueDefs::id_exp, level->levelAFullExperience},
                                          {InitValueDefs::id_gold, level->levelAFullMoney},
                                          {InitValueDefs::id_skill_point, level->levelAX},
                                          {level->dropItem1, 0},
                                          {level->dropItem2, 0},
                                          {level->dropItem3, 0}};
    std::vector<std::pair<const AContentBase*, int>> rewards;
    for (const auto& [id, amount] : brings) {
        const bool isMoney = id < InitValueDefs::id_curhp;
        const AContentBase* const item = FindItem(id);
        if (item && (!isMoney || amount > 0)) rewards.emplace_back(item, amount);
    }
    FillList("AwardList", rewards, [](const Cell& cell, const auto& reward) {
        const auto& [item, amount] = reward;
        ShowItem(cell, *item, {amount > 0 ? std::to_string(amount) : "", amount > 0 ? "" : LevelOf(*item)});
    });
    SetText("Label_Tili_Value", std::to_string(level->levelALevelCost));
    if (Has("Label_zhanli")) SetText("Label_zhanli", std::to_string(level->exceptedFightingCapacity));
    RefreshChoice();
}

void UI_LevelChoice::RefreshChoice() {
    SetText(Has("Label_huoli") ? "Label_huoli" : "Label_Star",
            GetText("tili") + fmt::format("{}/{}", StaticFuns::GetColoredCurEnergy(), Me().GetFullEnergy()));
    const LevelAStruct* const level = Chosen();
    if (!level) return;
    SetText("Label_Cishu_Value", RunsLeftToday(*level));
    Show("Buttons04", RecordOf(*level));
    if (Has("BuyBtn")) Show("BuyBtn", MoreOf(*level));
}

// ---- chapters

void UI_LevelChoice::BindPages(const std::vector<Levels>& chapters) {
    OnClick("Buttons_arrowleft", &UI_LevelChoice::Turn, -1);
    OnClick("Buttons_arrowright", &UI_LevelChoice::Turn, 1);
    const auto target = std::ranges::find_if(chapters, [this](const Levels& levels) {
        return std::ranges::find(levels, TargetLvId, &LevelAStruct::levelAID) != levels.end();
    });
    int page = 0, last = -1, wanted = -1;
    maxPage = -1;
    for (const Levels& levels : chapters) {
        for (const LevelAStruct* const level : levels) {
            if (level->levelAID == LastChosen()) last = page;
            if (IsWanted(*level)) wanted = page;
            if (maxPage < 0 && !RecordOf(*level) && !Testers::bUnlockedAllLevel) maxPage = page;
        }
        if (maxPage >= 0) break;
        ++page;
    }
    if (maxPage < 0) maxPage = std::max(page - 1, 0);
    curPage = target != chapters.end() ? int(target - chapters.begin())
              : last >= 0              ? last
              : wanted >= 0            ? wanted
                                       : maxPage;
    OpenPage();
}

void UI_LevelChoice::Turn(int by) {
    const int page = std::clamp(curPage + by, 0, maxPage);
    if (page != std::exchange(curPage, page)) OpenPage();
}

void UI_LevelChoice::OpenPage() {
    Show("Buttons_arrowleft", curPage > 0);
    Show("Buttons_arrowright", curPage < maxPage);
    ShowPage(curPage);
}

// ---- what can be done with it

void UI_LevelChoice::OnEnterLevel() {
    const LevelAStruct* const level = Chosen();
    if (!level) return;
    // Who can't enter yet is told so by the answer.
    const bool isOpen = StaticFuns::WhatOpensLevel(chosenID).empty();
    if (!isOpen || Me().GetFightPower() >= level->exceptedFightingCapacity) return Enter();
    UI_SystemTip::CreateTip(GetText("ensureFightingCapacity"), {*this, &UI_LevelChoice::Enter});
}

void UI_LevelChoice::Enter() { AClientApis::EnterLevelRequest(chosenID, false); }

void UI_LevelChoice::OnRushLevel() {
    constexpr int stronger = 20;  // than a devil's level asks for
    const LevelAStruct* const level = Chosen();
    if (!level) return;
    const int needed = level->avatarLevel + stronger;
    if (LvSubType(level->levelABattleStyle) == LvSubType::DEVIL && Me().GetLevel() < needed) {
        UI_SystemTip::CreateTip(TemplateLocalText::Format("rushneedlevel", needed), {});
        return;
    }
    if (const Ref<engine::Node> screen = Factory_UI::CreateUI(E_UIRUSH)) {
        screen->GetOrAdd<Data_Base>()->Id = chosenID;
        OnCloseUI();
    }
}

void UI_LevelChoice::OnTeam() {
    if (const Ref<engine::Node> screen = Factory_UI::CreateUI(E_UITeam)) {
        screen->GetOrAdd<Data_Base>()->Id = chosenID;
        OnCloseUI();
    }
}

void UI_LevelChoice::OnBuy() {
    const LevelAStruct* const level = Chosen();
    const MoreRuns* const more = level ? MoreOf(*level) : nullptr;
    if (!more) return;
    const int needed = AVipDataLoader::Instance().GetMinVipLvWithWelfare(more->welfare);
    if (Me().GetVipLevel() < needed) return OnlineSubsystem::vipNotEnough(needed);
    EventListener::Instance().DispatchEvent(FastBuyEvent(more->buyType, 1));
}
