// Texts as single letters, for rules that count or compare them.
#pragma once

#include <string>
#include <string_view>

/// Bytes that are no UTF-8 become U+FFFD each.
std::u32string ToUnicode(std::string_view text);
std::string ToUtf8(std::u32string_view text);

namespace StringUtils {

/// In places of a fixed width: a letter beyond ASCII takes two.
int GetRealLength(std::string_view text);

}  // namespace StringUtils
