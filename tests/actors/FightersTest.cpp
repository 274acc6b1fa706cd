// Characters of players: what they wear, and how hits, death and revival change them.
#include "Stage.h"
#include "actors/Input_Ctr.h"
#include "actors/People.h"
#include "actors/Profession_Base.h"
#include "actors/ScenePlayer.h"
#include "actors/ScreenLevel.h"
#include "actors/Skill_Base.h"
#include "actors/States.h"
#include "actors/Tags.h"
#include "core/Factory_UI.h"
#include "core/FightView.h"
#include "engine/Renderer.h"
#include "model/AAvatarClient.h"

using engine::Ref;

namespace {

// Skill_Base is what a body carries while it uses a skill. This one calls itself a normal attack,
// while Spell below keeps the answer of the base class and so stands for casting.
class Swing : public Skill_Base {
public:
    bool IsNormalAttack() const override { return true; }
};
class Spell : public Skill_Base {};

// Remembers the last share of life it was told. It starts at 1, so a screen that was told nothing
// can be told apart from one that was told of a death.
class BattleScreen : public UI_Base, public IFightView {
public:
    void SetPlayerBlood(float part) override { life = part; }
    float life = 1;
};

class Fighters : public Stage {
protected:
    // The default avatar is made anew for each call, so two bodies share their values only if a
    // test passes the same one. Each has 100 of 100 life, so any attack of the strong enemies
    // below kills.
    Node Create(int profession, bool isInCity,
                const std::shared_ptr<AAvatarClient>& avatar = std::make_shared<AAvatarClient>()) {
        avatar->reinit(100 + profession, "Gwen", profession);
        avatar->SetParamValue(ParamNameDefs::Hp, 100);
        avatar->SetParamValue(ParamNameDefs::CurHp, 100);
        CreatePara p(*avatar);
        p.InCity = isInCity;
        p.party = PARTY::Friend;
        p.avatarInstance = avatar;
        const Node body = StaticFuns::CreateScenePlayer(p);
        // Some bodies already come with their actions. A second component of that kind would
        // compete with the first.
        if (!body->Get<Action_Base>()) body->Add<Action_Base>();
        body->Add<Data_Hit>()->BeatingActionName = "beating";
        // The blow comes from ahead, at z = 5, so a body at the origin is pushed towards negative
        // z.
        body->Get<Data_Hit>()->AttackPoint = {0, 0, 5};
        // Two frames, in which the new components can start before a test uses them.
        Run(0.04f);
        return body;
    }
    /// The places of all weapons that are seen.
    static std::string Shown(const Node& body) {
        // The number of the place picks the letter: 0 is L, 1 is l, 2 is R, 3 is r and 4 is B.
        // Sorting makes the result independent of the order in which the weapons hang on the body,
        // with capitals first, as in "LR".
        std::string places;
        for (const Ref<Tag_Weapon>& weapon : body->GetAllBelow<Tag_Weapon>()) places += "LlRrB"[int(weapon->place)];
        std::ranges::sort(places);
        return places;
    }
    // Compares the green that is shown with the green of the part's own colour, so the tint of the
    // model cancels out. The first skinned part speaks for the whole body, and 0 means there is
    // none.
    static float Brightness(const Node& body) {
        for (const Ref<engine::Renderer>& part : body->GetAllBelow<engine::Renderer>()) {
            if (part->isSkinned) return part->ShownColor().g / part->color.g;
        }
        return 0;
    }
};

TEST_F(Fighters, LookTheBetterTheHigherTheGraphicsLevelOfThePlayer) {
    const Node body = Create(1, false);
    body->tag = "Player";
    StaticFuns::OverrideScreenLevel(100);
    const float low = Brightness(body);
    EXPECT_FALSE(body->At("Point light")->IsActive());
    // The levels work step by step: 101 adds the light at the body but leaves its brightness
    // alone, and 102 brightens the body itself. Each change has to reach a body that already
    // stands there.
    StaticFuns::OverrideScreenLevel(101);
    EXPECT_TRUE(body->At("Point light")->IsActive());
    EXPECT_EQ(Brightness(body), low);
    StaticFuns::OverrideScreenLevel(102);
    EXPECT_GT(Brightness(body), low);
}

TEST_F(Fighters, KeepTheirLightAndHoverOnWhenTheyPutOnAnotherArmour) {
    const Node body = Create(1, true);
    body->tag = "Player";
    StaticFuns::OverrideScreenLevel(102);
    const float before = Brightness(body);
    body->Get<State_Fly>()->StartFly();
    // New armour brings new parts, which know nothing of the brightness or of the running clip.
    // Both are checked without a frame in between, so Wear itself has to carry them over.
    ModelManager::Wear(body, SuitPack(1, 0, 470002));
    EXPECT_EQ(Brightness(body), before);
    EXPECT_TRUE(body->Get<Ani_Base>()->AnimationPlay()->IsPlaying("idle_CB_idle"));
}

TEST_F(Fighters, CarryTheirWeaponsOnTheBackInTheCityAndInTheHandsInAFight) {
    // Indexed by profession minus 1, with the letters of Shown. The second profession, for
    // example, has its weapons on the back in the city as "B" and one in each hand in a fight as
    // "LR".
    const char* const inCity[] = {"B", "B", "R"};
    const char* const inFight[] = {"R", "LR", "R"};
    for (int profession = 1; profession <= 3; ++profession) {
        EXPECT_EQ(Shown(Create(profession, true)), inCity[profession - 1]) << profession;
        EXPECT_EQ(Shown(Create(profession, false)), inFight[profession - 1]) << profession;
    }
    const Node gunner = Create(2, false);
    gunner->Get<Profession_Base>()->ShowGunInHandOnly();
    EXPECT_EQ(Shown(gunner), "lr");
}

TEST_F(Fighters, AreStoppedByAHitAsItsTypeSays) {
    // For each type: what a runner, one who swings his weapon, one who casts and one who dodges does then. He (r)eels
    // or goes (o)n, and is (p)rotected or not.
    constexpr const char* types[] = {"r r o o",  "r o o o", "r r r r",  "rprpopop", "rpopopop",
                                     "rprprprp", "o o o o", "opopopop", "rprpo o",  "rpo o o"};
    for (int type = 0; type < 10; ++type) {
        std::string seen;
        // A fresh body for each case, so that no tag of an earlier hit has a say. Case 0 gets
        // nothing and is the runner.
        for (int busy = 0; busy < 4; ++busy) {
            const Node body = Create(1, false);
            if (busy == 1) body->Add<Swing>();
            if (busy == 2) body->Add<Spell>();
            if (busy == 3) AddTag<Tag_Dodge>(*body, 10);
            body->Get<Data_Hit>()->HitType = HitTpye(type);
            body->Get<Body_Base>()->GoHitCallBack(0, 0);
            // Two characters for each body, so eight for a type, and the blanks at the end are
            // cut. A type that makes the runner and the swinger reel, without protection, gives "r
            // r o o".
            seen += body->Get<Tag_Hit>() ? 'r' : 'o';
            seen += body->Get<Tag_Protect>() ? 'p' : ' ';
            engine::Destroy(body);
        }
        while (seen.ends_with(' ')) seen.pop_back();
        EXPECT_EQ(seen, types[type]) << type;
    }
}

TEST_F(Fighters, RollAtADoubleTapUnlessTheyFly) {
    for (const bool isFlying : {false, true}) {
        // What counts is whether the state of rolling is on the body right after the double tap,
        // so no frame runs before the check.
        const Node body = Create(1, false);
        body->Get<Data_People>()->Joystick = false;
        if (isFlying) body->Get<State_Fly>()->StartFly();
        body->Add<Input_Ctr_Dup>()->DoubleClickFloor({3, 0, 3});
        EXPECT_EQ(bool(body->Get<State_DoubleClickFloor>()), !isFlying);
    }
}

TEST_F(Fighters, SlideAwayFromAHitAndStandAgain) {
    const Node body = Create(1, false);
    body->Get<Body_Base>()->GoHitCallBack(0, 0);
    Run(1);
    // 0.166 s at 4 units a second and 0.232 s at 5.
    EXPECT_NEAR(body->Position().z, -0.166f * 4 - 0.232f * 5, 0.2f);
    EXPECT_FALSE(body->Get<Tag_Hit>());
}

TEST_F(Fighters, DieOnceAndComeBackProtected) {
    const Node body = Create(1, false), attacker = Create(2, false);
    // An attack of 100000 against 100 life, so a single hit that gets through kills.
    AAvatarClient strong;
    strong.reinit(200, "Strong", 2);
    strong.SetParamValue(ParamNameDefs::PhyAtt, 100000);
    strong.GenerateRandomSeeds(0);
    const auto hit = [&] {
        return body->Get<Body_Base>()->HitBloodReduce(0, 0, *attacker, strong, NetHurtType::NORMAL, {});
    };
    EXPECT_TRUE(hit());
    EXPECT_LE(body->Get<Data_People>()->HP(), 0);
    EXPECT_GT(attacker->Get<Data_Body>()->AttackBloodTotal, 0);
    // Both were registered as friends, so the one who is left is the attacker. The dead leave the
    // registry at once.
    EXPECT_EQ(registry->GetParty(PARTY::Friend).size(), 1u);
    hit();  // a bullet that was still on its way
    EXPECT_EQ(registry->GetParty(PARTY::Friend).size(), 1u);

    // Revival puts him back into his party, and for a while hits return false. After 2.6 s that
    // protection has run out and he can be killed again.
    body->Send("Revive");
    EXPECT_EQ(registry->GetParty(PARTY::Friend).size(), 2u);
    EXPECT_FALSE(hit());
    Run(2.6f);
    EXPECT_TRUE(hit());
}

TEST_F(Fighters, ShowThePlayersLifeAndNobodyElsesOnTheBattlesScreen) {
    // What makes a body the player's own is the avatar it was built with, here the one that
    // AGameClient keeps. The other body gets one of its own.
    const Node mine = Create(1, false, AGameClient::KeepMyAvatar()), other = Create(2, false);
    AAvatarClient enemy;
    enemy.reinit(200, "Enemy", 2);
    enemy.SetParamValue(ParamNameDefs::PhyAtt, 100000);
    enemy.GenerateRandomSeeds(0);
    const auto hit = [&](const Node& body) {
        body->Get<Body_Base>()->HitBloodReduce(0, 0, *other, enemy, NetHurtType::NORMAL, {});
    };
    const Ref<BattleScreen> screen = engine::CreateNode("battle", screens)->Add<BattleScreen>();
    // The screen is made by hand, so it needs its tag to be found as the battle's screen.
    screen->UITage = E_UIFIGHTUI;
    hit(other);
    EXPECT_EQ(screen->life, 1);
    hit(mine);
    EXPECT_LE(screen->life, 0);
    // That avatar outlives the scene. Left in place, it would hand its empty life to later tests.
    AGameClient::DestroyMyAvatar();
}

}  // namespace
