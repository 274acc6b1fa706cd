#include "data/ItemRules.h"

namespace StaticFuns {

engine::Color GetQualityColor(EPropQuality quality, bool isEquipment) {
    constexpr engine::Color colors[] = {
        {1, 1, 1}, {0, 1, 0}, {0, 0.8f, 0.8f}, {1, 0, 1}, {0.8f, 0.8f, 0}, {1, 0.92156863f, 0.015686275f}, {1, 0, 0}};
    const int band = isEquipment ? (int(quality) + 1) / 4 + 1 : int(quality);
    return band >= 0 && band < int(std::size(colors)) ? colors[band] : engine::Color{0.5f, 0.5f, 0.5f};
}

bool IsDiamondPaper(const AContentBase& item) {
    return item.m_ePropType == EPropType::CommonProp && item.m_iDetailType >= int(EPropDetailType::DiamondPaper_Min) &&
           item.m_iDetailType <= int(EPropDetailType::DiamondPaper_Max);
}

bool IsReelPaper(const AContentBase& item) {
    return IsDiamondPaper(item) ||
           (item.m_ePropType == EPropType::CommonProp && item.m_iDetailType == int(EPropDetailType::EquipPaper));
}

bool IsShenqi(const AEquipContent& equip) {
    return equip.m_iDetailType >= int(EEquipType::wing) && equip.m_iDetailType <= int(EEquipType::God5);
}

std::int64_t CalcPower(const std::vector<std::pair<std::string, int>>& stats) {
    constexpr std::pair<std::string_view, int> tenths[] = {{"hp", 1},      {"phyatt", 10},    {"skiatt", 40},
                                                           {"phydef", 20}, {"skidef", 20},    {"crit", 10},
                                                           {"crires", 30}, {"critdam", 2000}, {"reddam", 200}};
    std::int64_t power = 0;
    for (const auto& [stat, value] : stats) {
        for (const auto& [name, worth] : tenths) {
            if (stat == name) power += std::int64_t(value) * worth;
        }
    }
    return power / 10;
}

}  // namespace StaticFuns
