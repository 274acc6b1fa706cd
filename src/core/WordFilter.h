// Finds words that players may not use, in chat or as a name, also with other letters in between.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace WordFilter {

/// What nobody should read, in the order in which it is looked for.
void SetWords(std::vector<std::string> words);
/// What no player may call himself besides.
void SetTitles(std::vector<std::string> titles);

/// Whether a word occurs in the text, with at most `filter_deep` other letters between two of its own; `result_str`
/// gets the text with every occurrence masked, unless it shall only be checked.
bool filter(std::string_view content, std::string& result_str, int filter_deep, bool check_only, bool bTrim,
            char replace_str = '*');
/// Whether a word or a title occurs in it.
bool IsForbiddenName(std::string_view name, int filter_deep);

}  // namespace WordFilter
