/*
 * Describes the skills as constant tables and adds the one part that tables can't hold, a
 * whirlwind that lives on its own. A plan points to rows, a row names a clip with its steps, and a
 * step may point to the blow that goes with it. Swirl's Strike puts a separate node into the
 * scene; that node's behaviour then runs by timers, which catch targets round after round and at
 * last let them go. The whirlwind can outlast its soldier, so the timed methods check User before
 * they use it.
 */
#include "combat/skills/Soldier.h"

#include "combat/effects/EffectPlay.h"
#include "scene/CameraEffects.h"
#include "scene/Data_People.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr Blow rise{{5, 120}, 0, Shake::Never}, whirl{{5, 120}, 0.5f, Shake::Always}, fall{{5, 120}, 1, Shake::Always};
constexpr SkillStep hackSteps[] = {
    {0.4365f}, {0.3585f, 0, &rise}, {0.2075f, 0, &whirl}, {0.209f, 0, &whirl}, {0.2885f, 0, &fall}};
constexpr SkillRow hackRows[] = {{"skill_e", hackSteps, 6, SkillSounds<0>}};

constexpr Blow hit{{3.5f, 90}, 0, Shake::Always, Reaction::Beaten, 0.5f},
    last{{5, 90}, 3, Shake::Always, Reaction::Beaten, 0.5f};
constexpr SkillStep fiveSteps[] = {
    {0.504f},         {0.357f, 0, &hit},  {0.2975f, 0, &hit}, {0.0805f, 5, &hit}, {0.1925f},
    {0.07f, 0, &hit}, {0.1015f, 5, &hit}, {0.728f, 0, &hit},  {0.0875f, 35},      {1.0815f, 0, &last},
};
constexpr SkillRow fiveRows[] = {{"skill_d", fiveSteps, 7, SkillSounds<1>}};

constexpr int rising = 8, bursting = 9;  // the whirlwind's effects
// Strike ignores the blow it is given, so the default values are enough here.
constexpr Blow plant{};
constexpr SkillStep swirlSteps[] = {{1.667f, 0, &plant}};
constexpr SkillRow swirlRows[] = {{"skill_c", swirlSteps}};

constexpr Blow around{{3, 360}, 0.4f, Shake::Never};
constexpr SkillStep turn{0.2335f, 0, &around};
constexpr SkillStep windUp[] = {{0.233f}}, windDown[] = {{0.333f}};
// Every turn is the same constant, so a change to its time or its blow changes the whole spin. The
// rows before and after it have no blow.
constexpr SkillStep turns[] = {turn, turn, turn, turn, turn, turn, turn, turn, turn, turn, turn, turn, turn};
constexpr SkillRow tornadoRows[] = {
    {"skill_b2", windUp},
    {"skill_b", turns, 5, SkillSounds<3>},
    {"skill_b1", windDown},
};

}  // namespace

// The header declares these four as extern const. Without that include a constexpr at namespace
// scope would have internal linkage, and other files couldn't link to it.
constexpr SkillPlan jumpHack{.rows = hackRows, .effectGoesOn = true};
constexpr SkillPlan fiveStrikes{.rows = fiveRows, .canRotate = true};
constexpr SkillPlan swirl{.rows = swirlRows};
constexpr SkillPlan tornado{.rows = tornadoRows, .canMove = true, .pullsCamera = false};

void Skill_Soldier_Swirl::Strike(const Blow&) {
    const Ref<Node> whirlwind = engine::CreateNode("SoilderSkill");
    whirlwind->SetPosition(node.Position() + node.Forward());
    const Ref<Skill_Soldier_SwirlEx> skill = whirlwind->Add<Skill_Soldier_SwirlEx>();
    // These fields must be filled before FirstFrame of the new behaviour, which goes through User
    // at once.
    skill->Id = Id;
    skill->User = node;
    skill->IsNet = IsNet;
}

void Skill_Soldier_SwirlEx::FirstFrame() {
    if (const PlayerMusicStruct* const music = User->Get<Data_People>()->Music()) sound.Play(SkillSounds<2>(*music));
    User->Get<EffectPlay_Base>()->PlayEffect(rising, node.Position());
    // Catch runs six times: here, four times half a second apart from 1.667 to 3.167, and once
    // more inside Release at 3.667. The node stays another 1.92 seconds after that.
    After(0.8085f, &Skill_Soldier_SwirlEx::Catch, true);
    for (const float time : {1.667f, 2.167f, 2.667f, 3.167f}) After(time, &Skill_Soldier_SwirlEx::Catch, false);
    After(3.667f, &Skill_Soldier_SwirlEx::Release);
    engine::Destroy(Ref<Node>(node), 5.587f);
}

void Skill_Soldier_SwirlEx::Catch(bool isFirst) {
    if (!User) return;
    const Nodes met = StaticFuns::GetMonstersInRangeSkill({5, 360}, StaticFuns::Opponents(*User), node);
    if (User->Get<Data_People>()->IsOperateCamera) CameraShake::Shake(*User);
    StaticFuns::HitEach(met, [&](Node& target) {
        // The first round takes everybody in range. Later rounds leave out whoever has
        // Tag_Buff_wudi or is already held by a Hit_Swirl, so nobody's pull is started anew every
        // half second.
        const bool isNew = isFirst || (!target.Get<Tag_Buff_wudi>() && !target.Get<Hit_Swirl>());
        if (isNew) target.Get<Body_Base>()->GoHitCallBack(int(Reaction::Swirled), 100);
        // Looked up after the reaction, so that a Hit_Swirl which the reaction brings is found
        // too.
        const Ref<Hit_Swirl> hit = target.Get<Hit_Swirl>();
        if (isNew && hit) {
            hit->SwirlLocation = node.Position();
            hit->StartSwirl();
            caught.push_back(hit);
        }
        // With IsNet set, targets are still drawn in and remembered, but no damage is dealt from
        // here. This leaves the lambda only; EndBlow still follows.
        if (IsNet) return;
        if (hit) hit->AttackPoint();
        StaticFuns::TakeHit(
            target, {.shot = StaticFuns::ShotOf(*User, Id), .from = node.Position(), .reaction = Reaction::None});
    });
    StaticFuns::EndBlow(*User, !met.empty());
}

void Skill_Soldier_SwirlEx::Release() {
    if (User) {
        User->Get<EffectPlay_Base>()->EffectPlay(rising, false);
        User->Get<EffectPlay_Base>()->PlayEffect(bursting, node.Position());
    }
    // This last round comes before the loop, so that whoever is caught in it is in the list and is
    // let go as well.
    Catch(false);
    for (const Ref<Hit_Swirl>& hit : caught) {
        if (hit) hit->EndSwirl();
    }
}

void Skill_Soldier_SwirlEx::Removed() {
    sound.Stop();
    if (!User) return;
    // The effects are played by the soldier's component and not by this node, so they are switched
    // off by hand.
    for (const int effect : {rising, bursting}) User->Get<EffectPlay_Base>()->EffectPlay(effect, false);
}
