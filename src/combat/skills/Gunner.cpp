/*
 * Holds the timed steps of four skills and the code for the one that pulls. Three of the plans
 * need no code of their own, since Skill_Steps times them and lands their blows. The pull
 * overrides Strike and uses the blows as cues: the first fills monstersIn, and ropes, marks and
 * damage then work through that same list. The cues must therefore keep their order, with the
 * catch first.
 */
#include "combat/skills/Gunner.h"

#include "actors/Hits.h"
#include "actors/Pull.h"
#include "combat/effects/EffectPlay.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr Blow ripple{{4.5f, 180}, 0, Shake::Always}, surge{{4.5f, 180}, 3, Shake::Always};
// The three ripples begin at 0.3567, 0.4617 and 0.5551 s and the surge at 0.6618 s; its long step
// lets the clip run out.
constexpr SkillStep waveSteps[] = {
    {0.3567f}, {0.105f, 0, &ripple}, {0.0934f, 0, &ripple}, {0.1067f, 0, &ripple}, {1.0052f, 0, &surge}};
constexpr SkillRow waveRows[] = {
    {.clip = "skill_e", .steps = waveSteps, .effect = 6, .sounds = SkillSounds<0>, .hasGuns = true}};

constexpr Blow petal{{7, 45}, 0.4f, Shake::Always}, bloom{{7, 60}, 2.3f, Shake::Always};
// Nine petals, then the bloom at about 2.05 s. Each blow looks for enemies anew, so turning
// meanwhile, which this plan allows, changes who is hit.
constexpr SkillStep roseSteps[] = {
    {0.3989f},           {0.1726f, 0, &petal}, {0.154f, 0, &petal},  {0.1003f, 0, &petal}, {0.2683f, 0, &petal},
    {0.189f, 0, &petal}, {0.2893f, 0, &petal}, {0.2706f, 0, &petal}, {0.0537f, 0, &petal}, {0.1563f, 0, &petal},
    {0.28f, 0, &bloom},
};
constexpr SkillRow roseRows[] = {
    {.clip = "skill_d", .steps = roseSteps, .effect = 5, .sounds = SkillSounds<1>, .hasGuns = true}};

constexpr Blow stab{{6, 70}, 1, Shake::Always, Reaction::Flash}, deepStab{{7, 70}, 2, Shake::Always, Reaction::Flash};
constexpr SkillStep cutSteps[] = {{0.4715f},        {0.1f, 0, &stab},  {0.1f, 0, &stab},
                                  {0.1f, 0, &stab}, {0.01f, 0, &stab}, {0.1f, 0, &deepStab}};
constexpr SkillRow cutRows[] = {{"skill_f", cutSteps, 7, SkillSounds<2>}};

// Strike tells these apart by address, not by value: roped, marked and pulled hold the same
// values, so they must stay separate objects and can't be replaced by one shared blow.
constexpr Blow caught{{7, 60}}, roped{}, marked{}, pulled{};
constexpr SkillStep pullSteps[] = {{0.4005f, 0, &caught}, {0.2146f, 0, &roped},  {0.0684f, 0, &marked},
                                   {0.1367f, 0, &pulled}, {0.1367f, 0, &pulled}, {0.1367f, 0, &pulled},
                                   {0.2734f, 0, &pulled}};
constexpr SkillRow pullRows[] = {{"skill_c", pullSteps, 8, SkillSounds<3>}};
constexpr int throwing = 9;  // an effect until the ropes fly

}  // namespace

constexpr SkillPlan wave{.rows = waveRows};
constexpr SkillPlan crazyRose{.rows = roseRows, .canRotate = true};
constexpr SkillPlan shadowCut{.rows = cutRows};
constexpr SkillPlan pull{.rows = pullRows};

void Skill_Gunner_Pull::Strike(const Blow& blow) {
    ShakeCamera();
    if (&blow == &caught) Catch(blow);
    if (&blow == &roped) ThrowRopes();
    if (&blow == &marked) Mark();
    if (&blow == &pulled) HurtAll();
}

// Settles who is affected for the rest of the skill. A target may have no Hit_Pull after the
// callback; it stays in the list all the same and still gets a rope and a mark.
void Skill_Gunner_Pull::Catch(const Blow& blow) {
    node.Get<EffectPlay_Base>()->EffectPlay(throwing, true);
    monstersIn = StaticFuns::GetMonstersInRangeSkill(blow.reach, StaticFuns::Opponents(node), node);
    StaticFuns::HitEach(monstersIn, [](Node& target) {
        target.Get<Body_Base>()->GoHitCallBack(int(Reaction::Pulled), 100);
        const Ref<Hit_Pull> hit = target.Get<Hit_Pull>();
        if (!hit) return;
        hit->PullStartTime = 0.8417f;
        hit->PullEndTime = 1.2f;
    });
}

void Skill_Gunner_Pull::ThrowRopes() {
    node.Get<EffectPlay_Base>()->EffectPlay(throwing, false);
    const Ref<Node> hand = node.Find("player_02_C_01_skill_c_3");
    for (const Ref<Node>& target : monstersIn) {
        // Some time has passed since the catch, so an entry may be empty by now.
        if (!target) continue;
        const Ref<Node> rope =
            engine::Attach("Prefabs/Effect/monter_jineng/player_02_C_01_skill_c_3_line", hand ? hand : Ref<Node>(node));
        if (!rope) continue;
        const Ref<PullLine> line = rope->Add<PullLine>();
        line->startPoint = rope;
        line->target = target;
        // The throw comes 0.4005 s into the skill; with 0.4142 and 0.3896 that makes about 1.204
        // s, close to the PullEndTime of 1.2 set in Catch. Retiming one means looking at the
        // others.
        line->outTime = 0.4142f;
        line->backTime = 0.3896f;
        pullLineGroup.push_back(rope);
    }
}

void Skill_Gunner_Pull::Mark() {
    constexpr int circle = 1011;
    for (const Ref<Node>& target : monstersIn) {
        const Ref<Node> mark = target ? Factory_Effect::CreateEffect(circle) : nullptr;
        if (!mark) continue;
        mark->SetParent(target, false);
        mark->localPosition = {};
        mark->localRotation = engine::Quaternion::Euler({270, 0, 0});
        mark->Add<PullCircle>();
        mark->SetActive(true);
    }
}

void Skill_Gunner_Pull::HurtAll() {
    StaticFuns::HitEach(monstersIn, [&](Node& target) {
        if (!StaticFuns::IsAlive(target) || target.Get<Tag_Buff_wudi>()) return;
        StaticFuns::TakeHit(
            target, {.shot = StaticFuns::ShotOf(node, Id), .from = node.Position(), .reaction = Reaction::None});
        const Ref<Hit_Pull> hit = target.Get<Hit_Pull>();
        // Asked again because the hit just dealt may have killed the target.
        if (!hit || !StaticFuns::IsAlive(target)) return;
        hit->SetAttacker(node);
        hit->AttackPoint();
    });
    StaticFuns::EndBlow(node, !monstersIn.empty());
}

// The skill can end before ThrowRopes has switched the throwing effect off, so that is done here
// too. The ropes are separate objects and have to be destroyed one by one.
void Skill_Gunner_Pull::PutOut() {
    Skill_Steps::PutOut();
    node.Get<EffectPlay_Base>()->EffectPlay(throwing, false);
    for (const Ref<Node>& rope : pullLineGroup) engine::Destroy(rope);
}
