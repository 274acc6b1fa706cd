// Tolerant number parsers for table cells and other texts from outside.
#pragma once

#include <charconv>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace typeParser {

std::string_view Trim(std::string_view text);  // of white space at both ends
/// What lies between the separators, empty parts included.
std::vector<std::string_view> Split(std::string_view text, char separator);
/// The same as numbers; an empty part is -1.
std::vector<int> StringToArray(std::string_view text, char separator);

/// The whole text as a number, with white space and a sign allowed; nothing when it is none or out of range.
template <class Number>
std::optional<Number> Parse(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if constexpr (std::is_floating_point_v<Number>) {
        if (!std::isfinite(number)) return {};  // "nan" and "inf" are words
    }
    return number;
}

/// An empty text gives the default, and one that is no number gives 0.
int intParse(std::string_view s, int iDefault = 0);
float floatParse(std::string_view s, float fDefault = 0);
/// Both an empty text and one that is no number give the default.
double doubleParse(std::string_view s, double dDefault = 0);
std::int64_t Int64Parse(std::string_view s, std::int64_t iDefault = 0);

}  // namespace typeParser
