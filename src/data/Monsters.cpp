/*
 * Finds monsters and their stats, and picks world bosses and birth places at random from the rows
 * that fit.
 */
#include "data/Monsters.h"

#include "core/ApiRandom.h"

const ACreatureData* AMonsterDataLoader::GetMonsterByContentID(int id) { return TemplateMonster::Instance().Find(id); }

bool AMonsterParamLoader::OnAddData(const AMonsterParamData& data) {
    // The key is the pair of kind and level. A second row for the same pair is refused with false,
    // and the first stays.
    return dData.try_emplace({data.paramType, data.level}, data).second;
}
const AMonsterParamData* AMonsterParamLoader::OnGetData(int paramType, int level) const {
    return FindIn(dData, {paramType, level});
}

const AWorldBossData* AWorldBossDataLoader::OnGetRandomData(int level) const {
    return ApiRandom::AnyOf(FindAll(*this, [&](const AWorldBossData& boss) { return boss.level <= level; }));
}

std::vector<engine::Vector3> AMultiPkMonsterLoader::OnGetPosList(int camp) const { return ValueIn(dCampBornPos, camp); }

engine::Vector3 AMultiPkMonsterLoader::OnGetCampPos(int camp) const { return ApiRandom::AnyOf(OnGetPosList(camp)); }
