// An avatar as the client knows it: the player's own, or that of another player.
#pragma once

#include <chrono>
#include <deque>
#include <memory>

#include "model/AActivityManagerClient.h"
#include "model/AAvatarCommon.h"
#include "model/AFriendComponent.h"
#include "model/AMailComponentClient.h"
#include "model/AMapManagerClient.h"
#include "model/ATeamManagerClient.h"
#include "model/ATimeManagerClient.h"
#include "model/ATowerRushManager.h"

struct GCCommonInviteNotify;

/// What kind of fight the player is in.
enum class ECombatType {
    None,
    View,
    Arena,
    CommonPvp,
    TowerEndless,
    ChallengeSelf,
    MatchPk,
    MultiPk,
    Rob,
    NormalLevel,
    KingGameBetray
};

/// An invitation by another player.
struct ACommonInvite {
    using EType = CGCommonInviteRequest::EType;

    ACommonInvite() = default;
    /// By the player himself.
    ACommonInvite(EType eType, std::int64_t targetID) : eType(eType), targetID(targetID) {}
    ACommonInvite(EType eType, std::int64_t inviterID, std::string inviterName)
        : eType(eType), inviterID(inviterID), inviterName(std::move(inviterName)) {}

    bool CheckOutOfTime(float seconds) const;
    /// For so many seconds the one who is asked can say yes.
    static constexpr int Patience(EType eType) { return eType == EType::pvp ? 60 : 600; }
    void ResetTime() { startTime = std::chrono::steady_clock::now(); }

    EType eType = EType::pvp;
    std::int64_t targetID = 0, inviterID = 0;
    std::string inviterName;
    std::vector<std::string> inviteArgs;
    std::chrono::steady_clock::time_point startTime = std::chrono::steady_clock::now();
};

/// Opponents and others of whom the client knows everything that a fight needs.
class AOtherAvatarComponentClient {
public:
    /// In place of the one who had the id.
    std::shared_ptr<AAvatarClient> AddAvatar(const GCCheckAvatarParamNotify& avatarInfo);
    /// Nothing for a stranger.
    std::shared_ptr<AAvatarClient> OnGetAvatar(std::int64_t avatarID) const;
    std::vector<std::shared_ptr<AAvatarClient>> allAvatars() const;

private:
    std::map<std::int64_t, std::shared_ptr<AAvatarClient>> dOtherAvatars;
};

class AAvatarClient : public AAvatarCommon {
public:
    static std::shared_ptr<AAvatarClient> FromInfo(const GCCheckAvatarParamNotify& avatarInfo);

    void Move(int mapID, const GCMoveResultData::GCSyncAvatarInfo& to);

    /// What the player wears in that place.
    std::shared_ptr<AEquip> OnGetEquipedItem(EEquipType eType) const override;
    using AAvatarCommon::OnEquip;
    /// A new piece of that kind; nothing for what isn't equipment.
    void OnEquip(std::int64_t contentID);

    // Hits on, and of, monsters that all players share are told to the server.

    int HitTarget(ACreatureBase* target, bool& bCrit, int skillID, const std::vector<int>& skillArgs) override;
    /// What monsters and other players do to an avatar: the rule that holds in every fight that the client shows. A
    /// server's own stands in AAvatarCommon.
    int HitBy(ACreatureBase& attacker, bool& bCrit, int skillID, const std::vector<int>& skillArgs) override;

    /// A second one of its kind from the same player only brings new arguments.
    ACommonInvite OnAddCommonInvite(const GCCommonInviteNotify& invite);
    bool HasCommonInvite() const { return !allInvites.empty(); }
    std::optional<ACommonInvite> PopCommonInvite();
    std::vector<ACommonInvite> GetInvites(ACommonInvite::EType eType) const;
    void DropLapsedInvites();

    std::optional<GCAnnouncementNotify> OnPopOneAnnouncement();
    std::deque<GCAnnouncementNotify> lAnnouncements;  // not shown yet

    ECombatType eCombatType = ECombatType::None;
    int camp = 0;                  // of a fight of many: 1 or 2
    std::int64_t CurRobberID = 0;  // in the melee, the one to beat
    std::shared_ptr<AAvatarClient> CurRobber() const { return otherAvatarComponentClient.OnGetAvatar(CurRobberID); }
    int winTime = 0, loseTime = 0, pendingHonor = 0;

    AFriendComponent friendComponentClient;
    AChatManagerClient chatManagerClient;
    AMailComponentClient mailComponentClient;
    AOtherAvatarComponentClient otherAvatarComponentClient;
    AMissionSyncManager missionSyncManager;
    /// Has finished that mission or works on it: what it opens is there.
    bool HasReached(int mission) const {
        return missionSyncManager.OnTestSyncedMissionID(mission) || missionComponentClient.FindAcceptedMission(mission);
    }
    ATimeManagerClient timeManagerClient;
    ATowerRushManager towerRushManager;
    AMapManagerClient mapManagerClient{*this};
    ATeamManagerClient teamManagerClient{*this};
    AActivityManagerClient activityManager{*this};

private:
    std::deque<ACommonInvite> allInvites;
};

namespace AGameClient {

/// The player's own, made at the first call.
AAvatarClient& myAvatar();
/// The same, for a body that it fights with.
std::shared_ptr<AAvatarClient> KeepMyAvatar();
void InitMyAvatar(std::int64_t avatarID, const std::string& avatarName, int contentID);
/// A new one takes its place.
void DestroyMyAvatar();

}  // namespace AGameClient

/// The player, as screens call him.
inline AAvatarClient& Me() { return AGameClient::myAvatar(); }
