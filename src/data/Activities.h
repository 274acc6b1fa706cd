// What every day brings: activities and their times, active points, the check-in, and gifts for time spent online.
#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <vector>

#include "data/DataSet.h"

/// Items and their counts.
struct ARewardData {
    std::vector<std::pair<int, int>> rewardItems;
    void AddItem(int itemID, int itemNum) { rewardItems.emplace_back(itemID, itemNum); }
};

enum class EActivePointBehavior {
    Elite = 1,
    Devil,
    Arena,
    WorldBoss,
    DailyRound,
    GuessWhat,
    RefreshBlackMarket,
    FriendInteraction,
    Astral,
    TaoGold,
    DailyCheck,
    Rob,
    PVP
};
struct AActivePointData {
    int m_iID = 0;
    std::string m_sBehavior;
    int m_iTimes = 0;  // it counts so often
    int m_iAddActivePoint = 0;
};
struct AActivePointRewardData {
    int m_iID = 0, m_iActivePoint = 0, m_iContentID = 0, m_iAmount = 0;
};
struct AActivePointDataLoader : Registry<AActivePointDataLoader> {
    Rows<AActivePointData> points;
    Rows<AActivePointRewardData> rewards;

    const AActivePointData* LookupActivePointData(int iID) const { return points.Find(iID); }
    const AActivePointRewardData* LookupActivePointRewardData(int iID) const { return rewards.Find(iID); }
    const Rows<AActivePointData>& AllActivePointData() const { return points; }
    const Rows<AActivePointRewardData>& AllActivePointRewardData() const { return rewards; }
};

enum class EActivity { Start, GuessWhat, WorldBoss, MultiPvp, RobPvp, KingGame, PVP1V1, Num };
enum class EActivityPeriod { NoLoop, Day, Week, Month, Year, Invalid };
enum class EActivitySection { Wait, Preparing, Running };

/// Where an activity stands in its round. All have six rounds an hour, all day long, one activity soon after the other:
/// so nobody waits long for any of them.
struct ActivityMoment {
    EActivitySection section;  // Preparing for two minutes, then Running for seven, and Wait for one
    int left;                  // seconds until the next section
    std::int64_t round;        // all three sections of a round have the same number
};
ActivityMoment MomentOf(EActivity activity, std::int64_t now);
/// The second in which it runs again, or has begun to.
std::int64_t OpeningOf(EActivity activity, std::int64_t now);

/// When an activity is open: month, day, hour and minute count, the year is always 1970.
struct ActivityArgData {
    std::chrono::sys_seconds startTime, endTime;
    int intArg = 0;
};
struct AActivityData {
    EActivity m_eType = EActivity::Num;
    std::string m_sName, m_sIcon, m_sDes, m_sRewardIDs;
    int m_iLevel = 0;
    // So many minutes before it begins, and before it ends, a player hears of it; but only so often from when he comes.
    int m_iPrepareMinute = 0, m_iPrepareAnnounceTime = 0;
    std::string m_sPrepareAnnounceContent, m_sStartAnnounceContent;
    int m_iEndPrepareMinute = 0, m_iEndPrepareAnnounceTime = 0;
    std::string m_sEndPrepareAnnounceContent, m_sEndAnnounceContent;  // nothing is told without a text
    EActivityPeriod m_eActivityPeriod = EActivityPeriod::Day;
    std::vector<ActivityArgData> m_lTimeSession;

    /// Adds a time from the parts month, day, hour and minute. Without an end of as many parts it lasts that long.
    /// Throws std::invalid_argument when there is no such time.
    void OnReceiveATimeSession(const std::vector<std::string>& sArrayStart, const std::vector<std::string>& sArrayEnd,
                               int iLastMinutes, int intArg);
};
struct AActivityDataLoader : Rows<AActivityData, EActivity>, Registry<AActivityDataLoader> {
    const AActivityDataLoader& AllData() const { return *this; }
};

struct ADailyCheckData {
    int iDay = 0;
    int iVipLevel = 0;
    ARewardData vipRewards;
};
struct TemplateDailyCheck : Registry<TemplateDailyCheck> {
    Rows<ADailyCheckData> checks, signins;  // of the month, and of the first seven days

    const ADailyCheckData* GetDailyCheckData(int iDay) const { return checks.Find(iDay); }
    const Rows<ADailyCheckData>& GetAllDailyCheckData() const { return checks; }
    const Rows<ADailyCheckData>& GetAllDailySigninData() const { return signins; }
};
/// For the server; no table of this client fills it.
struct ADailyCheckDataLoader : Rows<std::unordered_map<int, ADailyCheckData>>, Registry<ADailyCheckDataLoader> {
    /// Of that day, from that VIP level downwards, up to the first level without a row.
    std::vector<const ADailyCheckData*> FindCheckData(int iDay, int iVip) const;
};

struct AOneDayGiftData {
    int contentID = 0;  // its number within the day
    int minute = 0;     // online
    ARewardData lRewards;
};
struct AOneDayGiftDataLoader : Rows<AOneDayGiftData>, Registry<AOneDayGiftDataLoader> {
    const AOneDayGiftData* GetData(int contentID) const { return Find(contentID); }
    const AOneDayGiftDataLoader& GetAllData() const { return *this; }
};
