/*
 * Describes the normal attacks of the professions as rows of timed steps and runs them as a combo.
 * Use plays one row, then GoesOn decides by a button press or by an enemy in reach whether the
 * next follows. Markers on the player carry state across strikes: NormalAttackClick and its tag
 * sort early presses from timely ones, and AttackDelay remembers where a later attack resumes. A
 * replayed player skips aiming and stops after one strike.
 */
#include "combat/skills/NormalAttack.h"

#include "actors/Action_Base.h"
#include "actors/PvPReal.h"
#include "combat/battle/AutoBattle.h"
#include "combat/effects/WizardBullets.h"

using engine::Node;
using engine::Ref;

namespace {

// ---- the soldier

constexpr Blow cut{{3, 90, -1}, 1.4f}, thrust{{3, 90, -1}, 1.2f}, smash{{4, 90, -1}, 2.5f};
// Step lengths add up to the time of the blow: this cut lands after 0.0345 + 0.2082 + 0.1678 =
// 0.4105 s. By then he has been sent about 0.62 and 1.68 units ahead.
constexpr SkillStep soldier1[] = {{0.0345f}, {0.2082f, 3}, {0.1678f, 10}, {0.1565f, 0, &cut}};
constexpr SkillStep soldier2[] = {{0.1052f}, {0.1003f, 10}, {0.0982f, 3, &cut}, {0.0293f}};
constexpr SkillStep soldier3[] = {{0.107f}, {0.42f, 3}, {0.0865f, 17}, {0.1195f, 0, &thrust}};
constexpr SkillStep soldier4[] = {{0.2794f}, {0.1628f}, {0.1166f, 3}, {0.1045f, 11}, {0.4367f, 2, &smash}};
constexpr SkillRow soldierStrikes[] = {
    {"attack1", soldier1, 1, StrikeSounds<0>, {3, 90, -1}, {2.5f, 90}},
    {"attack2", soldier2, 2, StrikeSounds<1>, {3, 90, -1}, {2.5f, 90}},
    {"attack3", soldier3, 3, StrikeSounds<2>, {3, 90, -1}, {2.6f, 180}},
    {"attack4", soldier4, 4, StrikeSounds<3>, {4, 90, -1}, {3, 180, 3, 3}},
};

// ---- the gunner

constexpr Blow slash{{3, 90}, 1.2f}, counter{{3, 90}, 1.3f}, shots{{2, 180, 3}}, lunge{{4, 80}, 1.5f};
constexpr SkillStep gunner1[] = {{0.2292f},           {0.0564f, 15}, {0.009f, 15, &slash}, {0.102f}, {0.057f, 15},
                                 {0.012f, 0, &slash}, {0.1344f}};
constexpr SkillStep gunner2[] = {{0.0794f}, {0.2313f, 6}, {0.0981f, 6, &counter}, {0.1582f}};
// Negative speeds drive him backwards while he keeps shooting; each of the two blows comes at the
// start of its step.
constexpr SkillStep gunner3[] = {
    {0.1387f}, {0.026f, -3}, {0.0451f, -4}, {0.1457f, -4, &shots}, {0.2809f, -2, &shots}, {0.2966f, -2.5f}};
constexpr SkillStep gunner4[] = {{0.0725f, -8}, {0.3259f},    {0.0396f, 25}, {0.1189f, 25, &lunge},
                                 {0.1363f, 8},  {0.1363f, 5}, {0.1373f, 3}};
constexpr SkillRow gunnerStrikes[] = {
    {"attack1", gunner1, 1, StrikeSounds<0>, {2.5f, 90}, {2.5f, 90}},
    {"attack2", gunner2, 2, StrikeSounds<1>, {2.5f, 90}, {2.5f, 90}},
    {"attack3", gunner3, 3, StrikeSounds<2>, {6, 180, 2}, {6, 180, 2}, true},
    {"attack4", gunner4, 4, StrikeSounds<3>, {3, 80}, {3, 80}},
};

// ---- the wizard

constexpr Blow shot{{}, 0.1f}, ring{{4, 180}, 1}, quake{{4, 180}, 2, Shake::Always};
constexpr SkillStep wizard1[] = {{0.141f}, {0.1362f, 0.8f}, {0.1404f, 0.8f, &shot}, {0.1824f}};
constexpr SkillStep wizard2[] = {{0.0394f, 1}, {0.1477f, 1, &shot}, {0.2459f}};
constexpr SkillStep wizard3[] = {{0.1576f}, {0.1239f, 5}, {0.2983f, 5, &ring}, {0.0704f, 5, &ring}, {0.0828f}};
constexpr SkillStep wizard4[] = {{0.5518f}, {0.4812f, 0, &quake}};
constexpr SkillRow wizardStrikes[] = {
    {"attack1", wizard1, 1, StrikeSounds<0>, {4, 90}, {4, 90}},
    {"attack2", wizard2, 2, StrikeSounds<1>, {4.5f, 90}, {4.5f, 90}},
    {"attack3", wizard3, 3, StrikeSounds<2>, {7, 180}, {7, 180}},
    {"attack4", wizard4, 4, StrikeSounds<3>, {7, 180}, {7, 180, 0, 3}, false, 0.5f},
};

}  // namespace

constexpr SkillPlan soldierAttack{.rows = soldierStrikes, .beginsHard = true};
constexpr SkillPlan gunnerAttack{.rows = gunnerStrikes, .missGivesMana = true};
constexpr SkillPlan wizardAttack{.rows = wizardStrikes, .beginsHard = true};

void Skill_Normal::FirstFrame() {
    const Ref<AutoBattle> helper = node.Get<AutoBattle>();
    // When the helper's UseSkill returns true, the routine isn't started at all.
    if (!helper || !helper->UseSkill(aimMonster)) Skill_Steps::FirstFrame();
}

engine::Routine Skill_Normal::Use() {
    const Ref<AttackDelay> earlier = node.Get<AttackDelay>();
    const int count = int(plan->rows.size());
    // A local player resumes at the strike kept in AttackDelay, a replayed one begins where the
    // action says. A number outside the rows plays no strike, and after index 3 the remainder
    // leads back to 0.
    for (strike = earlier && !IsNet ? earlier->CurAttack : AttackBegin; strike >= 0 && strike < count;
         strike = (strike + 1) % count) {
        const SkillRow& row = plan->rows[std::size_t(strike)];
        if (!IsNet) Aim(row);
        StaticFuns::NetUseSkill(node, Id, strike);
        RemoveTags<NormalAttackClick>(node);
        const float length = node.Get<Ani_Base>()->AnimationPlay()->Length(row.clip);
        // Presses are refused while this marker is there. With a clip of 1 s it goes after 0.6 s,
        // leaving the last 0.4 s for the press that continues the combo.
        engine::Destroy(Ref<Component>(node.Add<NormalAttackClick>()), length - 0.4f);
        node.Get<Action_Base>()->StopMove();
        co_await StartRoutine(&Skill_Normal::Run, row);
        // The next strike of a replayed player comes as an action of its own.
        if (IsNet) break;
        const Ref<State_ClickFloor> tapped = node.Get<State_ClickFloor>();
        if (!tapped && GoesOn(row)) continue;
        // The old marker goes first, so that the 0.9 s and the strike number belong to this
        // attack. Ending after index 1 stores 2, and an attack begun in time goes on there.
        RemoveTags<AttackDelay>(node);
        AddTag<AttackDelay>(node, 0.9f);
        node.Get<AttackDelay>()->CurAttack = (strike + 1) % count;
        if (!tapped) break;
        StaticFuns::TurnTo(node, tapped->TarPos);
        node.Get<Action_Base>()->ToMove(tapped->TarPos);
        // A tap on the floor beats the combo. He walks off at once, so this way out skips the
        // State_AckToIdle added below.
        DestroyThis();
        co_return;
    }
    node.Get<Data_People>()->SetCurAttackAction(strike);
    node.Add<State_AckToIdle>();
    DestroyThis();
}

// With the stick, the search is made for aimMonster and its result isn't used. Without it, whoever
// was the target stays so. A dead or absent target leaves his direction as it is.
void Skill_Normal::Aim(const SkillRow& row) {
    const Ref<Data_People> data = node.Get<Data_People>();
    if (data->Joystick) {
        if (data->IsTouchJoystick) StaticFuns::TurnTo(node, data->JoyStickPos);
        StaticFuns::GetMonstersInRangeBeforeAttack(aimMonster, row.aim, StaticFuns::Opponents(node), node);
    }
    if (StaticFuns::IsAlive(aimMonster)) StaticFuns::TurnTo(node, aimMonster->Position());
}

bool Skill_Normal::GoesOn(const SkillRow& row) {
    if (!node.Get<Data_People>()->Joystick) {
        return !StaticFuns::GetMonstersInRangeBeforeAttack(aimMonster, row.next, StaticFuns::Opponents(node), node)
                    .empty();
    }
    const bool wasClicked = bool(node.Get<NormalAttackClick_Tag>());
    // Used up here, so one press brings one more strike.
    RemoveTags<NormalAttackClick_Tag>(node);
    return wasClicked;
}

bool Skill_Normal::TakesClick() const { return !node.Get<NormalAttackClick>() && !node.Get<NormalAttackClick_Tag>(); }

void Skill_Normal::Click() {
    if (TakesClick()) node.Add<NormalAttackClick_Tag>();
}

void Skill_Normal::PutOut() {
    Skill_Steps::PutOut();
    // A press left over from a strike that was broken off must not count for the next attack.
    RemoveTags<NormalAttackClick_Tag>(node);
}

void Skill_Wizard_Normal::Strike(const Blow& blow) {
    // Indexes 0 and 1 are shots; 2 and 3 strike around him like other blows.
    if (strike >= 2) return Skill_Normal::Strike(blow);
    ShakeCamera();
    // EndBlow isn't reached on this path, so the message that it sends for a miss is sent here.
    node.Send("StepCallBack");
    // The bullet starts one unit up and one ahead of him, in his own axes, and gets the strike
    // number along.
    const Ref<Wizard_Bullet> bullet =
        Wizard_Bullet::Shoot(Wizard_Bullet_Normal, node, node.ToWorld({0, 1, 1}), node.EulerAngles(), strike);
    if (bullet) bullet->DistanceBack = blow.pushBack;
}
