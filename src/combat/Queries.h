// Whom an attack reaches, and where a body that is thrown back may stand.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/Binding.h"
#include "engine/Node.h"
#include "scene/Data_Body.h"

using Nodes = std::vector<engine::Ref<engine::Node>>;

/// A sector before the point that lies so far ahead and to the right: `distance` + 1 deep, `angle` to each side.
/// Whoever is nearer than `absAttackDis` to that point is in it, too.
struct Reach {
    float distance, angle, forward = 0, right = 0;
    float absAttackDis = 1;
};

namespace StaticFuns {

bool IsAlive(const engine::Ref<engine::Node>& body);

/// The living of all other sides who can be hit. What only breaks can be left out.
Nodes Opponents(const engine::Node& body, bool isWithProps = true);

/// Those of them who are in reach, in their order.
Nodes GetMonstersInRangeSkill(const Reach& reach, const Nodes& monsters, const engine::Node& player);

/// The same, and picks whom to turn to: the first one nearby, or else the last one ahead. Without anybody the aim
/// stays, and so it does for as long as the one of that number lives.
Nodes GetMonstersInRangeBeforeAttack(engine::Ref<engine::Node>& aimMonster, const Reach& reach, const Nodes& monsters,
                                     const engine::Node& player, std::int64_t monsterID = -1);

/// How a monster strikes: a sector, or a box that lies as the world does, `distance` wide and twice `angle` deep. Any
/// other shape reaches nobody.
enum class HitShape { Sector = 1, Box };
Nodes GetPlayersInMonsterAttackRange(const Reach& reach, HitShape shape, const Nodes& others,
                                     const engine::Node& monster);

/// Puts the player on the ground below him; without any, at the safe place.
void PlayerPosFix(engine::Node& player, engine::Vector3 safePos);

}  // namespace StaticFuns
