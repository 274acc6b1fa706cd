/*
 * Turns a suit's fields into named stats, filters suits by model or avatar, and grades the value
 * of a random parameter. Random parameters are grouped by id, one list for each, and grading
 * searches that list by name.
 */
#include "data/Suits.h"

std::vector<std::pair<std::string, int>> ASuitData::Params() const {
    // These spellings are the literals of ParamNameDefs, and IsBattleParam is true for all ten.
    const std::pair<const char*, int> all[] = {
        {"phyatt", phyAtt}, {"phydef", phyDef}, {"reddam", redDam}, {"skiatt", skillAtt}, {"skidef", skillDef},
        {"trudam", truDam}, {"hp", hp},         {"crires", criRes}, {"crit", crit},       {"critdam", critDam}};
    std::vector<std::pair<std::string, int>> params;
    for (const auto& [name, value] : all) {
        // Only gains are listed: with phyAtt 120 and hp 0, the list has "phyatt" and no "hp".
        if (value > 0) params.emplace_back(name, value);
    }
    return params;
}

bool ASuitDataLoader::AddData(ASuitData sd) { return suits.Add(sd.contentID, std::move(sd)); }

std::vector<const ASuitData*> ASuitDataLoader::GetAllData(int modelType) const {
    // Asking for model 0 means every suit.
    return FindAll(suits, [&](const ASuitData& suit) { return modelType == 0 || suit.modelType == modelType; });
}

std::vector<const ASuitData*> ASuitDataLoader::GetContentedData(int avatarContentID) const {
    return FindAll(suits, [&](const ASuitData& suit) { return suit.avatarContentID == avatarContentID; });
}

std::vector<std::pair<std::string, int>> TemplateSuit::GetSuitParamList(int suitID) const {
    return ValueIn(dicSuitParamDatas, suitID);
}

void ASuitRandomParamLoader::OnAddDataToList(ASuitRandomParamData data) {
    dDataList[data.id].push_back(std::move(data));
}
const std::vector<ASuitRandomParamData>* ASuitRandomParamLoader::OnGetDataList(int id) const {
    return FindIn(dDataList, id);
}

int ASuitRandomParamLoader::GetDataQuality(int id, std::string_view sParam, int value) const {
    const auto* const params = OnGetDataList(id);
    if (!params) return 0;
    for (const ASuitRandomParamData& param : *params) {
        if (param.sParam != sParam) continue;
        // From the highest tier down, the first cell that the value reaches wins, which needs
        // cells in rising order. With cells 10, 20 and 30, a value of 25 misses 30, reaches 20 and
        // gives 2. Tiers count from 1, so the unsigned counter can stop at 0.
        for (std::size_t tier = param.lParamCells.size(); tier > 0; --tier) {
            if (param.lParamCells[tier - 1].iParamValue <= value) return int(tier);
        }
        // Below the lowest cell. Later entries with the same name are not tried.
        return 0;
    }
    return 0;
}
