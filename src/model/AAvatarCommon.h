// A player's character, as client and server share it: its parameters, what follows from them, and what it owns.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/Maps.h"
#include "data/Vip.h"
#include "model/AActivePointComponent.h"
#include "model/AAstralComponent.h"
#include "model/ACreatureBase.h"
#include "model/AEquip.h"
#include "model/AInventoryComponent.h"
#include "model/ALevelComponent.h"
#include "model/AMissionComponent.h"
#include "model/APVPComponent.h"
#include "model/ARandomShopComponent.h"
#include "model/ASkillComponent.h"
#include "model/ASuitComponent.h"

class AAvatarCommon : public ACreatureBase {
public:
    // Without what the VIP level adds.
    static constexpr int cFullEnergy = 200, cCanBuyEnergyTime = 0;
    static constexpr std::int64_t cMaxGold = 2'000'000'000, cMaxMoney = 2'000'000'000, cMaxPrestige = 2'000'000'000;

    AAvatarCommon();

    void reinit(std::int64_t avatarID, const std::string& avatarName, int contentID);
    std::string AvatarName() const;

    /// The number by which players know each other: its last digit, to the base of 9, belongs to the name.
    std::int64_t DisplayAvatarID() const { return FormatAvatarID(AvatarName(), AvatarID); }
    static std::int64_t FormatAvatarID(const std::string& sname, std::int64_t avatarID);
    static std::int64_t DisplayAvatarIDToAvatarID(std::int64_t dID) { return dID / 9; }

    /// Both sides of a fight draw the same numbers, from a place in the table that the server tells; -1 is any place.
    void GenerateRandomSeeds(int startCursor);
    /// From 0 to 9999 while the fight has its numbers, otherwise below `max`.
    int GetOneRandomSeed(int max);
    int RandomCursor() const { return iStartCursor; }

    int GetPhyAtt() const { return GetIntParamValue(ParamNameDefs::PhyAtt); }
    int GetPhyDef() const { return GetIntParamValue(ParamNameDefs::PhyDef); }
    int GetSkillAtt() const { return GetIntParamValue(ParamNameDefs::SkillAtt); }
    int GetSkillDef() const { return GetIntParamValue(ParamNameDefs::SkillDef); }
    int GetTruDam() const { return GetIntParamValue(ParamNameDefs::TruDam); }
    int GetRedDam() const { return GetIntParamValue(ParamNameDefs::RedDam); }
    int GetCrit() const { return GetIntParamValue(ParamNameDefs::Crit); }
    int GetCriRes() const { return GetIntParamValue(ParamNameDefs::CriRes); }
    int GetCritDamage() const { return GetIntParamValue(ParamNameDefs::CritDamage); }
    int GetPhysicalStrength() const { return GetIntParamValue(ParamNameDefs::PhysicalStrength); }
    int GetIntelligence() const { return GetIntParamValue(ParamNameDefs::Intelligence); }
    int GetFightPower() const { return GetIntParamValue(ParamNameDefs::FightPower); }
    int GetHp() const;  // at most; that of a stand-in when it has one
    int GetMp() const;
    int GetCurHp() const { return CurHp(); }
    int GetCurMp() const { return GetIntParamValue(ParamNameDefs::CurMp); }
    int AddCurHp(int iValue);  // no further than GetHp
    int AddCurMp(int iValue);

    int GetContentID() const { return ContentID(); }
    std::int64_t GetCurExp() const { return GetInt64ParamValue(ParamNameDefs::Exp); }
    std::int64_t GetNeededExp() const { return GetInt64ParamValue(ParamNameDefs::MaxExp); }
    std::int64_t GetGold() const { return GetInt64ParamValue(ParamNameDefs::Gold); }
    std::int64_t GetMoney() const { return GetInt64ParamValue(ParamNameDefs::Money); }
    int GetPrestige() const { return GetIntParamValue(ParamNameDefs::Prestige); }
    int GetCookie() const { return GetIntParamValue(ParamNameDefs::Cookie); }
    int GetSkillPoint() const { return GetIntParamValue(ParamNameDefs::SkillPoint); }

    int GetEnergy() const { return GetIntParamValue(ParamNameDefs::Energy); }
    int GetFullEnergy() const { return VipValue(EVipWelfare::EnergyMaxPlus) + cFullEnergy; }
    int GetCanBuyEnergyTimeDaily() const { return VipValue(EVipWelfare::EnergyBuyCount); }
    int GetEnergyInBottle() const { return GetIntParamValue(ParamNameDefs::DailyEnergyBottle); }

    int GetVipExp() const { return GetIntParamValue(ParamNameDefs::VipExp); }
    /// The higher of the level earned and the one lent for a while.
    int GetVipLevel() const;
    int GetTempVipLevel() const;  // 0 when none is lent, or it is no higher
    bool CanGetVipReward(int vipLevel) const;

    int GetMissionProgress() const { return GetIntParamValue(ParamNameDefs::DailyMissionProgress); }
    int GetMissionCompletedTimes() const { return GetIntParamValue(ParamNameDefs::DailyMissionCompletedTimes); }
    int GetMissionRefreshTimes() const { return GetIntParamValue(ParamNameDefs::DailyMissionRefreshTimes); }
    int GetMaxMissionRefreshTimes() const { return VipValue(EVipWelfare::DailyMissionRefreshCount); }
    int GetHonorFightMaxBuyTimes() const;

    int GetEliteLevelCount() const { return GetIntParamValue(ParamNameDefs::ZentroLevelCount); }
    int GetDevilLevelCount() const { return GetIntParamValue(ParamNameDefs::DevilLevelCount); }
    int GetLastLevelCount(CGBuySubLevelCountRequest::EType eType) const;
    int GetBuyedEliteLevelCount() const { return GetIntParamValue(ParamNameDefs::BuyZentroLevelCount); }
    int GetBuyedDevilLevelCount() const { return GetIntParamValue(ParamNameDefs::BuyDevilLevelCount); }
    int GetLastDevilTreasureCount() const;
    static constexpr int GetTreasureMaxCount() { return 3; }
    int GetLastGoldMinerCount() const;
    bool CheckLevelUnlocked(int levelID) const;
    bool CheckLevelHasThrough(int levelID) const;

    int GetCurTowerCount() const { return GetIntParamValue(ParamNameDefs::TowerCurCount); }
    int GetMaxTowerCount() const { return GetIntParamValue(ParamNameDefs::TowerMaxCount); }
    static constexpr int GetMaxTowerFreeTime() { return 1; }  // resets a day
    static constexpr int GetMaxTowerBuyTime() { return 1; }
    int GetTowerFreeTime() const { return GetMaxTowerFreeTime() - GetIntParamValue(ParamNameDefs::TowerFreeTime); }
    int GetTowerBuyTime() const { return GetMaxTowerBuyTime() - GetIntParamValue(ParamNameDefs::TowerBuyTime); }
    static constexpr int GetTowerRushSecondsPerCount() { return 30; }
    int GetTowerRushAccPrice() const;

    int GetTowerPvpDailyCount() const { return GetIntParamValue(ParamNameDefs::TowerPvpDailyCount); }
    int GetTowerPvpDailyCountDoubleReward() const {
        return GetIntParamValue(ParamNameDefs::TowerPvpDailyCountDoubleReward);
    }
    int GetPvpTowerBattleCount() const { return GetIntParamValue(ParamNameDefs::PvpTowerBattleCount); }
    int GetPvpTowerWinCount() const { return GetIntParamValue(ParamNameDefs::PvpTowerWinCount); }
    int GetPvpTowerContinuesWinCount() const { return GetIntParamValue(ParamNameDefs::PvpTowerContinuesWinCount); }
    int GetPvpTowerEscapeCount() const { return GetIntParamValue(ParamNameDefs::PvpTowerEscapeCount); }
    int GetArenaBuyNumCost() const { return 2 * GetIntParamValue(ParamNameDefs::ArenaBuyNum) + 2; }

    int GetExchangeCount() const { return GetIntParamValue(ParamNameDefs::ExchargeGoldCount); }
    int GetMaxExchangeGoldCount() const { return VipValue(EVipWelfare::GoldExchangeCount); }
    int GetExchangeGold() const { return GetLevel() * 1362 + 110000; }
    int GetExchangeCost() const { return 2 * GetExchangeCount(); }
    int GetLastExchangePrestigeCount() const;

    std::int64_t GetTotalPayRMB() const { return GetInt64ParamValue(ParamNameDefs::TotalPayRMB); }
    void AddTotalPayRMB(std::int64_t iRMB) { SetParamValue(ParamNameDefs::TotalPayRMB, GetTotalPayRMB() + iRMB); }
    bool CheckIfGetFirstPayReward() const { return GetIntParamValue(ParamNameDefs::FirstPayReward) > 0; }
    int GetPayLotteryCost() const { return 20 * GetIntParamValue(ParamNameDefs::PayLotteryCount) + 20; }
    int GetPayCouponID() const { return GetIntParamValue(ParamNameDefs::PayCouponID); }
    int GetPayCouponDay() const { return GetIntParamValue(ParamNameDefs::PayCouponDay); }
    std::int64_t GetPayCouponTime() const { return GetInt64ParamValue(ParamNameDefs::PayCouponTime); }
    /// How often each product was bought.
    std::map<int, int> LookupAllPaymentHistory() const;
    int LookupBuyTimesByProductID(int iProductID) const;

    bool TestTitleValid(int titleID) const;
    bool TestActiveKey(int activeKeyType) const;
    void UseActiveKey(int activeKeyType);

    virtual std::shared_ptr<AEquip> OnGetEquipedItem(EEquipType eType) const;
    /// Gives what was worn in its place.
    std::shared_ptr<AEquip> OnEquip(std::shared_ptr<AEquip> ep);
    bool IsEquiped(const AEquip* equip) const;
    bool IsEquiped(std::int64_t itemID) const { return IsEquiped(propContainer.FindEquipByID(itemID).get()); }
    GCTeammateData ToTeammateData() const;
    /// Always the same double, with the strength that the avatar had at the first call.
    std::shared_ptr<AMonster> ToCreatureBase();

    /// What the avatar does to others: the same rule for client and server.
    int HitTarget(ACreatureBase* target, bool& bCrit, int skillID, const std::vector<int>& skillArgs) override;
    /// What a monster does to it where a server reckons that. In a game the client does, by AAvatarClient::HitBy.
    int HitBy(ACreatureBase& attacker, bool& bCrit, int skillID, const std::vector<int>& skillArgs) override;

    float monsterParamUp = 0;  // what the level adds to its monsters: 0.5 is half as much again
    AMapData mapData, orignalMapData;

    APropContainer propContainer;
    AInventoryComponent inventoryComponentClient;
    AMissionComponent missionComponentClient{*this};
    ASuitComponent suitComponentClient{*this};
    ASkillComponent skillComponentClient;
    ALevelComponent levelComponentClient;
    AAstralComponent astralComponentClient;
    AActivePointComponent activePointComponentClient;
    APVPComponent PVPComponentClient{*this};
    ARandomShopComponent randomShopComponentClient{*this};

protected:
    // A hit of this avatar, with the skill when it has that; and one of a monster, whose strength the level may raise.

    Hit OwnHit(int skillID);
    Hit HitOf(const ACreatureBase& monster, float attack) const;
    /// What this avatar sets against a hit.
    Hit Defended(Hit hit, int defense) const;
    float ParamOf(const ACreatureBase& monster, ParamName name) const {
        return float(monster.GetIntParamValue(name)) * (monsterParamUp + 1);
    }

private:
    int VipValue(EVipWelfare welfare) const;

    std::string mAvatarName;
    bool bHasRandom = false;
    int iStartCursor = 0, iCurCursor = 0;
    std::map<EEquipType, std::shared_ptr<AEquip>> lEquips;
    std::shared_ptr<AMonster> creatureBase;
};
