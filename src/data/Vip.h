// VIP levels and what each of them grants.
#pragma once

#include <array>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "data/DataSet.h"

enum class EVipWelfare {
    EnergyGift,
    EnergyMaxPlus,
    BagCellGift,
    NormalLevelHasCD,
    EliteLevelHasCD,
    DevilLevelHasCD,
    CanAstralUseDiamond,
    EnergyBuyCount,
    GoldExchangeCount,
    DailyMissionRefreshCount,
    EliteLevelBuyCount,
    DevilLevelBuyCount,
    ArenaBuyCount,
    MatchPvpBuyCount,
    CanBuyConpon,
    DevilTreasure,
    OnekeyAstral,
    OnekeyChoujiang,
    GoldMinerCount,
    ExchangePrestigeCount,
    canExchangePrestige1,
    canExchangePrestige2,
    canStrength10,
    canSkillStrenth10,
    Num
};

struct AVipData {
    int id = 0, vipLevel = 0;
    bool bCanLevelUp = false;
    int vipExp = 0;  // needed for this level
    std::string sDes, sIcon;
    int rewardID = 0;                                          // an AVipRewardData
    std::array<int, std::size_t(EVipWelfare::Num)> dValues{};  // counts and amounts; what is only granted is 1
};

class AVipDataLoader : public Registry<AVipDataLoader> {
public:
    /// The first one with an id and the first one of a level count.
    void OnAddData(AVipData data);
    const AVipData* GetVipData(int id) const;
    const AVipData* GetVipDataByVipLevel(int vipLevel) const;
    int GetVipValue(int vipLevel, EVipWelfare eWelfare) const;
    /// The lowest level that grants it, or -1.
    int GetMinVipLvWithWelfare(EVipWelfare eWelfare) const;
    /// The level that so much experience reaches, never below `preLevel`.
    int TestVipLevel(int preLevel, int exp) const;

private:
    std::deque<AVipData> rows;
    std::map<int, const AVipData*> dData, dLevelVipData;
};

struct AVipRewardData {
    int id = 0;
    std::vector<std::pair<int, int>> rewardList;  // item and count
};
struct AVipRewardDataLoader : Rows<AVipRewardData>, Registry<AVipRewardDataLoader> {
    const AVipRewardData* GetVipData(int id) const { return Find(id); }
};
