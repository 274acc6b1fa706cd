// Places and what belongs to them: scenes with their light and music, townsmen, sounds, and the models of what is worn.
#pragma once

#include <string>
#include <vector>

#include "data/DataSet.h"
#include "engine/Math.h"

/// Where everybody comes into the city for the first time.
constexpr engine::Vector3 cityEntrance{-0.077f, 1.502f, -6.572f};

/// Where something stands, and on which map.
struct AMapData {
    static constexpr int InvalidMapID = 0;

    int mapID = InvalidMapID;
    int lineID = 0;
    float x = 0, y = 0, z = 0;
    float rotationX = 0, rotationY = 0, rotationZ = 0;
    bool bMoving = false;

    bool isSameMap(const AMapData& other) const { return mapID == other.mapID; }
    /// The place only: neither rotation nor movement.
    void CopyData(const AMapData& other);
    void Move(int mapID, engine::Vector3 position, engine::Vector3 rotation);
    std::string ToString() const;
};

struct LevelMapStruct {
    int MapID = 0;
    std::string MapName;  // its scene
    std::vector<int> BackgroundMusicID;
    int ShadowAngle = 0;
    std::string Detail;
    float LightStren = 0, LightRange = 0;  // of the light around the player
    int R = 0, G = 0, B = 0;
};
struct TemplateLevelMap : Rows<LevelMapStruct>, Registry<TemplateLevelMap> {
    const LevelMapStruct* GetLevelMapByID(int ID) const { return Find(ID); }
    const LevelMapStruct* GetLevelMapByName(std::string_view LevelName) const;
};

struct MusicStruct {
    int MusicID = 0;
    std::string MusicFileName, Detail;
};
struct TemplateMusic : Rows<MusicStruct>, Registry<TemplateMusic> {
    const MusicStruct* GetMusicByID(int ID) const { return Find(ID); }
};

/// The sounds of a profession, by 10000 and its number. Each list holds sounds to choose from.
struct PlayerMusicStruct {
    int PlayerID = 0;
    std::string PlayerName;
    int NormalAttackNum = 0;
    std::vector<int> NormalAttack[5];
    int SkillNum = 0;
    std::vector<int> Skill[10];
    std::vector<int> Beating, BeatingDown, Death, Dodge, walk1, walk2;
};
struct TemplatePlayerMusic : Rows<PlayerMusicStruct>, Registry<TemplatePlayerMusic> {
    const PlayerMusicStruct* GetPlayerMusicByID(int id) const { return Find(id); }
};

/// What a townsman is.
struct struct_npc {
    int Id = 0;
    std::string ModelName;  // below Prefabs/Npc
    int NpcType = 0;        // 0 has missions, 2 stands at the gate to the levels
    std::string Talk;
    bool bAutoPath = false;
    std::string sIconName;
    int UIId = 0;  // the screen that a click opens; -1: his missions
};
struct TemplateNpc : Rows<struct_npc>, Registry<TemplateNpc> {
    const struct_npc* GetNpc(int npc_id) const { return Find(npc_id); }
};

/// The same as servers knew it; no table fills it any more.
struct struct_server {
    int Id = 0;
    std::string ModelName;
    int NpcType = 0;
    std::string Talk;
};
struct TemplateServer : Rows<struct_server>, Registry<TemplateServer> {};

/// Where one stands.
struct ANpcData {
    int npcID = 0;
    std::string npcName;
    int contentID = 0, npcFuncID = 0, cityID = 0;
    std::string npcPosition, sNpcTitle;
};
struct ANpcDataLoader : Rows<ANpcData>, Registry<ANpcDataLoader> {
    const ANpcData* OnFindNpcByNpcID(int id) const { return Find(id); }
    std::vector<const ANpcData*> GetNpcsInCity(int cityID) const;
};

/// Where a model hangs on the body. The vectors are texts, "x,y,z".
struct DummyInfo {
    std::string dummy, position, rotation, scale;
};
struct MountItem {
    int id = 0;
    std::string name, modelName;
    std::vector<DummyInfo> dummyInfos;
};
struct TemplateMountInfo : Rows<MountItem>, Registry<TemplateMountInfo> {
    const MountItem* GetMountItemById(int id) const { return Find(id); }
};
