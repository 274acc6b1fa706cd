// Outfits: which a player owns and wears, and the stats that he draws for them.
#pragma once

#include "Avatar.h"

namespace Suits {

/// Of a stored avatar: besides those listed, it owns what its parameters tell.
void Restore(Avatar& avatar, std::vector<int> owned);

}  // namespace Suits
