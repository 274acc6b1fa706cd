// The activities that come and go with the hour, and the fights between many players.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "data/Activities.h"
#include "protocol/common.h"

class AAvatarClient;
struct GCActivityInform;
struct GCMultiPkInform;
struct GCPvpTowerResultInform;

struct AActivityClient {
    const AActivityData* data = nullptr;  // of the present tables
    EActivitySection eSection = EActivitySection::Wait;
};

class AActivityManagerClient {
public:
    explicit AActivityManagerClient(AAvatarClient& me);

    /// In the order of the table. The contest for the throne isn't among them.
    std::vector<AActivityClient> AllActivities() const;
    std::optional<AActivityClient> GetActivityByType(EActivity type) const;
    /// On the server's wall, such as "12:04": the next time at which it opens, or the one at which it did.
    static std::string HourOf(EActivity type);
    /// Gives the line that announces it, if the tables have one.
    std::optional<GCAnnouncementNotify> OnReceiveActivityInform(const GCActivityInform& inform);

    // The world boss: how long the player lies dead, and the buffs that he has bought against it.

    void OnSetWorldBossColdTime(int seconds);
    int GetWorldBossColdTime() const;  // below 0 when it is over
    void OnWorldBossBuyBuff(int iBuyTime);
    int GetWorldBossBuyTime() const;

    // A fight of two camps, of which the first is always the player's.

    void SetMultiPkAvatars(const GCMultiPkInform& avatarInform);
    void OnQuitMultiPk();
    bool CheckIsMyCamp(std::int64_t avatarID) const;
    std::vector<GCCheckAvatarParamNotify> campMates, campOthers;
    int myCamp = -1;  // 0 when the server calls his camp the first
    std::vector<GCMultiPkMonster> mMonsters;

    void OnReceiveTowerPvpData(const GCPvpTowerResultInform& resultInform);
    const PvpTowerData& OnGetMyData();
    int GetCampScore(bool getMine) const { return (myCamp == 0) == getMine ? camp1Score : camp2Score; }
    int camp1Score = 0, camp2Score = 0;

private:
    void AddFighter(const GCCheckAvatarParamNotify& info, bool isMate, int camp);

    AAvatarClient& me;
    std::map<EActivity, EActivitySection> sections;
    std::int64_t coldTimeEnd = 0;
    int reviveSecond = 0, iBuyTime = 0;
    std::optional<PvpTowerData> myData;
};
