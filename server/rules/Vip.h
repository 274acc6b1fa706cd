// What a VIP level brings once.
#pragma once

#include "Player.h"

namespace Vip {

/// All levels that he has reached have brought their energy and cells of the bag, and their rewards wait for him.
void Renew(Player& player);

}  // namespace Vip
