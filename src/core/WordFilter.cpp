#include "core/WordFilter.h"

#include <algorithm>
#include <cwctype>

#include "core/Unicode.h"

namespace WordFilter {
namespace {

std::vector<std::u32string> s_filters;

char32_t Upper(char32_t letter) { return char32_t(std::towupper(wint_t(letter))); }

/// First and last letter of the word in the text; the first is npos when it doesn't occur. There is no second attempt
/// from a later letter.
std::pair<std::size_t, std::size_t> Find(const std::u32string& text, const std::u32string& word, int deep) {
    std::size_t first = text.npos, last = text.npos;
    for (const char32_t letter : word) {
        const std::size_t from = last == text.npos ? 0 : last + 1;
        const auto found = std::find_if(text.begin() + std::ptrdiff_t(from), text.end(),
                                        [&](char32_t other) { return Upper(other) == Upper(letter); });
        if (found == text.end()) return {text.npos, 0};
        const std::size_t at = std::size_t(found - text.begin());
        if (last != text.npos && at - last > std::size_t(std::max(deep, 0)) + 1) return {text.npos, 0};
        if (first == text.npos) first = at;
        last = at;
    }
    return {first, last};
}

}  // namespace

void SetWords(std::vector<std::string> words) {
    s_filters.clear();
    for (const std::string& word : words) s_filters.push_back(ToUnicode(word));
}

bool filter(std::string_view content, std::string& result_str, int filter_deep, bool check_only, bool bTrim,
            char replace_str) {
    std::u32string text = ToUnicode(content);
    if (bTrim) {
        constexpr std::u32string_view space = U" \t\r\n\v\f\u00A0\u3000";  // also a Chinese one
        text.erase(text.find_last_not_of(space) + 1);
        text.erase(0, text.find_first_not_of(space));
    }
    result_str = ToUtf8(text);
    bool isFound = false;
    for (std::u32string word : s_filters) {
        std::erase(word, char32_t(replace_str));
        if (word.empty()) continue;
        for (auto [first, last] = Find(text, word, filter_deep); first != text.npos;
             std::tie(first, last) = Find(text, word, filter_deep)) {
            if (check_only) return true;
            std::fill(text.begin() + std::ptrdiff_t(first), text.begin() + std::ptrdiff_t(last) + 1,
                      char32_t(replace_str));
            isFound = true;
        }
    }
    if (isFound) result_str = ToUtf8(text);
    return isFound;
}

}  // namespace WordFilter
