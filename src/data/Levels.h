// The levels that can be played: as the player chooses them, and how a dungeon is laid out, from its maps through their
// areas to the waves of monsters.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/Activities.h"
#include "engine/Math.h"

/// The style of a level.
enum class LvSubType { INVALID, NORMAL, ELITE, DEVIL, TEST, WORLDBOSS = 6, ENDLESSTOWER, EvilTREASURE };
/// The same kinds in an older order, which no table uses.
enum class ESubLevelType { ELITE = 1, NORMAL, DEVIL, TEST, WORLDBOSS = 6, ENDLESSTOWER, EvilTREASURE };

/// Levels that code refers to: those in which the tutorial shows something new in a fight, and the treasury.
namespace ConstPara {

inline constexpr int BloodVialGuideLevelId = 10069;
inline constexpr int Skill2GuideLevelId = 10069, Skill3GuideLevelId = 10073, Skill4GuideLevelId = 10076;
inline constexpr int DevilTreasureID = 11015;

}  // namespace ConstPara

struct LevelAStruct {
    int levelAID = 0;
    int levelAMainLevelID = 0, levelASubLevelID = 0;  // the chapter, and the number within it
    std::string levelASubLevelName;
    int avatarLevel = 0, preLevelID = 0;
    int levelALevelCost = 0;         // energy
    int levelAMaxCompleteTimes = 0;  // a day; below 1 without limit
    int levelAMapConfig = 0;         // its layout, a LevelBStruct
    std::string levelAPictureShow;
    int levelABattleStyle = 0;  // an LvSubType
    int levelAConditionOfVectory = 0, levelAExpectedContinuousAttack = 0;
    float levelAExpectedBloodReduce = 0;  // for the stars
    int levelAExpectedTimeToAccess = 0;   // in seconds, for the stars
    int levelAIsHasLimitedTime = 0, levelALimitedTime = 0;
    int levelAFullExperience = 0, levelAFullMoney = 0, levelAX = 0;  // rewards with all stars; X: skill points
    int levelARewardForStar1 = 0, levelARewardForStar2 = 0, levelARewardForStar3 = 0;
    int exceptedFightingCapacity = 0;
    int guideTriggerID = 0, guideLevelBegin = 0;
    int dropItem1 = 0, dropItem2 = 0, dropItem3 = 0;

    /// "Normal First steps  needs 500", with the power needed in red above that of the player. Without a power to
    /// compare with it is white.
    std::string displayColoredName(const int* fightPower, bool bShowFightP) const;
    /// How many of which monsters are in its waves, by id; others may be called in the fight.
    std::map<int, int> Monsters() const;
};

class TemplateLevelA : public Registry<TemplateLevelA> {
public:
    /// False when the id is there already.
    bool Add(LevelAStruct level);

    const LevelAStruct* GetLevelAByID(int id) const { return levels.Find(id); }
    int DataCount() const { return int(levels.size()); }
    const Rows<LevelAStruct>& GetLevelDic() const { return levels; }
    /// Levels of style 1 by chapter and number.
    const auto& GetNormalLvDic() const { return normalLvDic; }
    /// Levels of the styles 1 to 3 by chapter, ordered by style, then id.
    const auto& GetChapterDic() const { return chapterDic; }

private:
    Rows<LevelAStruct> levels;
    std::map<int, std::map<int, const LevelAStruct*>> normalLvDic;
    std::map<int, std::vector<const LevelAStruct*>> chapterDic;
};

struct MainLevel {
    int id = 0;
    std::string name, template_;  // its part of the level screen
};
struct TemplateMainLevel : Rows<MainLevel>, Registry<TemplateMainLevel> {
    const MainLevel* GetMainLevelData(int id) const { return Find(id); }
};

/// What the stars of a chapter bring.
struct LevelDStruct {
    int levelDID = 0, levelDMainLevelID = 0, levelDStarCount = 0;
    int levelDRewardMoney = 0, levelDRewardEXP = 0, levelDX = 0;
    int levelDRewardProp1 = 0, levelDRewardProp1Count = 0, levelDRewardProp2 = 0, levelDRewardProp2Count = 0;
    int levelDRewardProp3 = 0, levelDRewardProp3Count = 0;
};
struct TemplateLevelD : Rows<LevelDStruct>, Registry<TemplateLevelD> {
    const LevelDStruct* GetLevelDByID(int id) const { return Find(id); }
};

/// The maps of a dungeon, one after the other. Lists have one entry for each.
struct LevelBStruct {
    int levelBID = 0, levelBStyle = 0, levelBMapTotal = 0;
    std::string levelName;
    std::vector<int> levelBMapID;
    std::vector<engine::Vector3> levelBCreatePoint, levelBNextPoint;
    std::vector<int> levelBCreateEnemyID;  // the areas, a LevelCubeStruct
};
struct TemplateLevelB : Rows<LevelBStruct>, Registry<TemplateLevelB> {
    const LevelBStruct* GetLevelBByID(int id) const { return Find(id); }
};

struct LevelCStruct;

/// The areas of a map. Lists have one entry for each; the texts are lists themselves, which the battle reads.
struct LevelCubeStruct {
    int iID = 0;
    std::string details;
    int iAreaCount = 0;
    std::string allWalls;
    std::vector<std::string> cubeTrigger;                 // the node that the player enters
    std::vector<std::string> cubeEvent, cubeEventPara;    // 1 raises walls, 2 starts waves, 5 a guide
    std::vector<std::string> unLockRule, unLockRulePara;  // 1: all are dead; 2: those monsters are

    /// Nothing when no monsters come there.
    const LevelCStruct* Waves(std::size_t area) const;
};
struct TemplateLevelCube : Rows<LevelCubeStruct>, Registry<TemplateLevelCube> {
    const LevelCubeStruct* GetLevelCubeByID(int iID) const { return Find(iID); }
};

/// The waves of an area. Lists have one entry for each.
struct LevelCStruct {
    int iID = 0;
    std::string iDetails;
    int iMonsterLevel = 0;
    int iRule = 0;  // 1: each group is born at its own place, otherwise anywhere
    int iWaveCount = 0, iMaxMonsterCount = 0;
    std::vector<std::string> iMonsterIdCount, iMonsterBornPoint;
    std::vector<int> iMonsterBornPointRule;
    std::vector<std::string> iMonsterMaxEveryGroup, iMonsterBornInterval;
    std::vector<std::string> iMonsterNextCondition, iMonsterNextConditionPara;

    /// How many of which monsters come in all, by id.
    std::map<int, int> Monsters() const;
};
struct TemplateLevelC : Rows<LevelCStruct>, Registry<TemplateLevelC> {
    const LevelCStruct* GetLevelCByID(int id) const { return Find(id); }

    /// Where the groups of a wave are born, from its `iMonsterBornPoint`. Each entry is a place "x,y,z", or names a
    /// mark below the scene's "bp"; one that begins with "group" stands for all places below its mark. An entry that is
    /// neither is left out, with a line in the log.
    static std::vector<std::vector<engine::Vector3>> StringToListVector(std::string_view va);
};

/// A floor of the endless tower, from 1.
struct ATowerEndlessData {
    int id = 0, levelID = 0, minLevel = 0, dropID = 0;
    std::string sDes;
};
struct ATowerEndlessDataLoader : Rows<ATowerEndlessData>, Registry<ATowerEndlessDataLoader> {
    const ATowerEndlessData* OnGetData(int id) const { return Find(id); }
    int Count() const { return int(size()); }
};

// Registries that the rules share with a server. No table of this client fills them.

struct ASubLevelData {
    int id = 0, subLevelID = 0, mainLevelID = 0, sublevelType = 0;
    int energyCost = 0, validTimesPerday = 0, avatarLevel = 0, preLevelID = 0;
    std::vector<std::pair<int, int>> rewards;
    std::vector<int> dropIDs;
    int commonDropID = 0;
    bool bTimeLimit = false;
    int timeLimit = 0;
};
struct AMainLevelData {
    int mainLevelID = 0;
    std::vector<ARewardData> starRewards;
    std::vector<ASubLevelData> sublevels;
};
struct ALevelDataLoader : Rows<ASubLevelData>, Registry<ALevelDataLoader> {
    const ASubLevelData* GetSubLevelDataByLevelID(int id) const { return Find(id); }
};
struct ACityData {
    int cityID = 0, level = 0;
};
struct ACityDataLoader : Rows<ACityData>, Registry<ACityDataLoader> {
    const ACityData* GetCityData(int id) const { return Find(id); }
};
struct AExpDataLoader : Rows<std::int64_t>, Registry<AExpDataLoader> {
    std::int64_t GetNeededExp(int level) const {
        const std::int64_t* const exp = Find(level);
        return exp ? *exp : 0;
    }
};
