// Fights between players as the local server has them: matches, duels that one asks the other for, and the melee.
#include <limits>

#include "protocol/duels.h"
#include "protocol/invitations.h"
#include "protocol/levels.h"
#include "protocol/melee.h"
#include "protocol/signin.h"
#include "server/RulesTest.h"

namespace {

using enum CGCombatActionRequest::EType;

constexpr int cityMap = 1, sword = 100001;

class FightRules : public RulesTest {
protected:
    FightRules() { Give("level 20"); }

    static CGCombatActionRequest Begin() {
        return {.eType = EStart, .skillID = sword, .iargs = {sword, 0}, .fargs = {0, 0, 0, 0, 0, 1}};
    }
    static CGCombatActionRequest Blow(std::int64_t target) {
        return {.eType = EHit, .skillID = sword, .targetID = target, .iargs = {sword, 0}, .fargs = {0, 0, 0, 0, 0, 1}};
    }
    /// Of the player, that have counted.
    std::ptrdiff_t Hits() {
        caller.Ask(CGHeartBeatRequestData{});
        return std::ranges::count(caller.Pushed<CGCombatActionRequest>(), avatar, &CGCombatActionRequest::attackerID);
    }
    static int MapOf(const Caller& who, std::int64_t avatar) {
        int map = 0;
        for (const auto& move : who.Pushed<GCMoveResultData>()) {
            if (move.movingAvatar && move.movingAvatar->avatarID == avatar) map = move.mapID;
        }
        return map;
    }
    /// Against one of the server's own.
    std::int64_t Meet() {
        const std::int64_t opponent = caller.Ask(CGPVPStartImmediatelyRequest{}).avatar->iAvatarID;
        EXPECT_EQ(NameOf(caller.Ask(CGRealPlayerKillRequest{opponent}).eResult), std::string("Success"));
        EXPECT_EQ(Await<GCRealPlayerKillNotify>(caller).paramNotify->avatarID, opponent);
        return opponent;
    }
    /// Against the second player, with whom the matching has put him together.
    void MeetOther() {
        EXPECT_FALSE(other.Ask(CGPVPStartMatchRequest{}).avatar);
        EXPECT_EQ(caller.Ask(CGPVPStartMatchRequest{}).avatar->iAvatarID, otherAvatar);
        EXPECT_EQ(Await<GCPVPMatchSuccessInform>(other).avatar->iAvatarID, avatar);
        caller.Ask(CGRealPlayerKillRequest{otherAvatar});
        other.Ask(CGRealPlayerKillRequest{avatar});
        EXPECT_EQ(Await<GCRealPlayerKillNotify>(other).paramNotify->avatarID, avatar);
    }

    Caller other{server.address + "/game"};
    std::int64_t otherAvatar = other.Enter("other", "Wren");
};

TEST_F(FightRules, WhoeverDefeatsHisOpponentIsPaidOnceAndGoesBackWhenHeWants) {
    Give("level 40, worn 410171 9000");
    const std::int64_t opponent = Meet();
    EXPECT_NE(MapOf(caller, avatar), cityMap);
    while (caller.Pushed<GCPVPRewardInform>().empty()) {
        caller.Ask(Begin());
        caller.Ask(Blow(opponent));
    }
    int life = std::numeric_limits<int>::max();
    for (const auto& blow : caller.Pushed<CGCombatActionRequest>()) {
        if (blow.attackerID != avatar) continue;
        EXPECT_GT(blow.hurt, 0);
        EXPECT_LT(blow.curHp, std::exchange(life, blow.curHp));
    }
    EXPECT_EQ(life, 0);
    const auto reward = Await<GCPVPRewardInform>(caller);
    EXPECT_TRUE(reward.bWin);
    EXPECT_GT(reward.iHonorValue, 0);
    caller.Ask(Blow(opponent));
    EXPECT_EQ(Me().Count(reward.rewards.at(0).iContentID), 1);
    EXPECT_EQ(caller.Pushed<GCPVPRewardInform>().size(), 1u);

    EXPECT_NE(MapOf(caller, avatar), cityMap);
    caller.Ask(CGQuitRealPKRequest{});
    Me();
    EXPECT_EQ(MapOf(caller, avatar), cityMap);
}

TEST_F(FightRules, NobodyHitsMoreOftenThanHisSkillsCan) {
    Give("phyattbase -5000");  // his opponent shall stand for long
    const std::int64_t opponent = Meet();
    caller.Ask(Blow(opponent));  // which he hasn't begun
    for (int strike = 0; strike < 20; ++strike) {
        caller.Ask(Begin());
        for (int blow = 0; blow < 5; ++blow) caller.Ask(Blow(opponent));
    }
    const auto told = caller.Pushed<CGCombatActionRequest>();
    const auto hits = std::ranges::count(told, avatar, &CGCombatActionRequest::attackerID);
    EXPECT_GT(hits, 0);
    EXPECT_LT(hits, 30) << "of a hundred";
}

TEST_F(FightRules, NobodyFightsFromWhereHeCantBe) {
    const std::int64_t opponent = Meet();
    for (const float beyondThePalisade : {-500.f, -18.5f}) {
        const GCMoveResultData seen = caller.Ask(CGMoveRequestData{MapOf(caller, avatar), beyondThePalisade, 0, 0});
        EXPECT_GT(seen.movingAvatar->targetX, -10);
        CGCombatActionRequest begin = Begin();
        begin.fargs[0] = beyondThePalisade;
        caller.Ask(begin);
        caller.Ask(Blow(opponent));
        EXPECT_EQ(Hits(), 0);
    }
    caller.Ask(Begin());
    caller.Ask(Blow(opponent));
    EXPECT_EQ(Hits(), 1);
}

TEST_F(FightRules, WhoeverStrikesCanBeHurt) {
    GiveTo(otherAvatar, "level 25");
    MeetOther();
    const auto hurt = [&] {
        caller.Ask(Begin());
        caller.Ask(Blow(otherAvatar));
        caller.Ask(CGHeartBeatRequestData{});
        int all = 0;
        for (const auto& blow : caller.Pushed<CGCombatActionRequest>()) all += blow.hurt;
        return all;
    };
    other.Ask(CGMoveRequestData{MapOf(other, otherAvatar), 2, 0, 0});
    EXPECT_EQ(hurt(), 0) << "he has a moment to look around";
    other.Ask(Begin());
    EXPECT_GT(hurt(), 0);
}

TEST_F(FightRules, ASwordReachesNobodyWhoIsFarAway) {
    GiveTo(otherAvatar, "level 25");
    MeetOther();
    other.Ask(Begin());
    other.Ask(CGMoveRequestData{MapOf(other, otherAvatar), 11, 0, 0});
    for (const auto until = std::chrono::steady_clock::now() + std::chrono::seconds(3);
         std::chrono::steady_clock::now() < until;) {
        Caller::Listen();  // as long as a very late client may still see him beside himself
    }
    caller.Ask(Begin());
    caller.Ask(Blow(otherAvatar));
    EXPECT_EQ(Hits(), 0);
    caller.Ask(CGMoveRequestData{MapOf(caller, avatar), 9, 0, 0});
    caller.Ask(Blow(otherAvatar));
    EXPECT_EQ(Hits(), 1);
}

TEST_F(FightRules, EachFireballOfAWizardHits) {
    constexpr int wizard = 3, flames = 12;
    Caller mage{server.address + "/game"};
    const std::int64_t me = mage.Enter("wizard", "Gwen", wizard);
    GiveTo(me, "level 20");
    const std::int64_t opponent = mage.Ask(CGPVPStartImmediatelyRequest{}).avatar->iAvatarID;
    mage.Ask(CGRealPlayerKillRequest{opponent});
    const std::vector<float> place{0, 0, 0, 0, 0, 1};
    mage.Ask(CGCombatActionRequest{.eType = Bullet, .skillID = flames, .iargs = {1, 2, 3}, .fargs = place});
    for (const int fireball : {1, 2, 3}) {
        mage.Ask(CGCombatActionRequest{
            .eType = EHit, .skillID = fireball, .targetID = opponent, .iargs = {fireball}, .fargs = place});
    }
    mage.Ask(CGHeartBeatRequestData{});
    EXPECT_EQ(std::ranges::count(mage.Pushed<CGCombatActionRequest>(), me, &CGCombatActionRequest::attackerID), 3);
}

TEST_F(FightRules, WhoeverLeavesAMatchHasLostItAndTheOtherIsTold) {
    GiveTo(otherAvatar, "level 25");
    MeetOther();
    EXPECT_EQ(other.Pushed<GCRealPlayerKillNotify>().size(), 1u) << "both have asked for the same fight";
    caller.Ask(CGQuitRealPKRequest{});
    other.Ask(CGHeartBeatRequestData{});
    EXPECT_TRUE(other.Pushed<GCPVPRewardInform>().empty()) << "he is still on his way there";
    other.Ask(Begin());
    EXPECT_TRUE(Await<GCPVPRewardInform>(other).bWin);
    EXPECT_TRUE(caller.Pushed<GCPVPRewardInform>().empty());
}

TEST_F(FightRules, WhoeverHasSeenHisOpponentRunsAwayHoweverHeGoes) {
    caller.Ask(CGPVPStartImmediatelyRequest{});
    caller.Ask(CGPVPForceQuitRequest{});
    EXPECT_EQ(Number(ParamNameDefs::PVPEscapeTimes), 1);
    caller.Ask(CGPVPStartImmediatelyRequest{});
    caller.Ask(CGReturnAvatarPanelRequestData{});
    caller.Ask(CGSelectAvatarRequestData{avatar});
    EXPECT_EQ(Number(ParamNameDefs::PVPEscapeTimes), 2);
}

TEST_F(FightRules, WhatNoGameCouldTellReachesNobody) {
    GiveTo(otherAvatar, "level 25");
    MeetOther();
    constexpr float noNumber = std::numeric_limits<float>::quiet_NaN(), tooFar = 1e30f;
    const CGCombatActionRequest begin = Begin();
    std::vector<CGCombatActionRequest> actions(7, begin);
    actions[0].fargs = {0, 0, noNumber, 0, 0, 1};
    actions[1].fargs.pop_back();
    actions[2].iargs.clear();
    actions[3].iargs.assign(1000, sword);
    actions[4].skillID = 100003;  // a wizard's
    actions[5].i64args.assign(1000, 1);
    actions[6] = Blow(otherAvatar);  // who has yet to look around
    for (const CGCombatActionRequest& action : actions) caller.Ask(action);
    const int map = MapOf(caller, avatar);
    const std::size_t moves = other.Pushed<GCMoveResultData>().size();
    caller.Ask(CGMoveRequestData{map, noNumber, 0, 0});
    caller.Ask(CGMoveRequestData{map, 0, tooFar, 0});

    caller.Ask(begin);  // he hears of this one
    const auto heard = Await<CGCombatActionRequest>(other);
    EXPECT_EQ(heard.eType, EStart);
    EXPECT_EQ(heard.attackerID, avatar) << "whatever the client says";
    EXPECT_EQ(other.Pushed<CGCombatActionRequest>().size(), 1u);
    EXPECT_EQ(other.Pushed<GCMoveResultData>().size(), moves);
}

TEST_F(FightRules, ADuelBeginsWhenTheOtherAcceptsAndEverybodyHearsWhoHasWon) {
    using enum CGResponseInviteRequest::EType;
    constexpr std::int64_t companion = 11;
    const auto answer = [&] {
        return NameOf(other.Ask(CGResponseInviteRequest{CGCommonInviteRequest::EType::pvp, accept, avatar}).eResult);
    };
    EXPECT_EQ(answer(), std::string("OutOfTime")) << "nobody has asked him";
    EXPECT_TRUE(caller.Ask(CGPlayerKillRequest{otherAvatar}).bOk);
    EXPECT_EQ(Await<GCCommonInviteNotify>(other).inviterID, avatar);
    EXPECT_EQ(answer(), std::string("Success"));
    EXPECT_EQ(Await<GCRealPlayerKillNotify>(caller).paramNotify->avatarID, otherAvatar);
    EXPECT_FALSE(caller.Ask(CGPlayerKillRequest{companion}).bOk) << "one after the other";
    other.Ask(CGQuitRealPKRequest{});
    caller.Ask(Begin());
    EXPECT_EQ(Await<GCPVPRewardInform>(caller).iHonorValue, 0);
    caller.Ask(CGQuitRealPKRequest{});
    const auto invite = [&](std::int64_t whom) {
        return NameOf(caller.Ask(CGCommonInviteRequest{CGCommonInviteRequest::EType::pvp, whom}).eResult);
    };
    EXPECT_EQ(invite(0), std::string("Offline"));
    EXPECT_EQ(invite(companion), std::string("Success"));
    EXPECT_EQ(Await<GCRealPlayerKillNotify>(caller, 2).paramNotify->avatarID, companion);
    std::vector<std::string> lines;
    while (std::ranges::find(lines, "#CommonPvpResult#Rowan|Wren") == lines.end()) {
        Caller::Listen();
        for (const auto& line : other.Pushed<GCChatResultData>()) lines.push_back(line.sContent);
    }
}

TEST_F(FightRules, AChallengeEndsWithItsTimeAndWithHisLeaving) {
    using enum CGResponseInviteRequest::EType;
    const auto answer = [&] {
        return NameOf(other.Ask(CGResponseInviteRequest{CGCommonInviteRequest::EType::pvp, accept, avatar}).eResult);
    };
    SetTime(0);
    EXPECT_TRUE(caller.Ask(CGPlayerKillRequest{otherAvatar}).bOk);
    SetTime(2);
    EXPECT_EQ(answer(), std::string("OutOfTime"));
    EXPECT_TRUE(caller.Ask(CGPlayerKillRequest{otherAvatar}).bOk);
    caller.Ask(CGEnterLevelRequest{10069});
    EXPECT_EQ(answer(), std::string("Success"));
    EXPECT_EQ(Await<GCGameMessage>(other).content, "realPKBusy");
    caller.Ask(CGLevelEndRequest{10069, 0});
    EXPECT_TRUE(caller.Ask(CGPlayerKillRequest{otherAvatar}).bOk);
    caller.Ask(CGReturnAvatarPanelRequestData{});
    caller.Ask(CGSelectAvatarRequestData{avatar});
    EXPECT_EQ(answer(), std::string("OutOfTime"));
    EXPECT_TRUE(caller.Pushed<GCRealPlayerKillNotify>().empty());
}

TEST_F(FightRules, NobodyIsTakenOutOfALevel) {
    constexpr int forest = 10069;
    GiveTo(otherAvatar, "level 25");
    other.Ask(CGPVPStartMatchRequest{});
    EXPECT_EQ(caller.Ask(CGPVPStartMatchRequest{}).avatar->iAvatarID, otherAvatar);
    EXPECT_EQ(NameOf(other.Ask(CGEnterLevelRequest{forest}).eResult), std::string("Success"));
    EXPECT_EQ(NameOf(caller.Ask(CGRealPlayerKillRequest{otherAvatar}).eResult), std::string("Busy"));
    EXPECT_FALSE(caller.Ask(CGPlayerKillRequest{otherAvatar}).bOk);
    other.Ask(CGSelectAvatarRequestData{otherAvatar});  // he has lost the connection there
    EXPECT_TRUE(caller.Ask(CGPlayerKillRequest{otherAvatar}).bOk);
}

TEST_F(FightRules, TheMeleeIsOpenAtItsHoursAndKeepsTheScoreOfThoseWhoComeBack) {
    constexpr int robbers = 4;
    Give("level 40, worn 410171 9000");
    const auto join = [&] { return caller.Ask(CGMultiPKRequest{robbers}); };
    SetTime(6);
    EXPECT_EQ(NameOf(join().eResult), std::string("ActivityNotStart"));
    SetTime(9);
    EXPECT_EQ(NameOf(join().eResult), std::string("Success"));
    EXPECT_GT(Await<GCCurRobberNotify>(caller).robberID, 0);
    while (caller.Pushed<GCRobberWinLose>().empty()) {
        caller.Ask(Begin());
        for (const auto& met : caller.Pushed<GCRealPlayerKillNotify>()) caller.Ask(Blow(met.paramNotify->avatarID));
    }
    caller.Ask(CGQuitRealPKRequest{});
    const int wins = caller.Pushed<GCRobberWinLose>().back().winNum;
    EXPECT_GT(wins, 0);
    EXPECT_GT(Number(ParamNameDefs::PVPHonorValue), 0) << "who goes keeps what he has won";
    EXPECT_EQ(join().winTime, wins);
    caller.Ask(Begin());
    SetTime(16);
    EXPECT_EQ(Await<GCRobberRewardInform>(caller).lItems.size(), 3u);
}

TEST_F(FightRules, WhoeverLeavesTheMeleeAndComesBackIsNeitherWholeNorReadySooner) {
    constexpr int robbers = 4, tornado = 4;
    SetTime(9);
    const auto join = [&](Caller& who) {
        EXPECT_EQ(NameOf(who.Ask(CGMultiPKRequest{robbers}).eResult), std::string("Success"));
    };
    const auto life = [&] {
        return std::stoi(other.Ask(CGQueryParamRequest{ParamNameDefs::CurHp.index}).param->sParamValue);
    };
    GiveTo(otherAvatar, "level 20");
    join(caller);
    join(other);
    const int whole = life();
    CGCombatActionRequest spin = Begin();
    spin.skillID = spin.iargs[0] = tornado;
    other.Ask(spin);
    caller.Ask(Begin());
    caller.Ask(Blow(otherAvatar));
    const std::size_t told = caller.Pushed<CGCombatActionRequest>().size();
    other.Ask(CGQuitRealPKRequest{});
    join(other);
    EXPECT_LT(life(), whole);
    other.Ask(spin);
    caller.Ask(CGHeartBeatRequestData{});
    const auto heard = caller.Pushed<CGCombatActionRequest>();
    EXPECT_EQ(std::count_if(heard.begin() + std::ptrdiff_t(told), heard.end(),
                            [&](const auto& each) { return each.attackerID == otherAvatar && each.eType == EStart; }),
              0);
}

}  // namespace
