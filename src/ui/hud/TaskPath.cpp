#include "ui/hud/TaskPath.h"

#include "core/Factory_UI.h"
#include "core/TextFormat.h"
#include "data/Levels.h"
#include "engine/Log.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"

namespace {

/// The screen is told with a message, since it may not be there yet.
void Open(ENUM_UI screen, const char* message, int value) {
    if (const auto node = Factory_UI::CreateUI(screen)) node->Send(message, value);
}

void OpenLevel(int levelID) {
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(levelID);
    if (!level) return;
    if (level->levelABattleStyle == 3) StaticFuns::CreateUIVipLevel(levelID);
    if (level->levelABattleStyle == 1) Open(E_UILEVEL_NORMAL, "TargetLvId", levelID);
}

}  // namespace

void StaticFuns::CreateUIVipLevel(int levelID) { Open(E_UILEVEL_VIP, "TargetLvId", levelID); }

void StaticFuns::OpenNpcTalk(int missionID) { Open(E_UINPCTALK, "TalkAbout", missionID); }

void StaticFuns::ProcessTask(const AMission& mission, int npcID) {
    const int id = mission.mContentID();
    const auto accepted = Me().missionComponentClient.FindAcceptedMission(id);
    const bool isDone = accepted && accepted->completed();
    engine::log::Debug("ProcessTask id:{} bAccept:{} mission.completed:{}", id, ToText(bool(accepted)),
                       ToText(mission.completed()));
    engine::log::Debug("ProcessTask {} id:{}",
                       !accepted ? "AcceptMission"
                       : isDone  ? "SubmitMission"
                                 : "NpcInteractionRequest",
                       id);
    if (!accepted) {
        AClientApis::AcceptMission(id);
    } else if (isDone) {
        AClientApis::SubmitMission(id);
    } else {
        AClientApis::NpcInteractionRequest(npcID, id);
    }
}

void StaticFuns::TaskPath(const AMission& mission) {
    if (!mission.data()) return;
    const AMissionData& data = *mission.data();
    const bool isAccepted = bool(Me().missionComponentClient.FindAcceptedMission(data.contentID));
    if (mission.completed() && data.missionType == EMissionType::daily) {
        Factory_UI::CreateUI(E_UIDAILYMISSION);
        return;
    }
    if (mission.completed() || !isAccepted) return ProcessTask(mission, 0);
    switch (data.missionConditionType) {
        using enum EMissionConditionType;
        case killMonster: return OpenLevel(data.levelID);  // its target is the monster
        case DailyGoThroughLevel:
        case DailyKillMonster: return OpenLevel(mission.GetTargetID());
        case talk: return OpenNpcTalk(data.contentID);
        case DailyArena: AClientApis::SelectArena(4); return;
        case DailyStrengthEquip: Factory_UI::CreateUI(E_UIREFINERY); return;
        case DailyStrengthSkill: Factory_UI::CreateUI(E_UISKILL); return;
        case MatchPvp: Factory_UI::CreateUI(E_UIPVPRealMatch); return;
        case Answer: AClientApis::ActivityGuessWhatStatus(); return;
        default: return;
    }
}
