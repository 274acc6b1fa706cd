// What is seen when a monster dies and leaves something behind.
#pragma once

#include <cstdint>
#include <string>

#include "engine/Node.h"

namespace Factory_EffectPool {

/// A burst that is over after a second. Nothing where the setting "suishi" isn't 1.
engine::Ref<engine::Node> CreateMonsterDeadEffect(engine::Vector3 place);

/// Something of that model that lies about or flies to the player, until its script gives it back. The id is that of
/// the drop.
engine::Ref<engine::Node> CreateDrop(const std::string& path, engine::Vector3 place, std::int64_t instanceId = 0);

}  // namespace Factory_EffectPool
