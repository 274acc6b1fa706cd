// The refinery: equipment is strengthened, set with gems and sculpted.
#pragma once

#include "Player.h"

namespace Refinery {

/// The piece's own stats, without gems and sculptures, which add to them; and what isn't kept of its sculptures.
void CountStats(AEquip& piece);
/// Counts them anew, and tells the player what has become of his piece.
void Change(Player& player, AEquip& piece);
/// On a new day, sculptures for diamonds are cheap again.
void StartDay(Player& player);

}  // namespace Refinery
