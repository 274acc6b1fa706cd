// Outfits: what they look like, cost and add, and the random stats that the player draws for them.
#pragma once

#include <string>
#include <vector>

#include "data/DataSet.h"

struct ASuitData {
    int contentID = 0;
    std::string suitName, suitIcon, suitNameColor, des, modelName;
    int modelType = 0;  // the slot: one suit of each can be worn
    int avatarContentID = 0, avatarLevel = 0;
    int neededGold = 0;
    int phyAtt = 0, phyDef = 0, skillAtt = 0, skillDef = 0, hp = 0;
    int truDam = 0, redDam = 0, crit = 0, criRes = 0, critDam = 0;
    int rarity = 0;
    int hpPerWidget = 0;
    int maxParamCount = 0;                                 // random stats it can carry
    int propId = 0;                                        // its item
    std::vector<std::pair<int, int>> lValidateNeededItem;  // item and count that unlock it

    int mainWeaponId = 0, subWeaponId = 0;  // models shown with it; 0 none

    /// Name and value of each stat above 0.
    std::vector<std::pair<std::string, int>> Params() const;
};

class ASuitDataLoader : public Registry<ASuitDataLoader> {
public:
    bool AddData(ASuitData sd);
    const ASuitData* FindSuitDataByContent(int contentID) const { return suits.Find(contentID); }
    /// Of one slot; 0 for all.
    std::vector<const ASuitData*> GetAllData(int modelType) const;
    std::vector<const ASuitData*> GetContentedData(int avatarContentID) const;

private:
    Rows<ASuitData> suits;
};

struct TemplateSuit : Registry<TemplateSuit> {
    std::unordered_map<int, std::vector<std::pair<std::string, int>>> dicSuitParamDatas;
    std::vector<std::pair<std::string, int>> GetSuitParamList(int suitID) const;
};

/// From this value on a random stat is of this tier.
struct AParamCell : RandomObject {
    int iParamValue = 0;
};
struct ASuitRandomParamData {
    int id = 0;  // of the suit
    std::string sParam;
    std::vector<AParamCell> lParamCells;
};
class ASuitRandomParamLoader : public Registry<ASuitRandomParamLoader> {
public:
    void OnAddDataToList(ASuitRandomParamData data);
    const std::vector<ASuitRandomParamData>* OnGetDataList(int id) const;
    /// The tier of a value, from 1; 0 when it reaches none.
    int GetDataQuality(int id, std::string_view sParam, int value) const;

private:
    std::unordered_map<int, std::vector<ASuitRandomParamData>> dDataList;
};

/// What it costs to draw that many stats, or to lock or unlock one.
struct ASuitRandomParamCostData {
    int id = 0;
    int iGoldCost = 0, iItemCost = 0, iPrestigeCost = 0;
    int iUnlockMoneyCost = 0, iLockMoneyCost = 0;
};
struct TemplateSuitRandomParamCost : Rows<ASuitRandomParamCostData>, Registry<TemplateSuitRandomParamCost> {
    const ASuitRandomParamCostData* GetCostData(int id) const { return Find(id); }
};
/// For the server; no table of this client fills it.
struct ASuitRandomParamCostLoader : Rows<ASuitRandomParamCostData>, Registry<ASuitRandomParamCostLoader> {};
