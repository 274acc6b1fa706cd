// The time by which the rules go, in seconds.
#pragma once

#include "core/ApiDateTime.h"

/// On the clock of the whole world.
inline std::int64_t Now() { return std::int64_t(ApiDateTime::SecondsFromBeginUTC()); }
/// On the player's wall, where days begin at midnight.
inline std::int64_t LocalNow() { return std::int64_t(ApiDateTime::SecondsFromBegin()); }
