#include "data/Astral.h"

#include "core/ApiRandom.h"

const AAstralLevelData* AAstralDataLoader::LookupAstralLevelData(int iAstralID, int iLevel) const {
    return FindIn(levels, {iAstralID, iLevel});
}

const AAstralData* AAstralDataLoader::RandomAstralDataByQuality(int iQuality) const {
    return ApiRandom::AnyOf(ValueIn(m_vQualityAstral, iQuality));
}

const AAstralData* AAstralDataLoader::RandomAstralDataByLevel(int iLevelID) const {
    const AAstralCreateData* const stage = LookupAstralCreateData(iLevelID);
    const AstralQualityItem* const quality = stage ? ApiRandom::RandomOne(stage->vQualityProbability) : nullptr;
    return quality ? RandomAstralDataByQuality(int(quality->ID)) : nullptr;
}

std::map<int, int> AAstralDataLoader::TestProbability(int iLevel, int iCount) const {
    std::map<int, int> counts;
    for (int draw = 0; draw < iCount; ++draw) {
        if (const AAstralData* const item = RandomAstralDataByLevel(iLevel)) ++counts[item->iQuality];
    }
    return counts;
}
