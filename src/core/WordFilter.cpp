#include "core/WordFilter.h"

#include <algorithm>
#include <cwctype>

#include "core/Unicode.h"

namespace WordFilter {
namespace {

std::vector<std::u32string> s_filters, titlesOfOthers;

std::u32string Upper(std::u32string text) {
    for (char32_t& letter : text) letter = char32_t(std::towupper(wint_t(letter)));
    return text;
}

std::vector<std::u32string> AllUpper(const std::vector<std::string>& words) {
    std::vector<std::u32string> upper;
    for (const std::string& word : words) upper.push_back(Upper(ToUnicode(word)));
    return upper;
}

/// First and last letter of the word in the text, from that place on; the first is npos when it doesn't occur. There is
/// no second attempt from a later letter.
std::pair<std::size_t, std::size_t> Find(const std::u32string& text, const std::u32string& word, int deep,
                                         std::size_t from) {
    std::size_t first = text.npos, last = text.npos;
    for (const char32_t letter : word) {
        const std::size_t at = text.find(letter, last == text.npos ? from : last + 1);
        if (at == text.npos) return {text.npos, 0};
        if (last != text.npos && at - last > std::size_t(std::max(deep, 0)) + 1) return {text.npos, 0};
        if (first == text.npos) first = at;
        last = at;
    }
    return {first, last};
}

/// Masks them in the text, or only looks for the first one.
bool Mask(std::u32string& text, const std::vector<std::u32string>& words, int deep, bool isOnlyChecked, char32_t mask) {
    std::u32string upper = Upper(text);
    bool isFound = false;
    for (std::u32string word : words) {
        std::erase(word, mask);
        if (word.empty()) continue;
        // What was masked holds no letter of the word, so the search goes on behind it.
        for (std::size_t from = 0;;) {
            const auto [first, last] = Find(upper, word, deep, from);
            if (first == text.npos) break;
            if (isOnlyChecked) return true;
            text.replace(first, last + 1 - first, last + 1 - first, mask);
            upper.replace(first, last + 1 - first, last + 1 - first, mask);
            from = last + 1;
            isFound = true;
        }
    }
    return isFound;
}

}  // namespace

void SetWords(std::vector<std::string> words) { s_filters = AllUpper(words); }
void SetTitles(std::vector<std::string> titles) { titlesOfOthers = AllUpper(titles); }

bool filter(std::string_view content, std::string& result_str, int filter_deep, bool check_only, bool bTrim,
            char replace_str) {
    std::u32string text = ToUnicode(content);
    if (bTrim) {
        constexpr std::u32string_view space = U" \t\r\n\v\f\u00A0\u3000";  // also a Chinese one
        text.erase(text.find_last_not_of(space) + 1);
        text.erase(0, text.find_first_not_of(space));
    }
    const bool isFound = Mask(text, s_filters, filter_deep, check_only, char32_t(replace_str));
    result_str = ToUtf8(text);
    return isFound;
}

bool IsForbiddenName(std::string_view name, int filter_deep) {
    std::u32string text = ToUnicode(name);
    return Mask(text, s_filters, filter_deep, true, U'*') || Mask(text, titlesOfOthers, filter_deep, true, U'*');
}

}  // namespace WordFilter
