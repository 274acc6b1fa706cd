/*
 * Copies, moves and prints places, and searches maps and townsmen by fields other than their id.
 */
#include "data/Maps.h"

#include "core/LibUtils.h"

void AMapData::CopyData(const AMapData& other) {
    lineID = other.lineID;
    mapID = other.mapID;
    x = other.x, y = other.y, z = other.z;
}

// Replaces the rotation too, unlike CopyData, but leaves lineID and bMoving as they were.
void AMapData::Move(int map, engine::Vector3 position, engine::Vector3 rotation) {
    mapID = map;
    x = position.x, y = position.y, z = position.z;
    rotationX = rotation.x, rotationY = rotation.y, rotationZ = rotation.z;
}

std::string AMapData::ToString() const { return fmt::format("{}:{}", mapID, LibUtils::ToString({x, y, z})); }

const LevelMapStruct* TemplateLevelMap::GetLevelMapByName(std::string_view LevelName) const {
    // Names aren't a key, so this walks the rows and takes the first exact match.
    for (const LevelMapStruct& map : *this) {
        if (map.MapName == LevelName) return &map;
    }
    return nullptr;
}

std::vector<const ANpcData*> ANpcDataLoader::GetNpcsInCity(int cityID) const {
    return FindAll(*this, [&](const ANpcData& npc) { return npc.cityID == cityID; });
}
