// The names of those events of skills and equipment that bring a part of a record: a code, or a list.
#pragma once

#include "core/EventDefs.h"
#include "protocol/bag.h"
#include "protocol/refinery.h"
#include "protocol/skills.h"

namespace EventDefs {

inline constexpr EventName<GCStrenghthenResult::EResult> EquipStrengthenEvent{"EquipStrengthenEvent"};
inline constexpr EventName<GCEmbedDiamondResult::EResult> EmbedEvent{"EmbedEvent"};
inline constexpr EventName<GCSculptureResult::EResult> SculptureEvent{"SculptureEvent"};
inline constexpr EventName<GCSkillStrengthenResult::EResult> SkillUpdate{"SkillUpdate"};
inline constexpr EventName<GCCompositeResult::EResult> CompositeEvent{"CompositeEvent"};
inline constexpr EventName<GCGodEquipUpgradeResult::EGodEquipUpgradeResult> GodEquipUpgrade{"GodEquipUpgrade"};

}  // namespace EventDefs
