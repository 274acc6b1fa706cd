// Who may fight whom in the local server's arena, what it brings, and how places change.
#include "core/InitValueDefs.h"
#include "protocol/arena.h"
#include "protocol/signin.h"
#include "server/RulesTest.h"

namespace {

using enum ArenaChallengeResult::EChallengeResult;
using Opponent = SelectArenaResult::ArenaRankInfo;

// Plays duels through the server's requests. A challenge is answered with whether it was allowed;
// how the duel went comes separately, as a pushed notice.
class Arena : public RulesTest {
protected:
    static std::vector<Opponent> Opponents(Caller& who) { return who.Ask(SelectArenaRequest{4}).vRankInfos; }
    std::vector<GCPvpBehaviorSessionNotify> Duels() {
        // The request only serves to go to the server and back, so that notices sent before its
        // answer have arrived when they are collected.
        caller.Ask(CGHeartBeatRequestData{});
        return caller.Pushed<GCPvpBehaviorSessionNotify>();
    }
    static constexpr std::int64_t strongest = 15, weakest = 34;
};

TEST_F(Arena, ADuelIsDecidedByStrengthAndPaid) {
    Give("level 30");
    const Opponent above = Opponents(caller).back();
    const std::int64_t before = Me().gold;
    ASSERT_EQ(caller.Ask(ArenaChallengeRequest{above.iAvatarID}).eResult, Succ);
    const auto duels = Duels();
    ASSERT_EQ(duels.size(), 1U);
    EXPECT_EQ(duels[0].winnerID, avatar);
    // Adds up the damage of each fighter. The loser's must equal his full health exactly, so the
    // last blow may not count for more than was left; the winner's must stay below his.
    std::map<std::int64_t, std::int64_t> taken;
    for (const PvpBehaviorInfo& each : duels[0].behaviorSession) {
        EXPECT_EQ(each.hurtResult.size(), each.bCrit.size());
        for (const int hurt : each.hurtResult) taken[each.targetID] += hurt;
    }
    for (const PvpAvatarInfo& fighter : duels[0].avatars) {
        if (fighter.avatarID == avatar) {
            EXPECT_LT(taken[fighter.avatarID], fighter.avatarMaxHp);
        } else {
            EXPECT_EQ(taken[fighter.avatarID], fighter.avatarMaxHp);
        }
    }
    int gold = 0, prestige = 0;
    InitValueDefs::ArenaChallangeReward(30, true, gold, prestige);
    EXPECT_EQ(Me().gold, before + gold);

    const auto log = caller.Ask(SelectArenaChallengeLogRequest{}).vChallengeLog;
    ASSERT_EQ(log.size(), 1U);
    EXPECT_EQ(log[0].sBeChallengeName, above.sNickName);
    // The log is read by the challenger, who has won: 0 stands for that here.
    EXPECT_EQ(log[0].iCombatResult, 0);
}

TEST_F(Arena, WhoWinsTakesThePlaceAndWhoLosesKeepsHis) {
    // The last opponent has the number just before the player's own place. Whoever has taken place
    // 50 sees 49 there, so this shows his place without asking for it.
    const auto placeBelow = [this] { return Opponents(caller).back().iRank; };
    const int last = placeBelow();
    caller.Ask(ArenaChallengeRequest{strongest});
    ASSERT_EQ(Duels().at(0).winnerID, strongest);
    EXPECT_EQ(placeBelow(), last);

    Give("level 40");
    // A lost duel has to be waited out as well, so the wait is bought off before the next
    // challenge.
    caller.Ask(BuyArenaCoolDownRequest{});
    const Opponent first = Opponents(caller).front();
    EXPECT_EQ(caller.Ask(ArenaChallengeRequest{first.iAvatarID}).eResult, Succ);
    EXPECT_EQ(placeBelow(), first.iRank - 1);

    // Another player pushes him down by one, also while he is away.
    caller.Ask(CGReturnAvatarPanelRequestData{});
    Caller other{server.address + "/game"};
    const std::int64_t otherID = other.Enter("another device", "Wren");
    std::ofstream(folder / fmt::format("give-{}.txt", otherID)) << "level 60";
    while (std::filesystem::exists(folder / fmt::format("give-{}.txt", otherID))) Caller::Listen();
    EXPECT_EQ(other.Ask(ArenaChallengeRequest{avatar}).eResult, Succ);
    EXPECT_EQ(Opponents(other).back().iRank, first.iRank - 1);
}

TEST_F(Arena, RefusesWhatCannotBe) {
    Give("level 30");
    // Himself, and two numbers that belong to nobody. These refusals may not start a wait, which
    // the next check shows: there is none to buy off.
    for (const std::int64_t nobody : {avatar, std::int64_t(4711), std::int64_t(-1)}) {
        EXPECT_EQ(caller.Ask(ArenaChallengeRequest{nobody}).eResult, ForbidChallenge);
    }
    using Wait = BuyArenaCoolDownResult::ECoolDownResult;
    EXPECT_EQ(caller.Ask(BuyArenaCoolDownRequest{}).iResult, int(Wait::CoolDownOver));
    for (int duel = 0; duel < InitValueDefs::ARENA_VALID_CHALLENGE_NUM; ++duel) {
        EXPECT_EQ(caller.Ask(ArenaChallengeRequest{weakest}).eResult, Succ);
        // The second challenge comes too early each time. After the day's last duel the missing
        // number is named instead of the wait, though the wait is there too and can still be
        // bought off.
        EXPECT_EQ(caller.Ask(ArenaChallengeRequest{weakest}).eResult,
                  duel + 1 < InitValueDefs::ARENA_VALID_CHALLENGE_NUM ? InCoolDown : HasnotChallengeNum);
        EXPECT_EQ(caller.Ask(BuyArenaCoolDownRequest{}).iResult, int(Wait::Succ));
    }
    using Number = BuyArenaNumResult::ENumResult;
    for (const Number result : {Number::Succ, Number::Succ, Number::VIPLimit}) {
        EXPECT_EQ(caller.Ask(BuyArenaNumRequest{}).iResult, int(result));
    }
    EXPECT_EQ(caller.Ask(ArenaChallengeRequest{weakest}).eResult, Succ);
    // The duel before has started a new wait, so it is the price alone that three diamonds can't
    // meet.
    Give("Money 3");
    EXPECT_EQ(caller.Ask(BuyArenaCoolDownRequest{}).iResult, int(Wait::GoldNotEnough));
}

TEST_F(Arena, TheDayPaysOnce) {
    const std::int64_t before = Me().gold;
    // With false the server only says what is waiting and pays nothing. With true it pays and
    // answers with what is left, 0, so the second attempt adds nothing.
    const int waiting = caller.Ask(CGFetchArenaRewardRequest{false}).goldNum;
    EXPECT_GT(waiting, 0);
    EXPECT_EQ(Me().gold, before);
    for (int attempt = 0; attempt < 2; ++attempt) {
        EXPECT_EQ(caller.Ask(CGFetchArenaRewardRequest{true}).goldNum, 0);
        EXPECT_EQ(Me().gold, before + waiting);
    }
}

}  // namespace
