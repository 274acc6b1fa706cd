#include "core/CommonUtil.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "core/Unicode.h"
#include "core/typeParser.h"

bool CheckCn::isHasChzn_C(std::string_view text) {
    const std::u32string letters = ToUnicode(text);
    return std::count_if(letters.begin(), letters.end(),
                         [](char32_t letter) { return letter > 127 || (letter >= '?' && letter <= 'Z'); }) > 1;
}

bool CommonUtil::IsGuidValid(std::string_view guid) {
    constexpr std::string_view shape = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";
    return std::equal(guid.begin(), guid.end(), shape.begin(), shape.end(), [](char letter, char expected) {
        return expected == '-' ? letter == '-' : std::isxdigit(static_cast<unsigned char>(letter)) != 0;
    });
}

std::string CommonUtil::ConvertGuidToString(const std::vector<std::string>& guids) {
    return guids.empty() ? std::string() : fmt::format("'{}'", fmt::join(guids, "','"));
}

std::string CommonUtil::CollectionToString(std::span<const std::int64_t> numbers, std::string_view separator) {
    return fmt::format("{}", fmt::join(numbers, separator));
}

std::vector<int> CommonUtil::StringToArray(std::string_view text, char separator) {
    std::vector<int> numbers;
    for (const std::string_view part : typeParser::Split(text, separator)) {
        numbers.push_back(typeParser::intParse(part, -1));
    }
    return numbers;
}

std::string ByteToHexStr::DoConvert(std::span<const std::uint8_t> bytes) {
    return fmt::format("{:02X}", fmt::join(bytes, ""));
}

int StringUtils::GetRealLength(std::string_view text) {
    int length = 0;
    for (const char32_t letter : ToUnicode(text)) length += letter > 127 ? 2 : 1;
    return length;
}
