// Small helpers for texts and ids.
#pragma once

#include <bit>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace CheckCn {

/// Two letters or more that are capitals, question marks or nothing that ASCII knows. One partner refuses such names.
bool isHasChzn_C(std::string_view text);

}  // namespace CheckCn

namespace CommonUtil {

bool IsGuidValid(std::string_view guid);
/// 'a','b'
std::string ConvertGuidToString(const std::vector<std::string>& guids);
std::string CollectionToString(std::span<const std::int64_t> numbers, std::string_view separator);
/// What is empty between two separators is -1.
std::vector<int> StringToArray(std::string_view text, char separator);
constexpr int BitCountInUint32(std::uint32_t number) { return std::popcount(number); }

}  // namespace CommonUtil

namespace ByteToHexStr {

std::string DoConvert(std::span<const std::uint8_t> bytes);

}  // namespace ByteToHexStr

namespace StringUtils {

/// A letter beyond ASCII counts twice.
int GetRealLength(std::string_view text);

}  // namespace StringUtils

namespace MailDef {

inline constexpr unsigned SUBJECT_MAX_LENGTH = 40, CONTENT_MAX_LENGTH = 400;
inline constexpr int MAX_MAIL_NUM = 40;
inline constexpr char SYSTEM_MAIL_TABLE[] = "tSystemMail", PERSONAL_MAIL_TABLE[] = "tPersonalMail";

}  // namespace MailDef
