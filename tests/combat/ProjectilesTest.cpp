// What flies: when it strikes, whom it meets, how it ends; and that its objects come back as they were.
#include "FightStage.h"
#include "actors/Tags.h"
#include "combat/FightPool.h"
#include "combat/effects/Bullets.h"
#include "combat/effects/Factory_EffectPool.h"
#include "combat/effects/WizardBullets.h"
#include "combat/skills/Factory_Skill.h"
#include "combat/skills/Wizard.h"
#include "data/Effects.h"
#include "engine/Navigation.h"
#include "scene/Data_People.h"

using engine::Ref;
using engine::Vector3;

namespace {

constexpr const char* arrow = "Prefabs/Bullets/arrow_01";

// trace 0 is an arrow that ends at the first body, 1 follows its aim, and 2 passes through and
// strikes repeatedly. The piercing one ends after iFlyTime, one second; a homing one may fly
// longer.
BulletStruct Plain(int trace, float speed = 10) {
    return {.iCanTrace = trace, .iFlySpeed = speed, .iFlyTime = 1, .iPlayerBackDis = 0.5f};
}
// There are three strikes but only two entries for the reaction and the push-back.
// AStrikeWithoutAnEntryTakesTheLast depends on this difference.
const BulletFaceStruct face{.lfAttackDelay = {0.5f, 1, 1},
                            .fTotalTime = 2,
                            .liPlayerBackType = {0, 0},
                            .lfPlayerBackDis = {1, 2},
                            .lsPlayerBackAction = {"beating", "beating"},
                            .v3Offset = {0, 0, 1},
                            .v3HurtRange = {3, 2, 3}};
// It starts 10 above and falls at 20, so the fall itself takes half a second.
const BulletFallStruct fall{.v3Offset = {0, 10, 0}, .preTime = 0.5f, .fFallSpeed = 20};

// The wizard is the shooter in every test. Rows from the tables go through Fire, which adds a
// Bullet to a pooled arrow; the wizard's own kinds go through Shoot. Both give back a reference
// that turns false when the projectile ends.
class Projectiles : public FightStage {
protected:
    Projectiles() : wizard(CreatePlayer(3)) {}

    /// From the wizard's place, which is the origin; he looks ahead along z.
    template <class Row>
    Ref<Bullet> Fire(const Row& row, const Node& aim = {}) {
        // The object comes from the pool without a Bullet, which is added anew for each shot. The
        // row and the aim must be set before Fire, since it starts the flight with them.
        const Ref<Bullet> bullet = FightPool::Instance().Take(arrow)->Add<Bullet>();
        bullet->Take(row);
        bullet->Aim = aim;
        bullet->Fire(*wizard, 30001, {});
        return bullet;
    }
    Ref<Projectile> Shoot(const Wizard_Bullet_Kind& kind) { return Wizard_Bullet::Shoot(kind, *wizard, {}, {}); }

    Ref<Dummy> Touchable(const Ref<Dummy>& dummy) {
        dummy->node.Add<engine::BoxCollider>();
        return dummy;
    }
    int Mana() const { return wizard->Get<Data_People>()->avatarInstance()->GetCurMp(); }

    const Node wizard;
};

TEST_F(Projectiles, StrikeAtTheirTimesAndEnd) {
    // Lists the times of a regular series: every(0.1f, 0.5f, 16) gives 0.1, 0.6 and so on up to
    // 7.6.
    const auto every = [](float first, float period, int count) {
        std::vector<float> times;
        for (int i = 0; i < count; ++i) times.push_back(first + float(i) * period);
        return times;
    };
    std::vector<float> ball = every(0.1f, 0.5f, 16);
    // The ball ends at 8 seconds, but what it set alight goes on hurting, at 8.4 and 9.6. These
    // two hits must come even though the projectile is gone.
    ball.insert(ball.end(), {8.4f, 9.6f});  // burns on
    // A kind made only for this test. It lives one second and burns at 0.01, 0.31, 0.61 and 0.91,
    // so the burning can be checked without the regular strikes of the other kinds.
    const Wizard_Bullet_Kind flames = {.skillID = 12,
                                       .pool = Factory_WizardBulletFire,
                                       .flight = {.life = 1, .reach = {1, 1, 1}},
                                       .burn = &Wizard_Bullet_Fire_Effect};
    // The face has two strikes set for the same second; the later one comes one frame of 0.02
    // after the first, hence 1.02. The recorded fire flies its 8 seconds but never strikes.
    const struct {
        const char* name;
        std::function<Ref<Projectile>()> fire;
        std::vector<float> times;
        float end;
    } cases[] = {
        {"piercing", [&] { return Fire(Plain(2)); }, every(0.1f, 0.2f, 5), 1},
        {"face", [&] { return Fire(face); }, {0.5f, 1, 1.02f}, 2},
        {"bolt", [&] { return Shoot(Wizard_Bullet_Normal); }, {0.1f}, 0.1f},
        {"ball", [&] { return Shoot(Wizard_Bullet_Ball); }, ball, 8},
        {"fire", [&] { return Shoot(Wizard_Bullet_Fire); }, every(0.1f, 0.5f, 16), 8},
        {"recorded fire", [&] { return Shoot(Wizard_Bullet_FireRecorded); }, {}, 8},
        {"ice", [&] { return Shoot(Wizard_Bullet_Ice); }, every(0.8f, 1.2f, 6), 10},
        {"flames", [&] { return Shoot(flames); }, every(0.01f, 0.3f, 4), 1},
        {"blast", [&] { return Shoot(Wizard_Bullet_FlashBlast); }, every(3.7f, 0.5f, 4), 5.6f},
    };
    const Ref<Dummy> dummy = CreateDummy({});
    for (const auto& [name, fire, times, end] : cases) {
        dummy->hits.clear();
        dummy->node.SetPosition({});
        const Ref<Projectile> projectile = fire();
        // The object is kept apart from the projectile, because the component disappears at the
        // end while the object goes back to the pool and is still asked whether it is active.
        const Node object = projectile->node;
        world.Frame(0.02);
        const double start = engine::Time().time;
        double ended = 0;
        // 600 frames of 0.02 are 12 seconds, longer than the latest hit at 9.6 and the latest end
        // at 10. A hit too many would therefore be noticed too.
        for (int i = 0; i < 600; ++i) {
            // The dummy is moved to the projectile before each frame and is always in reach. The
            // number and times of the hits then depend only on the projectile's clock.
            dummy->node.SetPosition(object->Position());
            world.Frame(0.02);
            // Only the first frame without the projectile is noted; 0 means that it hasn't ended
            // yet. The end may be off by one frame, and a hit by two.
            if (!projectile && ended == 0) ended = engine::Time().time - start;
        }
        EXPECT_FALSE(object->IsActive()) << name;
        EXPECT_NEAR(ended, end, 0.021) << name;
        ASSERT_EQ(dummy->hits.size(), times.size()) << name;
        for (std::size_t i = 0; i < times.size(); ++i) {
            EXPECT_NEAR(dummy->hits[i].time - start, times[i], 0.041) << name << " hit " << i;
        }
    }
}

TEST_F(Projectiles, MeetWhomTheyAreMeantFor) {
    // The order matters, as each value is the index into parties below. Dead and Protected are
    // enemies too and differ only in their life and their tag.
    enum Who { Friend, Prop, Dead, Protected, Enemy };
    const struct {
        const char* name;
        std::function<void(const Node&)> fire;
        std::vector<Who> met;
    } cases[] = {
        {"arrow", [&](const Node&) { Fire(Plain(0)); }, {Prop, Enemy}},
        {"piercing", [&](const Node&) { Fire(Plain(2)); }, {Enemy}},
        {"homing", [&](const Node& aim) { Fire(Plain(1), aim); }, {Prop, Enemy}},
        {"face", [&](const Node&) { Fire(face); }, {Prop, Enemy}},
        {"fall", [&](const Node&) { Fire(fall); }, {Prop, Enemy}},
        {"bolt", [&](const Node&) { Shoot(Wizard_Bullet_Normal); }, {Protected, Enemy}},
        {"ball", [&](const Node&) { Shoot(Wizard_Bullet_Ball); }, {Protected, Enemy}},
        {"fire", [&](const Node&) { Shoot(Wizard_Bullet_Fire); }, {Protected, Enemy}},
        {"blast", [&](const Node&) { Shoot(Wizard_Bullet_FlashBlast); }, {Protected, Enemy}},
    };
    // The prop belongs to Party3, neither friend nor enemy. Arrows, faces and falls hit it, while
    // the piercing row and the wizard's kinds leave it alone.
    constexpr PARTY parties[] = {PARTY::Friend, PARTY::Party3, PARTY::Enemy, PARTY::Enemy, PARTY::Enemy};
    for (const auto& [name, fire, met] : cases) {
        for (const Who who : {Friend, Prop, Dead, Protected, Enemy}) {
            const Ref<Dummy> dummy = Touchable(CreateDummy({0, 0, 0.8f}, parties[who]));
            if (who == Dead) dummy->node.Get<Data_Body>()->SetHP(0);
            if (who == Protected) AddTag<Tag_Protect>(dummy->node, 100);
            fire(dummy->node);
            // Nine seconds outlast each kind in this table, so nothing from one round can strike
            // the dummy of the next.
            Run(9);
            EXPECT_EQ(!dummy->hits.empty(), std::ranges::count(met, who) > 0) << name << " at " << who;
            EXPECT_EQ(dummy->reactions.empty(), dummy->hits.empty()) << name << " at " << who;
            EXPECT_TRUE(FightPool::Instance().InUse(arrow).empty()) << name << " at " << who;
            engine::Destroy(Node(dummy->node));
        }
    }
}

TEST_F(Projectiles, FlyPastTheDeadButStopAtTheProtected) {
    const Ref<Dummy> first = Touchable(CreateDummy({0, 0, 2})), second = Touchable(CreateDummy({0, 0, 5}));
    first->node.Get<Data_Body>()->SetHP(0);
    Fire(Plain(0));
    Run(1);
    EXPECT_EQ(second->hits.size(), 1u);
    first->node.Get<Data_Body>()->SetHP(1);
    AddTag<Tag_Protect>(first->node, 10);
    Fire(Plain(0));
    Run(1);
    // The count is still the 1 of the first arrow. The protected one has stopped the second arrow
    // without being hit by it, whereas the dead one let the first pass.
    EXPECT_EQ(second->hits.size(), 1u);
    EXPECT_TRUE(first->hits.empty());
}

TEST_F(Projectiles, FollowTheirAimUntilItIsGone) {
    const Ref<Dummy> aim = CreateDummy({8, 0, 0});
    Ref<Bullet> bullet = Fire(Plain(1, 4), aim->node);
    Run(1);
    // The aim changes its place while the arrow is on its way. The hit proves that the arrow
    // steers by where the aim is now and not by where it was when fired.
    aim->node.SetPosition({0, 0, 8});
    Run(3);
    EXPECT_FALSE(bullet);
    EXPECT_EQ(aim->hits.size(), 1u);

    bullet = Fire(Plain(1, 1), aim->node);
    Run(0.1f);
    // When the aim dies, the arrow doesn't end at once: it is still there 2 seconds after the shot
    // and gone by 2.2. When the aim's node is destroyed, as further down, a tenth of a second is
    // enough.
    aim->node.Get<Data_Body>()->SetHP(0);
    Run(1.9f);
    EXPECT_TRUE(bullet);
    Run(0.2f);
    EXPECT_FALSE(bullet);

    bullet = Fire(Plain(1, 1), aim->node);
    Run(0.1f);
    engine::Destroy(Node(aim->node));
    Run(0.1f);
    EXPECT_FALSE(bullet);
}

TEST_F(Projectiles, AStrikeWithoutAnEntryTakesTheLast) {
    const Ref<Dummy> dummy = CreateDummy({0, 0, 4});  // in reach only with the row's offset
    Fire(face);
    // Only the strike at 0.5 has come by now, so the push-back is the first entry, 1. At 1.3
    // seconds all three have struck, and the last, having no entry, has used the second one, 2.
    Run(0.9f);
    EXPECT_FLOAT_EQ(dummy->node.Get<Data_Hit>()->DistanceBack, 1);
    Run(0.4f);
    EXPECT_EQ(dummy->reactions.size(), 3u);
    EXPECT_FLOAT_EQ(dummy->node.Get<Data_Hit>()->DistanceBack, 2);
}

TEST_F(Projectiles, GiveOneManaForEachStrikeThatHits) {
    CreateDummy({1.6f, 0, 0});
    // The far one stands just outside the reach: 1.61 is already too much.
    const Ref<Dummy> second = CreateDummy({0, 0, 0.6f}), far = CreateDummy({-1.61f, 0, 0});
    const int before = Mana();
    Ref<Projectile> bolt = Shoot(Wizard_Bullet_Normal);
    Run(0.2f);
    EXPECT_FALSE(bolt);
    EXPECT_EQ(second->hits.size(), 1u);
    EXPECT_TRUE(far->hits.empty());
    // The mana grows by one for the strike as a whole, however many bodies are in its reach.
    EXPECT_EQ(Mana(), before + 1);
    // One who is down shields those behind him.
    second->node.Get<Data_Body>()->SetHP(0);
    bolt = Shoot(Wizard_Bullet_Normal);
    Run(0.14f);
    // The bolt has met the one who is down but hit nobody. It neither ends nor gives mana,
    // although another dummy is near.
    EXPECT_TRUE(bolt);
    EXPECT_EQ(Mana(), before + 1);
}

TEST_F(Projectiles, FireballsGoAfterSomebody) {
    const Ref<Dummy> first = CreateDummy({0, 0, 12}), second = CreateDummy({12, 0, 0});
    Ref<Projectile> fire = Shoot(Wizard_Bullet_Fire);
    Run(1.5f);
    // Which of the two the fireball picks is left open. The test asks for its aim and calls the
    // remaining one the other, so it holds for either choice.
    const Ref<Dummy> aim = fire->Aim == first->node ? first : second, other = aim == first ? second : first;
    EXPECT_LT(Distance(fire->node.Position(), aim->node.Position()), 9);
    // Off the list of enemies, the first aim no longer counts. The ball must turn to the remaining
    // one, and its hits show that it did.
    registry->DestroyParty(aim->node, PARTY::Enemy, false);
    Run(4.5f);
    EXPECT_FALSE(other->hits.empty());
    // The next one begins at its place, though its object has been used.
    registry->DestroyParty(other->node, PARTY::Enemy, false);
    const Node object = fire->node;
    fire->End();
    fire = Shoot(Wizard_Bullet_Fire);
    // The same object is used again, after a long flight. With nobody left to chase, it has to
    // stay at its start, so a place or an aim kept from before would show at once.
    EXPECT_EQ(object, fire->node);
    Run(1);
    EXPECT_LT(fire->node.Position().Length(), 0.1f);
}

TEST_F(Projectiles, ObjectsComeBackAsTheyWere) {
    const auto scripts = [](const Node& object) { return object->GetAll<engine::Behaviour>().size(); };
    FightPool& pool = FightPool::Instance();
    EXPECT_FALSE(pool.Take("Prefabs/Bullets/none"));
    const Node first = pool.Take(arrow), second = pool.Take(arrow);
    EXPECT_FALSE(first->IsActive());
    const std::size_t own = scripts(first);
    // A script added during use has to be gone when the object is taken again. The count in own,
    // made before this line, is what it is compared with.
    first->Add<Data_Base>();
    first->SetActive(true);
    pool.ReceiveObj(first);
    // If the second return were stored too, the pool would hand out the same object to two users.
    // The three calls of Take below would then give it twice.
    pool.ReceiveObj(first);                        // twice
    pool.ReceiveObj(engine::CreateNode("other"));  // of somebody else
    pool.ReceiveObj(second);
    EXPECT_EQ(pool.Take(arrow), first);
    EXPECT_EQ(pool.Take(arrow), second);
    EXPECT_NE(pool.Take(arrow), first);
    EXPECT_EQ(scripts(first), own);
    EXPECT_FALSE(first->IsActive());
    engine::Destroy(first);
    // A destroyed object is given back. It must not count as in use any more: of the three taken,
    // two are left.
    pool.ReceiveObj(first);
    EXPECT_EQ(pool.InUse(arrow).size(), 2u);
}

TEST_F(Projectiles, MonstersBurstOnlyWhereThatIsSet) {
    GameConfig::InitRemote("suishi = 0");
    EXPECT_FALSE(Factory_EffectPool::CreateMonsterDeadEffect({1, 0, 0}));
    GameConfig::InitRemote("suishi = 1");
    // The second round must find the burst complete, with as many parts as at first. It lasts
    // about a second: still active at 0.9, gone at 1.1.
    for (int i = 0; i < 2; ++i) {
        const Node burst = Factory_EffectPool::CreateMonsterDeadEffect({1, 0, 0});
        ASSERT_TRUE(burst);
        const int parts = burst->ChildCount();
        Run(0.9f);
        EXPECT_TRUE(burst->IsActive());
        Run(0.2f);
        EXPECT_FALSE(burst->IsActive());
        EXPECT_EQ(burst->ChildCount(), parts);
    }
    const Node drop = Factory_EffectPool::CreateDrop(arrow, {}, 42);
    FightPool::Instance().ReceiveObj(drop);
    // The reused drop must carry the new number. If 42 stayed on it, picking it up would name the
    // wrong item.
    EXPECT_EQ(Factory_EffectPool::CreateDrop(arrow, {}, 43), drop);
    EXPECT_EQ(drop->Get<Data_Base>()->instanceId, 43);
}

// ---- the wizard's skills

TEST_F(Projectiles, SkillsSendThemAtTheirMoment) {
    // The count is how many projectiles the skill sends, and the place is where the first of them
    // appears when the wizard stands at the origin.
    const struct {
        int id;
        const Factory_Single& pool;
        std::size_t count;
        Vector3 place;
    } skills[] = {
        {11, Factory_WizardBulletBall, 1, {0, 1, 0}},
        {12, Factory_WizardBulletFire, 3, {}},
        {13, Factory_WizardBulletIce, 1, {0, 0, 6}},
        {14, Factory_WizardBulletFlashBlast, 1, {}},
    };
    for (const auto& [id, pool, count, place] : skills) {
        // Skill 14 leaves him 5 units further on, so he is put back before each skill. Otherwise
        // the expected places, which are meant from the origin, wouldn't fit.
        wizard->SetPosition({});
        const Ref<Skill_Base> skill = Factory_Skill::CreateSkill(id, *wizard);
        EXPECT_TRUE(pool.GetAll().empty()) << id;
        // Waits at most 4 seconds and stops in the frame in which the first projectile appears,
        // before it can fly away from the place that is checked.
        for (int i = 0; i < 200 && pool.GetAll().empty(); ++i) world.Frame(0.02);
        ASSERT_EQ(pool.GetAll().size(), count) << id;
        EXPECT_LT(Distance(pool.GetAll()[0]->Position(), place), 0.3f) << id;
        Run(3);
        EXPECT_FALSE(skill) << id;
        EXPECT_NEAR(wizard->Position().z, id == 14 ? 5 : 0, 0.3f) << id;
    }
    // Cut short, it sends nothing.
    Run(12);
    // The 12 seconds before this outlast the earlier ball, which lives for 8. An empty pool at the
    // end so really means that the skill, ended after 0.2 seconds, sent nothing.
    const Ref<Skill_Base> ball = Factory_Skill::CreateSkill(11, *wizard);
    Run(0.2f);
    ball->DestroyThis();
    Run(1);
    EXPECT_TRUE(Factory_WizardBulletBall.GetAll().empty());
}

TEST_F(Projectiles, HeComesBackWhenTheBlastIsCutShort) {
    const Ref<Skill_Base> blast = Factory_Skill::CreateSkill(14, *wizard);
    // The wizard is inactive for part of this skill. The loop runs until that moment, so the skill
    // is ended while he can't be seen.
    for (int i = 0; i < 200 && wizard->IsActive(); ++i) world.Frame(0.02);
    ASSERT_FALSE(wizard->IsActive());
    blast->DestroyThis();
    // No frame passes between the two lines: ending the skill must itself bring him back, because
    // nothing else would make him active again.
    EXPECT_TRUE(wizard->IsActive());
}

TEST_F(Projectiles, AnotherPlayersVolleyIsRepeatedOnce) {
    const Ref<Dummy> left = CreateDummy({-9, 0, 0}), right = CreateDummy({9, 0, 0});
    Factory_Skill::CreateSkill(12, *wizard);
    const Ref<Skill_Wizard_Fire> volley = wizard->Get<Skill_Wizard_Fire>();
    // The flag, the aims and the numbers are set before the skill sends its balls. It must then
    // use them as given instead of choosing its own.
    volley->IsNet = true;
    volley->Aim = {left->node, right->node, left->node};
    volley->bulletIds = {7, 8, 9};
    Run(2.5f);
    const std::vector<Node> balls = Factory_WizardBulletFire.GetAll();
    ASSERT_EQ(balls.size(), 3u);
    for (std::size_t i = 0; i < 3; ++i) {
        EXPECT_EQ(balls[i]->Get<Data_Base>()->Id, int(7 + i));
        // Only the second aim stands on the right, so only the second ball may have a positive x.
        // This also shows that the order of aims and numbers is kept.
        EXPECT_EQ(balls[i]->Position().x > 0, i == 1);
    }
}

TEST_F(Projectiles, InARecordedFightTheyStartOneAfterTheOther) {
    // With this component on the wizard the three balls don't leave together. After 0.8 seconds
    // they are at about 1.5, 0.5 and 0, so each is a unit or less behind the one before and the
    // last hasn't moved yet.
    wizard->Add<Ack_StepCall>();
    Factory_Skill::CreateSkill(12, *wizard);
    Run(0.8f);
    const std::vector<Node> balls = Factory_WizardBulletFire.GetAll();
    ASSERT_EQ(balls.size(), 3u);
    EXPECT_NEAR(balls[0]->Position().z, 1.5f, 0.1f);
    EXPECT_NEAR(balls[1]->Position().z, 0.5f, 0.1f);
    EXPECT_EQ(balls[2]->Position().z, 0);
}

}  // namespace
