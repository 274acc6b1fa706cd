#include "ui/screens/company/UI_Rush.h"

#include <numeric>

#include "core/EventDefs.h"
#include "core/InitValueDefs.h"
#include "core/typeParser.h"
#include "data/Missions.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "model/AAvatarClient.h"
#include "model/MyAvatar.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "results/Tips.h"
#include "scene/Data_Body.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIScrollView.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/UI_SystemTip.h"

namespace {

struct RushTime {
    LvSubType style;
    int seconds;
    EVipWelfare atOnce;  // for VIPs who have it
};
constexpr RushTime rushTimes[] = {{LvSubType::NORMAL, 60, EVipWelfare::NormalLevelHasCD},
                                  {LvSubType::ELITE, 300, EVipWelfare::EliteLevelHasCD},
                                  {LvSubType::DEVIL, 480, EVipWelfare::DevilLevelHasCD}};

std::string ItemText(const GCRushLevelResult& result) {
    std::string text;
    for (std::size_t i = 0; i < std::min(result.lItemID.size(), result.lItemNum.size()); ++i) {
        if (i > 0) text += ",";
        const AContentBase* const item = FindItem(result.lItemID[i]);
        if (item) text += fmt::format("{} x{}", item->m_sName, result.lItemNum[i]);
    }
    return text;
}

}  // namespace

void UI_Rush::FirstFrame() {
    OnClick("But_Speed", &UI_Rush::OnSpeedUp);
    OnClick("Buttonsadd", &UI_Rush::OnAdd, 1);
    OnClick("Buttonsunadd", &UI_Rush::OnAdd, -1);
    OnClick("ButtonsMax", &UI_Rush::OnMaxBtn);
    OnClick("Buttons01", &UI_Rush::OnRushBtn);
    OnChange<UIInput>("Input", &UI_Rush::OnTyped);
    Listen(EventDefs::RushEvent, &UI_Rush::OnRushCB);
    Listen(EventDefs::ParamUpdateEvent, &UI_Rush::ShowEnergy);
    const engine::Ref<Data_Base> level = node.Get<Data_Base>();
    levelAData = TemplateLevelA::Instance().GetLevelAByID(level ? level->Id : 0);
    SetText("Label_level", levelAData ? levelAData->levelASubLevelName : "");
    FindRushTime();
    ShowEnergy();
    ShowEntries();
    Init();
}

void UI_Rush::Removed() {
    if (isRushing && RunsLeft() > 0) CommonTip("sweep_stopped");
}

void UI_Rush::FindRushTime() {
    const LvSubType style = LvSubType(levelAData ? levelAData->levelABattleStyle : 0);
    const auto found = std::ranges::find(rushTimes, style, &RushTime::style);
    const RushTime& time = found == std::end(rushTimes) ? rushTimes[std::size(rushTimes) - 1] : *found;
    const AVipDataLoader& vips = AVipDataLoader::Instance();
    SetText("Label_VIP", TemplateLocalText::Format("viprush", vips.GetMinVipLvWithWelfare(time.atOnce)));
    const bool isAtOnce = found != std::end(rushTimes) && vips.GetVipValue(Me().GetVipLevel(), time.atOnce) > 0;
    rushSpecTime = isAtOnce ? 0 : time.seconds;
}

/// Ready for another sweep. What earlier ones have brought stays in the list.
void UI_Rush::Init() {
    elapseTime = rushedTimes = 0;
    asked.clear();
    SetRushing(false);
    SetTimes(MissionTimes());
}

/// How often the player's mission still wants this level.
int UI_Rush::MissionTimes() const {
    const std::shared_ptr<AMission>& mission = DataManager::CurTask();
    if (!levelAData || !mission || !mission->data() || mission->GetTargetID() != levelAData->levelAID) return 0;
    if (mission->data()->missionConditionType != EMissionConditionType::DailyGoThroughLevel) return 0;
    return std::max(mission->data()->targetNum - mission->GetIntParamValue(ParamNameDefs::Args0), 0);
}

// ---- how many

int UI_Rush::GetInputTimes() const { return typeParser::intParse(Find<UIInput>("Input")->Value(), -1); }

void UI_Rush::SetTimes(int times) {
    Find<UIInput>("Input")->SetValue(std::to_string(times));
    maxRushTimes = times;
    ShowNeed(times);
    ShowProgress();
}

void UI_Rush::OnTyped() { ShowNeed(std::max(GetInputTimes(), 0)); }
void UI_Rush::OnAdd(int by) {
    constexpr int most = 100;
    SetTimes(std::clamp(GetInputTimes() + by, 0, most));
}
void UI_Rush::OnMaxBtn() { SetTimes(CalcMaxTimes()); }

/// With a word why when there are none.
int UI_Rush::CalcMaxTimes() const {
    constexpr int mostWithoutCost = 99;
    if (!levelAData) return 0;
    const int cost = levelAData->levelALevelCost;
    const int most = cost < 1 ? mostWithoutCost : (Me().GetEnergy() + Me().GetEnergyInBottle()) / cost;
    if (most < 1) CommonTip("notEnoughEnergy");
    if (levelAData->levelAMaxCompleteTimes < 1) return most;
    const ALevelInfo* const record = Me().levelComponentClient.FindLevelInfo(levelAData->levelAID);
    const LvSubType style = LvSubType(levelAData->levelABattleStyle);
    const int bought = style == LvSubType::ELITE   ? Me().GetEliteLevelCount()
                       : style == LvSubType::DEVIL ? Me().GetDevilLevelCount()
                                                   : 0;
    const int left = bought + levelAData->levelAMaxCompleteTimes - (record ? record->dailyTime : 0);
    if (left < 1) CommonTip("ArenaHasnotChallengeNum");
    return std::min(most, std::max(left, 0));
}

// ---- the sweep

void UI_Rush::OnRushBtn() {
    if (isRushing) return Init();
    const int most = CalcMaxTimes();
    SetTimes(std::clamp(GetInputTimes(), 0, most));
    if (most > 0 && maxRushTimes < 1) return CommonTip("sweep_none");
    ShowNeed(most);
    if (most < 1) return;
    SetRushing(true);
    ShowProgress();
}

void UI_Rush::SetRushing(bool isOn) {
    isRushing = isOn;
    Cancel(&UI_Rush::OnRepeat);
    if (isOn) Every(0, 1, &UI_Rush::OnRepeat);
    Show("Scrol", !isOn);
    Show("Scrol02", isOn);
    Show("But_Speed", isOn && rushSpecTime > 0);
    SetText("Buttons01", GetText(isOn ? "tingzhisaodang" : "kaishisaodang"));
}

int UI_Rush::RunsLeft() const { return maxRushTimes - rushedTimes - std::accumulate(asked.begin(), asked.end(), 0); }

/// Each second. A run is asked for when its time is over; a refused one is tried again.
void UI_Rush::OnRepeat() {
    if (question) return;
    // An answer that couldn't be read, or never came, isn't on its way any more.
    if (!net::IsOwed<CGRushLevelRequest>() && !net::IsOwed<CGRushLevelAccRequest>()) asked.clear();
    if (rushedTimes >= maxRushTimes) return Init();
    if (RunsLeft() > 0 && ++elapseTime > rushSpecTime && AClientApis::RushLevelRequest(levelAData->levelAID)) {
        asked.push_back(1);
        elapseTime = 0;
    }
    ShowProgress();
}

/// It may come when the player has stopped already: he has the rewards all the same.
void UI_Rush::OnRushCB(const GCRushLevelResult& result) {
    if (!asked.empty()) asked.pop_front();
    if (result.eResult == GCRushLevelResult::EResult::Success) {
        rushedTimes += std::max(result.rushedNum, 1);
        entries.push_back({rushedTimes, result});
        ShowEntries();
    }
    if (!isRushing) rushedTimes = 0;
    ShowProgress();
}

void UI_Rush::OnSpeedUp() {
    const int runs = RunsLeft();
    if (runs < 1) return;
    question =
        UI_SystemTip::CreateTip(TemplateLocalText::Format("huafeizuanshisaodang", runs * InitValueDefs::cRushLevelCost),
                                {*this, &UI_Rush::DoSpeedUp, runs});
}

/// No more than he has agreed to pay for.
void UI_Rush::DoSpeedUp(int agreed) {
    const int runs = std::min(agreed, RunsLeft());
    if (isRushing && runs > 0 && AClientApis::RushLevelAccRequest(levelAData->levelAID, runs)) asked.push_back(runs);
}

// ---- what is shown

void UI_Rush::ShowEnergy() {
    SetText("Label_All",
            GetText("tili") + fmt::format("{}/{}", StaticFuns::GetColoredCurEnergy(), Me().GetFullEnergy()));
}

void UI_Rush::ShowNeed(int times) {
    SetText("Label_tili", std::to_string(times * (levelAData ? levelAData->levelALevelCost : 0)));
    SetText("Label_time", Utils_MoneyFormate::Duration(times * rushSpecTime));
}

void UI_Rush::ShowProgress() {
    SetText("Label_Rushing", fmt::format("{}/{}", rushedTimes, maxRushTimes));
    SetText("Label_needdiamond", std::to_string(RunsLeft() * InitValueDefs::cRushLevelCost));
    SetText("Label_Timer", Utils_MoneyFormate::Duration(std::max(RunsLeft() * rushSpecTime - elapseTime, 0)));
    const float run = rushSpecTime > 0 ? float(elapseTime) / float(rushSpecTime) : 0;
    Find<UISlider>("Pro")->SetValue((float(maxRushTimes - RunsLeft()) + run) / float(std::max(maxRushTimes, 1)));
}

void UI_Rush::ShowEntries() {
    FillList("Rush_List", entries, [](const Cell& row, const Entry& entry) {
        row.SetText("Label_idx", std::to_string(entry.number));
        row.SetText("Label_exp", std::to_string(entry.result.expNum));
        row.SetText("Label_gold", std::to_string(entry.result.goldNum));
        row.SetText("Label_sp", std::to_string(entry.result.skillPointNum));
        row.SetText("Label_item", ItemText(entry.result));
    });
    Find<UIScrollView>("Runs")->SetValue(1);
}
