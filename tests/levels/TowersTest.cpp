// The fight of two camps for their towers, as the player sees it.
#include <gtest/gtest.h>

#include "LogCapture.h"
#include "combat/Queries.h"
#include "combat/monsters/Drops.h"
#include "core/InitValueDefs.h"
#include "engine/Camera.h"
#include "levels/RealTimeRun.h"
#include "protocol/levels.h"
#include "protocol/towers.h"
#include "toolkit/UIWidget.h"
#include "ui/hud/UI_Fight.h"
#include "ui/screens/pvp/UI_PVPTower_End.h"

namespace {

using BodyNode = RealTimeRun::Node;

// These are avatar ids. They also serve as places: the constructor sets each of the two at the x
// of its own id.
constexpr std::int64_t mate = 2, enemy = 3;
// The first three are ids of single towers, the last is the kind that all of them share. A tower
// is looked up by its own id, not by its kind.
constexpr int ours = 101, ourSecond = 102, theirs = 201, watchTower = 20013;

// Each test starts in a match that already runs: the avatars are shown, the camps and towers told,
// the level entered. What the server would say is pushed by hand, and a short Run follows before
// the result is looked at.
class TowerScene : public testing::Test, protected RealTimeRun {
protected:
    using RealTimeRun::Run;

    static void SetUpTestSuite() { LoadContent(); }

    static GCCheckAvatarParamNotify Record(std::int64_t id) {
        return {.avatarName = "P" + std::to_string(id),
                .avatarLv = 30,
                .avatarContentID = int(id),
                .hp = life,
                .avatarID = id,
                .curhp = life};
    }
    /// The player belongs to the second camp.
    TowerScene() {
        for (const std::int64_t id : {mate, enemy}) Show(id, {float(id), 0, 0});
        // Camp 1 is the enemy's and camp 2 the player's, so whatever shows the player's own side
        // as friend or first has to turn the camps round.
        Push(GCMultiPkInform{.avatarsCamp1 = {Record(enemy)},
                             .avatarsCamp2 = {Record(mate), Record(me)},
                             .eOperation = GCMultiPkInform::EOperation::Add});
        // The number before the place is the camp. The place is six numbers, a position and then
        // angles: "-7,0,5,0,90,0" stands at x -7 and z 5, turned by 90 degrees about the upright
        // axis, so that it looks along +x.
        Push(GCMultiPkStartInform{{{ours, watchTower, 10, 2, "7,0,5,0,-90,0", 1},
                                   {ourSecond, watchTower, 10, 2, "13,0,-5,0,-90,0", 2},
                                   {theirs, watchTower, 10, 1, "-7,0,5,0,90,0", 1}}});
        Level_Change::LevelGo(LevelCtrl::pvp_tower);
        Run(0.1f);
    }

    // Searches both parties, so that the caller needn't know the side. An empty node means that no
    // such tower stands.
    static BodyNode TowerOf(int id) {
        for (const PARTY party : {PARTY::Friend, PARTY::Enemy}) {
            for (const BodyNode& each : Data_SceneObjs::Instance()->GetParty(party)) {
                if (each->Get<Data_Base>()->instanceId == id) return each;
            }
        }
        return {};
    }
    // The life shown afterwards is left, not the old life less hurt: a strike of 10 with 200 left
    // sets it to 200.
    static void Strike(std::int64_t attacker, std::int64_t target, int hurt, int left) {
        Push(CGCombatWithMonsterRequest{.attackerID = attacker, .targetID = target, .hurt = hurt, .curHp = left});
    }
    static float Life(std::int64_t id) { return BodyOf(id)->Get<Data_Body>()->HP(); }
    // The scores are part of the text in the countdown label, so the tests search it for a piece
    // instead of comparing the whole.
    static std::string Scores() {
        return UI_Fight::Instance()->node.Find("Label_Countdown", true)->Get<UILabel>()->text;
    }
    static std::size_t Drops() { return engine::TheWorld().Scene().GetAllBelow<DropLevel3V3>().size(); }
};

TEST_F(TowerScene, TowersStandWithTheirCampsUntilTheServerLetsThemFall) {
    EXPECT_EQ(TowerOf(ours)->Get<Data_Body>()->Party, PARTY::Friend);
    EXPECT_EQ(TowerOf(theirs)->Get<Data_Body>()->Party, PARTY::Enemy);
    EXPECT_EQ(BodyOf(mate)->Get<Data_Body>()->Party, PARTY::Friend);
    EXPECT_NEAR(TowerOf(theirs)->Forward().x, 1, 1e-3);
    Strike(me, theirs, 10, 200);
    Run(0.1f);
    EXPECT_EQ(TowerOf(theirs)->Get<Data_Body>()->HP(), 200);
    Strike(99, theirs, 10, 0);  // nobody knows him
    Run(0.1f);
    EXPECT_TRUE(TowerOf(theirs));
    // Only the one who strikes differs from the blow before. So it was the unknown id, not the
    // numbers, that kept the tower standing.
    Strike(mate, theirs, 10, 0);
    Run(0.1f);
    EXPECT_FALSE(TowerOf(theirs));
}

TEST_F(TowerScene, ATowerWithoutAPlaceCostsOnlyItself) {
    const LogCapture log;
    // 301 has three numbers instead of six, 302 has one that isn't a number, and 303 has a good
    // place but a kind below zero. The sound record comes last, so a loop that stopped at a bad
    // one wouldn't reach it.
    Push(GCMultiPkStartInform{{{301, watchTower, 10, 1, "1,2,3", 1},
                               {302, watchTower, 10, 1, "1,2,3,4,5,nan", 1},
                               {303, -4, 10, 1, "0,0,0,0,0,0", 1},
                               {ours, watchTower, 10, 2, "7,0,5,0,-90,0", 1}}});
    Level_Change::LevelGo(LevelCtrl::pvp_tower);
    Run(0.1f);
    for (const int id : {301, 302, 303}) EXPECT_FALSE(TowerOf(id)) << id;
    EXPECT_TRUE(TowerOf(ours));
    EXPECT_TRUE(log.Has("the tower 301 has no place"));
}

TEST_F(TowerScene, WhoeverFallsComesBack) {
    Strike(theirs, me, 100, 900);
    Run(0.1f);
    EXPECT_EQ(Life(me), 900);
    Strike(theirs, me, 900, 0);
    Strike(theirs, mate, 900, 0);
    Push(GCAvatarDeathInform{5});
    Run(0.1f);
    EXPECT_FALSE(StaticFuns::IsAlive(BodyOf(me)));
    EXPECT_TRUE(engine::MainCamera()->isGray);

    // The mate returns at x 25, but the picture stays grey, as that hangs on the player's own
    // life.
    Push(GCPvpTowerAvatarRevive{mate, life, 25, 0, 0});
    Run(0.1f);
    EXPECT_TRUE(StaticFuns::IsAlive(BodyOf(mate)));
    EXPECT_NEAR(BodyOf(mate)->Position().x, 25, 0.1);
    EXPECT_TRUE(engine::MainCamera()->isGray) << "the player is still dead";
    // 0.f / 0.f is not a number. Such a place is refused and the player stays dead, yet the next
    // revival with a real place still works.
    Push(GCPvpTowerAvatarRevive{me, life, 0.f / 0.f, 0, 0});
    Run(0.1f);
    EXPECT_FALSE(StaticFuns::IsAlive(BodyOf(me)));
    Push(GCPvpTowerAvatarRevive{me, life, 25, 0, 3});
    Run(0.1f);
    EXPECT_TRUE(StaticFuns::IsAlive(BodyOf(me)));
    EXPECT_FALSE(engine::MainCamera()->isGray);
}

TEST_F(TowerScene, AllThatFellTogetherIsPickedTogether) {
    // Each of the two drops has three items, one of them unknown. The unknown one is left out, so
    // 2 times 2 lie on the ground.
    const GCDropResultInform::DropItem potion{InitValueDefs::cRestoreInBattleItemID, 1}, unknown{-5, 1};
    for (const std::int64_t id : {1, 2}) {
        Push(GCDropResultInform{.iDropResultID = id, .drops = {potion, unknown, potion}, .dropX = 20, .dropZ = 8});
    }
    Run(0.1f);
    EXPECT_EQ(Drops(), 4U);
    // The last number is the life after picking. With 0 nothing is taken; with 700 both potions of
    // drop 1 vanish at once, 4 become 2, and the mate has 700.
    Push(GCAvatarPickDropInform{1, mate, 0});
    Run(0.1f);
    EXPECT_EQ(Drops(), 4U);
    Push(GCAvatarPickDropInform{1, mate, 700});
    Run(0.1f);
    EXPECT_EQ(Drops(), 2U);
    EXPECT_EQ(Life(mate), 700);
}

TEST_F(TowerScene, TheDeadPickNothingUp) {
    constexpr std::size_t count = 8;  // each lies a little aside
    const GCDropResultInform::DropItem potion{InitValueDefs::cRestoreInBattleItemID, 1};
    const engine::Vector3 place = BodyOf(me)->Position();
    Strike(theirs, me, 1000, 0);
    Push(GCDropResultInform{
        .iDropResultID = 1, .drops = std::vector(count, potion), .dropX = place.x, .dropY = place.y, .dropZ = place.z});
    Run(0.2f);
    EXPECT_EQ(Drops(), count);
    // Nobody tells of a pick here: the player only stands up among the potions. Fewer than 8 is
    // asked for, not 0, as those lying farther aside may be out of reach.
    Push(GCPvpTowerAvatarRevive{me, life, place.x, place.y, place.z});
    Run(0.2f);
    EXPECT_LT(Drops(), count);
}

TEST_F(TowerScene, ThePlayersOwnCampStandsFirstInTheScores) {
    EXPECT_NE(Scores().find("0 : 0"), std::string::npos) << Scores();
    // A winCamp of 0 lets the fight go on. The row {me, 30, 3, 1} holds score, kills and defeats,
    // while the label names defeats before kills. The camp scores 7 and 30 are shown as "30 : 7",
    // the player's camp being the second.
    Push(GCPvpTowerResultInform{
        .datas1 = {{enemy, 7, 0, 0}}, .datas2 = {{me, 30, 3, 1}}, .winCamp = 0, .campScore1 = 7, .campScore2 = 30});
    Run(0.1f);
    EXPECT_NE(Scores().find("Score 30   Defeats 1   Kills 3"), std::string::npos) << Scores();
    EXPECT_NE(Scores().find("30 : 7"), std::string::npos) << Scores();
}

TEST_F(TowerScene, TheEndIsSlowAndNothingAfterIt) {
    const GCPvpTowerResultInform end{.datas1 = {{enemy, 7, 0, 0}}, .datas2 = {{me, 30, 3, 1}}, .winCamp = 2};
    // The end is told twice but must count once: the slow motion stays at 0.3, and the speed is
    // back at 1 when the screen is open.
    for (int time = 0; time < 2; ++time) Push(end);
    Run(1);
    EXPECT_FLOAT_EQ(engine::Time().timeScale, 0.3f);
    EXPECT_FALSE(OpenScreen<UI_PVPTower_End>());
    Run(6);
    EXPECT_TRUE(OpenScreen<UI_PVPTower_End>());
    EXPECT_FLOAT_EQ(engine::Time().timeScale, 1);

    Push(end);
    Run(0.1f);
    // Leaving during the slow motion has to set the speed back, or the city would go on at 0.3.
    Level_Change::LevelGo(LevelCtrl::main_city);
    Run(0.1f);
    EXPECT_FLOAT_EQ(engine::Time().timeScale, 1) << "left in the middle of it";
}

}  // namespace
