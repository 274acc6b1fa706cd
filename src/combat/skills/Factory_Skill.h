// Puts skills on players' bodies.
#pragma once

#include "actors/Ani_Base.h"
#include "actors/Skill_Base.h"

struct SkillPlan;

namespace Factory_Skill {

/// The plain strike of a profession has this number and that of the profession.
constexpr int normalAttack = 100000;

/// The skill begins in the next frame. Nothing when there is no such one, or the player is using it already.
engine::Ref<Skill_Base> CreateSkill(int id, engine::Node& player);

/// Its steps and blows. Nothing for a wizard's magic, which hurts by what it sends out.
const SkillPlan* PlanOf(int id);

/// Whether one of that profession can have it.
bool IsSkillOf(int id, Occupation occupation);

}  // namespace Factory_Skill
