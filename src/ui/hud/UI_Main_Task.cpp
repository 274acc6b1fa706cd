// The mission that the player follows: which one it is, and the button that goes on with it.
#include <fmt/format.h>

#include "actors/Action_Base.h"
#include "core/TextFormat.h"
#include "data/Missions.h"
#include "engine/Log.h"
#include "model/MissionText.h"
#include "results/Tips.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UITweener.h"
#include "ui/hud/TaskPath.h"
#include "ui/hud/UI_Main.h"

using Mission = std::shared_ptr<AMission>;

namespace {

AMissionComponent& Missions() { return Me().missionComponentClient; }

/// As it stands now; nothing when it was given up, handed in, or belongs to somebody else.
Mission Known(const Mission& mission) {
    if (!mission) return {};
    const Mission accepted = Missions().FindAcceptedMission(mission->mContentID());
    return accepted ? accepted : Missions().FindAcceptableMission(mission->mContentID());
}

/// The story before everything else, and what he works on before what is new.
Mission BestMission() {
    for (const EMissionType type : {EMissionType::main, EMissionType::branch}) {
        for (const auto& missions : {Missions().GetAcceptedMissions(), Missions().GetAllAcceptableMissions()}) {
            const auto found = std::ranges::find_if(missions, [&](const Mission& mission) {
                return mission->data() && mission->data()->missionType == type;
            });
            if (found != missions.end()) return *found;
        }
    }
    return {};
}

}  // namespace

void UI_Main::OnTaskPath1(Mission task, bool taskPath) {
    Mission mission = Known(task ? task : DataManager::CurTask());
    if (!mission) mission = BestMission();
    DataManager::SetCurTask(mission);
    if (mission) {
        engine::log::Debug("SetCurTask 1 task:{} taskPath:{}", mission->mContentID(), ToText(taskPath));
        SetCurTask(mission.get());
        if (taskPath) StaticFuns::TaskPath(*mission);
        return;
    }
    // When the story rests, the day still has something for him.
    const Mission daily = Missions().OnGetDailyMission();
    SetCurTask(daily.get());
    if (!taskPath) return;
    if (daily) {
        Factory_UI::CreateUI(E_UIDAILYMISSION);
    } else if (Missions().GetAllAcceptableMissions().empty()) {
        CommonTip("noMissionNow");
    }
}

void UI_Main::SetCurTask(const AMission* mission) {
    const AMissionData* const data = mission ? mission->data() : nullptr;
    Show("01But_Zhuizong", data);
    if (!data) return;
    SetText("01But_Zhuizong", fmt::format("[f6d98e]{}[-]\n{}", data->missionName, StaticFuns::GetNextStep(*mission)));
}

void UI_Main::OnTaskPath() {
    OnTaskPath1(nullptr, true);
    TaskListen();
}

void UI_Main::OnTaskAccept(int id) {
    const Mission mission = Missions().FindAcceptedMission(id);
    if (!mission || !mission->data()) return;
    const bool isFollowed = mission == Known(DataManager::CurTask());
    if (isFollowed || mission->data()->missionType == EMissionType::main) SetCurTask(mission.get());
}

/// The story's next one may be there already. Otherwise it will come, and nothing else takes its place meanwhile.
void UI_Main::OnTaskSubmit() {
    DataManager::SetCurTask(nullptr);
    const Mission next = BestMission();
    if (next && next->data()->missionType == EMissionType::main) return OnTaskPath1(nullptr, false);
    SetCurTask(nullptr);
}

void UI_Main::OnTaskUpdate() {
    engine::log::Debug("UI_Main OnTaskUpdate");
    OnTaskPath1(nullptr, false);
    TaskListen();
}

/// The needle turns while he stands about and has something to do.
void UI_Main::TaskListen() {
    const engine::Ref<engine::Node> player = StaticFuns::GetSelfObject();
    const engine::Ref<Action_Base> action = player ? player->Get<Action_Base>() : nullptr;
    const bool hasMission = !Missions().GetAcceptedMissions().empty() || !Missions().GetAllAcceptableMissions().empty();
    Find<TweenRotation>("01But_Zhuizong")->SetEnabled(hasMission && !(action && action->IsMoving()));
}
