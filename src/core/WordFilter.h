// Finds words that players may not use in names and chat, also with other letters in between.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace WordFilter {

/// The words, in the order in which they are looked for.
void SetWords(std::vector<std::string> words);

/// Whether a word occurs in the text, with at most `filter_deep` other letters between two of its own. Unless it is
/// only asked, `result_str` gets the text with every occurrence masked.
bool filter(std::string_view content, std::string& result_str, int filter_deep, bool check_only, bool bTrim,
            char replace_str = '*');

}  // namespace WordFilter
