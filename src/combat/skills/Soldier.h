// The soldier's four skills.
#pragma once

#include "actors/Hits.h"
#include "combat/skills/Skill_Steps.h"

extern const SkillPlan jumpHack, fiveStrikes, swirl, tornado;

/// Plants a whirlwind ahead.
class Skill_Soldier_Swirl : public Skill_Steps {
    void Strike(const Blow& blow) override;
};

/// The whirlwind: it catches whoever is around, draws them to itself, and lets all of them go at its end. It stays when
/// the soldier goes.
class Skill_Soldier_SwirlEx : public engine::Behaviour {
public:
    int Id = 0;  // of the skill
    engine::Ref<engine::Node> User;
    bool IsNet = false;

    void FirstFrame() override;
    void Removed() override;

private:
    void Catch(bool isFirst);
    void Release();

    std::vector<engine::Ref<Hit_Swirl>> caught;
    SkillSound sound;
};
