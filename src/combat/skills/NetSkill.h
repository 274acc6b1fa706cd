// What the others in a fight between players are told of this player's moves. In other fights nobody is told anything.
#pragma once

#include "engine/Node.h"

namespace StaticFuns {

/// It begins a skill, or that strike of its normal attack.
inline void NetUseSkill(const engine::Node& /*player*/, int /*skillID*/, int /*strike*/ = 0) {}
/// It sends out fireballs of these numbers, each after one of these.
inline void NetUseSkill_Bullet(const engine::Node& /*player*/, const std::vector<int>& /*bulletIds*/,
                               const std::vector<std::int64_t>& /*aimIds*/) {}
/// It stands where it is now.
inline void NetPosServer(const engine::Node& /*player*/) {}

}  // namespace StaticFuns
