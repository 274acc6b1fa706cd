/*
 * Finds astral items and draws them in two steps: an entry of the stage gives the quality, then an
 * item of that quality is picked.
 */
#include "data/Astral.h"

#include <algorithm>

#include "core/ApiRandom.h"
#include "engine/Log.h"

const AAstralLevelData* AAstralDataLoader::LookupAstralLevelData(int iAstralID, int iLevel) const {
    return FindIn(levels, {iAstralID, iLevel});
}

const AAstralData* AAstralDataLoader::RandomAstralDataByQuality(int iQuality) const {
    // ValueIn returns a copy of the list, empty for an unknown quality; it holds pointers, so the
    // item drawn doesn't depend on that copy.
    return ApiRandom::AnyOf(ValueIn(m_vQualityAstral, iQuality));
}

const AAstralData* AAstralDataLoader::RandomAstralDataByLevel(int iLevelID) const {
    const AAstralCreateData* const stage = LookupAstralCreateData(iLevelID);
    const AstralQualityItem* const quality = stage ? ApiRandom::RandomOne(stage->vQualityProbability) : nullptr;
    return quality ? RandomAstralDataByQuality(int(quality->ID)) : nullptr;
}

std::vector<std::pair<int, int>> AAstralDataLoader::TestProbability(int iLevel, int iCount) const {
    std::vector<std::pair<int, int>> counts;
    for (int draw = 0; draw < iCount; ++draw) {
        const AAstralData* const item = RandomAstralDataByLevel(iLevel);
        // Draws without an item are left out, so the counts can add up to less than iCount.
        if (!item) continue;
        auto count = std::ranges::find(counts, item->iQuality, &std::pair<int, int>::first);
        // insert may move the storage, so its result replaces the old iterator.
        if (count == counts.end()) count = counts.insert(count, {item->iQuality, 0});
        ++count->second;
    }
    for (const auto& [quality, count] : counts) engine::log::Info("{} : {}", quality, count);
    return counts;
}
