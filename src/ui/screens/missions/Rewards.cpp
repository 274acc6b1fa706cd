#include "ui/screens/missions/Rewards.h"

#include "ui/framework/Items.h"

void ShowMissionRewards(const Cell& screen, std::span<const std::pair<int, int>> rewards) {
    const auto items = RewardsForMe(rewards);
    auto reward = items.begin();
    for (const Cell& cell : screen.Rows("AwardList", items.size())) {
        const auto& [item, count] = *reward++;
        const bool isMoney = item->m_ePropType == EPropType::ParamProp;
        ShowItem(cell, *item, {std::to_string(count), isMoney ? "" : fmt::format("lv.{}", item->m_iLevel)});
    }
}
