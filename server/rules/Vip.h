// What a VIP level brings once.
#pragma once

#include "Avatar.h"

namespace Vip {

/// The rewards of all levels that he has reached wait for him.
void Renew(Avatar& avatar);

}  // namespace Vip
