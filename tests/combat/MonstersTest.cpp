// Monsters: how they find, follow and strike somebody, take hits, die and come back; their rules, skills and buffs.
#include "FightStage.h"
#include "actors/Ani_Base.h"
#include "actors/Hits.h"
#include "actors/Tags.h"
#include "combat/FightPool.h"
#include "combat/Impact.h"
#include "combat/effects/BuffView.h"
#include "combat/effects/EffectPlay.h"
#include "combat/monsters/AI_Base.h"
#include "combat/monsters/Drops.h"
#include "combat/monsters/Factory_Monster.h"
#include "combat/monsters/MonsterTags.h"
#include "combat/monsters/Monster_Near.h"
#include "core/ApiRandom.h"
#include "data/Monsters.h"
#include "engine/Renderer.h"
#include "results/OnlineSubsystem.h"
#include "scene/Data_Monster.h"

using engine::Ref;
using engine::Vector3;

namespace {

// These are the content ids that CreateMonter takes. The tests pick kinds by how they behave: the
// chest reels but can't be pushed, the golem does neither, the wolf may burst when it dies and the
// chest doesn't.
constexpr int slime = 20001, wolf = 20002, bandit = 20003, archer = 20004, golem = 20006, chest = 20012, gorm = 20014,
              mage = 20010, tameWolf = 20017, wolfKing = 20020, spiderQueen = 20021;

// Most tests make a puppet, whose mind is switched off, and call GoAttack, Hit or AIUpdate
// themselves. Those about finding, following and coming near call CreateMonter directly, so that
// the monster's own mind does the work.
class Monsters : public FightStage {
protected:
    // The fixed seed gives the same random choices in every run. DieOnceAndComeBackAsNew relies on
    // that: it wants some of eight deaths to burst, but not all of them.
    Monsters() {
        ApiRandom::Seed(1);
        GameConfig::InitRemote("suishi = 1");  // some burst when they die
        registry->node.Add<AI_Manager>();
    }
    // The victim stands on the Friend side, against the monsters, which the tests look up under
    // PARTY::Enemy. Its box reaches from the feet to a height of 2, and half a unit to each side.
    Ref<Dummy> CreateVictim(Vector3 place) {
        const Ref<Dummy> victim = CreateDummy(place, PARTY::Friend);
        const Ref<engine::BoxCollider> box = victim->node.Add<engine::BoxCollider>();
        box->center = {0, 1, 0};
        box->size = {1, 2, 1};
        return victim;
    }
    /// It has no mind of its own, so that the test decides.
    static Node CreatePuppet(int id, Vector3 place = {}) {
        const Node monster = Factory_Monster::CreateMonter(id, place);
        // Not every kind need have a mind, hence the test. The mind is only disabled and not
        // removed, so a test can still set its TargetPlayer or call AIUpdate by hand.
        if (const Ref<AI_Base> mind = monster->Get<AI_Base>()) mind->SetEnabled(false);
        return monster;
    }
    /// As the skills of players do.
    static bool Hit(const Node& monster, float pushBack = 0, int type = 0) {
        // What kind of blow it is, with its reaction "beating" and its push-back, has to be on the
        // monster before the damage and the callback below, which aren't given these values.
        StaticFuns::SetDataHit(*monster, HitTpye::InterruptAllWithoutProtect, "beating", pushBack, {0, 0, 9});
        const Ref<Body_Base> body = monster->Get<Body_Base>();
        // This says only whether the damage was taken, not whether the monster reacted. A slime
        // with buff 5 gives false here and yet slides and reels, because the callback runs in
        // either case.
        const bool isTaken = body->HitBloodReduce(1, 0, *monster, AGameClient::myAvatar(), NetHurtType::NORMAL, {});
        body->GoHitCallBack(type, 100);
        return isTaken;
    }
    // With one point of life left, the one point of damage in Hit is enough. The monster so dies
    // by the ordinary way of a blow and not by a direct call of GoDead.
    static void Kill(const Node& monster) {
        monster->Get<Data_Monster>()->SetHP(1);
        Hit(monster);
    }
    static bool IsPlaying(const Node& monster, const char* clip) {
        return monster->Get<Ani_Base>()->AnimationPlay()->IsPlaying(clip);
    }
};

TEST_F(Monsters, FollowWhomTheySeeStrikeHimAndGiveUp) {
    const Ref<Dummy> victim = CreateVictim({0, 0, 10});
    const Node monster = Factory_Monster::CreateMonter(wolf, {});
    Run(0.9f);
    // The monster was made at the origin, so its distance from there shows how far it has walked.
    // For the first 0.9 seconds it must stay where it came.
    EXPECT_LT(monster->Position().Length(), 0.1f) << "it has only just come";
    Run(7);
    EXPECT_GT(victim->hits.size(), 1u);
    EXPECT_LT(Distance(monster->Position(), victim->node.Position()), 4);
    victim->node.SetPosition({0, 0, 40});
    Run(2);
    // The count is taken two seconds after the victim has gone, so a blow that was under way
    // doesn't spoil the comparison. In the eight seconds after that no further hit may come.
    const std::size_t hits = victim->hits.size();
    Run(8);
    EXPECT_EQ(victim->hits.size(), hits);
    EXPECT_LT(monster->Position().Length(), 5) << "it walks about near its home";
}

TEST_F(Monsters, OfEveryKindStrikeWhoIsInReach) {
    OnlineSubsystem::worldBossLevel = 1;
    int number = 0;
    for (const AMonsterDataClient& row : TemplateMonster::Instance()) {
        const bool isOurs = row.MonsterType == TYPE_MONSTER::Pet;
        // Each kind gets its own spot on a grid, five to a row, 18 apart in x and 22 in z. Number
        // 7, for instance, has column 2 and row 1, which gives x = 0 and z = -11.
        const Vector3 place{float(number % 5) * 18 - 36, 0, float(number / 5) * 22 - 33};
        ++number;
        const Ref<Dummy> victim = CreateVictim(place + Vector3{0, 0, 2});
        // Pets fight on the player's side, so their victim has to be an enemy. It is taken off the
        // Friend list first, then its Party is changed, and only then is it entered under Enemy,
        // so that list and data agree.
        if (isOurs) {
            registry->DestroyParty(victim->node, PARTY::Friend, false);
            victim->node.Get<Data_Body>()->Party = PARTY::Enemy;
            registry->SaveParty(victim->node, PARTY::Enemy, false);
        }
        const Node monster = Factory_Monster::CreateMonter(row.contentID, place);
        ASSERT_TRUE(monster) << row.MonsterName;
        Run(12);
        // A kind is expected to strike only if its row allows attacks and it has a mind to begin
        // them. For the others the same check demands that the victim stays unhurt for all 12
        // seconds.
        const bool strikes = row.IfAttack != 0 && monster->Get<AI_Base>();
        EXPECT_EQ(!victim->hits.empty(), strikes) << row.MonsterName;
        engine::Destroy(monster);
        engine::Destroy(Ref<engine::Node>(victim->node));
        Run(0.1f);
    }
}

TEST_F(Monsters, StrikeAtTheTimesOfTheirSkillAlsoTheSecondOfAKind) {
    const Ref<Dummy> victim = CreateVictim({0, 0, 1.5f});
    // The second round uses a new bandit after the first is destroyed. The times must hold for it
    // too, so nothing that the first one did to shared skill data may shift or double them.
    for (int i = 0; i < 2; ++i) {
        const Node monster = CreatePuppet(bandit);
        Run(0.1f);
        victim->hits.clear();
        const double start = engine::Time().time;
        monster->Get<Monster_Base>()->GoAttack();
        monster->Get<Monster_Base>()->GoAttack();  // not before it is ready
        Run(2);
        // One attack of the bandit gives two blows, at 0.3 and 0.7 seconds. Had the second
        // GoAttack been accepted as well, there would be more than two.
        ASSERT_EQ(victim->hits.size(), 2u);
        EXPECT_NEAR(victim->hits[0].time - start, 0.3, 0.041);
        EXPECT_NEAR(victim->hits[1].time - start, 0.7, 0.041);
        engine::Destroy(monster);
    }
}

TEST_F(Monsters, SkillsLungeShootLeapAndCall) {
    const Ref<Dummy> victim = CreateVictim({0, 0, 7});
    // The mind is off, so the target and the skill are chosen by hand, both before GoAttack. Hits
    // are cleared just before the attack, so that the count afterwards belongs to this use alone.
    const auto use = [&](int id, int skill, float seconds) {
        const Node monster = CreatePuppet(id);
        Run(0.1f);
        monster->Get<AI_Base>()->TargetPlayer = victim->node;
        monster->Get<Data_Monster>()->NextSkillID = skill;
        victim->hits.clear();
        monster->Get<Monster_Base>()->GoAttack();
        Run(seconds);
        return monster;
    };
    const Node boar = use(wolf, 30006, 0.8f);
    // With the victim 7 away nothing is in its path, so this is the full length of the lunge. The
    // next use puts him at 3, nearer than that length, and the wolf has to stop 1.5 short of him.
    EXPECT_NEAR(boar->Position().z, 4, 0.3f);
    engine::Destroy(boar);
    victim->node.SetPosition({0, 0, 3});
    const Node near = use(wolf, 30006, 0.8f);
    EXPECT_NEAR(near->Position().z, 1.5f, 0.01f) << "it stops before him";
    EXPECT_EQ(victim->hits.size(), 1u);
    engine::Destroy(near);
    victim->node.SetPosition({0, 0, 7});
    // Each archer is destroyed as soon as its 1.6 seconds are over. The hits stay with the victim,
    // so they can still be counted after that.
    for (const int skill : {30003, 30004}) {  // straight ahead, and after him
        engine::Destroy(use(archer, skill, 1.6f));
        EXPECT_EQ(victim->hits.size(), 1u) << skill;
    }
    const Node queen = use(spiderQueen, 30020, 0.6f);
    EXPECT_EQ(FightPool::Instance().InUse("Prefabs/Bullets/web_01").size(), 2u) << "one from each muzzle";
    engine::Destroy(queen);
    Run(3.5f);

    const Node king = use(wolfKing, 30021, 0.4f);
    EXPECT_NEAR(Distance(king->Position(), victim->node.Position()), 1.5f, 0.1f) << "it comes down before him";
    // During the leap the king is off the list of enemies. The check further down wants it back
    // there once the blow has fallen.
    EXPECT_TRUE(registry->GetParty(PARTY::Enemy).empty()) << "and nothing can aim at it";
    // The clip is stopped before the second blow. That blow and the return to the list of enemies
    // must still come, so neither may depend on the clip running to its end.
    king->Get<Ani_Base>()->AnimationPlay()->Stop();  // as a hit does that was on its way
    Run(0.2f);
    ASSERT_EQ(victim->hits.size(), 1u);
    EXPECT_FLOAT_EQ(victim->hits[0].pushBack, 1) << "that of the second blow";
    EXPECT_EQ(registry->GetParty(PARTY::Enemy), Nodes{king});
    engine::Destroy(king);

    // The count is compared with the one before, as other monsters may still be registered at this
    // point. The gorm adds itself and the two it calls, hence 3.
    const std::size_t before = registry->GetMonsters().size();
    use(gorm, 30008, 0.8f);
    EXPECT_EQ(registry->GetMonsters().size(), before + 3) << "itself and two wolves";
}

TEST_F(Monsters, AHitShowsItsReactionNumberAndFlash) {
    // isTaken means that life is lost and a number appears, slides that the push-back moves the
    // monster, and reels that it plays "beating" and carries Tag_Hit. The three are separate,
    // because buffs and kinds switch them off one by one.
    struct Case {
        int id, buff;
        bool isTaken, slides, reels;
    };
    for (const Case& c :
         {Case{slime, 0, true, true, true}, Case{slime, 4, true, true, false}, Case{slime, 5, false, true, true},
          Case{chest, 0, true, false, true}, Case{golem, 0, true, false, false}}) {
        SCOPED_TRACE(std::to_string(c.id) + " with buff " + std::to_string(c.buff));
        const Node monster = CreatePuppet(c.id);
        Run(0.1f);
        const Ref<Data_Monster> data = monster->Get<Data_Monster>();
        // So much life keeps the blow from killing, which would hide the reaction. The maximum is
        // raised before the life itself.
        data->SetHPMax(10000);
        data->SetHP(10000);
        if (c.buff != 0) monster->Get<Buff_Base>()->AddBuff(c.buff);
        // A blow may show its number with either of two prefabs, depending on luck. Only the sum
        // of both is certain to grow by one for a blow that was taken.
        const auto numbers = [] { return FightPool::Instance().InUse("Prefabs/NamePanel/Damage").size(); };
        const auto lucky = [] { return FightPool::Instance().InUse("Prefabs/NamePanel/DamageLuck").size(); };
        const std::size_t shown = numbers() + lucky();
        EXPECT_EQ(Hit(monster, 1.5f), c.isTaken);
        EXPECT_EQ(data->HP() < 10000, c.isTaken);
        // isTaken counts as 1 or 0 here: a blow that is refused must show no number at all.
        EXPECT_EQ(numbers() + lucky(), shown + c.isTaken);
        Run(0.06f);
        EXPECT_EQ(IsPlaying(monster, "beating"), c.reels);
        EXPECT_EQ(bool(monster->Get<Tag_Hit>()), c.reels);
        // Reads the flash from the first skinned part. A monster without such a part gives -1,
        // which fails both checks below instead of passing the second by chance; a part without a
        // material gives 0.
        const auto skin = [&] {
            for (const Ref<engine::Renderer>& part : monster->GetAllBelow<engine::Renderer>()) {
                if (part->isSkinned) return part->sharedMaterial ? part->sharedMaterial->GetFloat("_Flash") : 0.f;
            }
            return -1.f;
        };
        // The flash is expected in all five cases, even where the damage is refused or the monster
        // doesn't reel. Half a second later it must be back at exactly 0.
        EXPECT_GT(skin(), 0.3f);
        Run(0.5f);
        EXPECT_EQ(skin(), 0);
        // The push-back given to Hit was 1.5, so a monster that slides ends that far from the
        // origin, where it was made. The chest and the golem stay there.
        EXPECT_NEAR(monster->Position().Length(), c.slides ? 1.5f : 0, 0.1f);
        engine::Destroy(monster);
    }
}

TEST_F(Monsters, DieOnceAndComeBackAsNew) {
    const auto effects = [&] { return world.Scene().GetAllBelow<EffectTimer>(true).size(); };
    for (const int id : {wolf, chest}) {
        Node monster = CreatePuppet(id);
        Run(0.1f);
        const std::size_t effectsWhenNew = effects();
        int bursts = 0;
        // Each life ends with a buff and an attack still running, the state in which most could be
        // left over. The next life must begin without tag, clip or effect from it.
        for (int life = 0; life < 8; ++life) {
            SCOPED_TRACE(std::to_string(id) + " life " + std::to_string(life));
            if (const Ref<Buff_Base> buffs = monster->Get<Buff_Base>()) buffs->AddBuff(3);
            monster->Get<Monster_Base>()->GoAttack();
            Run(0.1f);
            Kill(monster);
            // A monster that bursts is gone at once, while one that plays its death stays active
            // for a while. Being inactive straight after the blow therefore counts as a burst.
            bursts += !monster->IsActive();
            // A blow and a GoDead after death must change nothing. If either ran the death again,
            // the monster would be listed twice among the inactive ones and the count of 1 below
            // would fail.
            Hit(monster);
            monster->Get<Monster_Base>()->GoDead();
            EXPECT_TRUE(registry->GetParty(PARTY::Enemy).empty());
            Run(4);
            EXPECT_FALSE(monster->IsActive());
            EXPECT_EQ(std::ranges::count(registry->GetDeactiveMonsters(), monster), 1);
            const Node again = CreatePuppet(id, {3, 0, 3});
            Run(0.1f);
            // The very same node has to come back, not a new one, and at the new place. It must
            // also have left the list of inactive monsters, or it could be handed out a second
            // time.
            EXPECT_EQ(again, monster);
            EXPECT_TRUE(again->IsActive());
            EXPECT_EQ(std::ranges::count(registry->GetDeactiveMonsters(), monster), 0);
            EXPECT_EQ(registry->GetMonsters(), Nodes{again});
            const Ref<Data_Monster> data = again->Get<Data_Monster>();
            EXPECT_EQ(data->HP(), data->HPMax());
            EXPECT_FALSE(again->Get<Tag_Buff>());
            EXPECT_FALSE(IsPlaying(again, "death"));
            EXPECT_EQ(effects(), effectsWhenNew) << "nothing stays behind";
            monster = again;
        }
        // In eight lives the wolf has to burst at least once and the chest never. The next line
        // adds that the wolf doesn't burst every time.
        EXPECT_EQ(bursts > 0, id == wolf);
        EXPECT_LT(bursts, 8);
        // The last one is killed as well, since the next kind expects an empty enemy party after
        // each death and itself as the only registered monster.
        Kill(monster);
        Run(4);
    }
}

TEST_F(Monsters, ThatStandForPlayersReelOnceASecondAndDieHoweverTheirLifeEnds) {
    const Node monster = CreatePuppet(bandit);
    // Monster_PvP is to take the place of Monster_Near, so the old component goes first and the
    // two don't both answer for the same monster.
    engine::Destroy(Ref<engine::Component>(monster->Get<Monster_Near>()));
    monster->Add<Monster_PvP>();
    monster->Get<Data_Monster>()->SetHP(10000);
    Run(0.1f);
    Hit(monster);
    EXPECT_TRUE(monster->Get<Hit_Normal>());
    Run(0.5f);
    // The blows fall at 0, 0.5 and 1.1 seconds. The second comes too early and causes no reeling.
    // It doesn't restart the wait either: the third is only 0.6 seconds after it but more than a
    // second after the first, and works.
    Hit(monster);
    EXPECT_FALSE(monster->Get<Hit_Normal>());
    Run(0.6f);
    Hit(monster);
    EXPECT_TRUE(monster->Get<Hit_Normal>());
    // Life is set to 0 without a blow and without GoDead. The monster has to notice this by itself
    // within 0.6 seconds, leave the enemy list and become free for reuse.
    monster->Get<Data_Monster>()->SetHP(0);
    Run(0.6f);
    EXPECT_TRUE(registry->GetParty(PARTY::Enemy).empty());
    EXPECT_EQ(CreatePuppet(bandit), monster) << "it is used again";
}

TEST_F(Monsters, ThatComeInWalkingWakeUpInside) {
    const Node monster = Factory_Monster::CreateMonter(bandit, {});
    // The monster is no puppet, so it is this component that keeps the mind off while it walks. In
    // two seconds it covers about 2.8 units along z, and by the third the mind must be on again.
    monster->Add<AI_WalkStraightly>();
    Run(2);
    EXPECT_FALSE(monster->Get<AI_Base>()->IsEnabled());
    EXPECT_NEAR(monster->Position().z, 2.8f, 0.4f);
    Run(1);
    EXPECT_TRUE(monster->Get<AI_Base>()->IsEnabled());
}

TEST_F(Monsters, RulesFireAsTheirRowsSay) {
    using When = AI_Condition::When;
    // The maximum is 100, so lives read as per cent. Hp at 0.5 fires below 50, at 49, and only
    // once. HPDrop at 0.2 fires for each loss of 20 since it last fired, yet once per tick: from
    // 60 to 10 counts once. Hurt at 2 fires on every second loss, and the repeated 80 is none.
    const struct {
        When when;
        float value;
        std::vector<float> lives;  // tick by tick
        std::vector<int> fired;    // how often until then
    } cases[] = {
        {When::Hp, 0.5f, {60, 50, 49, 80, 10}, {0, 0, 1, 1, 1}},
        {When::HPDrop, 0.2f, {90, 80, 70, 60, 10}, {0, 1, 1, 2, 3}},
        {When::Hurt, 2, {90, 80, 80, 70, 60}, {0, 1, 1, 1, 2}},
        {When::Attack, 1, {90, 80, 70, 60, 50}, {0, 0, 0, 0, 0}},
    };
    for (const auto& [when, value, lives, fired] : cases) {
        const Node monster = CreatePuppet(slime);
        const Ref<Data_Monster> data = monster->Get<Data_Monster>();
        data->SetHPMax(100);
        data->SetHP(100);
        // The counters are cleared after the life is set, so that nothing the setup may have added
        // counts as a blow or a loss for the rule.
        data->SufferAttackCount = 0;
        data->BloodReduceAmount = 0;
        const Ref<AI_Condition> rule = monster->Add<AI_Condition>();
        rule->when = when;
        rule->ConditionValue = value;
        rule->ToEvent = "skill";
        rule->EventId = 30008;
        int count = 0;
        for (std::size_t i = 0; i < lives.size(); ++i) {
            data->SetHP(lives[i]);
            // NextSkillID is cleared before each tick, so finding 30008 there afterwards means
            // that the rule fired in this very tick.
            data->NextSkillID = 0;
            // A rule may remove itself when it has fired for good. The reference then tests as
            // false and the remaining ticks go on without it.
            if (rule) rule->Run();
            count += data->NextSkillID == 30008;
            EXPECT_EQ(count, fired[i]) << int(when) << " at " << lives[i];
        }
        // Loss of life never fires this rule, as its row of zeros shows. One counted attack is
        // enough to fire it, since its value is 1.
        if (when == When::Attack) {
            ++data->DoAttackCount;
            rule->Run();
            EXPECT_EQ(data->NextSkillID, 30008);
        }
        engine::Destroy(monster);
    }
}

TEST_F(Monsters, ABuffShowsAndEnds) {
    const Node monster = CreatePuppet(wolf);
    Run(0.1f);
    monster->Get<Buff_Base>()->AddBuff(2);
    Run(0.1f);
    const Node stars = monster->Get<EffectPlay_Monster_Skill>()->GetEffectObj(8);
    ASSERT_TRUE(stars);
    EXPECT_TRUE(stars->IsActive());
    EXPECT_TRUE(IsPlaying(monster, "xuanyun"));
    EXPECT_TRUE(monster->Get<Tag_Buff_xuanyun>());
    // Life is raised first so that the blow can't kill the wolf, which would end the buff for
    // another reason than the one tested.
    monster->Get<Data_Monster>()->SetHP(1000);
    Hit(monster);
    monster->Get<Buff_Base>()->AddBuff(4);
    EXPECT_TRUE(stars->IsActive()) << "neither a blow nor another buff ends them";
    Run(3.1f);
    EXPECT_FALSE(monster->Get<Tag_Buff_xuanyun>());
    EXPECT_FALSE(stars->IsActive());
}

TEST_F(Monsters, ABuffGivenAgainShowsAsLongAsItLasts) {
    const Node monster = CreatePuppet(wolf);
    Run(0.1f);
    monster->Get<Buff_Base>()->AddBuff(2);
    Run(2);
    // The second gift comes two seconds after the first and doesn't prolong it: 1.1 seconds later
    // the tag is gone. The stars must go with the tag and not run on by a time of their own.
    monster->Get<Buff_Base>()->AddBuff(2);
    const Node stars = monster->Get<EffectPlay_Monster_Skill>()->GetEffectObj(8);
    EXPECT_TRUE(stars->IsActive());
    Run(1.1f);
    EXPECT_FALSE(monster->Get<Tag_Buff_xuanyun>());
    EXPECT_FALSE(stars->IsActive());
}

TEST_F(Monsters, ComeAsNearAsTheirSkillNeedsIt) {
    const Ref<Dummy> victim = CreateVictim({0, 0, 6});
    const Node monster = Factory_Monster::CreateMonter(wolf, {});
    const Ref<Data_Monster> data = monster->Get<Data_Monster>();
    // Both ranges are shortened, so the wolf can't strike from its usual distance. It has to walk
    // closer by itself, and the 8 seconds cover both the way and the blow.
    data->AttackRange = data->AttackRangeNormal = 0.4f;
    Run(8);
    EXPECT_FALSE(victim->hits.empty());
}

TEST_F(Monsters, OfACrowdStepAsideOnlyBetweenTheirAttacks) {
    constexpr int crowd = 1000;  // so many that it never is its turn
    const Ref<Dummy> victim = CreateVictim({0, 0, 1});
    const std::vector<Ref<engine::Collider>> opponents{victim->node.Get<engine::Collider>()};
    const Node monster = CreatePuppet(wolf);
    Run(2.1f);
    const Ref<AI_Base> mind = monster->Get<AI_Base>();
    mind->TargetPlayer = victim->node;
    monster->Get<Monster_Base>()->GoAttack();
    // AIUpdate is called by hand with the opponents and the size of the crowd, as the puppet's
    // mind is off. During the attack it must not give the monster Tag_AttackPatrol.
    mind->AIUpdate(opponents, crowd);
    EXPECT_FALSE(monster->Get<Tag_AttackPatrol>());
    // Taking the skill's tag away stands for the end of the attack. The same call with the same
    // values must now send the monster aside.
    RemoveTags<Tag_Skill>(*monster);
    mind->AIUpdate(opponents, crowd);
    EXPECT_TRUE(monster->Get<Tag_AttackPatrol>());
}

TEST_F(Monsters, ArePutAgainstThePlayerAgainWhenHeIsRevived) {
    const Node player = CreatePlayer(1), monster = Factory_Monster::CreateMonter(wolf, {0, 0, 5});
    Run(1.1f);
    EXPECT_EQ(monster->Get<AI_Base>()->TargetPlayer, player);
    player->Get<Data_Body>()->SetHP(0);
    player->Get<Body_Base>()->GoDead();
    // The target is cleared by hand, so that only the revival can have set it again. No time
    // passes between Send and the check, so it must happen within that call.
    monster->Get<AI_Base>()->TargetPlayer = {};
    player->Get<Data_Body>()->SetHP(50);
    player->Send("Revive");
    EXPECT_EQ(monster->Get<AI_Base>()->TargetPlayer, player);
}

TEST_F(Monsters, CanStandOnAnySideUnderANumberThatTheServerGave) {
    const Node ours = Factory_Monster::CreateMonter(20013, {}, 1, PARTY::Friend, 71),
               theirs = Factory_Monster::CreateMonter(20013, {}, 1, PARTY::Enemy, 72);
    // Both are of the same kind, so the side must come from the argument and not from the row. The
    // two numbers are then read in two places, creatureInstance and instanceId.
    EXPECT_EQ(registry->GetParty(PARTY::Friend), Nodes{ours});
    EXPECT_EQ(ours->Get<Data_Monster>()->creatureInstance->instanceID(), 71);
    EXPECT_EQ(theirs->Get<Data_Monster>()->instanceId, 72);
    Run(0.1f);
    EXPECT_TRUE(world.Scene().GetAllBelow<EffectTimer>().empty()) << "towers aren't born";
}

TEST_F(Monsters, WhatTheyLeaveFliesToThePlayer) {
    const Node player = CreatePlayer(1);
    player->tag = "Player";
    ACommonPropContent item;
    item.m_sDropModelName = "Prefabs/Effect/monter_jineng/Z_xihun2";
    const auto orbs = [] { return FightPool::Instance().InUse("Prefabs/Effect/monter_jineng/Z_xihun1").size(); };
    MonsterDrop::Drop(item, {0, 1, 8}, 77);
    Run(2);
    EXPECT_EQ(orbs(), 0u) << "he is too far away";
    // The drop lies at z = 8 and the player has now come within 4 of it. An orb has to appear
    // within a tenth of a second, and after five more both the orb and the drop's model must be
    // back in the pool.
    player->SetPosition({0, 0, 4});
    Run(0.1f);
    EXPECT_EQ(orbs(), 1u);
    Run(5);
    EXPECT_EQ(orbs(), 0u);
    EXPECT_TRUE(FightPool::Instance().InUse(item.m_sDropModelName).empty());
}

}  // namespace
