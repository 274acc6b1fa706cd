// Missions, levels, the tower, and what every day brings.
#include "core/EventDefs.h"
#include "data/Missions.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "model/MissionText.h"
#include "net/AClientApis.h"
#include "protocol/activities.h"
#include "protocol/endlesstower.h"
#include "protocol/gifts.h"
#include "protocol/levels.h"
#include "protocol/missions.h"
#include "protocol/people.h"
#include "protocol/quiz.h"
#include "protocol/shops.h"
#include "protocol/sweep.h"
#include "protocol/towers.h"
#include "results/LevelEvents.h"
#include "results/On.h"
#include "results/OnlineSubsystem.h"

using AGameClient::myAvatar;
using namespace OnlineSubsystem;

namespace {

// Runs after the mission component has taken in the same update, so the mission found here already
// has its new progress.
void TellMissionUpdate(const GCMissionUpdate& update) {
    Raise(EventDefs::TaskUpdateEvent, 0);
    // Only progress on an accepted mission goes further; for any other operation the general event
    // above is all that is told.
    if (update.eOperation != GCMissionUpdate::EGCMissionUpdateOperation::UpdateAccepted) return;
    const auto mission = myAvatar().missionComponentClient.FindAcceptedMission(update.contentID);
    // The mission may not be among the accepted ones, or may have no data, and its condition type
    // is read just below.
    if (!mission || !mission->data()) return;
    using enum EMissionConditionType;
    // Missions of these types report each step, the others only once they are completed. A
    // killMonster mission that is still unfinished raises the event at every update; a type
    // outside the list stays silent until completed() is true.
    constexpr EMissionConditionType counted[] = {killMonster, DailyGoThroughLevel, DailyArena, DailyStrengthEquip,
                                                 DailyStrengthSkill};
    const bool isCounted = std::ranges::find(counted, mission->data()->missionConditionType) != std::end(counted);
    if (isCounted || mission->completed()) Raise(EventDefs::MissionProgressEvent, mission);
}

void TakeAcceptance(const GCAccepteMissionResult& result) {
    using enum GCAccepteMissionResult::EResult;
    // Passes the outcome to the function that also words the other refusals in EMissionTest, so
    // that they are all told in one place. The lambda holds result by reference, which is fine as
    // it is not kept beyond this call.
    const auto tell = [&](EMissionTest outcome) { resultCmdAcceptMissionResult(outcome, result.missionID); };
    switch (result.eResult) {
        case Success:
            // The mission is added before the success is told, so listeners of TaskAcceptEvent can
            // already find it.
            myAvatar().missionComponentClient.AddAcceptedMission(result.missionID);
            return tell(EMissionTest::Success);
        case NoSuchMission: return tell(EMissionTest::NoSuchMission);
        case AlreadyCompleted: return tell(EMissionTest::AlreadyCompleted);
        case CannotAdapt: return tell(EMissionTest::CannotAdapt);
        case LastMissionCompleteNoSubmit: return tell(EMissionTest::LastMissionCompleteNoSubmit);
    }
}

void TakeGivenUp(const GCAdaptMissionResult& result) {
    // The flag sets the two ways of losing a mission apart: true here, where it is given up, and
    // false where it has been submitted.
    myAvatar().missionComponentClient.RemoveAcceptedMission(result.missionID, true);
    // If the mission given up is the one being followed, the following ends as well; any other
    // current task stays. followed is a reference to what CurTask() returns, so it should not be
    // read again after SetCurTask.
    const auto& followed = DataManager::CurTask();
    if (followed && followed->mContentID() == result.missionID) DataManager::SetCurTask(nullptr);
}

void TakeEntry(const GCEnterLevelResult& result) {
    using enum GCEnterLevelResult::EResult;
    if (result.eResult != Success) {
        // Any refusal resets curLevelID to 0, not just a low level. The exchange does this while
        // handing over the old ID, so with curLevelID at 12 the text is asked for level 12 and 0
        // is left behind. On success the ID stays until TakeLevelEnd clears it.
        const std::string missing = StaticFuns::WhatOpensLevel(std::exchange(AClientApis::curLevelID, 0));
        // The other refusals have their tips in the table that follows this handler in
        // HandleLevels. LowLevel is left out there because it is answered here.
        if (result.eResult != LowLevel) return;
        // If WhatOpensLevel has a text, it is shown in place of the general tip about the level.
        return missing.empty() ? lowLevelTip() : TextTip(missing);
    }
    AAvatarClient& me = myAvatar();
    // The multiplier, the combat type and the random seeds are all set before HandleLevels raises
    // EnterLevel, so what starts on that event finds them ready.
    me.monsterParamUp = float(result.iUnderMinLevelMulti);
    me.eCombatType = ECombatType::NormalLevel;
    me.GenerateRandomSeeds(result.randomSeedCursor);
}

void TakeLevelEnd(const GCLevelEndResult& result) {
    AAvatarClient& me = myAvatar();
    me.eCombatType = ECombatType::None;
    me.buffComponent.ClearBuff();
    AClientApis::curLevelID = 0;
    // Listeners see the fight as already over: no combat type, no buffs, no current level. The
    // monster multiplier is still the one of the level that has ended, as it is zeroed only after
    // the event; moving that line up would change what they read.
    Raise(EventDefs::LevelEnd, result);
    me.monsterParamUp = 0;
}

void TakeSelf(const GCChallengeSelfResult& result) {
    // Without the avatar's data there is no opponent to set up, so the combat type is left
    // untouched as well.
    if (!result.avatarParam) return;
    myAvatar().eCombatType = ECombatType::ChallengeSelf;
    myAvatar().otherAvatarComponentClient.AddAvatar(*result.avatarParam);
    Raise(EventDefs::ChallengeSelfEvent, *result.avatarParam);
}

void TellAnswer(const GCGuessWhatAnswerResult& result) {
    // Raised for right and wrong answers alike; the tip about a reward below is for right ones.
    Raise(EventDefs::GuessGameAnwserEvent, result);
    if (result.eResult != GCGuessWhatAnswerResult::EGuessWhatAnswerResult::Right) return;
    constexpr const char* words[] = {"jingyan", "jinqian", "Energy"};
    // Reward types count from 1 and the words from 0: type 1 gives "jingyan", type 2 "jinqian" and
    // type 3 "Energy". A new reward type needs its word at the matching place.
    const auto word = std::size_t(result.eRewardType) - 1;
    CommonTip("questionsReward", {TemplateLocalText::GetText(words[word]), std::to_string(result.iRewardValue)});
}

}  // namespace

void OnlineSubsystem::resultCmdAcceptMissionResult(EMissionTest questTestResult, int acceptedMissionID) {
    // The numeric value of EMissionTest is the index, so the order here must follow that
    // enumeration: value 0 gives "NoSuchMission", value 3 "missionAlreadyAccepted". Inserting a
    // value in one place but not in the other would show the wrong tips.
    constexpr const char* refusals[] = {"NoSuchMission",
                                        "TooLowLevel",
                                        "TooHighLevel",
                                        "missionAlreadyAccepted",
                                        "missionAlreadyCompleted",
                                        "missionCannotAdapt",
                                        "LastMissionCompleteNoSubmit"};
    if (questTestResult == EMissionTest::Success) return Raise(EventDefs::TaskAcceptEvent, acceptedMissionID);
    // Values past the end of the table show nothing. The cast turns a negative value into a huge
    // one, so the same comparison keeps it out too.
    if (std::size_t(questTestResult) < std::size(refusals)) CommonTip(refusals[std::size_t(questTestResult)]);
}

// Sets out what is stored, raised or shown for each record about missions, levels, the tower and
// daily rewards. Within one chain the order matters: the steps that change the avatar are written
// before the events whose listeners read it.
void OnlineSubsystem::HandleLevels() {
    On<GCMissionUpdate>()
        .Do([](const GCMissionUpdate& update) { myAvatar().missionComponentClient.OnReceiveMissionUpdate(update); })
        .Do(TellMissionUpdate);
    On<GCMissionSyncNotify>().Do([](const GCMissionSyncNotify& notify) {
        for (const int id : notify.lMissionID) myAvatar().missionSyncManager.OnAddSyncedMissionID(id);
    });
    On<GCAccepteMissionResult>().Do(TakeAcceptance);
    // Only an accepted submission does anything: the mission is removed first and then told by its
    // ID. A refused one passes without a tip.
    On<GCSubmitMissionResult>().When(&GCSubmitMissionResult::bOK,
                                     {{true, [](const GCSubmitMissionResult& result) {
                                           myAvatar().missionComponentClient.RemoveAcceptedMission(result.missionID,
                                                                                                   false);
                                           Raise(EventDefs::TaskSubmitEbent, result.missionID);
                                       }}});
    // The event goes out for both values of bOK, after a mission that was given up has been
    // removed.
    On<GCAdaptMissionResult>()
        .When(&GCAdaptMissionResult::bOK, {{true, TakeGivenUp}})
        .Raise(EventDefs::AdaptMissionEvent, &GCAdaptMissionResult::bOK);
    On<GCRefreshDailyMissionResult>().When({{"NotEnoughMoney", diamondNotEnough},
                                            {"NotEnoughTime", "NotEnoughRefreshDailyMissionTime"},
                                            {"SystemError", "RefreshDailyMissionFailed"}});
    On<GCCompleteMissionDirectlyResult>().When({{"NoNeed", "noneedToCompMd"},
                                                {"NotEnoughMoney", diamondNotEnough},
                                                {"LowVipLevel", [] { vipNotEnough(-1); }}});

    // TakeEntry comes first because it prepares the avatar for the fight that EnterLevel
    // announces. "LowLevel" has no entry, since TakeEntry shows that tip and a second one would
    // appear.
    On<GCEnterLevelResult>().Do(TakeEntry).When({{"Success", [] { Raise(EventDefs::EnterLevel, true); }},
                                                 {"NoSuchLevel", "noSuchLevel"},
                                                 {"NotEnoughEnergy", "notEnoughEnergy"},
                                                 {"NotEnoughTimes",
                                                  [] {
                                                      Raise(EventDefs::LessLevelCount);
                                                      CommonTip("notEnoughLevelValidTime");
                                                  }},
                                                 {"InCold", [](const GCEnterLevelResult& result) {
                                                      CommonTip("levelInCold", {std::to_string(result.lastColdTime)});
                                                  }}});
    On<GCMonstersInLevel>().Raise(EventDefs::MonstersInLevel, &GCMonstersInLevel::monsters);
    On<GCLevelEndResult>().Do(TakeLevelEnd);
    On<GCRushLevelResult>()
        .When({{"LowLevel", "lowlevel"},
               {"NotEnoughEnergy", "notEnoughEnergy"},
               {"NotEnoughTime", "notEnoughLevelValidTime"},
               {"Failed", "扫荡失败。"},
               {"NotEnoughMoney", diamondNotEnough}})
        .RaiseAll(EventDefs::RushEvent);
    On<GCBuySubLevelCountResult>().When({{"NotEnoughMoney", diamondNotEnough}, {"LowVip", [] { vipNotEnough(-1); }}});
    On<GCFetchOneLevelRewardResult>().Raise(EventDefs::FetchOneLevelRewardEvent,
                                            &GCFetchOneLevelRewardResult::lRewards);
    On<GCChallengeSelfResult>().Do(TakeSelf);
    On<CGCombatWithMonsterRequest>().RaiseAll(EventDefs::PvPTowerAttack);
    // The event brings a plain yes or no, so listeners also hear of a refusal; the table then adds
    // a tip for the two reasons it names.
    On<GCRestorInBattleResult>()
        .Do([](const GCRestorInBattleResult& result) {
            Raise(EventDefs::RestoreInBattleEvent, result.eResult == GCRestorInBattleResult::EResult::Success);
        })
        .When({{"NotEnoughMoney", diamondNotEnough}, {"NotEnoughTime", "restoreInBattleNotEnoughTime"}});

    // Success brings the ID of a level, which is then requested through the same interface whose
    // curLevelID TakeEntry and TakeLevelEnd look after.
    On<GCEnterTowerResult>().When(
        {{"Success", [](const GCEnterTowerResult& result) { AClientApis::EnterLevelRequest(result.levelID, false); }},
         {"ReachTop", "emochengReachTop"},
         {"InRush", "emochengInRush"}});
    On<GCDoubleTowerRewardResult>().When({{"Success", "emochengDoubled"},
                                          {"NotEnoughMoney", diamondNotEnough},
                                          {"AlreadyDoubled", "emochengAlreadyDoubled"},
                                          {"InRush", "emochengInRush"}});
    On<GCResetTowerResult>().When({{"Success", "emochengResetSuc"},
                                   {"NotEnoughMoney", diamondNotEnough},
                                   {"NoNeed", "emochengResetNoNeed"},
                                   {"InRush", "emochengInRush"},
                                   {"Fail", "emochengResetFailed"}});
    On<GCTowerRushResult>().When({{"Success",
                                   [](const GCTowerRushResult& result) {
                                       myAvatar().towerRushManager.OnSetSecondsPerCount(result.secondsPerCount);
                                       myAvatar().towerRushManager.OnRushStop();
                                       Raise(EventDefs::TowerRush);
                                   }}},
                                 {"towerGuajiFail"});
    On<GCTowerRushNotify>()
        .Do([](const GCTowerRushNotify& notify) {
            myAvatar().towerRushManager.OnSetSecondsPerCount(notify.secondsPerCount);
            // The haul is booked under the tower count as it stands when the notice comes. A rush
            // that was sped up, further below, is booked under the highest count instead and hands
            // over its items as lists.
            myAvatar().towerRushManager.OnReceiveRushResult(myAvatar().GetCurTowerCount(), notify.itemContentID,
                                                            notify.itemNum);
        })
        .Raise(EventDefs::RushNotifyEvent);
    On<GCTowerStopRushResult>()  // what it has brought is told until the next one
        .Do([] { myAvatar().towerRushManager.OnSetSecondsPerCount(0); })
        .Raise(EventDefs::TowerStopRush);
    On<GCTowerAccResult>().When({{"Success",
                                  [](const GCTowerAccResult& result) {
                                      // The rush is over at once, so the time per count goes to 0
                                      // before its results are taken in. The same event as for an
                                      // ordinary notice follows, and its listeners need no
                                      // separate case.
                                      myAvatar().towerRushManager.OnSetSecondsPerCount(0);
                                      myAvatar().towerRushManager.OnReceiveRushResult(
                                          myAvatar().GetMaxTowerCount(), result.lItemContentID, result.lItemNum);
                                      Raise(EventDefs::RushNotifyEvent);
                                  }},
                                 {"NotInRush", "emochengNotInRush"},
                                 {"NotEnoughMoney", diamondNotEnough}});

    // The status arrives as a string that the component reads. The event carries nothing, so the
    // reading has to be done before it.
    On<GCActivePointStatusResult>()
        .Do([](const GCActivePointStatusResult& result) {
            myAvatar().activePointComponentClient.ActivePointFromDBString(result.sStatus);
        })
        .Raise(EventDefs::ActivePointEvent);
    On<GCActivePointRewardResult>().When({{"Success",
                                           [](const GCActivePointRewardResult& result) {
                                               myAvatar().activePointComponentClient.OnReceiveActivePointReward(result);
                                               Raise(EventDefs::ActivePointEvent);
                                           }},
                                          {"NotEnoughBag", "notEnoughBag"},
                                          {"NotEnoughAP",
                                           [] {
                                               CommonTip("NotEnoughAP");  // another day may have begun
                                               // The points held here may be out of date, so the
                                               // status is asked for again; a
                                               // GCActivePointStatusResult then refreshes the
                                               // component and the screens through the handler
                                               // above.
                                               net::CallInTurn(CGActivePointStatusRequest{});
                                           }},
                                          {"Failed", "Failed"}});
    On<GCActivityInform>()
        .Do([](const GCActivityInform& inform) {
            // Not every activity record yields a notice. If one does, it is added to the
            // announcements before it is told; ActivityInformEvent follows in either case.
            if (const auto notify = myAvatar().activityManager.OnReceiveActivityInform(inform)) {
                myAvatar().lAnnouncements.push_back(*notify);
                Raise(EventDefs::NoticeEvent, *notify);
            }
        })
        .Raise(EventDefs::ActivityInformEvent);
    // The event follows success and failure alike and carries which it was, whereas the one-day
    // gift below raises its event only on success.
    On<GCDailyCheckResult>()
        .When(&GCDailyCheckResult::bSuccess, {{true, "lingquSuccess"}, {false, "lingqufail"}})
        .Raise(EventDefs::DailyCheckEvent, &GCDailyCheckResult::bSuccess);
    On<GCDailySigninResult>().Raise(EventDefs::DailySigninEvent, &GCDailySigninResult::eResult);
    On<GCFetchOneDayGiftResult>().When(
        &GCFetchOneDayGiftResult::bOK,
        {{true, Event(EventDefs::OneDayGiftCount, &GCFetchOneDayGiftResult::bOK)}, {false, "cannotFetchGift"}});
    On<GCExchangeGoldResult>().When({{"Success", Event(EventDefs::ExchangeGoldEvent, &GCExchangeGoldResult::iGold)},
                                     {"Failed", "exchangeFailed"},
                                     {"NotEnoughMoney", diamondNotEnough},
                                     {"LowVipLevel", "notEnoughExchangeNum"}});
    // Only "OpenSuccess" raises the event, which brings lastSecond; the two refusals end in a tip.
    On<GCGoldMineResult>().When({{"OpenSuccess", Event(EventDefs::GoldMine, &GCGoldMineResult::lastSecond)},
                                 {"NotEnoughMoney", diamondNotEnough},
                                 {"LowVip", [] { vipNotEnough(EVipWelfare::GoldMinerCount); }}});
    On<GCGuessWhatStatusResult>().RaiseAll(EventDefs::GuessGameStateEvent);
    On<GCGuessWhatAnswerResult>().Do(TellAnswer);
}
