// Fights between players in real time: what is told of the player's own character, and how another one's does here what
// its player does elsewhere.
#include <limits>

#include "FightStage.h"
#include "ListeningServer.h"
#include "actors/Action_Base.h"
#include "actors/Input_Ctr.h"
#include "actors/People.h"
#include "actors/PvPReal.h"
#include "combat/FightPool.h"
#include "combat/effects/WizardBullets.h"
#include "combat/skills/Factory_Skill.h"
#include "combat/skills/NetSkill.h"
#include "combat/skills/NormalAttack.h"

using engine::Ref;
using EType = CGCombatActionRequest::EType;

namespace {

// The numbers are the professions that CreatePlayer takes. Players get the id 100 plus their
// profession, which is why a hit on the gunner names 102.
constexpr int soldier = 1, gunner = 2, wizard = 3;

// The player's own character is checked by the messages it causes, which Told collects by type.
// Another player's character is driven the opposite way: the tests hand actions to its NetSkill
// through SaveData and look at what it then does.
class NetFights : public FightStage, protected ListeningServer {
protected:
    NetFights() { engine::CreateNode("fight")->Add<PvPReal>(); }

    /// The player's own.
    Node CreateMe(int profession) {
        const Node me = CreatePlayer(profession);
        me->tag = "Player";
        me->Add<Input_Ctr_Net>();
        return me;
    }
    Node CreateOther(int profession, engine::Vector3 place = {}) {
        const Node other = CreatePlayer(profession, PARTY::Enemy);
        other->SetPosition(place);
        other->Add<NetSkill>();
        return other;
    }
    // Builds a start message in the form the player's own character sends: the skill and one
    // parameter as integers, then six floats, the place followed by the direction, here along z.
    static CGCombatActionRequest Action(int skill, int para = 0, engine::Vector3 place = {}) {
        return {.eType = EType::EStart,
                .skillID = skill,
                .iargs = {skill, para},
                .fargs = {place.x, place.y, place.z, 0, 0, 1}};
    }
};

TEST_F(NetFights, TellWhatThePlayerDoesAndWhomHeHits) {
    const Node me = CreateMe(soldier), other = CreateOther(gunner, {0, 0, 1});
    Factory_Skill::CreateSkill(100001, *me);
    Run(0.6f);
    const auto blows = Told<CGCombatActionRequest>();
    ASSERT_EQ(blows.size(), 2u);
    EXPECT_EQ(blows[0].eType, EType::EStart);
    EXPECT_EQ(blows[0].iargs, (std::vector{100001, 0}));
    EXPECT_EQ(blows[0].fargs.size(), 6u);
    EXPECT_EQ(blows[1].eType, EType::EHit);
    EXPECT_EQ(blows[1].targetID, 100 + gunner);
    EXPECT_EQ(other->Get<Data_Body>()->HP(), 100) << "the server counts it";
    Run(2);
    // The result is dropped on purpose. Taking the messages now leaves only those of the roll for
    // the next call.
    Told<CGCombatActionRequest>();
    me->Add<State_DoubleClickFloor>()->TarPos = {5, 0, 0};
    Run(0.1f);
    const auto roll = Told<CGCombatActionRequest>();
    ASSERT_EQ(roll.size(), 1u);
    // A roll isn't a skill with an id of its own; it is told as skill 0. Action(0) in the other
    // tests uses the same number.
    EXPECT_EQ(roll[0].skillID, 0);
    // The soldier goes before the witch is made, so there is only one character of the player's
    // own at a time.
    engine::Destroy(me);
    const Node witch = CreateMe(wizard);
    other->SetPosition({0, 0, 3});
    Factory_Skill::CreateSkill(100003, *witch);
    witch->Get<Skill_Normal>()->AttackBegin = 1;
    Run(1);
    const auto shots = Told<CGCombatActionRequest>();
    ASSERT_EQ(shots.size(), 2u);
    EXPECT_EQ(shots[1].eType, EType::EHit);
    // The second number is the AttackBegin set above. A hit so tells which strike of the row it
    // belongs to, and not just the skill.
    EXPECT_EQ(shots[1].iargs, (std::vector{100003, 1}));
    // Nobody else's deeds are told.
    other->Get<NetSkill>()->SaveData(Action(100002));
    Run(1);
    EXPECT_TRUE(Told<CGCombatActionRequest>().empty());
}

TEST_F(NetFights, TellWhereTheStickLeads) {
    const Node me = CreateMe(soldier);
    StaticFuns::PvPSync(*me, true);
    me->Get<Action_Base>()->ToMove({0, 0, 9});
    Run(1);
    StaticFuns::PvPSync(*me, false);
    StaticFuns::PvPSyncOnlyRot(*me);
    const auto moves = Told<CGMoveRequestData>();
    ASSERT_GE(moves.size(), 4u);
    EXPECT_LE(moves.size(), 7u) << "three a second at most, and two for the end";
    EXPECT_TRUE(moves[0].bMoving);
    // The last message comes from PvPSyncOnlyRot and the one before it from PvPSync with false, so
    // the stop is second from the end. A turn alone carries the smallest float above zero in place
    // of a target.
    EXPECT_FALSE(moves[moves.size() - 2].bMoving);
    EXPECT_EQ(moves.back().targetX, std::numeric_limits<float>::denorm_min()) << "no place at all";
}

TEST_F(NetFights, PlayWhatTheOtherDoesOneAfterAnother) {
    const Node other = CreateOther(soldier);
    const Ref<Dummy> dummy = CreateDummy({0, 0, 1}, PARTY::Friend);
    const Ref<NetSkill> net = other->Get<NetSkill>();
    EXPECT_TRUE(net->SaveData(Action(100001, 2)));
    // The second strike arrives while the first hasn't begun. It must wait: AttackBegin is 2 after
    // 0.1 seconds and 3 after a full second.
    EXPECT_TRUE(net->SaveData(Action(100001, 3)));
    Run(0.1f);
    ASSERT_TRUE(other->Get<Skill_Normal>());
    EXPECT_EQ(other->Get<Skill_Normal>()->AttackBegin, 2);
    Run(0.9f);
    ASSERT_TRUE(other->Get<Skill_Normal>()) << "the first is through";
    EXPECT_EQ(other->Get<Skill_Normal>()->AttackBegin, 3);
    // Unlike another strike, a skill doesn't wait for the normal attack to finish. It replaces it
    // within 0.04 seconds.
    EXPECT_TRUE(net->SaveData(Action(1)));
    Run(0.04f);
    EXPECT_FALSE(other->Get<Skill_Normal>()) << "a skill ends it";
    // The roll is accepted as a message but isn't carried out while the skill runs. Once the skill
    // is over, the same request works.
    EXPECT_TRUE(net->SaveData(Action(0)));
    Run(0.04f);
    EXPECT_FALSE(other->Get<State_DoubleClickFloor>()) << "nobody rolls out of a skill";
    Run(3);
    EXPECT_TRUE(dummy->hits.empty()) << "his own client tells whom he hits";
    EXPECT_TRUE(net->SaveData(Action(0, 0, {0, 0, 0.5f})));
    Run(0.1f);
    EXPECT_TRUE(other->Get<Tag_Dodge>());
}

TEST_F(NetFights, LetTheOtherStandAgainWhenHisBlowComesAmidARoll) {
    const Node other = CreateOther(soldier);
    // The blow arrives at two moments of the roll, and with each of the four strikes. Whatever the
    // moment, no state may be left over after 4 seconds, or the character would stay stuck in it.
    for (const float later : {0.1f, 0.3f}) {
        for (int strike = 0; strike < 4; ++strike) {
            other->Get<NetSkill>()->SaveData(Action(0));
            Run(later);
            other->Get<NetSkill>()->SaveData(Action(100001, strike));
            Run(4);
            EXPECT_FALSE(other->Get<State_DoubleClickFloor>()) << later << ' ' << strike;
            EXPECT_FALSE(other->Get<State_Base>()) << later << ' ' << strike;
        }
    }
}

TEST_F(NetFights, PutTheOtherWhereHeIsOnlyWhenHeIsFarAway) {
    // The limit lies between these two distances. Below it the character stays where it is, so
    // small differences don't make it jump; above it, it is put at the place told.
    for (const auto& [distance, isMoved] : {std::pair(4.9f, false), std::pair(5.1f, true)}) {
        const Node other = CreateOther(gunner);
        // He is turned to x first, so that the z direction from the message can be seen. The
        // direction is taken over in both cases, even when the place isn't.
        other->SetForward({1, 0, 0});
        other->Get<NetSkill>()->SaveData(Action(6, 0, {distance, 0, 0}));
        Run(0.02f);
        EXPECT_EQ(other->Position().x > 4, isMoved);
        EXPECT_NEAR(other->Forward().z, 1, 1e-4);
        engine::Destroy(other);
    }
}

TEST_F(NetFights, GiveEachFireballItsNumberAndItsAim) {
    const Node me = CreateMe(wizard), other = CreateOther(wizard, {0, 0, 8});
    const auto fires = [] { return Factory_WizardBulletFire.GetAll(); };
    Factory_Skill::CreateSkill(12, *me);
    Run(0.1f);
    const auto told = Told<CGCombatActionRequest>();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].eType, EType::Bullet);
    EXPECT_EQ(told[0].iargs, (std::vector{1, 2, 3}));
    // Each ball names its aim, here three times the other wizard with 100 + 3.
    EXPECT_EQ(told[0].i64args, (std::vector<std::int64_t>(3, 100 + wizard)));
    ASSERT_EQ(fires().size(), 3u);
    // The same from the other: it comes once, with his numbers and aims.
    other->Get<Data_People>()->creatureInstance->AvatarID = 7;
    // The message told by one's own wizard is given back unchanged. This shows that both
    // directions use the same form, and six balls are there instead of three.
    EXPECT_TRUE(other->Get<NetSkill>()->SaveData(told[0]));
    Run(0.1f);
    ASSERT_EQ(fires().size(), 6u);
    EXPECT_EQ(fires().back()->Get<Wizard_Bullet>()->Id, 3);
    EXPECT_EQ(fires().back()->Get<Wizard_Bullet>()->Aim, me);
    // A ball is found by its owner and its number together. The first call ends one, the repeat
    // finds nothing, and player 8 has no balls, so five of six are left.
    StaticFuns::NetPlayerDestroyBullet(7, 3);
    StaticFuns::NetPlayerDestroyBullet(7, 3);
    StaticFuns::NetPlayerDestroyBullet(8, 1);
    EXPECT_EQ(fires().size(), 5u);
}

TEST_F(NetFights, PlayNothingThatTheOtherCannotDo) {
    constexpr float nan = std::numeric_limits<float>::quiet_NaN();
    const Node other = CreateOther(wizard);
    const Ref<NetSkill> net = other->Get<NetSkill>();
    // Starts from a proper action and applies one change, so that each refusal in the list below
    // can be traced to that change.
    const auto changed = [](auto change, int skill = 11) {
        CGCombatActionRequest action = Action(skill);
        change(action);
        return action;
    };
    const auto volley = [&](std::vector<int> bullets, std::vector<std::int64_t> aims) {
        return changed(
            [&](CGCombatActionRequest& action) {
                action.eType = EType::Bullet;
                action.iargs = std::move(bullets);
                action.i64args = std::move(aims);
            },
            12);
    };
    // Aims may be absent, and the volley is still accepted. The queue is then emptied so that it
    // doesn't affect the cases that follow.
    EXPECT_TRUE(net->SaveData(volley({1, 2, 3}, {})));
    net->ClearSkill();
    // Each entry breaks one rule: a skill this profession has, a strike from 0 to 3, all arguments
    // present, finite and reasonable places, a kind of message that can be played, and three
    // bullets with no surplus of aims.
    const CGCombatActionRequest damaged[] = {
        Action(5),
        Action(-1),
        Action(1),  // a soldier's
        Action(100003, 4),
        Action(100003, -1),
        changed([](auto& action) { action.iargs.clear(); }),
        changed([](auto& action) { action.fargs.pop_back(); }),
        changed([](auto& action) { action.fargs[1] = nan; }),
        changed([](auto& action) { action.fargs[0] = 1e30f; }),
        changed([](auto& action) { action.eType = EType::EHit; }),
        volley({1, 2}, {1, 1}),
        volley({1, 2, 3}, {1, 2, 3, 4}),
        changed([](auto& action) { action.eType = EType::Bullet; }),
    };
    for (const CGCombatActionRequest& action : damaged) {
        EXPECT_FALSE(net->SaveData(action)) << &action - damaged;
    }
    int taken = 0;
    // No time passes in this loop, so nothing is played and the queue can only grow. It has to
    // refuse long before the thousandth; fewer than 100 may be accepted.
    for (int i = 0; i < 1000; ++i) taken += net->SaveData(Action(11));
    EXPECT_LT(taken, 100);
    other->Get<Data_Body>()->SetHP(0);
    other->Get<People_Base>()->GoDead();
    EXPECT_FALSE(net->SaveData(Action(11)));
    other->Get<Data_Body>()->SetHP(100);
    // Many accepted skills were still waiting when he died. Death must have discarded them, or he
    // would begin one of them right after the revival.
    other->Get<People_Base>()->Revive();
    Run(0.1f);
    EXPECT_FALSE(other->Get<Skill_Base>()) << "what he wanted to do before he died";
}

}  // namespace
