// The names that players may have: short, readable, and not to be taken for anybody else's.
#pragma once

#include <string>

#include "protocol/game.h"

namespace Names {

/// Whether a new avatar may have it; if not, why.
GCCreateAvatarResultData::EGCCreateAvatarResult Test(const std::string& name);

}  // namespace Names
