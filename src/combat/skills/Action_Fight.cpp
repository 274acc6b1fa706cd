/*
 * Moves a fighter through its dodge and through the gliding stops after an attack, a run or a
 * dodge, by tables of timed steps for each kind of fighter. Beginning a motion replaces the state
 * component that stands for it and restarts a single routine, which plays the clip and slides step
 * by step. A finished dodge adds the state for its own stop; the other motions report the position
 * and go idle. While the fighter moves without the joystick, opponents close by set off a normal
 * attack instead.
 */
#include "combat/skills/Action_Fight.h"

#include "actors/PvPReal.h"
#include "actors/Tags.h"
#include "combat/Queries.h"
#include "combat/skills/Factory_Skill.h"
#include "combat/skills/NormalAttack.h"

using engine::Ref;

namespace {

// Each step is its seconds, then its speed. These four cover about 4.35 units in 0.533 s, most of
// it in the second step: 0.1764 * 15 = 2.65.
constexpr MoveStep dodge[] = {{0.048f, 6}, {0.1764f, 15}, {0.162f, 6}, {0.1466f, 3}};

// The last step has no speed: the figure stands for 0.56 s while the clip runs out.
constexpr MoveStep soldierAfterAttack[] = {{0.2614f, 3},    {0.2614f, 2.6f}, {0.2614f, 1.9f},
                                           {0.2614f, 1.3f}, {0.2614f, 0.7f}, {0.5601f}};
constexpr MoveStep soldierAfterRun[] = {{0.2513f, 3.3f}, {0.3363f, 2.7f}, {0.3421f, 1.7f}, {0.3479f, 0.7f}, {0.6553f}};
constexpr MoveStep soldierAfterDodge[] = {{0.2706f, 3},    {0.2706f, 2.5f}, {0.2706f, 2},
                                          {0.2706f, 1.5f}, {0.2706f, 1},    {0.5799f, 0.5f}};

constexpr MoveStep afterAttack[] = {{0.2614f, 3},    {0.2614f, 2.5f}, {0.2614f, 1.9f},
                                    {0.2614f, 1.3f}, {0.2614f, 0.7f}, {0.5601f}};
constexpr MoveStep afterRun[] = {{0.2706f, 2.9f}, {0.2706f, 2.3f}, {0.2706f, 1.7f},
                                 {0.2706f, 1.6f}, {0.2706f, 0.5f}, {0.5799f}};
constexpr MoveStep afterDodge[] = {{0.2706f, 2.9f}, {0.2706f, 2.3f}, {0.2706f, 1.7f},
                                   {0.2706f, 1.2f}, {0.2706f, 0.6f}, {0.5799f}};

// Picked by CurAttackAction, which must stay within 0 to 3 here.
constexpr const char* soldierClips[] = {"attack_to_idle_1", "attack_to_idle_4", "attack_to_idle_3", "attack_to_idle_4"};

}  // namespace

// The tables stand in the order of the Motion values, because Go picks one by int(motion).
constexpr FightMoves soldierMoves{
    100001, {soldierAfterAttack, soldierAfterRun, soldierAfterDodge, dodge}, soldierClips};
// The empty clip list makes ShowClip use the common clip after an attack.
constexpr FightMoves gunnerMoves{100002, {afterAttack, afterRun, afterDodge, dodge}, {}};
constexpr FightMoves wizardMoves{100003, {afterAttack, afterRun, afterDodge, dodge}, {}};

Action_Fight::Action_Fight(const FightMoves& moves) : moves(moves) {
    Threshold = 0.005f;
    ThresholdPoint = 0.1f;
}

void Action_Fight::Moving() {
    if (IsFlying() || node.Get<Skill_Base>() || node.Get<Tag_Dodge>()) return;
    // With the joystick held the player steers past opponents; only other movement turns into an
    // attack.
    if (!DP()->Joystick && AttackNearby()) return;
    if (!node.Get<State_Base>()) Ani()->RunAnimaPlay();
}

bool Action_Fight::AttackNearby() {
    const Nodes met = StaticFuns::GetMonstersInRangeSkill({3, 60}, StaticFuns::Opponents(node), node);
    if (met.empty()) return false;
    // Ends a stop or a walk to a clicked point, which would otherwise go on moving the figure
    // during the attack.
    engine::Destroy(Ref<Component>(node.Get<State_Base>()));
    engine::Destroy(Ref<Component>(node.Get<State_ClickFloor>()));
    if (Factory_Skill::CreateSkill(moves.normalAttack, node)) node.Get<Skill_Normal>()->aimMonster = met.front();
    return true;
}

void Action_Fight::Begin(Motion motion, const Ref<Component>& state) {
    // The same state may be passed again to restart its motion, and then must not be destroyed.
    if (current != state) engine::Destroy(current);
    current = state;
    StopMove();
    if (motion == Motion::Dodge) {
        // Lasts as long as the clip, and keeps Moving from starting a run or an attack meanwhile.
        AddTag<Tag_Dodge>(node, Ani()->AnimationPlay()->Length("dodge"));
        StaticFuns::NetUseSkill(node, StaticFuns::DodgeIdForRealtimePvp);
    }
    // Two routines at once would both slide the figure, and the older could destroy the newer
    // one's state.
    StopRoutine(&Action_Fight::Go);
    StartRoutine(&Action_Fight::Go, motion);
}

void Action_Fight::ShowClip(Motion motion) {
    switch (motion) {
        case Motion::AttackToIdle:
            if (moves.afterAttack.empty()) return Ani()->AttackToIdleAnimaPlay();
            return Ani()->PlayAnimaton(moves.afterAttack[std::size_t(DP()->CurAttackAction())]);
        case Motion::RunToIdle: return Ani()->RunToIdleAnimaPlay();
        case Motion::DodgeToIdle: return Ani()->DodgeToIdleAnimaPlay();
        case Motion::Dodge: return Ani()->DodgeAnimaPlay();
    }
}

engine::Routine Action_Fight::Go(Motion motion) {
    ShowClip(motion);
    double until = engine::Time().time;
    for (const MoveStep& step : moves.steps[int(motion)]) {
        if (step.speed > 0) Slide(step.seconds * step.speed, step.speed);
        // Adds up planned times, so late frames don't pile up: if the first dodge step of 0.048 s
        // ends at 0.06, the second waits 0.1644 s instead of 0.1764.
        until += step.seconds;
        const double left = until - engine::Time().time;
        if (left > 0) co_await engine::Seconds{float(left)};
        // The state was taken away during the wait, so whatever did that now decides the clip, and
        // no idle follows.
        if (!current) co_return;
    }
    StopMove();
    engine::Destroy(current);
    if (motion == Motion::Dodge) {
        node.Add<State_DodgeToIdle>();
    } else {
        StaticFuns::NetPosServer(node);
        Ani()->IdleAnimaPlay();
    }
}
