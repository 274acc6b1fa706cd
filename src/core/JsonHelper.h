// Single values out of the JSON texts that servers and platform services send.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace JsonHelper {

/// A member that is a whole number, also one in quotes; the default when the text is no object or has no such one.
std::int64_t GetInt64(const std::string& text, const char* member, std::int64_t otherwise = 0);
/// A member that is a list of whole numbers; without what is none.
std::vector<std::int64_t> GetInt64s(const std::string& text, const char* member);

}  // namespace JsonHelper
