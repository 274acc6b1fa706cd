// Brings monsters into the scene.
#pragma once

#include "scene/Data_Body.h"

namespace Factory_Monster {

/// At the place and of that level, ready to fight: one that died before, or a new one. Nothing, with a word why, when
/// there is no such row, model or level.
/// Where players fight over it, the server tells its side and its own number.
engine::Ref<engine::Node> CreateMonter(int id, engine::Vector3 place, int level = 1, PARTY side = PARTY::Invalid,
                                       std::int64_t instanceID = 0);

}  // namespace Factory_Monster
