/*
 * Keeps the VIP rows and finds them by id or by level through two maps of pointers into one store.
 * The questions about grants and experience build on the map of levels.
 */
#include "data/Vip.h"

void AVipDataLoader::OnAddData(AVipData data) {
    // The maps point at this row. A deque leaves its elements in place when it grows at the end; a
    // vector would move them.
    const AVipData& row = rows.emplace_back(std::move(data));
    dData.try_emplace(row.id, &row);
    dLevelVipData.try_emplace(row.vipLevel, &row);
}

const AVipData* AVipDataLoader::GetVipData(int id) const { return ValueIn(dData, id); }

const AVipData* AVipDataLoader::GetVipDataByVipLevel(int vipLevel) const { return ValueIn(dLevelVipData, vipLevel); }

int AVipDataLoader::GetVipValue(int vipLevel, EVipWelfare eWelfare) const {
    const AVipData* const level = GetVipDataByVipLevel(vipLevel);
    return level ? level->dValues[std::size_t(eWelfare)] : 0;
}

int AVipDataLoader::GetMinVipLvWithWelfare(EVipWelfare eWelfare) const {
    // The map is sorted by level, so the first hit is the lowest.
    for (const auto& [level, data] : dLevelVipData) {
        if (data->dValues[std::size_t(eWelfare)] >= 1) return level;
    }
    return -1;
}

int AVipDataLoader::TestVipLevel(int preLevel, int exp) const {
    int level = preLevel;
    // Climbs until a level is missing or costs too much. If levels 1 to 3 need 100, 200 and 300,
    // then 250 leads from 0 to 2.
    for (int next = std::max(1, preLevel);; ++next) {
        const AVipData* const data = GetVipDataByVipLevel(next);
        if (!data || data->vipExp > exp) return level;
        level = next;
    }
}
