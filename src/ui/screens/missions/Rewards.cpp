#include "ui/screens/missions/Rewards.h"

#include "ui/framework/Items.h"

void ShowMissionRewards(const Cell& screen, std::span<const std::pair<int, int>> rewards) {
    ShowItems(screen, "AwardList", RewardsForMe(rewards), [](const AContentBase& item, int count) {
        const bool isMoney = item.m_ePropType == EPropType::ParamProp;
        return ItemLook{std::to_string(count), isMoney ? "" : LevelOf(item)};
    });
}
