// Brings monsters into the scene.
#pragma once

#include "engine/Node.h"

namespace Factory_Monster {

/// At the place and of that level, ready to fight: one that died before, or a new one. Nothing, with a word why, when
/// there is no such row, model or level.
engine::Ref<engine::Node> CreateMonster(int id, engine::Vector3 place, int level = 1);

}  // namespace Factory_Monster
