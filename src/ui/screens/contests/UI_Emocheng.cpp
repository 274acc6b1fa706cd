/*
 * Runs the screen of an endless tower, with the climb floor by floor on one side and on the other
 * a sweep of floors below the highest one reached. Everything shown is read from the avatar and
 * its sweep manager; the buttons send requests, those that may cost something after a question,
 * and events bring the redrawing. Refresh draws the whole, while ShowProgress draws the sweep and
 * ends in ShowTime, which also runs on a timer. Which side is active decides what closing and the
 * rewards buttons do.
 */
#include "ui/screens/contests/UI_Emocheng.h"

#include "core/Factory_UI.h"
#include "core/InitValueDefs.h"
#include "core/typeParser.h"
#include "data/Levels.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "model/AAvatarClient.h"
#include "protocol/endlesstower.h"
#include "results/Tips.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_Pager.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/hud/UI_Main.h"

using InitValueDefs::cTowerDoubleRewardItemID;
using InitValueDefs::cTowerResetItemID;

namespace {

// Refresh also uses this to work out a floor's page, so paging and that sum must share it.
constexpr int perPage = 5;

bool IsDoubled() { return Me().GetIntParamValue(ParamNameDefs::TowerDoubleReward) == 1; }

/// What it takes: the item, or diamonds without one.
std::string PriceText(int token, const char* withItem, const char* withDiamonds, int diamonds) {
    // An unknown item only leaves the name empty. This makes the words of the question and takes
    // nothing.
    const AContentBase* const item = FindItem(token);
    const std::string name = item ? item->m_sName : "";
    return Held(token) > 0 ? TemplateLocalText::Format(withItem, name)
                           : TemplateLocalText::Format(withDiamonds, name, diamonds);
}

/// Of the last floors, from the text that the server keeps: "1001,500:1002,40".
std::map<int, int> RewardsOfClimb() {
    constexpr std::size_t most = 20;
    // The entries are views into this string, so it has to outlive them.
    const std::string text = Me().GetStringParamValue(ParamNameDefs::TowerRewards);
    const std::vector<std::string_view> entries = typeParser::Split(text, ':');
    std::map<int, int> rewards;
    // With 25 entries this starts at 5; with 3 the minimum makes it 0, where a plain subtraction
    // of 20 would wrap around, the sizes being unsigned.
    for (std::size_t i = entries.size() - std::min(entries.size(), most); i < entries.size(); ++i) {
        const std::vector<int> pair = typeParser::StringToArray(entries[i], ',');
        // Entries that aren't a pair are passed over, and the same item adds up:
        // "1001,500:1002,40:1001,100" gives 600 of 1001 and 40 of 1002.
        if (pair.size() == 2) rewards[pair[0]] += pair[1];
    }
    return rewards;
}

}  // namespace

void UI_Emocheng::FirstFrame() {
    OnClick("Button_Close", &UI_Emocheng::OnClose);
    OnClick("enterBtn", &UI_Emocheng::OnEnter);
    OnClick("resetBtn", &UI_Emocheng::OnReset);
    OnClick("doubleRewardBtn", &UI_Emocheng::OnDoubleReward);
    OnClick("IconDegula", &UI_Emocheng::OnIconDegula);
    OnClick("rewardsBtn", &UI_Emocheng::OnRewards);
    OnClick("guajiRewardsBtn", &UI_Emocheng::OnRewards);
    OnClick("rewardsCloseBtn", &UI_Emocheng::OnRewardClose);
    // One method serves both directions, and the bound value says which.
    OnClick("toGuajiSceneBtn", &UI_Emocheng::ShowSweep, true);
    OnClick("returnBtn", &UI_Emocheng::ShowSweep, false);
    OnClick("guajiBtn", &UI_Emocheng::OnRush);
    OnClick("guajiAccBtn", &UI_Emocheng::OnRushAcc);
    OnChange<UI_Pager>("Pages", &UI_Emocheng::ShowFloors);
    Listen(EventDefs::TowerRefresh, &UI_Emocheng::Refresh);
    Listen(EventDefs::TowerRush, &UI_Emocheng::ShowProgress);
    Listen(EventDefs::RushNotifyEvent, &UI_Emocheng::ShowProgress);
    // The end of a sweep changes the clock and the buttons but not what was found, so the lines
    // aren't drawn again.
    Listen(EventDefs::TowerStopRush, &UI_Emocheng::ShowTime);
    UI_Main::OnRememberUI(E_UIEMOCHENG);  // a floor leads back here

    const AContentBase* const token = FindItem(cTowerDoubleRewardItemID);
    if (token) Find("IconDegula")->Find("Icon03")->Get<UISprite>()->spriteName = token->m_sIconName;
    Hide("rewardPanel");
    ShowSweep(false);
    Refresh();
    // Between events nothing else would move the clock.
    Every(0, 0.5f, &UI_Emocheng::ShowTime);
}

void UI_Emocheng::OnClose() {
    // From the sweep the button only goes back to the climb. From there it leaves, and first takes
    // back what FirstFrame had remembered, so that the screen isn't returned to.
    if (Find("GuajiScene")->IsActive()) return ShowSweep(false);
    UI_Main::OnForgetUI(E_UIEMOCHENG);
    OnCloseUI();
}

// ---- the climb

/// It begins at the page that holds the next floor, also from the bottom again. While he climbs, he turns the pages.
void UI_Emocheng::Refresh() {
    const int current = Me().GetCurTowerCount();
    // The page jumps only if the count is below the one last shown, as when 23 falls to 0; a
    // rising count leaves the player's page alone. The next floor is current + 1 and pages count
    // from 0, so after 4 floors it is on page 0 and after 5, as floor 6, on page 1.
    if (current < std::exchange(shownCount, current)) Find<UI_Pager>("Pages")->SetPage(current / perPage);
    ShowFloors();
    ShowClimb();
    ShowProgress();
}

void UI_Emocheng::ShowFloors() {
    // The first colour of each pair is for the name, the second for the list of drops.
    constexpr const char *next[] = {"ff00ff", "ffeb04"}, *won[] = {"00ff00", "ffffff"},
                         *locked[] = {"808080", "808080"};
    const int current = Me().GetCurTowerCount();
    const auto& all = ATowerEndlessDataLoader::Instance();
    const std::vector<ATowerEndlessData> floors(all.begin(), all.end());
    FillList("Floors", Find<UI_Pager>("Pages")->PageOf(floors, perPage), [&](const Cell& row, const auto& floor) {
        // With 7 floors done, 1 to 7 are won, 8 is next and those from 9 on are locked.
        const auto& colors = floor.id > current + 1 ? locked : floor.id == current + 1 ? next : won;
        row.SetText("Label_name",
                    fmt::format("[{}]{}", colors[0], TemplateLocalText::Format("emochengName", floor.id)));
        row.SetText("Label_droplist", fmt::format("[{}]{}", colors[1], floor.sDes));
    });
}

void UI_Emocheng::ShowClimb() {
    const AAvatarClient& me = Me();
    const int current = me.GetCurTowerCount(), highest = me.GetMaxTowerCount(), free = me.GetTowerFreeTime();
    // Null means that the top is reached. The count then stays at the last floor, and a text about
    // the top replaces the level needed.
    const ATowerEndlessData* const next = ATowerEndlessDataLoader::Instance().OnGetData(current + 1);
    const bool isHighEnough = next && me.GetLevel() >= next->minLevel;
    SetText("labelCurCount", TemplateLocalText::Format("emochengCurCount", next ? current + 1 : current));
    SetText("labelMinLevel", next ? fmt::format("[{}]{}", isHighEnough ? "00ff00" : "cccccc",
                                                TemplateLocalText::Format("emochengMinLevel", next->minLevel))
                                  : GetText("emochengTop"));
    SetText("labelMaxCount", TemplateLocalText::Format("emochengMaxCount", highest));
    SetText("labelCurResetTime", free > 0 ? TemplateLocalText::Format("emochengFreeTime", free)
                                          : TemplateLocalText::Format("emochengBuyTime", me.GetTowerBuyTime()));
    Show("freeResetBtn", free > 0);
    SetText("doubleRewardBtn", GetText(IsDoubled() ? "emochengUsedDouble" : "emochengUseDouble"));
    Find("IconDegula")->Find("Icon02", true)->SetActive(IsDoubled());
    SetText("labelGuajiCount", TemplateLocalText::Format("guajiCount", current, highest));
    // A sweep covers the floors between the present one and the highest reached, so there is
    // nothing to sweep once they are equal.
    for (const char* const button : {"toGuajiSceneBtn", "guajiBtn"}) {
        StaticFuns::EnableObject(Find(button), current < highest);
    }
}

void UI_Emocheng::OnEnter() { AClientApis::EnterTowerRequest(); }

// Free resets go first. After them come the bought ones, for which the question names the item if
// one is held and diamonds otherwise. With neither left only a tip appears.
void UI_Emocheng::OnReset() {
    const int free = Me().GetTowerFreeTime();
    if (free < 1 && Me().GetTowerBuyTime() < 1) return CommonTip("emocheng_no_resets");
    std::string question = free > 0 ? GetText("emochengResetPopupFree")
                                    : PriceText(cTowerResetItemID, "emochengResetPopupUseItem",
                                                "emochengResetPopupUseDiamond", InitValueDefs::cTowerResetPrice);
    // The player is told before he agrees, as his doubled rewards are at stake.
    if (IsDoubled()) question += '\n' + GetText("emocheng_double_ends");
    UI_SystemTip::CreateTip(TemplateLocalText::Format("emochengResetPopup", question), {*this, &UI_Emocheng::Reset});
}
void UI_Emocheng::Reset() { AClientApis::ResetTowerRequest(); }

void UI_Emocheng::OnDoubleReward() {
    if (IsDoubled()) return CommonTip("emochengAlreadyDoubled");
    const std::string question = PriceText(cTowerDoubleRewardItemID, "emochengDoublePopupUseItem",
                                           "emochengDoublePopupUseDiamond", InitValueDefs::cTowerDoubleRewardPrice);
    UI_SystemTip::CreateTip(TemplateLocalText::Format("emochengDoublePopup", question),
                            {*this, &UI_Emocheng::DoubleReward});
}
void UI_Emocheng::DoubleReward() { AClientApis::DoubleTowerRewardRequest(); }

void UI_Emocheng::OnIconDegula() {
    const auto tip = OpenItemTip(E_UIITEMTIP, cTowerDoubleRewardItemID, cTowerDoubleRewardItemID);
    if (tip) tip->NumInBag = Held(cTowerDoubleRewardItemID);
}

void UI_Emocheng::OnRewards() {
    const bool isSweep = Find("GuajiScene")->IsActive();
    ItemCounts items;
    // Both choices are maps from item to count: the sweep's own totals, or those read from the
    // last entries of the climb.
    for (const auto& [id, count] : isSweep ? Me().towerRushManager.dItemNums : RewardsOfClimb()) {
        const AContentBase* const item = FindItem(id);
        // Unknown items and empty counts are left out here, so the check for no rewards below
        // looks at what can really be shown.
        if (item && count > 0) items.emplace_back(item, count);
    }
    ShowItems(*this, "rewardTable", items, [](const AContentBase& item, int count) {
        return ItemLook{.count = Utils_MoneyFormate::GetFormatedIntValue(count), .frame = int(item.m_ePropQuality)};
    });
    Show("NoRewards", items.empty());
    Show("rewardPanel");
}

// ---- the sweep

void UI_Emocheng::ShowSweep(bool isShown) {
    // Whether this node is active is the only record of the side that is open. OnClose and
    // OnRewards read it.
    Show("GuajiScene", isShown);
    Show("Climb", !isShown);
    ShowProgress();
}

/// The newest floor stands at the bottom.
void UI_Emocheng::ShowProgress() {
    constexpr int lines = 3;
    const ATowerRushManager& sweep = Me().towerRushManager;
    auto floor = sweep.dCountsItemNums.rbegin();
    for (int line = lines; line > 0; --line) {
        const Cell row(*Find(fmt::format("Process{}", line)));
        const bool isThere = floor != sweep.dCountsItemNums.rend();
        row.Root().SetActive(isThere);
        if (!isThere) continue;
        const auto& [number, found] = *floor++;
        std::string items;
        for (const auto& [id, count] : found) {
            const AContentBase* const item = FindItem(id);
            if (item && count > 0) items += fmt::format("{} x{}    ", item->m_sName, count);
        }
        row.SetText("Line", TemplateLocalText::Format("emochengRushReward", number, items));
    }
    constexpr std::pair<const char*, int> totals[] = {{"labelRewardGold", InitValueDefs::id_gold},
                                                      {"labelRewardExp", InitValueDefs::id_exp},
                                                      {"labelRewardSkillPoint", InitValueDefs::id_skill_point}};
    // The sums come from the sweep's totals and not from the lines, which hold three floors at
    // most.
    for (const auto& [label, item] : totals) SetText(label, std::to_string(ValueIn(sweep.dItemNums, item)));
    ShowTime();
}

void UI_Emocheng::ShowTime() {
    const AAvatarClient& me = Me();
    const bool isRunning = me.towerRushManager.rushing();
    // The manager is given the number of floors still to go: 18 if 12 are done and 30 is the
    // highest.
    const std::int64_t left =
        isRunning ? me.towerRushManager.OnGetLastTime(me.GetMaxTowerCount() - me.GetCurTowerCount()) : 0;
    // The time can run below zero before the event for the finished sweep arrives, and it is held
    // at 0 until then.
    const std::string time =
        Utils_MoneyFormate::GetFormatedTimeValueWith(int(std::max<std::int64_t>(left, 0)), true, false, ":");
    SetText("labelGuajiTime", TemplateLocalText::Format("guajiTime", time));
    // One button starts and stops. OnRush reads the same state at the click, so the caption and
    // the request agree.
    SetText("guajiBtn", GetText(isRunning ? "stopRushBtn" : "rushBtn"));
    Show("guajiAccBtn", isRunning);
}

void UI_Emocheng::OnRush() {
    Me().towerRushManager.rushing() ? AClientApis::TowerStopRushRequest() : AClientApis::TowerRushRequest();
}

void UI_Emocheng::OnRushAcc() {
    // The price is read when the question is made, and the request goes out only after a yes.
    UI_SystemTip::CreateTip(TemplateLocalText::Format("rushAcc", Me().GetTowerRushAccPrice()),
                            {*this, &UI_Emocheng::FinishRush});
}
void UI_Emocheng::FinishRush() { AClientApis::TowerAccRequest(); }
