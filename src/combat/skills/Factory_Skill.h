// Puts skills on players' bodies.
#pragma once

#include "actors/Skill_Base.h"

namespace Factory_Skill {

/// The skill begins in the next frame. Nothing when there is no such one, or the player is using it already.
engine::Ref<Skill_Base> CreateSkill(int id, engine::Node& player);

}  // namespace Factory_Skill
