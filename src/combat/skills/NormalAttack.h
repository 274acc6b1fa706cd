// Four strikes in turn, for as long as the player presses the attack button in time or, when he steers by taps, as
// somebody is in reach.
#pragma once

#include "combat/skills/Skill_Steps.h"

extern const SkillPlan soldierAttack, gunnerAttack, wizardAttack;

class Skill_Normal : public Skill_Steps {
public:
    int AttackBegin = 0;  // the first strike
    using Skill_Steps::aimMonster;

    bool IsNormalAttack() const override { return true; }
    void FirstFrame() override;

    /// The attack button was pressed once more: that counts from shortly before the strike's end on, and once.
    void Click();
    bool TakesClick() const;

protected:
    engine::Routine Use() override;
    void PutOut() override;

private:
    void Aim(const SkillRow& row);
    bool GoesOn(const SkillRow& row);
};

/// The first two strikes are shots.
class Skill_Wizard_Normal : public Skill_Normal {
    void Strike(const Blow& blow) override;
};

/// On a player whose normal attack has just ended: the next one goes on there.
class AttackDelay : public Tag_Base {
public:
    int CurAttack = 0;
};
/// Early in a strike: a press of the attack button doesn't count.
class NormalAttackClick : public engine::Behaviour {};
/// The attack button was pressed in time.
class NormalAttackClick_Tag : public engine::Behaviour {};
