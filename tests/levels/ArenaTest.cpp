// A duel in the arena, as it is shown: whatever was recorded, it comes to an end.
#include <gtest/gtest.h>

#include "actors/Ani_Base.h"
#include "actors/Skill_Base.h"
#include "core/Level_Change.h"
#include "levels/LevelRun.h"
#include "levels/Level_PvP.h"
#include "protocol/arena.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"
#include "ui/screens/pvp/UI_ArenaPlay.h"

namespace {

using engine::Node;
using engine::Ref;

constexpr std::int64_t me = 1, other = 2;
constexpr int leap = 1, plain = 100001;

class Duel : public testing::Test {
protected:
    static void SetUpTestSuite() { LevelRun::LoadContent(); }
    Duel() { AGameClient::myAvatar().reinit(me, "Gwen", 1); }

    static PvpAvatarInfo Fighter(std::int64_t id, int life = 100) {
        return {.avatarID = id, .avatarContentID = int(id), .avatarMaxHp = life, .avatarName = "P", .avatarLevel = 9};
    }
    static PvpBehaviorInfo Strike(std::int64_t by, int skill, std::vector<int> damage) {
        return {.skillID = skill, .hurtResult = std::move(damage), .attackerID = by, .targetID = me + other - by};
    }
    void Watch(const GCPvpBehaviorSessionNotify& duel) {
        Level_PvP::Watch(duel);
        Run(0.2f);
    }
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.04f) run.world.Frame(0.04);
    }
    static Node& Screen() { return OpenScreen<UI_ArenaPlay>()->node; }
    static bool IsShown(const char* name) { return Screen().Find(name, true)->IsActiveInScene(); }
    static float Life(const char* bar) { return Screen().Find(bar, true)->Get<UISlider>()->Value(); }
    Ref<PVP_Player> FighterOf(std::int64_t id) const {
        for (const Ref<PVP_Player>& each : run.world.Scene().GetAllBelow<PVP_Player>()) {
            if (each->instanceId == id) return each;
        }
        return {};
    }

    LevelRun run;
};

TEST_F(Duel, TheLoserFallsByWhatWasRecorded) {
    Watch({.avatars = {Fighter(me), Fighter(other)},
           .behaviorSession = {Strike(me, leap, {30, 30}), Strike(other, 6, {20}), Strike(me, leap, {40})},
           .winnerID = me});
    EXPECT_LT(FighterOf(me)->node.Position().x, FighterOf(other)->node.Position().x);
    Run(7);
    EXPECT_TRUE(IsShown("Skill_Me"));
    EXPECT_LT(Life("PlayerbloodOther"), 1);
    EXPECT_FALSE(IsShown("PVP_Chengong"));
    Run(15);
    EXPECT_TRUE(IsShown("Win"));
    EXPECT_EQ(Life("PlayerbloodOther"), 0);
    EXPECT_GT(Life("PlayerbloodSelf"), 0);
}

TEST_F(Duel, TheWinnerKeepsWhatWasLeftOfHimHoweverLongItTakes) {
    GCPvpBehaviorSessionNotify duel{
        .avatars = {Fighter(me), Fighter(other)}, .behaviorSession = {Strike(other, 6, {40, 20})}, .winnerID = me};
    for (int leaps = 0; leaps < 5; ++leaps) duel.behaviorSession.push_back(Strike(me, leap, {10, 10}));
    Watch(duel);
    Run(30);
    EXPECT_TRUE(IsShown("Win"));
    EXPECT_FLOAT_EQ(Life("PlayerbloodSelf"), 0.4f);
}

TEST_F(Duel, NobodyStandsIdleWhileHeStrikes) {
    constexpr int fiveBlows = 2;
    Watch({.avatars = {Fighter(me), Fighter(other)}, .behaviorSession = {Strike(me, fiveBlows, {5})}, .winnerID = me});
    const Node& body = FighterOf(me)->node;
    while (!body.Get<Skill_Base>()) Run(0.04f);
    Run(0.5f);  // until the clip before it has faded out
    for (; body.Get<Skill_Base>(); Run(0.04f)) {
        ASSERT_FALSE(body.Get<Ani_Base>()->AnimationPlay()->IsPlaying("idle_battle"));
    }
}

TEST_F(Duel, OfPlainStrikesOneInFourIsShown) {
    GCPvpBehaviorSessionNotify duel{.avatars = {Fighter(me)}, .winnerID = me};
    for (const int skill : {leap, plain, plain, plain, plain, 2, plain}) {
        duel.behaviorSession.push_back(Strike(me, skill, {1}));
    }
    Watch(duel);
    EXPECT_EQ(FighterOf(me)->skills.all, (std::vector<int>{leap, plain, 2, plain}));
    EXPECT_EQ(FighterOf(me)->blows.all.size(), 7U);
}

TEST_F(Duel, EndsWhateverWasRecorded) {
    const std::vector<PvpAvatarInfo> both = {Fighter(me), Fighter(other)};
    const struct {
        const char* what;
        GCPvpBehaviorSessionNotify duel;
        bool isWon;
    } cases[] = {
        {"nothing at all", {.avatars = both, .winnerID = me}, true},
        {"no damage", {.avatars = both, .behaviorSession = {Strike(me, leap, {})}, .winnerID = other}, false},
        {"nobody is hit", {.avatars = both, .behaviorSession = {{leap, {5}, {}, me, 77}}, .winnerID = me}, true},
        {"unknown skills", {.avatars = both, .behaviorSession = {Strike(me, 4711, {5})}, .winnerID = me}, true},
        {"the winner would fall", {.avatars = both, .behaviorSession = {Strike(other, 6, {60})}, .winnerID = me}, true},
        {"no life", {.avatars = {Fighter(me, 0), Fighter(other, -5)}, .winnerID = other}, false},
        {"no winner", {.avatars = both, .behaviorSession = {Strike(me, leap, {5})}, .winnerID = 77}, false}};
    for (const auto& [what, duel, isWon] : cases) {
        Watch(duel);
        Run(20);
        EXPECT_TRUE(IsShown(isWon ? "Win" : "Fail")) << what;
        EXPECT_EQ(Life("PlayerbloodSelf") > 0, isWon) << what;
    }
}

TEST_F(Duel, WithoutFightersThePlayerIsBackInTheCity) {
    Watch({.winnerID = me});
    Run(0.2f);
    EXPECT_EQ(run.world.SceneName(), LevelCtrl::main_city);
}

}  // namespace
