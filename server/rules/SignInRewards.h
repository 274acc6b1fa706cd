// Rewards for every day on which a player comes.
#pragma once

#include "Avatar.h"

namespace SignInRewards {

/// After its last day the calendar begins anew.
void Renew(Avatar& avatar);

}  // namespace SignInRewards
