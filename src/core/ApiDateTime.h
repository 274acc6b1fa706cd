// Times as whole seconds since 1970, and whether two of them fall on one day. The server's clock is that of
// core/UEventUpdater.h; these follow it.
#pragma once

#include <cstdint>
#include <ctime>

namespace ApiDateTime {

/// On the clock on the player's wall, whatever the time zone: days begin at his midnight. And on that of the whole
/// world, which is what travels as the server's time.
std::uint64_t SecondsFromBegin();
std::uint64_t SecondsFromBeginUTC();
/// Of this machine's clock, in seconds; both of the above follow the server's.
inline std::int64_t serverIsAhead = 0;
std::uint64_t SecondsFromBegin(const std::tm& time);

/// A negative time counts as 0.
std::tm TimeFromSeconds(std::int64_t seconds);

constexpr std::uint64_t DayOf(std::uint64_t seconds) { return seconds / 86400; }
constexpr bool IsSameDay(std::uint64_t a, std::uint64_t b) { return DayOf(a) == DayOf(b); }
/// With today, on the player's wall.
bool IsSameDay(std::uint64_t seconds);

}  // namespace ApiDateTime
