// Lists of numbers and ids as texts, and back; how long a text or a number is.
#pragma once

#include <bit>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace CommonUtil {

/// What stands between the separators. Throws std::invalid_argument at anything that is no number, also at nothing;
/// typeParser has a tolerant one.
std::vector<int> StringToArray(std::string_view sContent, char cSeparator);
std::string CollectionToString(std::span<const std::int64_t> coll, std::string_view separator);

/// 8, 4, 4, 4 and 12 hexadecimal digits, with hyphens between them.
bool IsGuidValid(std::string_view inputGuid);

// In small letters. They throw std::invalid_argument at what is no such id.

std::string GuidOf(std::string_view inputGuid);
/// 'a','b'
std::string ConvertGuidToString(const std::vector<std::string>& vGuids);

/// In bytes; StringUtils counts places.
constexpr int GetStringLength(std::string_view sStr) { return int(sStr.size()); }
/// Those that are set.
constexpr int BitCountInUint32(std::uint32_t iParam) { return std::popcount(iParam); }

}  // namespace CommonUtil
