// Times as whole seconds since 1970, and whether two of them fall on one day, week or pair of days. Weeks begin on
// Monday.
#pragma once

#include <cstdint>
#include <ctime>
#include <optional>

namespace ApiDateTime {

inline constexpr std::int64_t secondsOfDay = 86400, secondsOfWeek = 7 * secondsOfDay,
                              secondsOfTwoDays = 2 * secondsOfDay;

/// On the clock on the server's wall, whatever the player's time zone: days begin at its midnight. All moments that are
/// stored or travel are such. Until the server has told its time, it is the clock on the player's wall.
std::uint64_t SecondsFromBegin();
/// On the clock of the whole world, as this machine knows it.
std::uint64_t SecondsFromBeginUTC();
/// By how many seconds this machine's own wall is ahead of that now: summer time comes and goes.
std::int64_t LocalZone();
/// The same of the server's, once it has told its time.
inline std::optional<std::int64_t> serverIsAhead;
std::uint64_t SecondsFromBegin(const std::tm& time);

/// A negative time counts as 0.
std::tm TimeFromSeconds(std::int64_t seconds);
/// Since midnight; without a time, on the server's wall.
int SecondsFromToday(const std::tm& time);
int SecondsFromToday();

constexpr std::uint64_t DayOf(std::uint64_t seconds) { return seconds / secondsOfDay; }
/// 1970 began on a Thursday.
constexpr std::uint64_t WeekOf(std::uint64_t seconds) { return (seconds + 3 * secondsOfDay) / secondsOfWeek; }
constexpr std::uint64_t TwoDaysOf(std::uint64_t seconds) { return seconds / secondsOfTwoDays; }

constexpr bool IsSameDay(std::uint64_t a, std::uint64_t b) { return DayOf(a) == DayOf(b); }
constexpr bool IsSameWeek(std::uint64_t a, std::uint64_t b) { return WeekOf(a) == WeekOf(b); }
/// Whether today is a new day after that one: what comes once a day comes then. A clock that is set back over midnight
/// brings no day again. What is noted of a day still further ahead comes from a clock that was wrong.
constexpr bool IsNewDay(std::uint64_t today, std::uint64_t noted) { return today > noted || noted > today + 1; }

// With the present moment, on the server's wall.

/// For waits. A moment that still lies ahead was noted before the clock was set back: it counts as long ago.
std::int64_t SecondsSince(std::int64_t moment);
bool IsSameDay(std::uint64_t seconds);
/// For whoever asks the server once a day: a little late, so that it has begun the new one, too.
std::uint64_t Today();
/// No new day has begun since then.
bool WasToday(std::uint64_t seconds);
bool IsSameWeek(std::uint64_t seconds);
bool IsSameTwoDays(std::uint64_t seconds);
/// At most two days away from it.
bool IsBetweenTwoDays(std::uint64_t seconds);
/// On the day before or after it.
bool IsInContinuousTwoDays(std::uint64_t seconds);
bool IsFiveMinuteBeforeOneDay();   // before the end of a pair of days
bool IsFiveMinuteBeforeTwoDays();  // five hours, whatever its name says
std::uint64_t FirstSecondOfWeek(std::uint64_t now = SecondsFromBegin());
std::uint64_t FirstSecondOfTwoDays(std::uint64_t now = SecondsFromBegin());

}  // namespace ApiDateTime

/// Notices when a new day has begun.
class SameDay {
public:
    explicit SameDay(std::uint32_t seconds) : m_iSeconds(seconds) {}
    explicit SameDay(const std::tm& time);

    std::uint32_t Seconds() const { return m_iSeconds; }
    /// Whether it is still the day of the last time. Days begin that many seconds after midnight.
    bool CheckSameDay(const std::tm& now, std::uint32_t demarcation);

private:
    std::uint32_t m_iSeconds;
};
