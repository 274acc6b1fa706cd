// The names of those events of levels and daily rewards that bring a part of a record: a code, or a list.
#pragma once

#include "core/EventDefs.h"
#include "protocol/gifts.h"
#include "protocol/levels.h"

namespace EventDefs {

inline constexpr EventName<std::vector<GCMonstersInLevel::MonsterCell>> MonstersInLevel{"MonstersInLevel"};
inline constexpr EventName<GCDailySigninResult::EResult> DailySigninEvent{"DailySigninEvent"};

}  // namespace EventDefs
