// What players get for nothing: for time online, for codes, and for what they have paid in all.
#pragma once

#include <span>

#include "Player.h"

namespace Gifts {

/// Time online counts from now on.
void Enter(Player& player);
/// A new day brings new gifts. Time online is counted now and then, and exactly where it matters.
void Renew(Avatar& avatar);
void CountTime(Avatar& avatar);

/// Also tells the player when his bag is too full; then the reward waits.
bool Hand(Player& player, std::span<const std::pair<int, int>> reward);

}  // namespace Gifts
