/*
 * Derives colours, frames, wearing levels and fight power from the fields of an item record. The
 * functions keep no state; the two power functions share one table of worths, of which CalcPower
 * uses only the front part.
 */
#include "data/ItemRules.h"

#include <span>

#include "core/InitValueDefs.h"

using namespace InitValueDefs;

namespace {

/// What one of each is worth; those that make up the power of an item come first.
constexpr std::pair<std::string_view, float> worthOfStats[] = {
    {"hp", cFightPower_Hp},          {"phyatt", cFightPower_Phyatt},   {"skiatt", cFightPower_Skillatt},
    {"phydef", cFightPower_Phydef},  {"skidef", cFightPower_SkillDef}, {"crit", cFightPower_Crit},
    {"crires", cFightPower_Critres}, {"critdam", cFightPower_Cridam},  {"reddam", cFightPower_Reddam},
    {"trudam", cFightPower_Trudam},  {"phystr", cFightPower_Phystr},   {"skiint", cFightPower_Intelli}};
// Counts from the front of the table, so a new entry before "trudam" changes which stats CalcPower
// sees.
constexpr std::size_t statsOfItems = 9;

}  // namespace

namespace StaticFuns {

engine::Color GetQualityColor(EPropQuality quality, bool isEquipment) {
    constexpr engine::Color colors[] = {
        {1, 1, 1}, {0, 1, 0}, {0, 0.8f, 0.8f}, {1, 0, 1}, {0.8f, 0.8f, 0}, {1, 0.92156863f, 0.015686275f}, {1, 0, 0}};
    // For equipment White to Blue give band 1, Purple to Red give 2, and Red16 gives 22 / 4 + 1 =
    // 6, the last colour. Other items use the quality as the index, so from Red2 on they get the
    // grey below.
    const int band = isEquipment ? (int(quality) + 1) / 4 + 1 : int(quality);
    return band >= 0 && band < int(std::size(colors)) ? colors[band] : engine::Color{0.5f, 0.5f, 0.5f};
}

int GetFrame(const AContentBase& item) {
    // Goes by the class of the record, not by its m_ePropType.
    const auto* const equip = dynamic_cast<const AEquipContent*>(&item);
    return equip ? GetFrame(*equip, equip->m_ePropQuality) : int(item.m_ePropQuality) + 1;
}

bool IsDiamondPaper(const AContentBase& item) {
    // The type is tested too, because the detail type means a slot or a gem kind in other records.
    return item.m_ePropType == EPropType::CommonProp && item.m_iDetailType >= int(EPropDetailType::DiamondPaper_Min) &&
           item.m_iDetailType <= int(EPropDetailType::DiamondPaper_Max);
}

bool IsReelPaper(const AContentBase& item) {
    return IsDiamondPaper(item) ||
           (item.m_ePropType == EPropType::CommonProp && item.m_iDetailType == int(EPropDetailType::EquipPaper));
}

bool IsShenqi(const AEquipContent& equip) {
    // Relies on wing to God5 standing next to each other in the enum.
    return equip.m_iDetailType >= int(EEquipType::wing) && equip.m_iDetailType <= int(EEquipType::God5);
}

int GetSlotLevel(EEquipType slot) {
    constexpr std::pair<EEquipType, int> levels[] = {
        {EEquipType::God2, 40}, {EEquipType::God3, 60}, {EEquipType::God4, 80}, {EEquipType::God5, 100}};
    const auto found = std::ranges::find(levels, slot, &std::pair<EEquipType, int>::first);
    return found == std::end(levels) ? 1 : found->second;
}

int MinLevelOf(const AEquipContent& equip) { return std::max(equip.m_iMinUseLevel, GetSlotLevel(equip.m_eEquipType)); }

// Searches the whole table, including the stats that CalcPower leaves out.
double GetParamFightPower(std::string_view sParam, int ivalue) {
    for (const auto& [name, worth] : worthOfStats) {
        if (sParam == name) return float(ivalue) * worth;
    }
    return 0;
}

std::int64_t CalcPower(const std::vector<std::pair<std::string, int>>& stats) {
    double power = 0;
    for (const auto& [stat, value] : stats) {
        for (const auto& [name, worth] : std::span(worthOfStats).first(statsOfItems)) {
            if (stat == name) power += double(value) * worth;
        }
    }
    // The fraction is cut once, after the sum, so two stats worth 0.6 each give 1.
    return std::int64_t(power);
}

}  // namespace StaticFuns
