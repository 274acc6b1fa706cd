#include "data/Monsters.h"

#include "core/ApiRandom.h"

const AWorldBossData* AWorldBossDataLoader::OnGetRandomData(int level) const {
    return ApiRandom::AnyOf(FindAll(*this, [&](const AWorldBossData& boss) { return boss.level <= level; }));
}

std::vector<engine::Vector3> AMultiPkMonsterLoader::OnGetPosList(int camp) const { return ValueIn(dCampBornPos, camp); }

engine::Vector3 AMultiPkMonsterLoader::OnGetCampPos(int camp) const { return ApiRandom::AnyOf(OnGetPosList(camp)); }
