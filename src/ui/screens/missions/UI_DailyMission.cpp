#include "ui/screens/missions/UI_DailyMission.h"

#include "core/EventDefs.h"
#include "core/InitValueDefs.h"
#include "data/Missions.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "model/MissionText.h"
#include "protocol/missions.h"
#include "results/Tips.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/hud/UI_Main.h"
#include "ui/screens/missions/Rewards.h"

void UI_DailyMission::FirstFrame() {
    OnClick("adaptMissionBtn", &UI_DailyMission::OnAdapt);
    OnClick("xunluBtn", &UI_DailyMission::OnXunlu);
    OnClick("cmpDirectlyBtn", &UI_DailyMission::OnCompleteDirectly);
    Listen(EventDefs::TaskUpdateEvent, &UI_DailyMission::OnRefresh);
    Listen(EventDefs::ParamUpdateEvent, &UI_DailyMission::OnRefresh);
    OnRefresh();
}

void UI_DailyMission::OnRefresh() {
    curTask = Me().missionComponentClient.OnGetDailyMission();
    const bool isDone = curTask && curTask->completed();
    SetText("labelMissionName", curTask ? curTask->data()->missionName : "");
    SetText("labelMissionDes",
            (isDone ? GetText("missionListCompleted") : "") + StaticFuns::GetMissionDes(curTask.get(), true));
    Find("xunluBtn")->GetBelow<UILabel>(true)->text = GetText(isDone    ? "submitMission"
                                                              : curTask ? "GoToMission"
                                                                        : "refreshDailyMission");
    StaticFuns::EnableObject(Find("adaptMissionBtn"), curTask && !isDone);
    StaticFuns::EnableObject(Find("cmpDirectlyBtn"), curTask && !isDone);
    SetText("labelProgress",
            TemplateLocalText::Format("dailyMissionComp", Me().GetMissionCompletedTimes(), Me().GetMissionProgress(),
                                      InitValueDefs::MaxDailyMissionCompletedTime));

    const auto* const rate = ADailyMissionRateLoader::Instance().OnGetData(Me().GetMissionProgress() + 1);
    Show("labelRewardConst", bool(curTask));
    ShowMissionRewards(*this, curTask && rate ? rate->Rewards(*curTask->data()) : std::vector<std::pair<int, int>>());
}

void UI_DailyMission::OnXunlu() {
    if (!curTask) {
        const int needed = AVipDataLoader::Instance().GetMinVipLvWithWelfare(EVipWelfare::DailyMissionRefreshCount);
        if (Me().GetVipLevel() < needed) return CommonTip("shouldVipLv", {std::to_string(needed)});
        UI_SystemTip::CreateTip(
            TemplateLocalText::Format("refreshDailyMissionConfirm", InitValueDefs::DailyMissionRefreshCost),
            {*this, &UI_DailyMission::OnRefreshDaily});
    } else if (curTask->completed()) {
        AClientApis::SubmitMission(curTask->mContentID());
    } else {
        using enum EMissionConditionType;
        const EMissionConditionType goal = curTask->data()->missionConditionType;
        if (goal == talk || goal == DailyGoThroughLevel) OnCloseUI();
        UI_Main::Instance()->OnTaskPath1(curTask, true);
    }
}

void UI_DailyMission::OnAdapt() {
    if (!curTask) return;
    const std::string loss = TemplateLocalText::Format("daily_counts", InitValueDefs::MaxDailyMissionCompletedTime);
    UI_SystemTip::CreateTip(GetText("adaptMissionConfirm") + "\n" + loss, {*this, &UI_DailyMission::AdaptMission});
}
void UI_DailyMission::AdaptMission() {
    if (curTask) AClientApis::AdaptMissionRequest(curTask->mContentID());
}

void UI_DailyMission::OnCompleteDirectly() {
    if (!curTask) return;
    UI_SystemTip::CreateTip(
        TemplateLocalText::Format("CompleteMissionDirectly", InitValueDefs::cMissionDirectlyCompCost),
        {*this, &UI_DailyMission::CompleteMissionDirectly});
}
void UI_DailyMission::CompleteMissionDirectly() {
    if (curTask) AClientApis::CompleteMissionDirectlyRequest(curTask->mContentID());
}

void UI_DailyMission::OnRefreshDaily() { AClientApis::RefreshDailyMissionRequest(); }
