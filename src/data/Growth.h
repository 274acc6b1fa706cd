// How equipment grows: strengthening, the step to the next quality, sculpture, and the workshop of the holy pieces.
// These are previews; the server decides.
#pragma once

#include <cstdint>
#include <limits>
#include <map>
#include <string>
#include <tuple>
#include <vector>

#include "data/Items.h"

/// Where some strengthenings lead, and what they cost together.
struct Strengthenings {
    EPropQuality quality;
    int level;
    int count = 0;
    std::int64_t gold = 0;
};

class AStrengthenDataLoader : public Registry<AStrengthenDataLoader> {
public:
    /// False when the stat is there already. Names that are no stat of a fight are ignored.
    bool AddValue(EEquipType eType, EPropQuality eQuality, const std::string& sParamName, int iParamValue);
    /// The first price counts.
    void AddBasePrice(EEquipType eType, EPropQuality eQuality, float fBasePrice);
    /// `iold` is the last strengthen level of the quality, `inew` the level right after the step to the next one.
    bool AddQualityTransfer(EPropQuality eQuality, int iold, int inew);

    /// What a strengthen level adds to the stat.
    int GetValue(EEquipType eType, EPropQuality eQuality, std::string_view sParamName) const;
    std::vector<std::string> GetValidParams(EEquipType eType, EPropQuality eQuality) const;
    float GetBasePrice(EEquipType eType, EPropQuality eQuality) const;
    /// In gold, of strengthening a piece of that level once more.
    float GetPrice(EEquipType eType, EPropQuality eQuality, int strengthenLevel) const;

    std::pair<int, int> OnGetQualityTransfer(EPropQuality eQuality) const;
    /// One strengthening step; false when there is none.
    bool OnEquipQualityChange(EPropQuality inQuality, int inStrenLv, EPropQuality& changedQuality,
                              int& changedStrengthLevel) const;
    /// As often as that, while there is a further step and the piece's level is below the avatar's.
    Strengthenings Strengthen(EEquipType eType, EPropQuality quality, int level, int avatarLevel,
                              int most = std::numeric_limits<int>::max()) const;
    /// What such a piece has of a stat when it is of that quality and level, without gems and sculpture.
    int GetStat(const AEquipContent& piece, EPropQuality quality, int level, std::string_view sParamName) const;

private:
    struct Growth {
        std::vector<std::pair<std::string, int>> values;
        float basePrice = 0;
        bool hasPrice = false;
    };
    std::map<std::pair<EEquipType, EPropQuality>, Growth> growths;
    std::map<EPropQuality, std::pair<int, int>> dStrengthQualityTranfer;
};

struct ASculptureData {
    int m_iQuality = 0, m_iLevel = 0;
    int m_iNeedExp = 0;     // that this level takes
    int m_iGoldPerExp = 0;  // to pay for each point
};
struct UpgradeStatus {
    int m_iAddLevel = 0, m_iRemainExp = 0;
    std::int64_t m_iSpendGold = 0;
};
class ASculptureDataLoader : public Registry<ASculptureDataLoader> {
public:
    /// In order of quality and level. False when that level is there already.
    bool AddData(const ASculptureData& st);
    /// The item that feeds the sculpture of that slot, or 0.
    static int FindRuneByEquipType(EEquipType eType);
    /// What so much more experience does to a piece that holds `iCurrentExp` towards its next level.
    UpgradeStatus CheckUpgradeStatus(int iCurrentQuality, int iCurrentLevel, int iCurrentExp, int iExp) const;
    /// In diamonds, of the next paid sculpture of the day.
    static int GetSculptureMoneyByTimes(int iSculptureMoneyTimes);

    /// The level that follows, if need be in the next quality.
    const ASculptureData* GetData(int iQuality, int iLevel) const;
    /// Quality and level of a piece that was raised so often.
    std::pair<int, int> LevelOf(int iTotalLevel) const;
    /// So many runes go into one sculpture, if the gold is there for them.
    int RunesFor(int iQuality, int iLevel, int iExp, int held, std::int64_t gold) const;

private:
    Rows<ASculptureData, std::int64_t> m_vSculpture;  // by quality and level
};

/// One strengthening of a holy piece, to the level it names.
struct AGEStrengthenData {
    EEquipType m_eEquipType = EEquipType::weapon;
    EPropQuality m_eQuality = EPropQuality::White;
    int m_iLevel = 0;
    int m_iPropID = 0, m_iPropCount = 0;                // the material
    int m_iProtectPropID = 0, m_iProtectPropCount = 0;  // keeps the piece from harm when it fails
    double m_dSuccessProbability = 0;
    int m_iDegradeLevel = 0;
    int m_iConsumeGold = 0;
    std::vector<std::pair<std::string, int>> m_vParams;  // what this step adds
};
/// Turns a holy piece into another one.
struct AGEUpgradeData {
    int m_iFromID = 0, m_iFromLevel = 0;
    int m_iPropID = 0, m_iPropCount = 0;
    int m_iConsumeGold = 0;
    int m_iToID = 0, m_iToLevel = 0;
};
class AGodEquipDataLoader : public Registry<AGodEquipDataLoader> {
public:
    void AddGEStrengthenData(const AGEStrengthenData& ges);  // the first one for a slot, quality and level counts
    void AddGEUpgradeData(const AGEUpgradeData& geu) { upgrades.Add(geu.m_iFromID, geu); }
    const AGEStrengthenData* LookupStrengthenData(EEquipType eEquipType, EPropQuality ePropQuality, int iLevel) const;
    const AGEUpgradeData* LookupUpgradeData(int iFromID) const { return upgrades.Find(iFromID); }
    /// What such a piece has of a stat at that strengthen level, without gems.
    int GetStat(const AEquipContent& piece, int iLevel, std::string_view sParamName) const;

private:
    std::map<std::tuple<EEquipType, EPropQuality, int>, AGEStrengthenData> strengthenings;
    Rows<AGEUpgradeData> upgrades;
};
