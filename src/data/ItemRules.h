// What the kind and the quality of an item mean, and what stats are worth in a fight.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "data/Items.h"
#include "engine/Math.h"

namespace StaticFuns {

/// Equipment has many qualities for each colour; everything else one.
engine::Color GetQualityColor(EPropQuality quality, bool isEquipment);
/// The number of its picture, of ordinary equipment.
constexpr int GetDetailedQuality(EPropQuality quality) { return (int(quality) + 1) / 4 + 2; }

bool IsReelPaper(const AContentBase& item);     // a plan to make something
bool IsDiamondPaper(const AContentBase& item);  // for gems
constexpr bool IsCompositeMaterial(int detailType) { return detailType >= 12 && detailType <= 14; }
bool IsShenqi(const AEquipContent& equip);  // holy equipment, or a wing
/// The number of the picture around a piece of that quality.
inline int GetFrame(const AEquipContent& equip, EPropQuality quality) {
    return IsShenqi(equip) ? int(quality) + 1 : GetDetailedQuality(quality);
}
/// Of what nobody has yet, such as a reward.
int GetFrame(const AContentBase& item);
/// From which level on the player can wear something there.
int GetSlotLevel(EEquipType slot);
/// Of who wears it.
int MinLevelOf(const AEquipContent& equip);

/// What so much of a stat adds to the fight power; 0 for a name that doesn't count.
double GetParamFightPower(std::string_view sParam, int ivalue);

/// The power of an item or a suit with these stats. Some that count for an avatar don't count here.
std::int64_t CalcPower(const std::vector<std::pair<std::string, int>>& stats);
inline std::int64_t CalcPower(int hp, int phyAtt, int skillAtt, int phyDef, int skillDef, int crit, int criRes,
                              int critDam, int redDam) {
    return CalcPower({{"hp", hp},
                      {"phyatt", phyAtt},
                      {"skiatt", skillAtt},
                      {"phydef", phyDef},
                      {"skidef", skillDef},
                      {"crit", crit},
                      {"crires", criRes},
                      {"critdam", critDam},
                      {"reddam", redDam}});
}

}  // namespace StaticFuns
