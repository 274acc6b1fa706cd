/*
 * Turns the server's records about fights and contests into stored state, events for the screens
 * and tips for the player. HandleFights ties the record types to handlers, which mostly store
 * first and raise afterwards, since many events carry no data and leave listeners to read the
 * avatar or a manager. The avatar's eCombatType is shared by several kinds of fight: it is set
 * when one begins and put back to None when it ends or an arena challenge is refused.
 * TellArenaChallenge serves both the server's answers and the refusals made before sending.
 */
#include "results/FightResults.h"

#include "core/EventDefs.h"
#include "data/Honours.h"
#include "model/AArenaManagerClient.h"
#include "model/AAvatarClient.h"
#include "protocol/duels.h"
#include "protocol/king.h"
#include "protocol/melee.h"
#include "protocol/ranks.h"
#include "protocol/towers.h"
#include "protocol/worldboss.h"
#include "results/FightEvents.h"
#include "results/On.h"
#include "results/OnlineSubsystem.h"

using AGameClient::myAvatar;
using namespace OnlineSubsystem;

namespace {

void TakeArenaChallenge(const ArenaChallengeResult& result) {
    // ArenaChallenge set the type to Arena when it sent the request. Success keeps that; without
    // this reset after a refusal, the next challenge would be turned down as InCombat.
    if (result.eResult != ArenaChallengeResult::EChallengeResult::Succ) myAvatar().eCombatType = ECombatType::None;
    TellArenaChallenge(result.eResult);
}

/// With the opponent, who may be yet to be found.
template <class Result>
void TellOpponent(EventName<std::optional<GCPVPAvatarInfo>> event, const Result& result) {
    // The name is stored before the event. When no opponent is there yet, the event is still
    // raised, with an empty optional that listeners must check.
    if (result.avatar) myAvatar().PVPComponentClient.AddNickName(result.avatar->iAvatarID, result.avatar->sNickName);
    Raise(event, result.avatar);
}

void TakeRealFight(const GCRealPlayerKillNotify& notify) {
    using enum GCRealPlayerKillNotify::EType;
    if (!notify.paramNotify) return;  // without an opponent there is no fight
    AAvatarClient& me = myAvatar();
    me.otherAvatarComponentClient.AddAvatar(*notify.paramNotify);
    // Opponent, seeds and combat type are in place before RealTimePVP is raised, so its listeners
    // can start the fight from them.
    me.GenerateRandomSeeds(notify.randomSeedCursor);
    // There is no default: a type not named here would leave eCombatType as it was.
    switch (notify.eType) {
        case PvpRob: me.eCombatType = ECombatType::Rob; break;
        case PvpMatch: me.eCombatType = ECombatType::MatchPk; break;
        case PvpCommon: me.eCombatType = ECombatType::CommonPvp; break;
    }
    Raise(EventDefs::RealTimePVP, notify.cityID);
}

void TakeRobber(const GCCurRobberNotify& notify) {
    const bool isMe = notify.robberID == myAvatar().AvatarID;
    // Stored before CurRobber() is called below, so that the lookup comes after the change and not
    // before it.
    myAvatar().CurRobberID = notify.robberID;
    const auto robber = isMe ? AGameClient::KeepMyAvatar() : myAvatar().CurRobber();
    // A robber who can't be found gets no tip, but the event is raised all the same.
    if (robber) PlayerTip("robberChange", robber->AvatarName());
    Raise(EventDefs::ChangeCurRobberEvent);
}

void TakeWorldBoss(const GCStartWorldBossResult& result) {
    AAvatarClient& me = myAvatar();
    // Cold time and buff are taken from refusals too, whereas the boss's health and level below
    // are taken on success alone, so a refusal keeps the earlier numbers.
    me.activityManager.OnSetWorldBossColdTime(result.deadColdTime);
    me.activityManager.OnWorldBossBuyBuff(result.buffBuyTime);
    if (result.eResult == GCStartWorldBossResult::EResult::Success) {
        worldBossHp = result.bossCurHp;
        worldBossMaxHp = result.bossMaxHp;
        worldBossLevel = result.bossLevel;
    }
}

}  // namespace

void TellArenaChallenge(ArenaChallengeResult::EChallengeResult eResult) {
    using enum ArenaChallengeResult::EChallengeResult;
    switch (eResult) {
        // Success shows no tip but asks for the arena again.
        case Succ: net::CallInTurn(SelectArenaRequest{4}); break;
        case InvalidRank: CommonTip("ArenaInvalidRank"); break;
        case HasnotChallengeNum: CommonTip("ArenaHasnotChallengeNum"); break;
        case InCombat: CommonTip("ArenaInCombat"); break;
        case InCoolDown: CommonTip("ArenaInCoolDown"); break;
        case ForbidChallenge: CommonTip("ArenaForbidChallenge"); break;
        case SystemError: CommonTip("SystemError"); break;
    }
}

// The items are left unnamed because they aren't used: listeners learn only whether it succeeded.
void OnlineSubsystem::resultCmdKingGameRankReward(bool bSuccess, const std::vector<ItemInfo>&) {
    Raise(EventDefs::KingAward, bSuccess);
}

// Registers the handlers; their bodies run when records arrive. In a chain, When picks by the
// result code, while Raise and RaiseAll pass the news on whatever the code is.
void OnlineSubsystem::HandleFights() {
    // The arena, and the ranks.

    On<ArenaChallengeResult>().Do(TakeArenaChallenge);
    // The list is replaced as a whole, and ArenResult brings no data, so listeners read it from
    // the manager.
    On<SelectArenaResult>()
        .Do([](const SelectArenaResult& result) { AArenaManagerClient::Instance().avatarList = result.vRankInfos; })
        .Raise(EventDefs::ArenResult);
    // The result is a plain number matched to the names of an enum. "Succ" and "CoolDownOver" need
    // their empty handlers, or they would fall to the last one, which shows the bare number as a
    // tip.
    On<BuyArenaCoolDownResult>().WhenNumber<BuyArenaCoolDownResult::ECoolDownResult>(
        &BuyArenaCoolDownResult::iResult,
        {{"Succ", [] {}}, {"CoolDownOver", [] {}}, {"GoldNotEnough", diamondNotEnough}, {"SystemError", "SystemError"}},
        {[](const BuyArenaCoolDownResult& result) { CommonTip(std::to_string(result.iResult)); }});
    On<BuyArenaNumResult>().WhenNumber<BuyArenaNumResult::ENumResult>(
        &BuyArenaNumResult::iResult, {{"Succ", Event<BuyArenaNumResult>(EventDefs::BuyArenaEvent)},
                                      {"GoldNotEnough", diamondNotEnough},
                                      {"VIPLimit", "cannotBuyArenaNum"},
                                      {"SystemError", "SystemError"}});
    On<GCFetchArenaRewardResult>().RaiseAll(EventDefs::PVPAward);
    On<SelectArenaChallengeLogResult>().Raise(EventDefs::PVPBroadcaset, &SelectArenaChallengeLogResult::vChallengeLog);
    On<GCTopResult>().RaiseAll(EventDefs::RankEvent);
    On<GCTopMyRankResult>().RaiseAll(EventDefs::MyRankEvent);

    // One against one.

    On<GCPVPHistoryNickName>().Do([](const GCPVPHistoryNickName& notify) {
        for (const auto& name : notify.names) myAvatar().PVPComponentClient.AddNickName(name.iAvatarID, name.sName);
    });
    // bind_front fixes the event and leaves the record as the one open argument, so a single
    // template serves three kinds of records.
    On<GCPVPStartMatchResult>().Do(std::bind_front(TellOpponent<GCPVPStartMatchResult>, EventDefs::PVPMatchResult));
    On<GCPVPStartImmediatelyResult>().Do(
        std::bind_front(TellOpponent<GCPVPStartImmediatelyResult>, EventDefs::PVPImmeResult));
    On<GCPVPMatchSuccessInform>().Do(std::bind_front(TellOpponent<GCPVPMatchSuccessInform>, EventDefs::PVPMatchSuc));
    On<GCPVPRewardInform>().RaiseAll(EventDefs::PVPMatchReward);
    On<GCPVPStopMatchResult>().Raise(EventDefs::PVPStopMatch);
    On<GCPVPBuyHonorFightTimesResult>().When(
        {{"Success", Event(EventDefs::PVPBuyNum, &GCPVPBuyHonorFightTimesResult::eResult)},
         {"NotEnoughDiamond", diamondNotEnough},
         {"NotEnoughTimes", "cannotBuyArenaNum"}});
    // The fight is over before listeners hear of PvPResult, so they find the combat type back at
    // None.
    On<GCPvpBehaviorSessionNotify>()
        .Do([] { myAvatar().eCombatType = ECombatType::None; })
        .RaiseAll(EventDefs::PvPResult);
    // The two tables work one after the other. "Busy" shows its tip from the first, then falls to
    // the last handler of the second and raises PVPStopMatch; "Success" does neither, thanks to
    // its empty entry.
    On<GCRealPlayerKillResult>()
        .When({{"Offline", "realPKOffline"}, {"Busy", "realPKBusy"}, {"Refused", "realPKBusy"}})
        .When({{"Success", [] {}}}, {Event<GCRealPlayerKillResult>(EventDefs::PVPStopMatch)});
    On<GCRealPlayerKillNotify>().Do(TakeRealFight);
    // The type that CombatActionRequest sends comes in from the server as well, and is handed on
    // whole.
    On<CGCombatActionRequest>().RaiseAll(EventDefs::RealTimePVPSkill);
    On<GCQuitRealPKResult>().Do([] {
        myAvatar().CurRobberID = 0;
        myAvatar().eCombatType = ECombatType::None;
        myAvatar().activityManager.OnQuitMultiPk();
    });

    // The world boss.

    On<GCStartWorldBossResult>()
        .Do(TakeWorldBoss)
        .When({{"Success", [](const GCStartWorldBossResult& result) { Raise(EventDefs::WorldBossResult, result); }},
               {"PrepareSuccess", [] { activityNotOpen(EActivity::WorldBoss, "WBPrepareSuccess"); }},
               {"InCold", "WBInCold"},
               {"LowLevel", "WBLowLevel"},
               {"BossHasDead", "WBBossHasDead"},
               {"NotStart", [] { activityNotOpen(EActivity::WorldBoss, "WBNotStart"); }},
               {"NotInPrepare", "WBNotInPrepare"}})
        .Do([](const GCStartWorldBossResult& result) { myAvatar().GenerateRandomSeeds(result.randomSeedCursor); });
    // Only the current health is renewed; the maximum and the level stay as TakeWorldBoss stored
    // them.
    On<GCWorldBossRankNotify>()
        .Do([](const GCWorldBossRankNotify& notify) { worldBossHp = notify.iBossCurHp; })
        .RaiseAll(EventDefs::WorldBossRank);
    On<GCWorldBossRewardNotify>().Raise(EventDefs::WorldBossAward, &GCWorldBossRewardNotify::lRewards);
    On<GCWorldBossDeadColdNotify>().Do([](const GCWorldBossDeadColdNotify& notify) {
        myAvatar().timeManagerClient.OnRememberTime(ETimeType::WorldBossColdTime);
        myAvatar().activityManager.OnSetWorldBossColdTime(notify.iSecond);
    });
    On<GCWorldBossBuyBuffResult>().When({{"Success",
                                          [](const GCWorldBossBuyBuffResult& result) {
                                              // The new count is stored before WorldBossBuff is
                                              // raised. Failures end in a tip without that event.
                                              myAvatar().activityManager.OnWorldBossBuyBuff(result.iBuyBuffTime);
                                              CommonTip("goumaichenggong");
                                              Raise(EventDefs::WorldBossBuff, result.eResult);
                                          }},
                                         {"NotEnoughMoney", diamondNotEnough},
                                         {"MaxLevel", "yidadengjishangxian"}});

    // The contest for the throne.

    On<GCKingGameResult>().RaiseAll(EventDefs::KingResult);
    // KingHandUp follows for refusals too, so its listeners must check the result.
    On<GCKingGamePrepareResult>()
        .When({{"Success", "kingSuc"}, {"YouAreKing", "kingking"}, {"LowLevel", "lowlevel"}})
        .RaiseAll(EventDefs::KingHandUp);
    On<GCKingGameCheckResult>().RaiseAll(EventDefs::KingFlowerAndEgg);
    On<GCKingGameBetrayResult>()
        .When({{"LowVipLevel", [] { vipNotEnough(-1); }},
               {"NotEnoughMoney", diamondNotEnough},
               {"InCold", "cuanweitaikuai"},
               {"NoKing", "meiyouguowang"}})
        .Raise(EventDefs::KingBetray, &GCKingGameBetrayResult::eResult);

    // Many against many.

    On<GCMultiPKResult>()
        .Do([](const GCMultiPKResult& result) {
            // Stored for every code, even when the tips below say that the contest isn't open.
            myAvatar().winTime = result.winTime;
            myAvatar().loseTime = result.loseTime;
            myAvatar().pendingHonor = result.honorTime;
        })
        .Raise(EventDefs::MultiPVP, &GCMultiPKResult::eResult)
        .When({{"ActivityNotStart", [] { activityNotOpen(EActivity::RobPvp, "activityNotStart"); }},
               {"LowLevel", [] { activityNotOpen(EActivity::RobPvp, "lowlevel"); }}});
    On<GCMultiPkResultNotify>().RaiseAll(EventDefs::RealTimeResult);
    // Works like GCRealPlayerKillResult above: "LowLevel" gives its message and then PVPStopMatch
    // as well.
    On<GCPvpTowerResult>()
        .When({{"LowLevel", [] { activityNotOpen(EActivity::MultiPvp, "lowlevel"); }},
               {"LowVipLevel", [] { vipNotEnough(-1); }}})
        .When({{"Success", [] {}}}, {Event<GCPvpTowerResult>(EventDefs::PVPStopMatch)});
    // PvPTower itself brings nothing, so the avatars must be in the activity manager before it is
    // raised.
    On<GCMultiPkInform>()
        .Do([](const GCMultiPkInform& inform) { myAvatar().activityManager.SetMultiPkAvatars(inform); })
        .Raise(EventDefs::PvPTower);
    On<GCMultiPkStartInform>()
        .Do([](const GCMultiPkStartInform& inform) { myAvatar().activityManager.mMonsters = inform.monsters; })
        .Raise(EventDefs::PvPTowerStart);
    On<GCPvpTowerResultInform>().Do([](const GCPvpTowerResultInform& inform) {
        myAvatar().activityManager.OnReceiveTowerPvpData(inform);
        // Camp 0 means that nobody has won yet. With winCamp 0 listeners get PvPTowerScore and
        // read the stored data; with winCamp 2 they get PvPTowerEnd and the whole record.
        if (inform.winCamp != 0) {
            Raise(EventDefs::PvPTowerEnd, inform);
        } else {
            Raise(EventDefs::PvPTowerScore);
        }
    });
    On<GCPvpTowerAvatarRevive>().RaiseAll(EventDefs::PvPTowerPlayerAlive);
    // Takes the player out of his camp; 0 is no camp, just as winCamp 0 is no winner.
    On<GCQuitPvpTowerResult>().Do([] { myAvatar().camp = 0; });
    On<GCCurRobberNotify>().Do(TakeRobber);
    On<GCRobberWinLose>()
        .Do([](const GCRobberWinLose& notify) {
            // These are the same three fields that GCMultiPKResult fills, so the later record
            // wins. The event has no data and must come after them.
            myAvatar().winTime = notify.winNum;
            myAvatar().loseTime = notify.loseNum;
            myAvatar().pendingHonor = notify.honorNum;
        })
        .Raise(EventDefs::RobberWinLoseEvent);
    // Nothing is stored here: the rewards reach listeners through the event alone.
    On<GCRobberRewardInform>().RaiseAll(EventDefs::PVPLuandouOver);
}
