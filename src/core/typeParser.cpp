/*
 * Cuts texts into parts and turns them into numbers, with a fallback value in place of an error.
 * The integer parsers hand the text to Parse as it is, while the float and double ones drop commas
 * first. Trim and Split return views into the caller's text, which must outlive them.
 */
#include "core/typeParser.h"

#include <algorithm>
#include <string>

namespace typeParser {
namespace {

/// Decimal numbers may group their digits: "1,250.5".
template <class Number>
std::optional<Number> ParseGrouped(std::string_view text) {
    std::string digits(text);
    // Each comma goes, wherever it stands: "1,5" reads as 15.
    std::erase(digits, ',');
    return Parse<Number>(digits);
}

}  // namespace

std::string_view Trim(std::string_view text) {
    constexpr std::string_view space = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(space);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(space) - first + 1);
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (std::size_t start = 0;;) {
        const std::size_t end = text.find(separator, start);
        // At the last part `end` is npos, and substr cuts the excessive length to the rest.
        parts.push_back(text.substr(start, end - start));
        if (end == text.npos) return parts;
        start = end + 1;
    }
}

std::vector<int> StringToArray(std::string_view text, char separator) {
    std::vector<int> numbers;
    // With ',' as separator, "5,,x" gives 5, -1, 0.
    for (const std::string_view part : Split(text, separator)) numbers.push_back(intParse(part, -1));
    return numbers;
}

int intParse(std::string_view s, int iDefault) { return s.empty() ? iDefault : Parse<int>(s).value_or(0); }
float floatParse(std::string_view s, float fDefault) {
    return s.empty() ? fDefault : ParseGrouped<float>(s).value_or(0);
}
double doubleParse(std::string_view s, double dDefault) { return ParseGrouped<double>(s).value_or(dDefault); }
std::int64_t Int64Parse(std::string_view s, std::int64_t iDefault) { return Parse<std::int64_t>(s).value_or(iDefault); }

}  // namespace typeParser
