#include "core/ApiDateTime.h"

#include <algorithm>
#include <cstdlib>

namespace ApiDateTime {
namespace {

/// Whether the pair of days is over by then.
bool EndsWithin(std::uint64_t seconds) {
    const std::uint64_t now = SecondsFromBegin();
    return TwoDaysOf(now) != TwoDaysOf(now + seconds);
}

}  // namespace

std::uint64_t SecondsFromBegin(const std::tm& time) {
    std::tm copy = time;
    return std::uint64_t(timegm(&copy));
}
std::uint64_t SecondsFromBegin() {
    return std::uint64_t(std::time(nullptr) + (serverIsAhead ? *serverIsAhead : LocalZone()));
}
std::uint64_t SecondsFromBeginUTC() { return std::uint64_t(std::time(nullptr)); }

std::int64_t LocalZone() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return timegm(&local) - now;
}

std::tm TimeFromSeconds(std::int64_t seconds) {
    const std::time_t time = seconds < 0 ? 0 : seconds;
    std::tm result{};
    gmtime_r(&time, &result);
    return result;
}

int SecondsFromToday(const std::tm& time) { return time.tm_hour * 3600 + time.tm_min * 60 + time.tm_sec; }
int SecondsFromToday() { return SecondsFromToday(TimeFromSeconds(std::int64_t(SecondsFromBegin()))); }

std::int64_t SecondsSince(std::int64_t moment) {
    constexpr std::int64_t clockError = 5;  // that the player's clock may be behind the server's
    const auto now = std::int64_t(SecondsFromBegin());
    return moment > now + clockError ? now : now - moment;
}

std::uint64_t Today() {
    constexpr int clockError = 2;
    return DayOf(SecondsFromBegin() - clockError);
}

bool IsSameDay(std::uint64_t seconds) { return IsSameDay(seconds, SecondsFromBegin()); }
bool WasToday(std::uint64_t seconds) { return !IsNewDay(DayOf(SecondsFromBegin()), DayOf(seconds)); }
bool IsSameWeek(std::uint64_t seconds) { return IsSameWeek(seconds, SecondsFromBegin()); }
bool IsSameTwoDays(std::uint64_t seconds) { return TwoDaysOf(seconds) == TwoDaysOf(SecondsFromBegin()); }

bool IsBetweenTwoDays(std::uint64_t seconds) {
    return std::abs(std::int64_t(seconds - SecondsFromBegin())) <= secondsOfTwoDays;
}
bool IsInContinuousTwoDays(std::uint64_t seconds) {
    return std::abs(std::int64_t(DayOf(seconds) - DayOf(SecondsFromBegin()))) == 1;
}

bool IsFiveMinuteBeforeOneDay() { return EndsWithin(300); }
bool IsFiveMinuteBeforeTwoDays() { return EndsWithin(18000); }

std::uint64_t FirstSecondOfWeek(std::uint64_t now) {
    constexpr std::uint64_t firstMonday = 4 * secondsOfDay;
    return now < firstMonday ? 0 : now - (now - firstMonday) % secondsOfWeek;
}
std::uint64_t FirstSecondOfTwoDays(std::uint64_t now) { return now - now % secondsOfTwoDays; }

}  // namespace ApiDateTime

SameDay::SameDay(const std::tm& time)
    : m_iSeconds(std::uint32_t(std::max<std::int64_t>(std::int64_t(ApiDateTime::SecondsFromBegin(time)), 0))) {}

bool SameDay::CheckSameDay(const std::tm& now, std::uint32_t demarcation) {
    const auto seconds = std::int64_t(ApiDateTime::SecondsFromBegin(now));
    if (seconds < 0) return false;
    constexpr auto day = std::uint32_t(ApiDateTime::secondsOfDay);
    const auto dayOf = [&](std::uint32_t moment) { return (moment - demarcation + day) / day; };
    const std::uint32_t before = dayOf(m_iSeconds), today = dayOf(std::uint32_t(seconds));
    if (before < today) m_iSeconds = std::uint32_t(seconds);
    return before == today;
}
