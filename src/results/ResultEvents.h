// The names of those events that bring a part of a record: a code, or a list.
#pragma once

#include "core/EventDefs.h"
#include "protocol/game.h"

namespace EventDefs {

// The template argument is the type that a listener gets. SessionEvents.h defines this name in the
// same namespace, as it does BindUpdateEvent, so one source file can't include both headers.
inline constexpr EventName<std::vector<GCAvatarListNotifyData::Avatar>> ReceiveAvatarListEvent{"AvatarListEvent"};
inline constexpr EventName<GCStrenghthenResult::EResult> EquipStrengthenEvent{"EquipStrengthenEvent"};
// ShopEvents.h defines this name too, with PayLottleRecord and AdsRewardedEvent. The same limit
// holds there: a source takes one header or the other, and the types in both have to stay alike.
inline constexpr EventName<GCRandomShopBuyResult::EResult> RandmoShopBuyEvent{"RandmoShopBuyEvent"};
inline constexpr EventName<std::vector<GCMonstersInLevel::MonsterCell>> MonstersInLevel{"MonstersInLevel"};
inline constexpr EventName<GCEmbedDiamondResult::EResult> EmbedEvent{"EmbedEvent"};
inline constexpr EventName<GCSculptureResult::EResult> SculptureEvent{"SculptureEvent"};
inline constexpr EventName<GCSkillStrengthenResult::EResult> SkillUpdate{"SkillUpdate"};
// Here, and in MyRankEvent, the whole record is handed on instead of a part.
inline constexpr EventName<GCTopResult> RankEvent{"RankEvent"};
inline constexpr EventName<GCTopMyRankResult> MyRankEvent{"MyRankEvent"};
inline constexpr EventName<std::vector<SelectArenaChallengeLogResult::ArenaChallengeLog>> PVPBroadcaset{
    "PVPBroadcaset"};
inline constexpr EventName<GCWorldBossBuyBuffResult::EResult> WorldBossBuff{"WorldBossBuff"};
inline constexpr EventName<GCMultiPKResult::EResult> MultiPVP{"MultiPVP"};
inline constexpr EventName<GCPVPBuyHonorFightTimesResult::EResult> PVPBuyNum{"PVPBuyNum"};
inline constexpr EventName<GCCompositeResult::EResult> CompositeEvent{"CompositeEvent"};
inline constexpr EventName<GCGodEquipUpgradeResult::EGodEquipUpgradeResult> GodEquipUpgrade{"GodEquipUpgrade"};
inline constexpr EventName<GCKingGameBetrayResult::EResult> KingBetray{"KingBetray"};
inline constexpr EventName<std::vector<GCPayLotteryLogResult::LogData>> PayLottleRecord{"PayLottleRecord"};
// Binding and unbinding share this event. A listener has to ask the variant which of the two it
// holds before it reads the code.
inline constexpr EventName<std::variant<GCBindAccountResult::EResult, GCUnbindAccountResult::EResult>> BindUpdateEvent{
    "BindUpdateEvent"};
inline constexpr EventName<GCAdsRewardedResult::EResult> AdsRewardedEvent{"AdsRewardedEvent"};
inline constexpr EventName<GCDailySigninResult::EResult> DailySigninEvent{"DailySigninEvent"};

}  // namespace EventDefs
