// Rewards that open one after the other: which of them the player can take now. Client and server go by the same rules.
#pragma once

#include <cstdint>

#include "core/ApiDateTime.h"
#include "data/Payments.h"
#include "model/AAvatarCommon.h"

namespace DayRewards {

enum class State { Open, Taken, Locked };

/// One a day, in the order of the list, however long he was away.
State OfCheckIn(const AAvatarCommon& avatar, int day, std::int64_t now);
/// Each opens on its day since the avatar was made, and stays open.
State OfSignIn(const AAvatarCommon& avatar, int day, std::int64_t now);
/// What his month card brings today; locked without one.
State OfCard(const AAvatarCommon& avatar, std::int64_t now);
/// For what he has paid in the running offer; with the next one the server begins anew.
State OfPayments(const AAvatarCommon& avatar, const APayPlusRewardData& reward);
inline constexpr std::int64_t secondsOfOffer = 3 * ApiDateTime::secondsOfDay;  // one after the other since 1970

}  // namespace DayRewards
