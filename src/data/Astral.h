// Astral items: drawn by stages, grown with experience, split and exchanged.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/DataSet.h"

struct AAstralData {
    int iAstralID = 0, iQuality = 0;
    std::string sName, sIcon;
    std::string sPropName;  // the parameter it adds to
    int iInitExp = 0;
    std::string sDesc;
};
struct AAstralLevelData {
    int iAstralID = 0, iLevel = 0;
    int iPropValue = 0;
    int iUpgradeExp = 0;  // up to the next level
    int iSplitValue = 0;
};
struct AstralQualityItem : RandomObject {
    std::int64_t ID = 0;  // the quality
};
/// A stage of drawing.
struct AAstralCreateData {
    int iLevelID = 0, iConsumeGold = 0, iConsumeDiamond = 0;
    int iPointOutput = 0;
    float fUpgradeProbability = 0;
    std::vector<AstralQualityItem> vQualityProbability;
};
struct AAstralShopData {
    int iProductID = 0;
    std::int64_t iContentID = 0;
    int iExchangePoint = 0, iExchangeFragment = 0;
};

struct AAstralDataLoader : Registry<AAstralDataLoader> {
    Rows<AAstralData> items;
    std::map<std::pair<int, int>, AAstralLevelData> levels;  // by item and level
    Rows<AAstralCreateData> stages;
    Rows<AAstralShopData> shop;

    const AAstralData* LookupAstralData(int iAstralID) const { return items.Find(iAstralID); }
    const AAstralLevelData* LookupAstralLevelData(int iAstralID, int iLevel) const;
    const AAstralCreateData* LookupAstralCreateData(int iLevelID) const { return stages.Find(iLevelID); }
    const AAstralShopData* LookupAstralShopData(int iProductID) const { return shop.Find(iProductID); }

    // For the server. The tables of this client know no odds, so here they draw nothing.

    std::unordered_map<int, std::vector<const AAstralData*>> m_vQualityAstral;
    const AAstralData* RandomAstralDataByQuality(int iQuality) const;
    const AAstralData* RandomAstralDataByLevel(int iLevelID) const;
    /// How many of each quality come out of so many draws, in the order in which they came; also in the log.
    std::vector<std::pair<int, int>> TestProbability(int iLevel, int iCount) const;
};

struct TemplateAstralShop : Registry<TemplateAstralShop> {
    std::vector<AAstralShopData> shopDatas;
    const std::vector<AAstralShopData>& GetShopDatas() const { return shopDatas; }
};
