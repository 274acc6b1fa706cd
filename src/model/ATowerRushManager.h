// The tower as the avatar climbs it by itself: a floor every so many seconds, and what each brought.
#pragma once

#include <cstdint>
#include <map>
#include <vector>

class ATowerRushManager {
public:
    bool rushing() const { return secondsPerCount > 0; }
    /// The climb begins now; with 0 it ends.
    void OnSetSecondsPerCount(int seconds);
    /// Seconds until so many floors are done.
    std::int64_t OnGetLastTime(int lastCount) const;
    /// Up to that floor, with the items found there and their counts.
    void OnReceiveRushResult(int floor, const std::vector<int>& itemIDs, const std::vector<int>& itemNums);
    void OnRushStop();

    std::vector<int> lItemIDs;  // in order of arrival
    std::map<int, int> dItemNums;
    std::map<int, std::vector<std::pair<int, int>>> dCountsItemNums;  // by floor

private:
    int secondsPerCount = 0;
    std::int64_t receiveTime = 0;
};
