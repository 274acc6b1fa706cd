// Titles and what earns them.
#pragma once

#include "Avatar.h"

namespace Titles {

/// Gives the avatar those that it has earned by now.
void Award(Avatar& avatar);
/// For a deed that nobody remembers afterwards.
void Grant(Avatar& avatar, int titleID);
void CountKill(Avatar& avatar, int monsterID);

}  // namespace Titles
