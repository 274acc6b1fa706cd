// The names of those events of fights and contests that bring a part of a record: a code, or a list.
#pragma once

#include "core/EventDefs.h"
#include "protocol/arena.h"
#include "protocol/duels.h"
#include "protocol/king.h"
#include "protocol/melee.h"
#include "protocol/worldboss.h"

namespace EventDefs {

inline constexpr EventName<std::vector<SelectArenaChallengeLogResult::ArenaChallengeLog>> PVPBroadcaset{
    "PVPBroadcaset"};
inline constexpr EventName<GCWorldBossBuyBuffResult::EResult> WorldBossBuff{"WorldBossBuff"};
inline constexpr EventName<GCMultiPKResult::EResult> MultiPVP{"MultiPVP"};
inline constexpr EventName<GCPVPBuyHonorFightTimesResult::EResult> PVPBuyNum{"PVPBuyNum"};
inline constexpr EventName<GCKingGameBetrayResult::EResult> KingBetray{"KingBetray"};

}  // namespace EventDefs
