// Players' skills: when their blows fall, and on whom; how a normal attack goes on; how fighters move between them.
#include "FightStage.h"
#include "LogCapture.h"
#include "actors/Action_Base.h"
#include "actors/Hits.h"
#include "actors/Input_Ctr.h"
#include "actors/Joystick.h"
#include "actors/Pull.h"
#include "combat/FightPool.h"
#include "combat/battle/AutoBattle.h"
#include "combat/monsters/Factory_Monster.h"
#include "combat/skills/Factory_Skill.h"
#include "combat/skills/NormalAttack.h"
#include "engine/Camera.h"
#include "engine/Navigation.h"
#include "toolkit/UIWidget.h"

using engine::Ref;

namespace {

// Drives players' skills on a small stage frame by frame and reads what they leave behind: the
// blows a dummy has noted, the states a player passes through and the place he ends at. A skill is
// a component that the factory puts on the player, so a test creates it, lets the world run and
// asks the player whether Skill_Base is still there. The table of blow times in the first test
// also explains how long several later ones wait. Tests that create a player for each case destroy
// him at its end, so that he doesn't stand in the way of the next.
class Skills : public FightStage {
protected:
    static Ref<Skill_Normal> Attack(const Node& player, int profession) {
        Factory_Skill::CreateSkill(100000 + profession, *player);
        return player->Get<Skill_Normal>();
    }
};

TEST_F(Skills, HitAtTheTimesOfTheirTables) {
    // The times are seconds from the skill's beginning, and their number is the number of blows
    // expected. The strike counts from 0 and matters for normal attacks alone, which have several
    // strikes under one id.
    const struct {
        int id, strike;
        std::vector<float> times;
    } skills[] = {
        {100001, 0, {0.4105f}},
        {100001, 1, {0.2055f}},
        {100001, 2, {0.6135f}},
        {100001, 3, {0.6633f}},
        {100002, 0, {0.2856f, 0.4536f}},
        {100002, 1, {0.3107f}},
        {100002, 2, {0.2098f, 0.3555f}},
        {100002, 3, {0.438f}},
        {100003, 2, {0.2815f, 0.5798f}},
        {100003, 3, {0.5518f}},
        {1, 0, {0.4365f, 0.795f, 1.0025f, 1.2115f}},
        {2, 0, {0.504f, 0.861f, 1.1585f, 1.4315f, 1.5015f, 1.603f, 2.4185f}},
        {3, 0, {0.8085f, 1.667f, 2.167f, 2.667f, 3.167f, 3.667f}},
        {4,
         0,
         {0.233f, 0.4665f, 0.7f, 0.9335f, 1.167f, 1.4005f, 1.634f, 1.8675f, 2.101f, 2.3345f, 2.568f, 2.8015f, 3.035f}},
        {6, 0, {0.3567f, 0.4617f, 0.5551f, 0.6618f}},
        {7, 0, {0.3989f, 0.5715f, 0.7255f, 0.8258f, 1.0941f, 1.2831f, 1.5724f, 1.843f, 1.8967f, 2.053f}},
        {8, 0, {0.4715f, 0.5715f, 0.6715f, 0.7715f, 0.7815f}},
        {9, 0, {0.6835f, 0.8202f, 0.9569f, 1.0936f}},
    };
    const Ref<Dummy> dummy = CreateDummy({});
    for (const double frame : {0.01, 0.05}) {
        for (const auto& [id, strike, times] : skills) {
            // Normal attacks carry the profession in their id, 100002 gives 2; the others come
            // five to a profession, so 4 gives 8 / 5 = 1 and 6 gives 10 / 5 = 2.
            const int profession = id > 100000 ? id - 100000 : (id + 4) / 5;
            const Node player = CreatePlayer(profession);
            dummy->hits.clear();
            const Ref<Skill_Base> skill = Factory_Skill::CreateSkill(id, *player);
            if (skill->IsNormalAttack()) player->Get<Skill_Normal>()->AttackBegin = strike;
            // While a skill runs, the factory refuses another one and returns an empty reference.
            EXPECT_FALSE(Factory_Skill::CreateSkill(id, *player)) << "twice";
            // Counting begins one frame after the creation. A blow can fall only on a frame, so it
            // may come up to one frame after its time but not before it; both frame lengths must
            // keep to that.
            const double start = engine::Time().time + frame;
            while (engine::Time().time < start + 6) {
                // Skills may carry the player along, so the dummy is put before him again ahead of
                // each step; left behind, it would miss later blows.
                dummy->node.SetPosition(player->Position() + player->Forward() * 1.5f);
                world.Frame(frame);
            }
            EXPECT_FALSE(player->Get<Skill_Base>()) << id;
            // This has to stop the test when it fails, because the loop below takes as many hits
            // from the dummy as the table has times.
            ASSERT_EQ(dummy->hits.size(), times.size()) << id << " strike " << strike;
            for (std::size_t i = 0; i < times.size(); ++i) {
                const double late = dummy->hits[i].time - start - times[i];
                EXPECT_TRUE(late > -1e-4 && late < frame + 1e-4)
                    << id << " strike " << strike << " hit " << i << ": " << late;
            }
            engine::Destroy(player);
        }
    }
}

/// Whose figure lacks something.
class Damaged : public Body_Base {
    // The exception comes out of the middle of a blow, while others who stand in its reach are
    // still to be hit.
    void GoHitCallBack(int, int) override { throw std::runtime_error("damaged"); }
};

TEST_F(Skills, GoOnAndEndWhateverTheyMeet) {
    const LogCapture log;
    const Node thing = CreateDummy({})->node, damaged = CreateDummy({})->node;
    // Only the components go, the nodes stay: one is left without a Dummy to take the blow, the
    // other gets a body that throws. The dummy created after them must be hit all the same, and
    // the skill must end.
    for (const Node& one : {thing, damaged}) engine::Destroy(Ref<engine::Component>(one->Get<Dummy>()));
    damaged->Add<Damaged>();
    const Ref<Dummy> behind = CreateDummy({});
    for (const int id : {1, 2, 3, 4, 6, 7, 8, 9, 11, 12, 13, 14, 100001, 100002, 100003}) {
        const int profession = id > 100000 ? id - 100000 : (id + 4) / 5;
        const Node player = CreatePlayer(profession);
        behind->hits.clear();
        Factory_Skill::CreateSkill(id, *player);
        for (float passed = 0; passed < 8; passed += 0.04f) {
            // For profession 3 the targets are placed once, in the first round, and stay there;
            // for the others they follow the player.
            const bool comesAlong = passed == 0 || profession != 3;  // magic works where it was made
            for (const Node& one : {thing, damaged, Node(behind->node)}) {
                if (comesAlong) one->SetPosition(player->Position() + player->Forward() * 1.5f);
            }
            world.Frame(0.04);
        }
        EXPECT_FALSE(player->Get<Skill_Base>()) << id;
        EXPECT_FALSE(behind->hits.empty()) << id;
        engine::Destroy(player);
    }
}

TEST_F(Skills, ABlowEndsItsLunge) {
    for (const double frame : {1 / 60., 0.05}) {
        const Node player = CreatePlayer(1);
        const Ref<Dummy> dummy = CreateDummy({0, 0, 4});
        Attack(player, 1)->AttackBegin = 2;
        while (dummy->hits.empty() && player->Get<Skill_Base>()) world.Frame(frame);
        // The loop above ends with the first hit, so this is where the blow found him. The dummy
        // started at 4, and the player is expected to stop about 1.3 short of that.
        const float z = player->Position().z;
        EXPECT_NEAR(z, 2.73f, 0.15f) << "as far as its table says, " << frame;
        while (player->Get<Skill_Base>()) world.Frame(frame);
        // The strike goes on after its blow, but what is left of it must not move him any more.
        EXPECT_FLOAT_EQ(player->Position().z, z) << frame;
        engine::Destroy(player);
        engine::Destroy(Node(dummy->node));
    }
}

TEST_F(Skills, ARopeGrowsFromTheHandAndEndsWithItsVictim) {
    const Node player = CreatePlayer(2), victim = CreateDummy({0, 0, 5})->node;
    // Looks through the scene anew at each call, as ropes come and go while the skill runs.
    const auto ropes = [&] { return world.Scene().GetAllBelow<PullLine>(); };
    Factory_Skill::CreateSkill(9, *player);
    while (ropes().empty() && player->Get<Skill_Base>()) world.Frame(0.02);
    ASSERT_EQ(ropes().size(), 1u);
    // The loop above stops in the very frame that brings the rope, so a length other than 0 would
    // be seen for one picture.
    EXPECT_EQ(ropes()[0]->node.localScale.z, 0) << "in the picture of that frame";
    Run(0.1f);
    EXPECT_GT(ropes()[0]->node.localScale.z, 0);
    // The victim is switched off, not destroyed: references to it stay valid, and the rope has to
    // notice by itself that he is gone.
    victim->SetActive(false);
    Run(0.04f);
    EXPECT_TRUE(ropes().empty());
}

TEST_F(Skills, NoRopeFliesForAVictimThatHasGone) {
    const Node player = CreatePlayer(2), victim = CreateDummy({0, 0, 5})->node;
    player->name = "hand";
    Factory_Skill::CreateSkill(9, *player);
    Run(0.2f);
    const std::size_t before = player->Children().size();
    engine::Destroy(victim);
    Run(0.4f);
    // Without a running skill the unchanged number of children would prove nothing.
    ASSERT_TRUE(player->Get<Skill_Base>());
    EXPECT_EQ(player->Children().size(), before);
}

TEST_F(Skills, ReachIsASectorAndWhatIsNearBy) {
    const Node player = CreatePlayer(1);
    const Ref<Dummy> dummy = CreateDummy({});
    // With a reach of 2 the dummy is still met at 2.9 but not at 3.1. The angle of 45 counts to
    // either side: (1, 0, 1.1) lies about 42 degrees off and is met, (1, 0, 0.9) about 48 and is
    // not. Even behind the player somebody 0.9 away is met.
    const struct {
        engine::Vector3 place;
        bool isMet;
    } cases[]{{{0, 0, 2.9f}, true},
              {{0, 0, 3.1f}, false},
              {{1, 0, 1.1f}, true},
              {{1, 0, 0.9f}, false},
              {{0, 0, -0.9f}, true}};
    for (const auto& [place, isMet] : cases) {
        dummy->node.SetPosition(player->Position() + place);
        EXPECT_EQ(StaticFuns::GetMonstersInRangeSkill({2, 45}, StaticFuns::Opponents(*player), *player).size(), isMet)
            << place.x << ' ' << place.z;
    }
    // A shape that the function doesn't know meets nobody, though a reach of 9 and a full circle
    // would take in the dummy.
    constexpr auto unknown = StaticFuns::HitShape(3);
    EXPECT_TRUE(StaticFuns::GetPlayersInMonsterAttackRange({9, 360}, unknown, {dummy->node}, *player).empty());
}

TEST_F(Skills, TheAimIsWhoIsNearbyElseTheLastAheadAndAPropOnlyInNeed) {
    const Node player = CreatePlayer(1);
    // Starts from an empty node each time, so an aim that finds nobody stays empty; -1 stands for
    // nobody in particular.
    const auto aim = [&](const Nodes& others, std::int64_t monsterID = -1) {
        Node found;
        StaticFuns::GetMonstersInRangeBeforeAttack(found, {3, 60}, others, *player, monsterID);
        return found;
    };
    const Node near = CreateDummy({0, 0, -0.5f})->node, ahead = CreateDummy({0, 0, 2})->node,
               farther = CreateDummy({0, 0, 3})->node, prop = CreateDummy({0, 0, 1.5f}, PARTY::Party3)->node;
    // Who is close wins from the middle of the list and from behind the player's back.
    EXPECT_EQ(aim({ahead, near, farther}), near);
    // Among those ahead the place in the list decides, not the distance: the last one is taken.
    // The next two lines show it by swapping their order.
    EXPECT_EQ(aim({ahead, farther}), farther);
    EXPECT_EQ(aim({prop, ahead}), ahead);
    EXPECT_EQ(aim({ahead, prop}), prop);
    constexpr std::int64_t meant = 7;
    ahead->Get<Data_Body>()->instanceId = meant;
    EXPECT_EQ(aim({ahead, near, farther}, meant), ahead);
    ahead->SetPosition({0, 0, 30});
    // Whoever is meant by id keeps the aim although 30 is far out of reach, so the result is empty
    // and not the one nearby. Once his HP is 0, the usual choice applies again.
    EXPECT_FALSE(aim({ahead, near}, meant)) << "nobody else while he lives";
    ahead->Get<Data_Body>()->SetHP(0);
    EXPECT_EQ(aim({ahead, near}, meant), near);
}

TEST_F(Skills, TheStickGoesOnWithTheAttackByPressesInTime) {
    const Node player = CreatePlayer(1);
    const Ref<Dummy> dummy = CreateDummy({0, 0, 1});
    const Ref<Skill_Normal> attack = Attack(player, 1);
    Run(0.1f);
    attack->Click();  // too early
    Run(0.3f);
    // At 0.4 seconds, just before the first strike's blow at 0.4105, the press counts; the one at
    // 0.1 was dropped. Had it been kept, the attack would not need this one.
    attack->Click();
    Run(0.3f);
    // The reference turns false when its component is destroyed, so it tells whether the same
    // attack is still running.
    EXPECT_TRUE(attack);  // the second strike
    Run(0.3f);
    EXPECT_FALSE(attack);
    EXPECT_TRUE(player->Get<State_AckToIdle>());
    // Begun again soon, it goes on with the third strike.
    dummy->hits.clear();
    Attack(player, 1);
    // The strikes before have moved the player, so the dummy has to be brought before him again.
    dummy->node.SetPosition(player->Position() + player->Forward());
    Run(1);
    // The third strike has one blow, at 0.6135, so one second shows it and nothing else; its push
    // of 1.2 tells it from the others.
    ASSERT_EQ(dummy->hits.size(), 1u);
    EXPECT_FLOAT_EQ(dummy->hits[0].pushBack, 1.2f);
}

TEST_F(Skills, LeadBackToStandingInTheirOwnWayWhenTheStickWasLetGo) {
    const Node player = CreatePlayer(1), stick = engine::CreateNode("stick");
    player->tag = "Player";
    engine::CreateNode("Sprite", engine::CreateNode("TouchJoystickSub", stick));
    stick->Add<TouchJoystick>();
    engine::TheInput().PressKey("W");
    Run(0.3f);
    EXPECT_GT(player->Position().z, 1);
    Attack(player, 1);
    // The key is released in the middle of the attack, so the attack's own way back to standing
    // must follow and not the one that ends a run.
    engine::TheInput().ReleaseKey("W");
    Run(0.7f);
    EXPECT_TRUE(player->Get<State_AckToIdle>());
    EXPECT_FALSE(player->Get<State_RunToIdle>());
    Run(2);
    EXPECT_FALSE(player->Get<State_Base>());
}

TEST_F(Skills, TapsGoOnWithTheAttackWhileSomebodyIsInReach) {
    const Node player = CreatePlayer(1);
    const Ref<Dummy> dummy = CreateDummy({0, 0, 2});
    player->Get<Data_People>()->Joystick = false;
    // On his way he meets the dummy.
    player->Add<State_ClickFloor>()->TarPos = {0, 0, 20};
    player->Get<Action_Base>()->ToMove({0, 0, 20});
    Run(0.06f);
    EXPECT_TRUE(player->Get<Skill_Normal>());
    EXPECT_FALSE(player->Get<State_ClickFloor>());
    for (float passed = 0; passed < 3.4f; passed += 0.02f) {
        dummy->node.SetPosition(player->Position() + player->Forward());
        world.Frame(0.02);
    }
    // Each of this profession's four strikes in the table has one blow, so a fifth hit means that
    // the attack went on beyond them without another tap.
    EXPECT_GE(dummy->hits.size(), 5u);
    dummy->node.SetPosition({0, 0, 40});
    Run(1.2f);
    EXPECT_FALSE(player->Get<Skill_Base>());
}

TEST_F(Skills, HoldATapBackAndLeadNobodyWhereThereIsNoWay) {
    const Node gate = engine::CreateNode("gate");
    gate->Add<engine::BoxCollider>()->size = {10, 4, 0.5f};
    gate->SetPosition({0, 2, 6});
    constexpr int none = 0, fiveStrikes = 2;
    // The first two cases end at the same place, so a skill used beforehand must not change where
    // the tap leads. The gate's near side lies at 5.75, and he stops a little before it. For a
    // target too far away he either goes as far as the way leads or stays where he is.
    const struct {
        int skill;
        engine::Vector3 to;
        float z;
    } cases[] = {{none, {0, 0, -5}, -6.5f},
                 {fiveStrikes, {0, 0, -5}, -6.5f},
                 {none, {0, 0, 9}, 5.3f},  // behind the gate
                 {none, {0, 0, -70}, -49.4f},
                 {none, {0, 0, 500}, 0}};
    for (const auto& [skill, to, z] : cases) {
        const Node player = CreatePlayer(1);
        player->Get<Data_People>()->Joystick = false;
        player->Add<Input_Ctr_Dup>();
        if (skill != none) Factory_Skill::CreateSkill(skill, *player);
        Run(3);
        player->Send("ClickFloor", to);
        Run(14);
        EXPECT_NEAR(player->Position().z, z, 1) << to.z;
        EXPECT_FALSE(player->Get<State_ClickFloor>()) << to.z;
        const Ref<Ani_Base> figure = player->Get<Ani_Base>();
        // Standing still is not enough: he must not go on running on the spot.
        EXPECT_TRUE(figure->AnimationPlay()->IsPlaying(figure->IdleAniName)) << to.z;
        engine::Destroy(player);
    }
}

TEST_F(Skills, ReachOtherPlayersAsTheyReachMonsters) {
    const Node gunner = CreatePlayer(2), other = CreatePlayer(1, PARTY::Enemy);
    other->tag = "Player";
    other->SetPosition({0, 0, 6});
    const Node eyes = engine::CreateNode("eyes");
    eyes->tag = "MainCamera";
    eyes->Add<engine::Camera>();
    Factory_Skill::CreateSkill(9, *gunner);
    // Skill 9 strikes at 0.6835 and 0.8202, so after 0.8 seconds exactly one number is up.
    Run(0.8f);
    const auto numbers = FightPool::Instance().InUse("Prefabs/NamePanel/Damage");
    const auto lucky = FightPool::Instance().InUse("Prefabs/NamePanel/DamageLuck");
    // Chance decides which of the two pools the number comes from, so they are counted together
    // and the text is read from the one that is not empty.
    ASSERT_EQ(numbers.size() + lucky.size(), 1u);
    EXPECT_TRUE((numbers.empty() ? lucky : numbers)[0]->GetBelow<UILabel>()->text.starts_with("[ff"));
    EXPECT_LT(other->Get<Data_Body>()->HP(), 100);
    Run(0.5f);
    EXPECT_LT(other->Position().z, 4) << "drawn in";
    other->Get<Body_Base>()->GoHitCallBack(3, 100);
    EXPECT_TRUE(other->Get<Hit_Swirl>());
}

TEST_F(Skills, EndTheWalkToTheNextFightAsTapsDo) {
    const Node player = CreatePlayer(1);
    player->Add<Input_Ctr_Dup>();
    player->Add<AutoGo>();
    Factory_Skill::CreateSkill(100001, *player);
    // No frame has passed since the skill was created: the walk ends at once.
    EXPECT_FALSE(player->Get<AutoGo>());
    Run(2);
    player->Add<AutoGo>();
    Run(0.02f);
    player->Send("ClickFloor", engine::Vector3{0, 0, 5});
    EXPECT_FALSE(player->Get<AutoGo>());
    Run(2);
    player->Add<AutoBattle>();
    Run(0.02f);
    player->Send("DoubleClickFloor", engine::Vector3{0, 0, 5});
    EXPECT_TRUE(player->Get<AutoBattle>());
    EXPECT_FALSE(player->Get<State_DoubleClickFloor>()) << "it fights for him";
}

TEST_F(Skills, LeaveTheStickAsItWasWhenSomebodyHasPlayedForThePlayer) {
    const Node player = CreatePlayer(1);
    const Ref<Data_People> data = player->Get<Data_People>();
    player->Add<AutoGo>();
    Run(0.04f);
    player->Add<AutoBattle>();
    Run(0.04f);
    EXPECT_FALSE(player->Get<AutoGo>());
    EXPECT_FALSE(data->Joystick);
    RemoveTags<AutoBattle>(*player);
    Run(0.04f);
    // Two helpers took turns, and the second came while the stick was already off. What must come
    // back is the setting from before the first.
    EXPECT_TRUE(data->Joystick);
}

TEST_F(Skills, EndWithAHitThatEndsEverything) {
    const Node player = CreatePlayer(2);
    const Ref<Dummy> dummy = CreateDummy({0, 0, 1});
    const Ref<Skill_Base> rose = Factory_Skill::CreateSkill(7, *player);
    // By now skill 7 has struck at 0.3989 and 0.5715, with eight blows still to come. These must
    // not fall once the skill is broken off.
    Run(0.6f);
    const std::size_t hits = dummy->hits.size();
    EXPECT_GT(hits, 0u);
    // The hit is written down first, and the callback then acts on it. This kind leaves the skill
    // running; the one below ends it.
    StaticFuns::SetDataHit(*player, HitTpye::InterruptNone, "beating", 0, {0, 0, 5});
    player->Get<Body_Base>()->GoHitCallBack(0, 0);
    EXPECT_TRUE(rose);
    StaticFuns::SetDataHit(*player, HitTpye::InterruptAllWithoutProtect, "beating", 0, {0, 0, 5});
    player->Get<Body_Base>()->GoHitCallBack(0, 0);
    EXPECT_FALSE(rose);
    Run(2);
    EXPECT_EQ(dummy->hits.size(), hits);
}

TEST_F(Skills, GiveManaForEachBlowThatHits) {
    const Node player = CreatePlayer(1);
    CreateDummy({0, 0, 1});
    CreateDummy({0, 0, 2});
    const auto avatar = player->Get<Data_People>()->avatarInstance();
    const int before = avatar->GetCurMp();
    Factory_Skill::CreateSkill(1, *player);
    Run(1.6f);
    // Skill 1 strikes four times, the last at 1.2115, and two dummies stand in its way. Mana
    // counts by blows and not by victims, so it is 4 and not 8.
    EXPECT_EQ(avatar->GetCurMp(), before + 4);
}

TEST_F(Skills, RollAsFarAsTheirTableSays) {
    for (int profession = 1; profession <= 3; ++profession) {
        for (const double frame : {1 / 60., 0.05}) {
            const Node player = CreatePlayer(profession);
            const engine::Vector3 from = player->Position();
            player->Add<State_DoubleClickFloor>()->TarPos = {3, 0, 3};
            for (double passed = 0; passed < 0.6; passed += frame) world.Frame(frame);
            EXPECT_FALSE(player->Get<State_DoubleClickFloor>());
            EXPECT_TRUE(player->Get<State_DodgeToIdle>());
            // The tap lies 4.24 away, yet the roll is 4.35 long for each profession and either
            // frame length: the tap gives only the direction.
            EXPECT_NEAR(Distance(player->Position(), from), 4.35f, 0.3f) << profession << ' ' << frame;
            for (double passed = 0; passed < 2; passed += frame) world.Frame(frame);
            EXPECT_FALSE(player->Get<State_Base>());
            EXPECT_FALSE(player->Get<Action_Base>()->IsMoving());
            engine::Destroy(player);
        }
    }
}

TEST_F(Skills, LeadNobodyThroughAClosedGate) {
    const Node gate = engine::CreateNode("gate");
    gate->Add<engine::BoxCollider>()->size = {10, 4, 0.5f};
    // The gate is 0.5 thick, so its near side is at 2.75; he must come close to it and stay on
    // this side.
    gate->SetPosition({0, 2, 3});
    constexpr int fiveStrikes = 2, flashBlast = 14;
    for (const auto& [skill, profession] : {std::pair(fiveStrikes, 1), std::pair(flashBlast, 3)}) {
        const Node player = CreatePlayer(profession);
        Factory_Skill::CreateSkill(skill, *player);
        Run(3.6f);
        EXPECT_FALSE(player->Get<Skill_Base>());
        EXPECT_GT(player->Position().z, 2);
        EXPECT_LT(player->Position().z, 3);
        EXPECT_FALSE(player->Get<Action_Base>()->IsMoving()) << "into the gate";
        engine::Destroy(player);
    }
}

TEST_F(Skills, JumpsAndRollsLeadPastMonstersAndLungesEndBeforeThem) {
    constexpr int flashBlast = 14, fiveStrikes = 2;
    const Node monster = Factory_Monster::CreateMonter(20006, {0, 0, 2});  // which no blow moves
    // With so much HP the monster outlives every case and keeps barring the way.
    monster->Get<Data_Body>()->SetHP(100000);
    // The jump and the roll end beyond the monster at 2, while the lunges stop 1.5 before it.
    const struct {
        int profession, skill;  // 0: a roll
        float leadsTo;
    } cases[] = {{3, flashBlast, 5}, {1, 0, 4.3f}, {1, fiveStrikes, 0.5f}};
    for (const auto& [profession, skill, leadsTo] : cases) {
        const Node player = CreatePlayer(profession);
        if (skill != 0) {
            Factory_Skill::CreateSkill(skill, *player);
        } else {
            player->Add<State_DoubleClickFloor>()->TarPos = {0, 0, 3};
        }
        Run(skill != 0 ? 3 : 0.54f);
        EXPECT_NEAR(player->Position().z, leadsTo, 0.3f) << skill;
        engine::Destroy(player);
    }
}

TEST_F(Skills, DrawMonstersInAndLetThemGo) {
    // Each case names the skill, how far off the monster starts and when to look. Skill 3 is
    // looked at just before its last blow at 3.667, skill 9 shortly after its own at 1.0936.
    const struct {
        int id;
        float place, until;
    } skills[] = {{3, 5, 3.6f}, {9, 6, 1.3f}};
    for (const auto& [id, place, until] : skills) {
        const Node player = CreatePlayer(id == 3 ? 1 : 2),
                   monster = Factory_Monster::CreateMonter(20003, {0, 0, place});
        ASSERT_TRUE(monster);
        monster->Get<Data_Body>()->SetHP(100000);
        const engine::Ref<engine::NavigationAgent> agent = monster->Get<engine::NavigationAgent>();
        agent->Resume();
        agent->SetDestination({0, 0, -20});  // he runs for something behind the player
        Factory_Skill::CreateSkill(id, *player);
        Run(until);
        EXPECT_TRUE(monster->Get<Hit_Base>()) << id;
        EXPECT_LT(Distance(monster->Position(), player->Position()), place - 1) << id;
        const engine::Vector3 drawnTo = monster->Position();
        Run(0.3f);
        // His agent still has its far target, so a walk that went on during the hit would carry
        // him off here.
        EXPECT_LT(Distance(monster->Position(), drawnTo), 0.5f) << id << ": who reels doesn't walk on";
        Run(2.7f);
        EXPECT_FALSE(monster->Get<Hit_Base>()) << id;
        engine::Destroy(player);
        engine::Destroy(monster);
    }
}

}  // namespace
