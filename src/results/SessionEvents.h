// The names of those events of the sign-in that bring a part of a record: a code, or a list.
#pragma once

#include "core/EventDefs.h"
#include "protocol/common.h"
#include "protocol/signin.h"

namespace EventDefs {

inline constexpr EventName<std::vector<GCAvatarListNotifyData::Avatar>> ReceiveAvatarListEvent{"AvatarListEvent"};
inline constexpr EventName<std::variant<GCBindAccountResult::EResult, GCUnbindAccountResult::EResult>> BindUpdateEvent{
    "BindUpdateEvent"};

}  // namespace EventDefs
