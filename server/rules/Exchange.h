// What can be exchanged so many times a day.
#pragma once

#include "Player.h"

namespace Exchange {

/// A new day brings all of it anew.
void StartDay(Avatar& avatar);

}  // namespace Exchange
