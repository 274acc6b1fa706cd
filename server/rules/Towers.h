// The fight for the towers: three against three, each camp with three towers that fall one after the other. Whoever
// finds too few players gets some of the server's own.
#pragma once

#include "Player.h"

namespace Towers {

/// Gives him what lies there, if he is in such a fight and near to it.
bool Pick(const Player& player, std::int64_t dropID);

/// Makes two camps of those who have waited long enough.
void Tick();

}  // namespace Towers
