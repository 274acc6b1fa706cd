#include "core/CommonUtil.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "core/typeParser.h"

std::vector<int> CommonUtil::StringToArray(std::string_view sContent, char cSeparator) {
    std::vector<int> numbers;
    for (const std::string_view part : typeParser::Split(sContent, cSeparator)) {
        const std::optional<int> number = typeParser::Parse<int>(part);
        if (!number) throw std::invalid_argument(fmt::format("\"{}\" is no number", part));
        numbers.push_back(*number);
    }
    return numbers;
}

std::string CommonUtil::CollectionToString(std::span<const std::int64_t> coll, std::string_view separator) {
    return fmt::format("{}", fmt::join(coll, separator));
}

bool CommonUtil::IsGuidValid(std::string_view inputGuid) {
    constexpr std::string_view shape = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";
    return std::ranges::equal(inputGuid, shape, [](unsigned char letter, char expected) {
        return expected == '-' ? letter == '-' : std::isxdigit(letter) != 0;
    });
}

std::string CommonUtil::GuidOf(std::string_view inputGuid) {
    std::string guid(inputGuid);
    if (!IsGuidValid(guid)) throw std::invalid_argument("no id: " + guid);  // it may end up in a query
    for (char& letter : guid) letter = char(std::tolower(letter));
    return guid;
}

std::string CommonUtil::ConvertGuidToString(const std::vector<std::string>& vGuids) {
    std::string text;
    for (const std::string& guid : vGuids) text += (text.empty() ? "'" : ",'") + GuidOf(guid) + "'";
    return text;
}
