// Paths and names that older tools use. Nothing in the game reads them.
#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/Preferences.h"

namespace GameDefines {

// Without a closing slash, unlike the prefab folders below. The table paths spell the folder out
// themselves, so changing this constant doesn't move them.
inline constexpr char ConfigPath[] = "Config";
// The prefab folders end with a slash, so a name can be appended directly.
inline constexpr char TalkNpcPrefabPath[] = "Npc/TalkNpc/";
inline constexpr char NoActivityNpcPrefabPath[] = "Npc/NoActivityNpc/";
inline constexpr char ActorPrefabPath[] = "ActorPrefab/";
inline constexpr char WeaponPrefabPath[] = "ActorPrefab/WeaponPrefab/";
// From here on each path names one table in full, without a file extension.
inline constexpr char WordConfig[] = "Config/WordConfig";
inline constexpr char SurNameConfig[] = "Config/SurNameConfig";
inline constexpr char NameConfig[] = "Config/NameConfig";
inline constexpr char GameGlobalConfig[] = "Config/GameGlobalConfig";
inline constexpr char ActorPrefabConfig[] = "Config/ActorPrefabConfig";
inline constexpr char EquipConfig[] = "Config/EquipConfig";
inline constexpr char CommonPropConfig[] = "Config/CommonPropConfig";
inline constexpr char StrengthenConfig[] = "Config/StrengthenConfig";
inline constexpr char RandomShopConfig[] = "Config/RandomShopConfig";
inline constexpr char MissionConfig[] = "Config/MissionConfig";
inline constexpr char EquipQualityConfig[] = "Config/EquipQualityConfig";
inline constexpr char LevelConfigA[] = "Config/LevelConfigA";
inline constexpr char LevelConfigB[] = "Config/LevelConfigB";
inline constexpr char LevelConfigC[] = "Config/LevelConfigC";
inline constexpr char LevelConfigD[] = "Config/LevelConfigD";
inline constexpr char NpcConfig[] = "Config/NpcConfig";
inline constexpr char CityNpcConfig[] = "Config/CityNpcConfig";
inline constexpr char MonsterCondfig[] = "Config/MonsterConfig";
// A bare name, with no folder in front.
inline constexpr char CreateAvatar[] = "select_01";
// Pairs a property's short name with its id; the ids run from 160 to 168 without a gap, in this
// order. The names are views of string literals, so they stay valid for the whole run.
inline constexpr std::pair<std::string_view, int> equipPropertyName[] = {
    {"phyatt", 160}, {"phydef", 161}, {"skiatt", 162}, {"skidef", 163}, {"hp", 164},
    {"trudam", 165}, {"crit", 166},   {"crires", 167}, {"reddam", 168}};

}  // namespace GameDefines

/// Where those tools keep a version, and tables of their own.
namespace Path_Base {

// Joined as plain text, which adds no separator: the folder's text has to bring its own at the
// end.
inline std::string VersionPath() { return engine::Preferences::Folder().string() + "Version.txt"; }
// Ends with a slash, so that a file name can follow directly.
inline std::string ExcelPath() { return engine::Preferences::Folder().string() + "Excel/"; }

}  // namespace Path_Base
