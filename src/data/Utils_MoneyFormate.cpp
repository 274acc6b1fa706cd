/*
 * Turns amounts and seconds into short texts, with the words for units taken from the table of
 * texts. Amounts go through a list of units, which depends on the language, and are cut down to
 * whole units. Durations are split by division and remainder, either with words, with a separator,
 * or as a clock.
 */
#include "data/Utils_MoneyFormate.h"

#include <fmt/format.h>

#include "core/GameConfig.h"
#include "core/typeParser.h"
#include "data/Texts.h"

namespace {

/// From that amount on, the rest is only hinted at.
constexpr std::int64_t most = 2147483647;

// An amount of at least `from` is divided by `size`. The two differ where a unit sets in late:
// 99999 stays in full though "wan" counts ten thousands, and 123456 becomes 12 of them.
struct Unit {
    std::int64_t from, size;
    const char* key;
};
// The largest unit stands first, because the first one that fits is taken.
constexpr Unit chinese[] = {{100000000, 100000000, "yi"}, {100000, 10000, "wan"}};
constexpr Unit english[] = {{1000000000, 1000000000, "billion"}, {1000000, 1000000, "million"}, {1000, 1000, "kilo"}};

template <std::size_t count>
std::string Shorten(std::int64_t value, const Unit (&units)[count]) {
    for (const Unit& unit : units) {
        if (value < unit.from) continue;
        // Division drops the rest, so 1999 gives 1 "kilo". Five billion is first cut to `most` and
        // gives 2 "billion" with a plus.
        const std::string text =
            std::to_string(std::min(value, most) / unit.size) + TemplateLocalText::GetText(unit.key);
        return value >= most ? text + "+" : text;
    }
    // Small amounts end up here, and so do all negative ones, since they lie below each `from`.
    return std::to_string(value);
}

std::string Text(const char* key) { return TemplateLocalText::GetText(key); }

}  // namespace

std::string Utils_MoneyFormate::GetFormatedIntValue(std::int64_t value) {
    return GameConfig::GetLanguage() == 0 ? Shorten(value, english) : Shorten(value, chinese);
}

std::string Utils_MoneyFormate::GetFormatedTimeValue(int seconds, bool withSeconds, bool isZero) {
    if (isZero) return "0" + Text("seconds");
    if (seconds < 60 && !withSeconds) return Text("justnow");
    seconds = std::max(seconds, 0);  // since a moment that lies ahead when the clock was set back
    std::string text;
    if (seconds >= 3600) text += std::to_string(seconds / 3600) + Text("hours");
    // Tested against the whole duration, so that full hours keep their minutes: 3605 gives 1 hour,
    // 0 minutes and, if wanted, 5 seconds.
    if (seconds >= 60) text += std::to_string(seconds % 3600 / 60) + Text("minutes");
    if (withSeconds) text += std::to_string(seconds % 60) + Text("seconds");
    return std::string(typeParser::Trim(text));  // the blanks are for what follows
}

std::string Utils_MoneyFormate::GetFormatedTimeValueWith(int seconds, bool withSeconds, bool isZero,
                                                         const std::string& separator) {
    if (isZero) return "0" + Text("seconds");
    if (seconds < 60 && !withSeconds) return Text("justnow");
    // Minutes get a leading zero only behind hours: 307 seconds begin with "5", 3907 with "1", the
    // separator and "05".
    const std::string minutes = seconds >= 3600
                                    ? fmt::format("{}{}{:02}", seconds / 3600, separator, seconds % 3600 / 60)
                                    : std::to_string(seconds / 60);
    return minutes + separator + (withSeconds ? fmt::format("{:02}", seconds % 60) : "");
}

std::string Utils_MoneyFormate::Duration(int seconds) {
    constexpr int day = 24 * 3600;
    const std::string days = seconds >= day ? fmt::format("{}.", seconds / day) : "";
    // A day is a whole number of hours, so only the hours need the rest of the day. For 93784 that
    // rest is 7384, which gives 02, then 03 and 04.
    return days + fmt::format("{:02}:{:02}:{:02}", seconds % day / 3600, seconds % 3600 / 60, seconds % 60);
}
