// Missions: who can take which, how far he is with it, and what it brings.
#pragma once

#include "Player.h"
#include "data/Missions.h"

namespace Missions {

/// The player has done something that missions may ask for. Rules tell it as the goal that it serves:
///
///     Missions::Done(player, EMissionConditionType::killMonster, monsterID);
///     Missions::Done(player, EMissionConditionType::DailyStrengthEquip);
void Done(Player& player, EMissionConditionType what, int target = 0);

/// Offers him what he can take on by now, and the next daily mission. This happens after each call by itself.
void Renew(Player& player);

}  // namespace Missions
