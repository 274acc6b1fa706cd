// The fight for the towers as the local server decides it.
#include <thread>

#include "core/InitValueDefs.h"
#include "protocol/duels.h"
#include "protocol/friends.h"
#include "protocol/signin.h"
#include "protocol/towers.h"
#include "server/RulesTest.h"

namespace {

class Towers : public RulesTest {
protected:
    GCMultiPkStartInform Begin() {
        const std::size_t before = caller.Pushed<GCMultiPkStartInform>().size();
        EXPECT_EQ(caller.Ask(CGPvpTowerRequest{}).eResult, GCPvpTowerResult::EResult::Success);
        return Await<GCMultiPkStartInform>(caller, before + 1);
    }
    void Stand(float x, float z) {
        place = {x, z};
        caller.Ask(CGMoveRequestData{.mapID = 5, .targetX = x, .targetZ = z, .rotationY = 90});
    }
    CGCombatWithMonsterRequest Strike(const GCMultiPkMonster& tower, int skillID = 100001) {
        caller.Ask(CGCombatActionRequest{.eType = CGCombatActionRequest::EType::EStart,
                                         .skillID = skillID,
                                         .iargs = {skillID, 0},
                                         .fargs = {place.x, 0, place.y, 0, 0, 1}});
        return caller.Ask(CGCombatWithMonsterRequest{avatar, tower.monsterID, skillID, {0}});
    }
    engine::Vector2 place{-25, 0};
};

TEST_F(Towers, FallOneAfterTheOtherAndThenTheFightIsOver) {
    Give("level 40, worn 410171 9000, worn 412011 9000");
    const std::vector<GCMultiPkMonster> towers = Begin().monsters;
    const GCMultiPkInform camps = caller.Pushed<GCMultiPkInform>().at(0);
    EXPECT_EQ(camps.avatarsCamp1.size(), 3U);
    EXPECT_EQ(camps.avatarsCamp2.size(), 3U);
    ASSERT_EQ(camps.avatarsCamp1[0].avatarID, avatar);
    ASSERT_EQ(towers.size(), 6U);

    EXPECT_EQ(Strike(towers[3]).hurt, 0) << "too far away";
    EXPECT_EQ(Strike(towers[3], 12).hurt, 0) << "a wizard's fireballs";
    Stand(12, 0);
    EXPECT_EQ(Strike(towers[0]).hurt, 0) << "his own";
    EXPECT_EQ(Strike(towers[4]).hurt, 0) << "another one stands before it";
    for (const std::size_t next : {3, 4, 5}) {
        const engine::Vector2 spots[] = {{6, -5}, {12, 5}, {19, -6}};
        while (Strike(towers[next]).curHp > 0) Stand(spots[next - 3].x, spots[next - 3].y);  // he may fall in between
    }
    EXPECT_EQ(Strike(towers[5]).hurt, 0);

    caller.Ask(CGHeartBeatRequestData{});
    const GCPvpTowerResultInform end = caller.Pushed<GCPvpTowerResultInform>().back();
    EXPECT_EQ(end.winCamp, 1);
    EXPECT_EQ(end.honor, InitValueDefs::PVPWinRewardHonor);
    EXPECT_EQ(Number(ParamNameDefs::PvpTowerWinCount), 1);
    caller.Ask(CGQuitRealPKRequest{});
    EXPECT_EQ(Number(ParamNameDefs::PvpTowerEscapeCount), 0);
    EXPECT_EQ(caller.Pushed<GCMoveResultData>().back().mapID, 1);
}

TEST_F(Towers, FallOnlyByWhomComesNear) {
    constexpr int ball = 11;
    constexpr std::chrono::seconds flight{5};
    Caller wizard{server.address + "/game"};
    const std::int64_t id = wizard.Enter("another device", "Wren", 3);
    GiveTo(id, "level 20");
    wizard.Ask(CGPvpTowerRequest{});
    const GCMultiPkMonster tower = Await<GCMultiPkStartInform>(wizard).monsters.at(3);
    wizard.Ask(CGCombatActionRequest{.eType = CGCombatActionRequest::EType::EStart,
                                     .skillID = ball,
                                     .iargs = {ball, 0},
                                     .fargs = {-25, 0, 0, 0, 0, 1}});
    std::this_thread::sleep_for(flight);
    const CGCombatWithMonsterRequest hit{id, tower.monsterID, ball, {0}};
    EXPECT_EQ(wizard.Ask(hit).hurt, 0);
    wizard.Ask(CGMoveRequestData{.mapID = 5, .targetX = -12});
    EXPECT_GT(wizard.Ask(hit).hurt, 0);
}

TEST_F(Towers, WhoeverLeavesHasRunAway) {
    EXPECT_EQ(caller.Ask(CGPvpTowerRequest{}).eResult, GCPvpTowerResult::EResult::LowLevel);
    Give("level 20");
    Begin();
    caller.Ask(CGQuitRealPKRequest{});
    EXPECT_EQ(Number(ParamNameDefs::PvpTowerEscapeCount), 1);
    EXPECT_EQ(Number(ParamNameDefs::PvpTowerBattleCount), 1);
    Begin();
    caller.Ask(CGQuitPvpTowerRequest{});  // he has closed the screen just as it began
    EXPECT_EQ(Number(ParamNameDefs::PvpTowerEscapeCount), 2);
    EXPECT_EQ(caller.Pushed<GCMoveResultData>().back().mapID, 1);
    EXPECT_EQ(Number(ParamNameDefs::TowerPvpDailyCount), 2);
    SetTime(0);                            // tomorrow
    caller.Ask(CGHeartBeatRequestData{});  // of which he is told after an answer
    while (Number(ParamNameDefs::TowerPvpDailyCount) > 0) Caller::Listen();
}

TEST_F(Towers, PlayersWhoWaitTogetherFightEachOtherUnlessTheyAreFriends) {
    Give("level 20");
    Caller other{server.address + "/game"};
    const std::int64_t otherID = other.Enter("another device", "Wren");
    GiveTo(otherID, "level 20");
    for (const bool areFriends : {false, true}) {
        if (areFriends) other.Ask(CGAddFriendRequest{.eType = FriendCell::EType::Friend, .avatarName = "Rowan"});
        for (Caller* const each : {&caller, &other}) {
            each->SendCall(CGPvpTowerRequest::service, protocol::Encode(CGPvpTowerRequest{}));
        }
        const GCMultiPkInform camps = Await<GCMultiPkInform>(caller, areFriends ? 2 : 1);
        const auto countIn = [&](const std::vector<GCCheckAvatarParamNotify>& camp) {
            return std::ranges::count_if(
                camp, [&](const auto& each) { return each.avatarID == avatar || each.avatarID == otherID; });
        };
        EXPECT_EQ(countIn(camps.avatarsCamp1), areFriends ? 2 : 1);
        EXPECT_EQ(countIn(camps.avatarsCamp2), areFriends ? 0 : 1);
        EXPECT_EQ(camps.avatarsCamp1.size(), camps.avatarsCamp2.size());
        for (Caller* const each : {&caller, &other}) each->Ask(CGQuitPvpTowerRequest{});
    }
}

}  // namespace
