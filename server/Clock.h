// The time by which the rules go, in seconds since 1970 on the server's own wall, where days begin at midnight.
#pragma once

#include "core/ApiDateTime.h"

inline std::int64_t Now() { return std::int64_t(ApiDateTime::SecondsFromBegin()); }
using ApiDateTime::SecondsSince;
