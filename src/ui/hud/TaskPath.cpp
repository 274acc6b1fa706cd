#include "ui/hud/TaskPath.h"

#include "core/Factory_UI.h"
#include "core/TextFormat.h"
#include "data/Levels.h"
#include "data/Missions.h"
#include "engine/Log.h"
#include "model/AAvatarClient.h"
#include "protocol/arena.h"
#include "protocol/missions.h"
#include "protocol/quiz.h"

namespace {

/// The screen is told with a message, since it may not be there yet.
void Open(ENUM_UI screen, const char* message, int value) {
    if (const auto node = Factory_UI::CreateUI(screen)) node->Send(message, value);
}

}  // namespace

bool StaticFuns::OpenLevel(int levelID) {
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(levelID);
    switch (level ? LvSubType(level->levelABattleStyle) : LvSubType::INVALID) {
        case LvSubType::NORMAL: Open(E_UILEVEL_NORMAL, "TargetLvId", levelID); return true;
        case LvSubType::ELITE: Open(E_UILEVEL_ELITE, "TargetLvId", levelID); return true;
        case LvSubType::DEVIL: CreateUIVipLevel(levelID); return true;
        default: return false;
    }
}

void StaticFuns::CreateUIVipLevel(int levelID) { Open(E_UILEVEL_VIP, "TargetLvId", levelID); }

void StaticFuns::OpenNpcTalk(int missionID) { Open(E_UINPCTALK, "TalkAbout", missionID); }

void StaticFuns::ProcessTask(const AMission& mission, int npcID) {
    const int id = mission.mContentID();
    const auto accepted = Me().missionComponentClient.FindAcceptedMission(id);
    const bool isDone = accepted && accepted->completed();
    engine::log::Debug("ProcessTask id:{} bAccept:{} mission.completed:{}", id, ToText(bool(accepted)),
                       ToText(mission.completed()));
    const char* const step = !accepted ? "AcceptMission" : isDone ? "SubmitMission" : "NpcInteractionRequest";
    engine::log::Debug("ProcessTask {} id:{}", step, id);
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
        case killMonster: OpenLevel(data.levelID); return;  // its target is the monster
        case DailyGoThroughLevel:
        case DailyKillMonster: OpenLevel(mission.GetTargetID()); return;
        case talk: return OpenNpcTalk(data.contentID);
        case DailyArena: AClientApis::SelectArena(4); return;
        case DailyStrengthEquip: Factory_UI::CreateUI(E_UIREFINERY); return;
        case DailyStrengthSkill: Factory_UI::CreateUI(E_UISKILL); return;
        case MatchPvp: Factory_UI::CreateUI(E_UIPVPRealMatch); return;
        case Answer: AClientApis::ActivityGuessWhatStatus(); return;
        case acquisition:  // these come forward by themselves, wherever he goes
        case convoy:
        case DailyLianJiNum:
        case StrengthEquip:
        case StrengthSkill: return;
    }
}
