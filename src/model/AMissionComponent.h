// The missions of an avatar: those it works on, and those it could take on.
#pragma once

#include <chrono>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "model/AGameObj.h"

struct AMissionData;
struct GCMissionUpdate;

class AMission : public AGameObj {
public:
    explicit AMission(int contentID);

    const AMissionData* data() const { return mData.get(); }
    int mContentID() const { return GetIntParamValue(ParamNameDefs::ContentID); }
    bool completed() const;
    /// The one that the mission names or, when it leaves that open, the one chosen for this player.
    int GetTargetID() const;
    void SetTargetID(int iTargetID) { SetParamValue(ParamNameDefs::TargetID, iTargetID); }

    void InitFromContentID(int iContentID);
    std::string ToString() const;
    /// Nothing when the text holds fewer than three values.
    static std::shared_ptr<AMission> FromDB(std::string_view amission);

    bool bAccepted = false;
    std::chrono::system_clock::time_point acceptedTimeClient;

private:
    std::shared_ptr<const AMissionData> mData;
};

namespace DataManager {

/// The mission to which the city and the level screens lead the player; it goes with his avatar.
const std::shared_ptr<AMission>& CurTask();
void SetCurTask(std::shared_ptr<AMission> mission);

}  // namespace DataManager

/// Whether a mission can be taken on.
enum class EMissionTest {
    NoSuchMission,
    TooLowLevel,
    TooHighLevel,
    AlreadyAccepted,
    AlreadyCompleted,
    CannotAdapt,
    LastMissionCompleteNoSubmit,
    Success
};

class AMissionComponent {
public:
    using Missions = std::vector<std::shared_ptr<AMission>>;

    explicit AMissionComponent(const AGameObj& owner);

    std::shared_ptr<AMission> FindAcceptedMission(int iContentID) const;
    std::shared_ptr<AMission> FindAcceptableMission(int iContentID) const;

    // Completed ones first, then main before branch before daily, then by level.

    Missions GetAcceptedMissions() const { return Sorted(dMissionsAccepted); }
    Missions GetAllAcceptableMissions() const { return Sorted(dMissionsAcceptable); }
    /// Main and branch missions, taken on or not.
    Missions GetStoryMissions() const;
    std::shared_ptr<AMission> OnGetDailyMission() const;

    EMissionTest TestCanAcceptMission(int iMissionID) const;

    /// Of a daily mission the newest counts, of any other the first.
    void Accept(const std::shared_ptr<AMission>& mission);
    void OnReceiveMissionUpdate(const GCMissionUpdate& qu);
    void AddAcceptedMission(int iMissionID);
    /// When it is given up it can be taken on again.
    void RemoveAcceptedMission(int iContentID, bool bAddToAcceptable);

private:
    using MissionsById = std::map<int, std::shared_ptr<AMission>>;

    static Missions Sorted(const MissionsById& missions);
    void AddAcceptableMission(int iContentID);

    const AGameObj& owner;
    MissionsById dMissionsAccepted, dMissionsAcceptable;
};

/// Which missions the server has told of as reached, for guides and functions that wait for them.
class AMissionSyncManager {
public:
    void OnAddSyncedMissionID(int id);
    bool OnTestSyncedMissionID(int id) const;

    /// Missions that the server is yet to tell of; it tells of all, asked or not.
    void OnAddSync(int id);
    static constexpr bool OnTestNeededToSync(int) { return true; }

private:
    std::vector<int> lMissionIDNeedsToSync, lSyncedMissionID;
};
