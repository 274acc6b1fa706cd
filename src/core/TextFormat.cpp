/*
 * Copies the text up to each brace, then puts in an argument or the brace itself. With "Ann" and
 * "5", "{0} has {1} gold" becomes "Ann has 5 gold".
 */
#include "core/TextFormat.h"

#include <charconv>

std::string FormatText(std::string_view format, const std::vector<std::string>& arguments) {
    std::string text;
    while (!format.empty()) {
        const std::size_t open = std::min(format.find('{'), format.size());
        text += format.substr(0, open);
        format.remove_prefix(open);
        if (format.empty()) break;
        std::size_t index = 0;
        const auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), index);
        // The end is tested before *end is read, since a text may stop after "{1".
        const bool isPlace = error == std::errc() && end != format.data() + format.size() && *end == '}';
        if (isPlace && index < arguments.size()) {
            text += arguments[index];
            format.remove_prefix(std::size_t(end - format.data()) + 1);
        } else {
            // One character is passed over, so "{{0}" still fills its inner place.
            text += '{';
            format.remove_prefix(1);
        }
    }
    return text;
}
