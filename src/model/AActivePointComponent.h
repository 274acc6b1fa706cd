// The points of the day: what the avatar has done for them, and which rewards it has taken.
#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "data/Activities.h"

struct GCActivePointRewardResult;

struct AActivePoint {
    bool IsFinished() const { return FinishedTimes >= data->m_iTimes; }
    void IncreaseFinishTimes(int step) { FinishedTimes = std::min(FinishedTimes + step, data->m_iTimes); }
    std::string ToDBString() const;

    const AActivePointData* data = nullptr;  // of the present tables
    int FinishedTimes = 0;
};
struct AActivePointReward {
    const AActivePointRewardData* data = nullptr;
    bool bGet = false;
};

class AActivePointComponent {
public:
    /// One for each thing that brings points, in the order of the table.
    std::vector<AActivePoint> LookupAllActivePoint() const;
    /// Nothing for what he hasn't done, and for what the tables don't know.
    std::optional<AActivePoint> LookupActivePointByID(int iID) const;
    std::vector<AActivePointReward> LookupAllActivePointPReward() const;
    bool IsGettedReward(int iRewardID) const { return rewards.contains(iRewardID); }
    int CurrentActivePoint() const;
    int TotalActivePoint() const;

    /// "3:2,5:1|2" tells how often each thing was done and, behind the bar, which rewards were taken. Any other text
    /// changes nothing.
    void ActivePointFromDBString(std::string_view dbString);
    void OnReceiveActivePointReward(const GCActivePointRewardResult& result);
    /// For testers, in the log.
    void PrintStatus() const;

private:
    std::map<int, int> finishedTimes;  // by what was done
    std::set<int> rewards;
};
