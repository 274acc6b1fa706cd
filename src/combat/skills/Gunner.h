// The gunner's four skills.
#pragma once

#include "combat/skills/Skill_Steps.h"

extern const SkillPlan wave, crazyRose, shadowCut, pull;

/// Throws a rope at everybody ahead, marks them, and draws them in with four blows. Who comes later isn't hit.
class Skill_Gunner_Pull : public Skill_Steps {
    void Strike(const Blow& blow) override;
    void PutOut() override;

    void Catch(const Blow& blow);
    void ThrowRopes();
    void Mark();
    void HurtAll();

    Nodes monstersIn, pullLineGroup;
};
