// What players get for nothing: for time online, for codes, and for what they have paid in all.
#pragma once

#include <vector>

#include "Player.h"

namespace Gifts {

/// Time online counts from now on.
void Enter(Player& player);
/// A new day brings new gifts. Time online is counted now and then, and exactly where it matters.
void Renew(Avatar& avatar);
void CountTime(Avatar& avatar);
/// What he has paid is summed up anew with each offer. Rewards of the last one that he hasn't taken come by letter.
void StartOffer(Avatar& avatar);

/// Into his bag, or by letter when it is full: then it is false, and he is told.
bool Hand(Player& player, const std::vector<std::pair<int, int>>& reward);

}  // namespace Gifts
