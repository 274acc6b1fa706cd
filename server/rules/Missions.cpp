#include "rules/Missions.h"

#include "Rules.h"
#include "core/InitValueDefs.h"
#include "protocol/bag.h"
#include "protocol/missions.h"
#include "rules/ActivePoints.h"

using namespace ParamNameDefs;
using enum GCMissionUpdate::EGCMissionUpdateOperation;

namespace {

constexpr const char* handedIn = "handedIn";  // the note of a mission, until the player is told of what follows

/// Nothing for one that the tables don't know any more, too.
std::shared_ptr<AMission> Accepted(const Avatar& avatar, int id) {
    const auto mission = avatar.missionComponentClient.FindAcceptedMission(id);
    return mission && mission->data() ? mission : nullptr;
}

bool IsDaily(const AMission& mission) { return mission.data()->missionType == EMissionType::daily; }

void SetProgress(Player& player, const AMission& mission, int done) {
    player.Update({mission.mContentID(), UpdateAccepted, {{Args0.index, std::to_string(done)}}});
}

// ---- what he can take on

bool IsFinished(const Avatar& avatar, int mission) { return avatar.finishedMissions.contains(mission); }

bool IsOpen(const Avatar& avatar, const AMissionData& mission) {
    return mission.missionType != EMissionType::daily && !IsFinished(avatar, mission.contentID) &&
           (mission.premissionID <= 0 || IsFinished(avatar, mission.premissionID)) &&
           avatar.missionComponentClient.TestCanAcceptMission(mission.contentID) == EMissionTest::Success;
}

void OfferMissions(Player& player) {
    const AMissionComponent& missions = player.avatar.missionComponentClient;
    for (const AMissionData& mission : AMissionDataLoader::Instance().OnGetAllMissionDatas()) {
        const bool isOpen = IsOpen(player.avatar, mission);
        if (isOpen == bool(missions.FindAcceptableMission(mission.contentID))) continue;
        player.Update(GCMissionUpdate{mission.contentID, isOpen ? AddAcceptable : RemoveAcceptable});
    }
}

GCAccepteMissionResult AcceptMission(Player& player, const CGAcceptMissionRequest& request) {
    using enum GCAccepteMissionResult::EResult;
    Avatar& avatar = player.avatar;
    const AMissionData* const mission = AMissionDataLoader::Instance().OnFindMissionDataByContentID(request.missionID);
    if (!mission) return {NoSuchMission};
    if (Accepted(avatar, request.missionID)) return {Success, request.missionID};  // he has missed the answer
    if (IsFinished(avatar, request.missionID)) return {AlreadyCompleted};
    const auto before = Accepted(avatar, mission->premissionID);
    if (before && before->completed()) return {LastMissionCompleteNoSubmit};
    if (!IsOpen(avatar, *mission) || !player.AddRewards(mission->lItemsGivenWhenReceive)) return {CannotAdapt};
    avatar.missionComponentClient.AddAcceptedMission(request.missionID);
    return {Success, request.missionID};
}

GCAdaptMissionResult GiveUp(Player& player, const CGAdaptMissionRequest& request) {
    const auto mission = Accepted(player.avatar, request.missionID);
    if (!mission) return {true, request.missionID};  // he has missed the answer
    if (mission->data()->cannotAdapt) return {false, request.missionID};
    if (IsDaily(*mission)) player.avatar.AddParamValue(DailyMissionProgress, 1, true);  // on to the day's next one
    // It isn't open before he is told so, since only that gives him a lead again.
    player.avatar.missionComponentClient.RemoveAcceptedMission(request.missionID, false);
    return {true, request.missionID};
}

// ---- how far he is

GCNpcInteractionResult NpcInteraction(Player& player, const CGNpcInteractionRequest& request) {
    const auto mission = Accepted(player.avatar, request.missionID);
    if (!mission || mission->data()->missionConditionType != EMissionConditionType::talk) return {false};
    SetProgress(player, *mission, 1);
    return {true};
}

GCCompleteMissionDirectlyResult CompleteMissionDirectly(Player& player,
                                                        const CGCompleteMissionDirectlyRequest& request) {
    using enum GCCompleteMissionDirectlyResult::EResult;
    const auto mission = Accepted(player.avatar, request.missionID);
    if (!mission || !IsDaily(*mission) || mission->completed()) return {NoNeed};
    if (!player.Pay(Money, InitValueDefs::cMissionDirectlyCompCost)) return {NotEnoughMoney};
    SetProgress(player, *mission, mission->data()->targetNum);
    return {Success};
}

// ---- what it brings

std::vector<std::pair<int, int>> RewardsOf(const Avatar& avatar, const AMission& mission) {
    if (!IsDaily(mission)) return mission.data()->Rewards(unsigned(avatar.GetContentID()));
    const auto* const rate = ADailyMissionRateLoader::Instance().OnGetData(avatar.GetMissionProgress() + 1);
    return rate ? rate->Rewards(*mission.data()) : std::vector<std::pair<int, int>>();
}

GCSubmitMissionResult SubmitMission(Player& player, const CGSubmitMissionRequest& request) {
    Avatar& avatar = player.avatar;
    const auto mission = Accepted(avatar, request.missionID);
    if (!mission || !mission->completed() || avatar.GetLevel() < mission->data()->minCompleteLevel) return {false};
    const std::vector<std::pair<int, int>> rewards = RewardsOf(avatar, *mission);
    if (!player.AddRewards(rewards)) {
        player.Push(GCGameMessage{"notEnoughBag"});
        return {false};
    }
    player.TellItems(rewards);
    avatar.missionComponentClient.RemoveAcceptedMission(request.missionID, false);
    avatar.notes[handedIn] = request.missionID;
    if (IsDaily(*mission)) {
        ActivePoints::Done(player, EActivePointBehavior::DailyRound);
        for (const ParamName count : {DailyMissionProgress, DailyMissionCompletedTimes}) {
            avatar.AddParamValue(count, 1, true);
        }
    } else {
        avatar.finishedMissions.insert(request.missionID);
        player.Push(GCMissionSyncNotify{{avatar.finishedMissions.begin(), avatar.finishedMissions.end()}});
    }
    return {true, request.missionID};
}

// ---- daily missions: one after the other, until the day's last

/// What he has done before midnight keeps what it promised: the new day's missions come when he has handed it in. So
/// they do when he is through with those that he has paid for.
void StartDay(Avatar& avatar) {
    if (avatar.StartsDay("missionsDoneDay")) avatar.SetParamValue(DailyMissionCompletedTimes, 0);
    const auto held = avatar.missionComponentClient.OnGetDailyMission();
    const bool arePaid = avatar.GetMissionRefreshTimes() > 0 &&
                         avatar.GetMissionProgress() < InitValueDefs::MaxDailyMissionCompletedTime;
    if (arePaid || (held && held->completed()) || !avatar.StartsDay("missionDay")) return;
    for (const ParamName count : {DailyMissionProgress, DailyMissionRefreshTimes}) avatar.SetParamValue(count, 0);
}

bool Knows(const Avatar& avatar, int level) { return bool(avatar.levelComponentClient.FindLevelInfo(level)); }

/// Nothing when the table has none for him.
std::optional<AMissionData> AnyDailyMission(const Avatar& avatar) {
    return AMissionDataLoader::Instance().OnGetRandomDailyMissionData(avatar.GetLevel(),
                                                                      [&](int level) { return Knows(avatar, level); });
}

void DrawDailyMission(Player& player) {
    const Avatar& avatar = player.avatar;
    if (avatar.missionComponentClient.OnGetDailyMission()) return;
    if (avatar.GetMissionProgress() >= InitValueDefs::MaxDailyMissionCompletedTime) return;
    const auto drawn = AnyDailyMission(avatar);
    if (!drawn) return;
    // The first goal of each mission is open to everybody who may get it.
    const std::vector<int>& goals = drawn->lDailyMissionTargetIDs;
    const int goal = goals.empty() || Knows(avatar, drawn->targetID) ? drawn->targetID : goals.front();
    player.Update({drawn->contentID, AddAccepted, {{TargetID.index, std::to_string(goal)}}});
}

GCRefreshDailyMissionResult RefreshDailyMission(Player& player, const CGRefreshDailyMissionRequest&) {
    using enum GCRefreshDailyMissionResult::EResult;
    Avatar& avatar = player.avatar;
    if (avatar.missionComponentClient.OnGetDailyMission() || !AnyDailyMission(avatar)) return {SystemError};
    if (avatar.GetMissionRefreshTimes() >= avatar.GetMaxMissionRefreshTimes()) return {NotEnoughTime};
    if (!player.Pay(Money, InitValueDefs::DailyMissionRefreshCost)) return {NotEnoughMoney};
    avatar.AddParamValue(DailyMissionRefreshTimes, 1, true);
    avatar.SetParamValue(DailyMissionProgress, 0);
    return {Success};
}

const Rules missionsRules{AcceptMission,           GiveUp,        NpcInteraction,
                          CompleteMissionDirectly, SubmitMission, RefreshDailyMission};

}  // namespace

void Missions::Done(Player& player, EMissionConditionType what, int target) {
    using enum EMissionConditionType;
    ActivePoints::Done(player, what, target);
    for (const auto& mission : player.avatar.missionComponentClient.GetAcceptedMissions()) {
        const AMissionData* const data = mission->data();
        if (!data || mission->completed()) continue;
        const bool isAnyMonster = what == killMonster && data->missionConditionType == DailyKillMonster;
        const bool isMeant = data->missionConditionType == what && mission->GetTargetID() == target;
        if (isAnyMonster || isMeant) SetProgress(player, *mission, mission->GetIntParamValue(Args0) + 1);
    }
}

void Missions::Renew(Player& player) {
    StartDay(player.avatar);
    // The client's compass rests from a hand-in to the next news of missions, and then keeps to the best that it knows:
    // the story's next one comes first.
    OfferMissions(player);
    const int gone = player.avatar.notes.value(handedIn, 0);
    if (gone != 0) player.Update({gone, RemoveAccepted});
    player.avatar.notes.erase(handedIn);
    DrawDailyMission(player);  // it may be the same again
}
