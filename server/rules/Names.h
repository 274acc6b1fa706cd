// The names that players may have: short, readable, and not to be taken for anybody else's.
#pragma once

#include <string>
#include <string_view>

#include "protocol/signin.h"

namespace Names {

/// The same for all names that a hasty reader takes for each other.
std::u32string LookOf(std::string_view name);

/// Whether a new avatar may have it; if not, why.
GCCreateAvatarResultData::EGCCreateAvatarResult Test(const std::string& name);

}  // namespace Names
