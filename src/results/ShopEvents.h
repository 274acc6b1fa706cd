// The names of those events of shops and gifts that bring a part of a record: a code, or a list.
#pragma once

#include "core/EventDefs.h"
#include "protocol/gifts.h"
#include "protocol/shops.h"

namespace EventDefs {

inline constexpr EventName<GCRandomShopBuyResult::EResult> RandmoShopBuyEvent{"RandmoShopBuyEvent"};
inline constexpr EventName<std::vector<GCPayLotteryLogResult::LogData>> PayLottleRecord{"PayLottleRecord"};
inline constexpr EventName<GCAdsRewardedResult::EResult> AdsRewardedEvent{"AdsRewardedEvent"};

}  // namespace EventDefs
