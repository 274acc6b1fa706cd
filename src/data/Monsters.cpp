#include "data/Monsters.h"

#include "core/ApiRandom.h"

const AWorldBossData* AWorldBossDataLoader::OnGetRandomData(int level) const {
    std::vector<const AWorldBossData*> fitting;
    for (const AWorldBossData& boss : *this) {
        if (boss.level <= level) fitting.push_back(&boss);
    }
    return fitting.empty() ? nullptr : fitting[std::size_t(ApiRandom::Instance().Next(int(fitting.size())))];
}

std::vector<engine::Vector3> AMultiPkMonsterLoader::OnGetPosList(int camp) const {
    const auto* const places = FindIn(dCampBornPos, camp);
    return places ? *places : std::vector<engine::Vector3>();
}

engine::Vector3 AMultiPkMonsterLoader::OnGetCampPos(int camp) const {
    const auto places = OnGetPosList(camp);
    return places.empty() ? engine::Vector3() : places[std::size_t(ApiRandom::Instance().Next(int(places.size())))];
}
