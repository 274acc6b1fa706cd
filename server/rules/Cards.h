// Month cards: bought once, they bring diamonds on many days.
#pragma once

#include "Avatar.h"

namespace Cards {

/// A further one waits until his own is used up.
void Give(Avatar& avatar, int card);

}  // namespace Cards
