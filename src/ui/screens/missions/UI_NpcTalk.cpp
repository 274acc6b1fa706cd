#include "ui/screens/missions/UI_NpcTalk.h"

#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "core/InitValueDefs.h"
#include "core/SoundPlayer.h"
#include "core/typeParser.h"
#include "data/Maps.h"
#include "data/Missions.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/missions.h"
#include "scene/Data_Body.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"
#include "ui/hud/TaskPath.h"
#include "ui/screens/missions/Rewards.h"

namespace {

/// Those that he gives, talks about or takes back now.
AMissionComponent::Missions MissionsOf(std::int64_t townsman) {
    const AMissionComponent& missions = Me().missionComponentClient;
    AMissionComponent::Missions his;
    for (const auto& mission : missions.GetAcceptedMissions()) {
        const AMissionData* const data = mission->data();
        if (data && (mission->completed() ? data->completeNPC : data->targetID) == townsman) his.push_back(mission);
    }
    for (const auto& mission : missions.GetAllAcceptableMissions()) {
        if (mission->data() && mission->data()->receiveNPC == townsman) his.push_back(mission);
    }
    return his;
}

std::string NameOfMission(const AMissionData& mission) {
    const char* const kind = mission.missionType == EMissionType::main     ? "zhuxian"
                             : mission.missionType == EMissionType::branch ? "zhixian"
                                                                           : nullptr;
    return kind ? GetText(kind) + "    " + mission.missionName : "";
}

}  // namespace

void UI_Townsman::ShowTownsman(std::int64_t instanceID) {
    for (const auto& npc : Me().mapManagerClient.npcsInsight()) {
        const struct_npc* const row = TemplateNpc::Instance().GetNpc(npc.contentID);
        if (npc.npcID != instanceID || !row) continue;
        SetText("Label_Name", npc.sNpcName);
        SetSprite("TextureNpc", "npchead/" + row->sIconName);
    }
}

// ---- his missions

void UI_NpcTalkParent::FirstFrame() {
    const engine::Ref<Data_Base> asked = node.GetOrAdd<Data_Base>();
    if (const struct_npc* const row = TemplateNpc::Instance().GetNpc(asked->Id)) SetText("Label_idletalk", row->Talk);
    ShowTownsman(asked->instanceId);
    FillList("Table_List", MissionsOf(asked->instanceId), [this](const Cell& row, const auto& mission) {
        row.SetText("Quest_Label", NameOfMission(*mission->data()));
        OnClick(row, "Button_State", &UI_NpcTalkParent::OnTaskClick, mission->mContentID());
    });
}

void UI_NpcTalkParent::OnTaskClick(int mission) {
    StaticFuns::OpenNpcTalk(mission);
    OnCloseUI();
}

// ---- the talk about one

void UI_NpcTalk::FirstFrame() {
    struct Talk {
        std::string AMissionData::*dialog;
        int AMissionData::*speaker;
    };
    constexpr Talk talks[] = {{&AMissionData::receiveDialog, &AMissionData::receiveNPC},
                              {&AMissionData::targetDialog, &AMissionData::targetID},
                              {&AMissionData::completeDialog, &AMissionData::completeNPC}};
    for (const char* button : {"Button_Close", "Button_Thanks"}) OnClick(button, &UI_NpcTalk::Close);
    OnClick("Button_State", &UI_NpcTalk::OnTaskClick);
    Listen(EventDefs::TaskSubmitEbent, &UI_NpcTalk::OnSubmitted);
    const AMissionData* const mission = AMissionDataLoader::Instance().OnFindMissionDataByContentID(missionID);
    if (!mission) return OnCloseUI();
    const auto accepted = Me().missionComponentClient.FindAcceptedMission(missionID);
    TaskState = !accepted ? TASKSTATE::RECEIVE : accepted->completed() ? TASKSTATE::END : TASKSTATE::MIDDLE;
    const Talk& talk = talks[int(TaskState)];
    ShowTownsman(mission->*talk.speaker);
    for (const std::string_view part : typeParser::Split(mission->*talk.dialog, '|')) Des.emplace_back(part);
    ShowPage();

    std::vector<std::pair<int, int>> rewards;
    if (TaskState != TASKSTATE::MIDDLE) rewards = mission->Rewards(unsigned(Me().ContentID()));
    std::erase_if(rewards, [](const auto& reward) { return reward.first == InitValueDefs::id_skill_point; });
    ShowMissionRewards(*this, rewards);
}

void UI_NpcTalk::ShowPage() {
    if (mDesIndex + 1 < Des.size()) {
        SetText("Label_idletalk", Des[mDesIndex]);
        Find("Button_State")->GetBelow<UILabel>(true)->text = Des[mDesIndex + 1];
    }
    mDesIndex += 2;
}

void UI_NpcTalk::OnTaskClick() {
    if (!StaticFuns::GetSelfObject()) return;
    if (mDesIndex >= Des.size()) return Act();
    if (mDesIndex + 1 < Des.size()) return ShowPage();
    Factory_UI::CreateUI(E_UICOMMONTIP);  // the last page has no words for its button
}

/// A mission is handed in when the server has given what it brings: the player's bag may be full.
void UI_NpcTalk::Act() {
    switch (TaskState) {
        case TASKSTATE::RECEIVE: AClientApis::AcceptMission(missionID); break;
        case TASKSTATE::MIDDLE: AClientApis::NpcInteractionRequest(0, missionID); break;
        case TASKSTATE::END:
            if (!Me().missionComponentClient.FindAcceptedMission(missionID)) break;  // it was elsewhere
            AClientApis::SubmitMission(missionID);
            return;
    }
    Close();
}

void UI_NpcTalk::OnSubmitted(int mission) {
    if (mission != missionID) return;
    SubmitTask = true;
    Close();
}

/// After the last word the rewards have the window for themselves, until the player closes it.
void UI_NpcTalk::Close() {
    if (!std::exchange(SubmitTask, false)) return OnCloseUI();
    Hide("Talkpanel");
    Show("Thanks");
    bool isMoving = false;
    for (const auto& reward : Find("AwardList")->Children()) {
        for (const auto& tween : reward->GetAll<UITweener>()) {
            tween->SetEnabled(true);
            isMoving = true;
        }
    }
    if (isMoving) Find<SoundPlayer>("AwardList")->PlaySound();
}
