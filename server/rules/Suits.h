// Outfits: which a player owns and wears, and the stats that he draws for them.
#pragma once

#include "Avatar.h"

namespace Suits {

/// Of a stored avatar: what it owns stands in its parameters.
void Restore(Avatar& avatar);

}  // namespace Suits
