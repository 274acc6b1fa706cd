// The endless tower: floor by floor, again from the bottom, and swept as far up as the player has been before.
#pragma once

#include "rules/Levels.h"

namespace EndlessTower {

/// Nothing beyond the top.
const ATowerEndlessData* NextFloor(const Avatar& avatar);
/// He has won that one. His list of rewards has each floor's.
void Climb(Avatar& avatar, const Levels::Gains& gains);
void StartDay(Avatar& avatar);
/// Tells him of the sweep that has gone on without him.
void Enter(Player& player);
void Tick();

}  // namespace EndlessTower
