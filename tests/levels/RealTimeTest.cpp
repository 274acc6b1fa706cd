// Fights between players in real time: what the player sees of the others, whatever their clients send.
#include <gtest/gtest.h>

#include <random>

#include "LogCapture.h"
#include "actors/Action_Base.h"
#include "actors/Ani_Base.h"
#include "actors/PvPReal.h"
#include "actors/PvPReal_Move.h"
#include "actors/Skill_Base.h"
#include "actors/Tags.h"
#include "combat/Queries.h"
#include "combat/skills/SkillCD.h"
#include "core/Factory_UI.h"
#include "engine/Input.h"
#include "levels/RealTimeRun.h"
#include "protocol/melee.h"
#include "protocol/towers.h"
#include "scene/Data_People.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/hud/UI_Fight.h"

namespace {

using engine::Ref;
using engine::Vector3;
using Node = Ref<engine::Node>;

// The ids choose the professions through Profession(): 4 gives 1, 2 gives 2 and 3 gives 3. The
// player's own id 1 gives 1.
constexpr std::int64_t soldier = 4, gunner = 2, wizard = 3;

// Each test gets a new fixture and with it a reset avatar, while the content is loaded once for
// the whole suite. testing::Test has a private Run of its own, so the using-declaration is needed
// to make the name mean the one that runs frames.
class RealTime : public testing::Test, protected RealTimeRun {
protected:
    using RealTimeRun::Run;

    static void SetUpTestSuite() { LoadContent(); }

    static std::string Text(const char* label) {
        return UI_Fight::Instance()->node.Find(label, true)->GetBelow<UILabel>(true)->text;
    }
    static std::size_t Bodies() { return Data_SceneObjs::Instance()->GetPeoples().size(); }
    // Tells the player himself which map the server has him on; MoveOf writes map 3, so it is
    // replaced here.
    static void BeOn(int mapID) {
        GCMoveResultData move = MoveOf(me, {}, {}, false);
        move.mapID = mapID;
        Push(move);
    }
};

TEST_F(RealTime, ShowsThoseWhomTheServerShows) {
    // Sent before the scene is there: whoever was announced early must still stand in it after
    // Begin.
    Join(gunner, {4, 0, 0});
    Begin();
    ASSERT_TRUE(BodyOf(gunner));
    EXPECT_NEAR(BodyOf(gunner)->Position().x, 4, 0.01);
    EXPECT_NEAR(BodyOf(me)->Position().x, -4, 0.01);
    EXPECT_TRUE(BodyOf(me)->Get<Input_Ctr_Net>());
    EXPECT_EQ(BodyOf(gunner)->Get<Data_People>()->Party, PARTY::Enemy);

    Show(soldier, {0, 0, 4});  // his strength isn't known yet
    Run(0.1f);
    EXPECT_EQ(Bodies(), 2U);
    Join(soldier, {0, 0, 4});
    // With no life left he still gets a body, so he counts among the four below, but he isn't
    // alive.
    Join(wizard, {0, 0, -4}, 0);
    Run(0.1f);
    EXPECT_EQ(Bodies(), 4U);
    EXPECT_FALSE(StaticFuns::IsAlive(BodyOf(wizard)));

    Leave(gunner);
    Run(0.1f);
    EXPECT_FALSE(BodyOf(gunner));
    // The player, the soldier and the fallen wizard remain.
    EXPECT_EQ(Bodies(), 3U);
}

TEST_F(RealTime, TheMatesOfAnEarlierFightAreEnemies) {
    const GCCheckAvatarParamNotify player{.avatarName = "Gwen", .avatarID = me},
        mate{.avatarName = "P", .avatarID = gunner};
    Push(GCMultiPkInform{.avatarsCamp1 = {player, mate}, .eOperation = GCMultiPkInform::EOperation::Add});
    EXPECT_TRUE(AGameClient::myAvatar().activityManager.CheckIsMyCamp(gunner));
    // The answer about leaving the tower comes after the camp was filled. From then on the former
    // mate must count as an enemy, although nothing took him out of the camp by name.
    net::Answer(GCQuitPvpTowerResult{});
    Join(gunner, {4, 0, 0});
    Begin();
    EXPECT_EQ(BodyOf(gunner)->Get<Data_People>()->Party, PARTY::Enemy);
}

TEST_F(RealTime, AWizardWhoVanishesIsNotMadeTwice) {
    Join(wizard, {4, 0, 0});
    Begin();
    const Node body = BodyOf(wizard);
    // The body is only switched off, not removed. A search that skipped inactive bodies would find
    // nobody and make a second one at the next report.
    body->SetActive(false);
    Show(wizard, {4, 0, 1});
    Run(0.1f);
    EXPECT_EQ(BodyOf(wizard), body);
    EXPECT_EQ(Bodies(), 2U);
}

TEST_F(RealTime, TheOthersWalkAfterWhatTheyReport) {
    // All distances are along z from the start at -8. In the second case 0.3 s at a usual run of 5
    // per second would give only 1.5, so at least 2.5 shows that he hurries. In the third the
    // report is so near that he doesn't move at all.
    const struct {
        const char* what;
        float ahead;  // the reported place
        bool isMoving;
        float seconds, from, to;  // where he is by then
    } cases[] = {
        {"runs on for a moment only", 1, true, 3, 2, 5},
        {"far behind, he hurries", 6, true, 0.3f, 2.5f, 4},
        {"stops where he is", 0.8f, false, 1, -0.01f, 0.01f},
        {"goes to where the other has stopped", 2, false, 0.8f, 2, 4.6f},
    };
    Join(gunner, {0, 0, -8});
    Begin();
    for (const auto& each : cases) {
        const Node body = BodyOf(gunner);
        // Every case starts from the same place, and the four seconds at the end of the one before
        // have let him come to rest.
        body->SetPosition({0, 0, -8});
        Show(gunner, {0, 0, -8 + each.ahead}, 0, each.isMoving);
        Run(each.seconds);
        const float way = body->Position().z + 8;
        EXPECT_TRUE(way >= each.from && way <= each.to) << each.what << ": " << way;
        Run(4);
        EXPECT_FALSE(body->Get<Action_Base>()->IsMoving()) << each.what;
    }
}

TEST_F(RealTime, SomeReportsOnlyTurnOrOnlyPlace) {
    Join(gunner, {4, 0, 0});
    Begin();
    const Node body = BodyOf(gunner);
    // The value nowhere in the coordinates means that only the turn counts. 90 degrees about y
    // turn him from z to x, so Forward().x becomes 1.
    Push(MoveOf(gunner, {Input_Ctr::nowhere, Input_Ctr::nowhere, Input_Ctr::nowhere}, {0, 90, 0}, false));
    Run(0.5f);
    EXPECT_NEAR(body->Forward().x, 1, 1e-3);
    // The reverse: noRotation leaves his direction as it is. Even with bMoving set he doesn't set
    // out for z = 9, as the check of his place shows.
    Push(MoveOf(gunner, {0, 0, 9}, Input_Ctr::noRotation, true));
    Run(0.5f);
    EXPECT_NEAR(body->Forward().x, 1, 1e-3);
    EXPECT_NEAR(Distance(body->Position(), {4, 0, 0}), 0, 1e-2);
}

/// One who runs around in a circle. His reports take up to 150 ms, and those that are late bring the next ones along.
TEST_F(RealTime, LateReportsMakeNobodyJump) {
    // He turns 5 / 8 = 0.625 radians a second, so 30 s make almost three rounds. The period is no
    // whole number of frames, which lets the reports fall differently between them.
    constexpr float radius = 8, speed = 5, period = 0.317f, latest = 0.15f;
    const auto placeAt = [&](float time) {
        const float angle = time * speed / radius;
        return Vector3{radius * std::cos(angle), 0, radius * std::sin(angle)};
    };
    // A fixed seed, so that a failure comes back with the same delays.
    std::mt19937 draw(1);
    Join(gunner, placeAt(0));
    Begin();
    const Node body = BodyOf(gunner);
    std::deque<std::pair<float, float>> underWay;  // when it comes, and what time it tells of
    float told = 0, now = 0, widest = 0, farthest = 0;
    for (; now < 30; now += frame) {
        if (now >= told) {
            // The delay is 0 to just under 150 ms: a draw of 500 gives 0.075 s.
            const float due = now + latest * float(draw() % 1000) / 1000;
            underWay.emplace_back(underWay.empty() ? due : std::max(due, underWay.back().first), now);
            // Counted on from the planned time and not from now, so that rounding to frames
            // doesn't add up.
            told += period;
        }
        for (; !underWay.empty() && underWay.front().first <= now; underWay.pop_front()) {
            const Vector3 place = placeAt(underWay.front().second);
            // The direction of his run, at a right angle to the radius: at (8, 0, 0) it is 0
            // degrees, towards z, and at (0, 0, 8) it is -90, towards -x.
            const float way = std::atan2(-place.z, place.x) * engine::degreesPerRadian;
            Show(gunner, place, way, true);
        }
        // Taken right before the frame, so that widest holds the longest step within one single
        // frame, which is how a jump would show.
        const Vector3 before = body->Position();
        world.Frame(frame);
        widest = std::max(widest, Distance(before, body->Position()));
        farthest = std::max(farthest, Distance(placeAt(now), body->Position()));
    }
    // 12.6 / 60 allows 0.21 in a frame, against 0.083 for a plain run at speed 5.
    EXPECT_LT(widest, 12.6f * frame) << "never faster than one who catches up";
    // He may lag behind the true place by up to 0.9 s of running, since 4.5 / 5 = 0.9.
    EXPECT_LT(farthest, 4.5f);
}

TEST_F(RealTime, TheServerCountsTheLives) {
    Join(gunner, {-3, 0, 0});
    Join(soldier, {4, 0, 0});
    Begin();
    Hit(gunner, me, 100, 900);
    Hit(me, gunner, 300, 700);
    Hit(99, soldier, 300, 700);  // nobody knows him
    Run(0.1f);
    // Both lives are the ones that the messages name as left. The blow from the unknown id 99
    // changes nothing, so the soldier keeps his full life.
    EXPECT_EQ(AGameClient::myAvatar().CurHp(), 900);
    EXPECT_EQ(BodyOf(gunner)->Get<Data_Body>()->HP(), 700);
    EXPECT_EQ(BodyOf(soldier)->Get<Data_Body>()->HP(), life);

    // Sends him off to another place, so that he has been walking when the deadly blow comes.
    Show(gunner, {0, 0, 4});
    Run(0.1f);
    Hit(me, gunner, 700, 0);
    Run(0.2f);
    const Node fallen = BodyOf(gunner);
    // Noted only after the fall; from here on he must not move by even the smallest step, as the
    // last check compares exactly.
    const Vector3 place = fallen->Position();
    EXPECT_FALSE(StaticFuns::IsAlive(fallen));
    // This blow arrives late and names 600 as left. Taken at its word, it would raise the dead;
    // the run and the strike after it must have no effect either.
    Hit(me, gunner, 100, 600);
    Show(gunner, {0, 0, 9}, 0, true);
    Use(gunner, 100002);
    Run(1);
    EXPECT_FALSE(StaticFuns::IsAlive(fallen)) << "a late blow";
    EXPECT_EQ(fallen->Position(), place);
}

TEST_F(RealTime, WhoeverStrikesCanBeHurt) {
    // Everybody starts under a protection that shows as a tag on his body; the tests look for the
    // tag and not for lost life.
    const auto isSafe = [](std::int64_t id) { return bool(BodyOf(id)->Get<Tag_Protect>()); };
    Join(gunner, {4, 0, 0});
    Join(soldier, {0, 0, 4});
    Begin();
    Use(gunner, 100002);
    // A roll goes through the same message as a strike, so the client has to tell them apart by
    // the skill id.
    Use(soldier, StaticFuns::DodgeIdForRealtimePvp);
    Run(0.2f);
    EXPECT_FALSE(isSafe(gunner));
    EXPECT_TRUE(isSafe(soldier)) << "he has only rolled";
    EXPECT_TRUE(isSafe(me));
    // The player's own strike comes from the keyboard and not from a message, but must end his
    // protection just the same.
    engine::TheInput().PressKey("Space");
    Run(0.2f);
    engine::TheInput().ReleaseKey("Space");
    EXPECT_FALSE(isSafe(me));
}

TEST_F(RealTime, TheRowOfBlowsGoesOnForAsLongAsItsKeyIsHeld) {
    Join(gunner, {4, 0, 0});
    Begin();
    const Ref<engine::ClipPlayer> clips = BodyOf(me)->Get<Ani_Base>()->AnimationPlay();
    // A set, because the row is longer than one round in 4 s: repeated clips count once, and four
    // entries mean that each blow was seen.
    std::set<std::string> seen;
    engine::TheInput().PressKey("Space");
    for (float passed = 0; passed < 4; passed += frame) {
        // Looked at after every single frame, so that a short clip isn't missed.
        world.Frame(frame);
        for (const char* const clip : {"attack1", "attack2", "attack3", "attack4"}) {
            if (clips->IsPlaying(clip)) seen.insert(clip);
        }
    }
    engine::TheInput().ReleaseKey("Space");
    EXPECT_EQ(seen.size(), 4U);
    EXPECT_TRUE(BodyOf(me)->Get<Skill_Base>()) << "and begins anew";
    // Without the key the blow under way may end, but no other one may follow it.
    Run(2);
    EXPECT_FALSE(BodyOf(me)->Get<Skill_Base>());
}

TEST_F(RealTime, WhoseLifeWasToldToBeOverFallsWithTheBlow) {
    Join(gunner, {-3, 0, 0});
    Begin();
    // Parameters travel as text. The life is 0 before the blow is told, so the fall can't depend
    // on the blow being what brings it down to 0.
    Push(ParamUpdateList{.lParams = {{ParamNameDefs::CurHp.index, "0"}}});
    Run(0.1f);
    Hit(gunner, me, 1000, 0);
    Run(0.1f);
    EXPECT_TRUE(BodyOf(me)->Get<Ani_Base>()->AnimationPlay()->IsPlaying("death"));
}

TEST_F(RealTime, AllSeeTheRobber) {
    // The mark is a child node of the body, found by its name.
    const auto isMarked = [](std::int64_t id) { return bool(BodyOf(id)->At("changjingtexiao_3(Clone)")); };
    Join(gunner, {4, 0, 0});
    Begin();
    Push(GCCurRobberNotify{gunner});
    Run(0.1f);
    EXPECT_TRUE(isMarked(gunner));
    // There is one robber at a time: naming the next one must take the mark from the last.
    Push(GCCurRobberNotify{me});
    Run(0.1f);
    EXPECT_FALSE(isMarked(gunner));
    EXPECT_TRUE(isMarked(me));
    // The label seems to round up: after 0.1 s it still has 30, and after 1.6 s, with 28.4 left,
    // it has 29.
    EXPECT_NE(Text("Label_Countdown").find("30"), std::string::npos) << Text("Label_Countdown");
    Run(1.5f);
    EXPECT_NE(Text("Label_Countdown").find("29"), std::string::npos) << Text("Label_Countdown");

    // He leaves sight with the mark, and comes back.
    Push(GCCurRobberNotify{gunner});
    // Both messages come before the next frame, and his body goes with him. The mark must
    // therefore be remembered by his id, to be put on the new body.
    Leave(gunner);
    Run(0.1f);
    Join(gunner, {4, 0, 0});
    Run(0.1f);
    EXPECT_TRUE(isMarked(gunner));
}

TEST_F(RealTime, WhoeverFallsInTheMeleeMayComeBack) {
    Join(gunner, {-3, 0, 0});
    Push(GCCurRobberNotify{gunner});
    Begin();
    Hit(gunner, me, 1000, 0);
    // The question whether he wants to return comes between 5.5 and 6.5 s after the fall: not yet
    // here, but one second later.
    Run(5.5f);
    EXPECT_FALSE(OpenScreen<UI_SystemTip>());
    Run(1);
    EXPECT_TRUE(OpenScreen<UI_SystemTip>());
    // No message in this test sets the kind of fight, so it is set by hand before the result
    // arrives.
    AGameClient::myAvatar().eCombatType = ECombatType::Rob;
    Push(GCRobberRewardInform{});
    Run(0.1f);
    EXPECT_FALSE(OpenScreen<UI_SystemTip>()) << "the melee is over";
    EXPECT_TRUE(Factory_UI::GetUI(E_UILUANDOURESULT));
}

TEST_F(RealTime, WhoeverComesBackToTheMeleeFindsHisSkillsAsHeLeftThem) {
    // Finds the button afresh at each call, so it also works after the second Begin. While run()
    // is true, the skill is still cooling down.
    const auto isReady = [] {
        return !UI_Fight::Instance()->node.Find("Skill02", true)->GetBelow<SkillCD>(true)->run();
    };
    // A reset avatar has to be given the skill first, or the key would have nothing to start.
    AGameClient::myAvatar().skillComponentClient.OnReceiveSkillUpdate({.skills = {{.iSkillID = 1}}});
    Push(GCCurRobberNotify{gunner});
    Begin();
    EXPECT_TRUE(isReady());
    engine::TheInput().PressKey("1");
    Run(0.2f);
    engine::TheInput().ReleaseKey("1");
    // Leaving for another scene and coming back takes only a moment, so the cooldown must go on
    // and neither vanish nor start anew as ready. Four seconds later it is over.
    Level_Change::LevelGo(LevelCtrl::temp_scene);
    Run(0.1f);
    Begin();
    EXPECT_FALSE(isReady());
    Run(4);
    EXPECT_TRUE(isReady());
}

TEST_F(RealTime, WhoComesToTheCityGoesOnToTheFightThatTheServerHasHimIn) {
    for (const auto& [mapID, scene] :
         {std::pair(1, LevelCtrl::main_city), {3, LevelCtrl::pvp_realtime}, {5, LevelCtrl::pvp_tower}}) {
        // The map must be known before he enters the city, since it decides where he ends up: map
        // 1 keeps him there, 3 and 5 send him on.
        BeOn(mapID);
        Level_Change::LevelGo(LevelCtrl::main_city);
        Run(0.1f);
        EXPECT_EQ(world.SceneName(), scene);
    }
}

TEST_F(RealTime, TheWayBackLeadsIntoTheMeleeOrToTheCity) {
    using enum GCMultiPKResult::EResult;
    // The constructor has shown him on map 3, from where the city would send him straight on to
    // the fight; then the first case would end in the wrong scene.
    BeOn(1);
    for (const auto& [answer, scene] :
         {std::pair(ActivityNotStart, LevelCtrl::main_city), std::pair(Success, LevelCtrl::pvp_realtime)}) {
        // Both answers are awaited in the same scene in between, so only the answer can decide
        // where he goes.
        Level_Change::LevelGo(LevelCtrl::temp_scene);
        Run(0.1f);
        net::Answer(GCMultiPKResult{answer});
        Run(0.1f);
        EXPECT_EQ(world.SceneName(), scene);
    }
}

/// Damaged in every way that still can be read, or not even that.
class Nonsense {
public:
    explicit Nonsense(unsigned seed) : draw(seed) {}

    void Send() { Number(2) == 0 ? SendSpoilt(Move()) : SendSpoilt(Action()); }

private:
    template <class Record>
    void SendSpoilt(const Record& record) {
        std::string bytes = protocol::Encode(record);
        // One message in four gets a random byte, and one in forty is cut short, maybe to nothing.
        // The byte comes first: after a cut to zero bytes, Number(0) would divide by zero.
        if (Number(4) == 0) bytes[Number(bytes.size())] = char(draw());
        if (Number(40) == 0) bytes.resize(Number(bytes.size()));
        try {
            net::Pushes().at(Record::pushIds[0])(bytes);
        } catch (const std::exception&) {  // as the connection does
        }
    }
    // From 0 to count - 1; count must not be 0.
    std::size_t Number(std::size_t count) { return draw() % count; }
    template <class T>
    T AnyOf(std::initializer_list<T> all) {
        return all.begin()[Number(all.size())];
    }
    // Three of four values are ordinary, from -15 to 14.99 in steps of 0.01: a draw of 1500 gives
    // 0. The rest are those that break arithmetic or have a meaning of their own, like nowhere.
    float Coordinate() {
        constexpr float nan = std::numeric_limits<float>::quiet_NaN(), most = std::numeric_limits<float>::max();
        if (Number(4) != 0) return float(Number(3000)) / 100 - 15;
        return AnyOf({nan, most, -most, 1 / 0.f, Input_Ctr::nowhere, Input_Ctr::noRotation.x, 998.f, 0.f});
    }
    std::int64_t Somebody() { return AnyOf<std::int64_t>({1, 2, 3, 4, 5, 6, 0, -1, 99}); }
    // Turns 1, 0 and -1 into 2, so that no move claims to be the player's own. Actions use
    // Somebody() and may name him, or ids that don't exist.
    std::int64_t SomebodyElse() { return std::max<std::int64_t>(Somebody(), 2); }
    int Skill() { return AnyOf({0, 1, 2, 3, 4, 6, 7, 8, 9, 11, 12, 13, 14, 100001, 100002, 100003, -7, 1 << 30}); }

    GCMoveResultData Move() {
        GCMoveResultData move = RealTimeRun::MoveOf(SomebodyElse(), {Coordinate(), Coordinate(), Coordinate()},
                                                    {Coordinate(), Coordinate() * 20, Coordinate()}, Number(2) == 0);
        // Now and then somebody leaves; the test lets all of them join again after every 500
        // messages.
        move.bOut = Number(40) == 0;
        return move;
    }
    CGCombatActionRequest Action() {
        using enum CGCombatActionRequest::EType;
        CGCombatActionRequest action{.eType = AnyOf({EStart, EStart, Bullet, EHit, BulletHit}),
                                     .skillID = Skill(),
                                     .targetID = Somebody(),
                                     .attackerID = Somebody(),
                                     .hurt = int(draw()),
                                     .curHp = AnyOf({900, 500, 1, 1 << 30, -5, 0})};
        // Two arguments are the usual number, as in Use. None or one catches a handler that reads
        // without looking at the size, and 2000 one that trusts it.
        for (std::size_t i = AnyOf<std::size_t>({2, 2, 3, 0, 1, 2000}); i > 0; --i) action.iargs.push_back(Skill());
        for (std::size_t i = AnyOf<std::size_t>({6, 6, 6, 0, 5, 2000}); i > 0; --i)
            action.fargs.push_back(Coordinate());
        for (std::size_t i = AnyOf<std::size_t>({0, 3, 4, 2000}); i > 0; --i) action.i64args.push_back(Somebody());
        return action;
    }

    std::mt19937 draw;
};

TEST_F(RealTime, NothingThatOthersSendDoesHarm) {
    for (std::int64_t id = 2; id <= 6; ++id) Join(id, {float(id), 0, 3});
    Begin();
    // Without shuffling, the seed is 0, so ordinary runs send the same messages each time.
    Nonsense nonsense(unsigned(testing::UnitTest::GetInstance()->random_seed()));  // others with --gtest_shuffle
    for (int i = 0; i < 10'000; ++i) {
        nonsense.Send();
        // Ten messages to a frame, so several about the same person meet before the client can act
        // on them; in all about 1000 frames pass.
        if (i % 10 == 0) world.Frame(frame);
        if (i % 500 == 0) {
            for (std::int64_t id = 2; id <= 6; ++id) Join(id, {float(id), 0, 3});
        }
    }
    Run(5);
    for (const Node& body : Data_SceneObjs::Instance()->GetPeoples()) {
        EXPECT_TRUE(Input_Ctr::IsPlace(body->Position()));
        EXPECT_LT(Distance(body->Position(), {}), 40);
    }
    // Ids 2 to 6 and the player: more bodies would mean that someone was made twice or made up
    // from an unknown id.
    EXPECT_LE(Bodies(), 6U);
    // The nonsense may have killed him, so he leaves and comes back with full life before he is
    // asked to strike.
    Leave(2);
    Join(2, {4, 0, 0});
    Run(0.1f);
    const Node body = BodyOf(2);
    ASSERT_TRUE(StaticFuns::IsAlive(body));
    Use(2, 100002);
    Run(0.1f);
    EXPECT_TRUE(body->Get<Skill_Base>()) << "the fight goes on";
}

}  // namespace
