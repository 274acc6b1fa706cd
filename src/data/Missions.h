// Missions and what daily ones bring.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "data/DataSet.h"

enum class EMissionType { main = 1, branch, daily };

enum class EMissionConditionType {
    talk = 1,
    killMonster,
    acquisition,
    convoy,
    DailyGoThroughLevel = 11,
    DailyLianJiNum,
    DailyKillMonster,
    DailyArena,
    DailyStrengthEquip,
    DailyStrengthSkill,
    StrengthEquip,
    StrengthSkill,
    MatchPvp,
    Answer
};

/// The same as numbers that travel between servers; they count otherwise.
namespace MissionDefs {

enum class EMissionType { ZhuXian, ZhiXian };                 // main, branch
enum class EMissionConditionType { DuiHua, FuBen, ShaGuai };  // talk, go through a level, kill monsters

}  // namespace MissionDefs

struct AMissionData {
    int contentID = 0, premissionID = 0;
    EMissionType missionType = EMissionType::main;
    EMissionConditionType missionConditionType = EMissionConditionType::talk;
    std::string missionName;
    int minLevel = 0, minCompleteLevel = 0, maxLevel = 0;
    int avatarContentID = 0, avatarSummit = 0;
    std::string missionDes, targetDialog;
    int receiveNPC = 0;
    std::string receiveDialog;
    int targetID = 0, targetNum = 0;
    int completeNPC = 0;
    std::string completeDialog;
    int rewardExp = 0, rewardGold = 0, rewardSkillPoint = 0;
    /// Each with one item for everybody, or one for each profession.
    std::vector<int> rewardItemID0, rewardItemID1, rewardItemID2, rewardItemID3;
    int rewardItemNum0 = 0, rewardItemNum1 = 0, rewardItemNum2 = 0, rewardItemNum3 = 0;
    bool cannotAdapt = false;  // can't be given up
    int levelID = 0;
    std::vector<std::pair<int, int>> lItemsGivenWhenReceive;  // item and count
    std::vector<int> lDailyMissionTargetIDs;
    int dailyMissionWeight = 0;

    /// Of one of the four rewards, for a profession; 0 when there is none.
    int GetRewardItemID(unsigned contentID, int index) const;
    /// All that it brings to one of that profession, by item, with the counts. Money is an item here.
    std::vector<std::pair<int, int>> Rewards(unsigned profession) const;
};

class AMissionDataLoader : public Registry<AMissionDataLoader> {
public:
    bool AddMissionData(AMissionData md);
    const AMissionData* OnFindMissionDataByContentID(int iContentID) const { return missions.Find(iContentID); }
    std::vector<const AMissionData*> OnGetTypedMissionDatas(EMissionType eMissionType) const;
    const Rows<AMissionData>& OnGetAllMissionDatas() const { return missions; }

    /// Draws one for a player of that level, by weight. A goal on a level that the player doesn't know is drawn anew, a
    /// few times.
    std::optional<AMissionData> OnGetRandomDailyMissionData(int level,
                                                            const std::function<bool(int levelID)>& knowsLevel) const;

private:
    Rows<AMissionData> missions;
};

/// By the number of a daily mission within the day.
struct ADailyMissionRateData {
    int id = 0;
    float fExpRate = 0, fGoldRate = 0, fSkillPointRate = 0;
    int iItemID = 0, iItemNum = 0;

    /// What the mission brings at that place of the day.
    std::vector<std::pair<int, int>> Rewards(const AMissionData& mission) const;
};
struct ADailyMissionRateLoader : Rows<ADailyMissionRateData>, Registry<ADailyMissionRateLoader> {
    const ADailyMissionRateData* OnGetData(int id) const { return Find(id); }
};
