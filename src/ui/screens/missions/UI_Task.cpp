#include "ui/screens/missions/UI_Task.h"

#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "data/Missions.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "model/MissionText.h"
#include "protocol/missions.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/hud/UI_Main.h"
#include "ui/screens/missions/Rewards.h"

/// For layouts with a button for each way to look at them.
void UI_Task::Declare(engine::Declaration& declare) {
    declare.Answer("OnAcceptableBtn", &UI_Task::OnAcceptableBtn);
    declare.Answer("OnAcceptedBtn", &UI_Task::OnAcceptedBtn);
}

void UI_Task::FirstFrame() {
    OnClick("Arrowleft", &UI_Task::Turn, -1);
    OnClick("Arrowright", &UI_Task::Turn, 1);
    OnClick("Button_Xunlu", &UI_Task::OnAutoPath);
    OnClick("Button_fangqi", &UI_Task::OnAdapt);
    OnClick("Button_Daily", &UI_Task::OnDailyMission);
    Listen(EventDefs::AdaptMissionEvent, &UI_Task::OnAdaptMissionCb);
    Refresh(canChange);
}

void UI_Task::Refresh(bool isForChange) {
    canChange = isForChange;
    allList = Me().missionComponentClient.GetStoryMissions();
    index = 0;
    FillTask();
}

/// One that he gave up isn't shown in the city any more: only what he follows is, until there is news of missions.
void UI_Task::OnAdaptMissionCb() {
    Refresh(canChange);
    UI_Main::Instance()->SetCurTask(DataManager::CurTask().get());
}

void UI_Task::Turn(int by) {
    index = std::clamp(index + by, 0, std::max(int(allList.size()) - 1, 0));
    FillTask();
}

void UI_Task::FillTask() {
    const int count = int(allList.size());
    SetText("LabelLeft", std::to_string(index));
    SetText("LabelRight", std::to_string(std::max(count - index - 1, 0)));
    Show("Task", count > 0);
    Show("NoTask", count == 0);
    if (count == 0) return;

    const AMission& mission = *allList[std::size_t(index)];
    const AMissionData& data = *mission.data();
    const std::string state = !mission.bAccepted    ? ""
                              : mission.completed() ? GetText("missionListCompleted")
                                                    : GetText("missionListAccepted");
    const std::string step =
        mission.bAccepted ? StaticFuns::GetMissionDes(&mission, canChange) : StaticFuns::GetNextStep(mission);
    SetText("Quest_Label", fmt::format("{}\n\n{}\n\n{}", data.missionName, step, state));
    SetText("LabelType", GetText(data.missionType == EMissionType::main ? "zhuxian" : "zhixian"));
    Show("Button_fangqi", canChange && mission.bAccepted && !data.cannotAdapt);
    ShowMissionRewards(*this, data.Rewards(unsigned(Me().ContentID())));
}

void UI_Task::OnAutoPath() {
    OnCloseUI();
    UI_Main::Instance()->OnTaskPath1(allList[std::size_t(index)], true);
}

void UI_Task::OnAdapt() {
    UI_SystemTip::CreateTip(GetText("adaptMissionConfirm"),
                            {*this, &UI_Task::Adapt, allList[std::size_t(index)]->mContentID()});
}
void UI_Task::Adapt(int mission) { AClientApis::AdaptMissionRequest(mission); }
void UI_Task::OnDailyMission() { Factory_UI::CreateUI(E_UIDAILYMISSION); }
