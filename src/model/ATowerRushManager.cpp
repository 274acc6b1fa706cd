/*
 * Reckons the end of each floor from the start and the pace, and gathers the finds both in total
 * and by floor.
 */
#include "model/ATowerRushManager.h"

#include <algorithm>

#include "model/ATimeManagerClient.h"

void ATowerRushManager::OnSetSecondsPerCount(int seconds) {
    secondsPerCount = seconds;
    receiveTime = ATimeManagerClient::TotalSeconds();
}

std::int64_t ATowerRushManager::OnGetLastTime(int lastCount) const {
    if (lastCount < 0) return 0;
    // With 30 seconds a floor, begun at 1000, two floors at 1040 have 20 seconds left; past the
    // end it turns negative.
    return receiveTime + std::int64_t(lastCount) * secondsPerCount - ATimeManagerClient::TotalSeconds();
}

void ATowerRushManager::OnReceiveRushResult(int floor, const std::vector<int>& itemIDs,
                                            const std::vector<int>& itemNums) {
    for (std::size_t i = 0; i < std::min(itemIDs.size(), itemNums.size()); ++i) {
        // Has to come before the sum below, which creates the entry and would hide that the item
        // is new.
        if (!dItemNums.contains(itemIDs[i])) lItemIDs.push_back(itemIDs[i]);
        dItemNums[itemIDs[i]] += itemNums[i];
        dCountsItemNums[floor].emplace_back(itemIDs[i], itemNums[i]);
    }
}

void ATowerRushManager::OnRushStop() {
    lItemIDs.clear();
    dItemNums.clear();
    dCountsItemNums.clear();
}
