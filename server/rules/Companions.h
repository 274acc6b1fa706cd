// Those who live here without a player behind them: they walk through the city, join teams and write letters.
#pragma once

#include <memory>
#include <vector>

#include "Avatar.h"

namespace Companions {

const std::vector<std::shared_ptr<const Avatar>>& All();
/// Nothing when that is somebody else.
std::shared_ptr<const Avatar> Find(std::int64_t avatarID);

}  // namespace Companions
