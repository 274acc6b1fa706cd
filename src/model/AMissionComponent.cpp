#include "model/AMissionComponent.h"

#include <fmt/format.h>

#include <ranges>
#include <tuple>

#include "core/typeParser.h"
#include "data/Missions.h"
#include "engine/Log.h"
#include "protocol/missions.h"

using namespace ParamNameDefs;

namespace {

const ParamTable& MissionParams() {
    static constexpr ParamDef params[] = {
        {ContentID}, {Args0, EParamType::String}, {Args1, EParamType::String}, {TargetID}};
    static const ParamTable table(params);
    return table;
}

std::shared_ptr<AMission> theTask;

/// A mission that no table has comes last.
auto OrderOf(const AMission& mission) {
    const AMissionData* const data = mission.data();
    return std::tuple(!data, !mission.completed(), data ? data->missionType : EMissionType::main,
                      data ? data->minLevel : 0, mission.mContentID());
}

}  // namespace

const std::shared_ptr<AMission>& DataManager::CurTask() { return theTask; }

void DataManager::SetCurTask(std::shared_ptr<AMission> mission) {
    engine::log::Debug("!!!!! DataManager set curTask:{}", mission ? std::to_string(mission->mContentID()) : "null");
    theTask = std::move(mission);
}

AMissionComponent::AMissionComponent(const AGameObj& owner) : owner(owner) {}

AMission::AMission(int contentID) : AGameObj(MissionParams()) { InitFromContentID(contentID); }

void AMission::InitFromContentID(int iContentID) {
    mData = DataSet::Keep(AMissionDataLoader::Instance().OnFindMissionDataByContentID(iContentID));
    SetParamValue(ContentID, iContentID);
    for (const ParamName name : {Args0, Args1, TargetID}) SetParamValue(name, 0);
}

bool AMission::completed() const {
    if (!mData) return false;
    const int done = GetIntParamValue(Args0);
    switch (mData->missionConditionType) {
        case EMissionConditionType::talk: return done == 1;
        case EMissionConditionType::killMonster: return done == mData->targetNum;
        default: return mData->targetNum == 0 || done >= mData->targetNum;
    }
}

int AMission::GetTargetID() const {
    if (!mData) return 0;
    return mData->targetID > 0 ? mData->targetID : GetIntParamValue(TargetID);
}

std::string AMission::ToString() const {
    return fmt::format("{},{},{},{}", mContentID(), GetStringParamValue(Args0), GetStringParamValue(Args1),
                       GetStringParamValue(TargetID));
}

std::shared_ptr<AMission> AMission::FromDB(std::string_view amission) {
    const auto parts = typeParser::Split(amission, ',');
    if (parts.size() < 3) return nullptr;
    const auto mission = std::make_shared<AMission>(typeParser::intParse(parts[0], -1));
    mission->SetParamValue(Args0, std::string(parts[1]));
    mission->SetParamValue(Args1, std::string(parts[2]));
    if (parts.size() > 3) mission->SetParamValue(TargetID, std::string(parts[3]));
    return mission;
}

std::shared_ptr<AMission> AMissionComponent::FindAcceptedMission(int iContentID) const {
    return ValueIn(dMissionsAccepted, iContentID);
}
std::shared_ptr<AMission> AMissionComponent::FindAcceptableMission(int iContentID) const {
    return ValueIn(dMissionsAcceptable, iContentID);
}

AMissionComponent::Missions AMissionComponent::Sorted(const MissionsById& missions) {
    const auto all = std::views::values(missions);
    Missions sorted(all.begin(), all.end());
    std::ranges::sort(sorted, {}, [](const auto& mission) { return OrderOf(*mission); });
    return sorted;
}

AMissionComponent::Missions AMissionComponent::GetStoryMissions() const {
    MissionsById all = dMissionsAccepted;
    all.insert(dMissionsAcceptable.begin(), dMissionsAcceptable.end());
    std::erase_if(all, [](const auto& mission) {
        const AMissionData* const data = mission.second->data();
        return !data || data->missionType == EMissionType::daily;
    });
    return Sorted(all);
}

std::shared_ptr<AMission> AMissionComponent::OnGetDailyMission() const {
    for (const auto& mission : GetAcceptedMissions()) {
        if (mission->data() && mission->data()->missionType == EMissionType::daily) return mission;
    }
    return nullptr;
}

EMissionTest AMissionComponent::TestCanAcceptMission(int iMissionID) const {
    const AMissionData* const data = AMissionDataLoader::Instance().OnFindMissionDataByContentID(iMissionID);
    if (!data) return EMissionTest::NoSuchMission;
    const int level = owner.GetIntParamValue(Level);
    if (data->minLevel != 0 && level < data->minLevel) return EMissionTest::TooLowLevel;
    if (data->maxLevel != 0 && level > data->maxLevel) return EMissionTest::TooHighLevel;
    return dMissionsAccepted.contains(iMissionID) ? EMissionTest::AlreadyAccepted : EMissionTest::Success;
}

void AMissionComponent::OnReceiveMissionUpdate(const GCMissionUpdate& qu) {
    using enum GCMissionUpdate::EGCMissionUpdateOperation;
    const auto update = [&](AMission& mission) {
        for (const ParamUpdate& param : qu.paramUpdates) mission.SetParamValue(param);
    };
    switch (qu.eOperation) {
        case AddAccepted: {
            std::shared_ptr<AMission> mission = FindAcceptableMission(qu.contentID);
            if (mission) {
                mission->InitFromContentID(qu.contentID);
            } else {
                mission = std::make_shared<AMission>(qu.contentID);
            }
            update(*mission);
            mission->acceptedTimeClient = std::chrono::system_clock::now();
            Accept(mission);
            break;
        }
        case UpdateAccepted:
            if (const auto mission = FindAcceptedMission(qu.contentID)) update(*mission);
            break;
        case RemoveAccepted: RemoveAcceptedMission(qu.contentID, false); break;
        case AddAcceptable: AddAcceptableMission(qu.contentID); break;
        case RemoveAcceptable: dMissionsAcceptable.erase(qu.contentID); break;
    }
}

void AMissionComponent::Accept(const std::shared_ptr<AMission>& mission) {
    std::shared_ptr<AMission>& held = dMissionsAccepted[mission->mContentID()];
    if (held && held != mission && !(mission->data() && mission->data()->missionType == EMissionType::daily)) return;
    held = mission;
    dMissionsAcceptable.erase(mission->mContentID());
    mission->bAccepted = true;
}

void AMissionComponent::AddAcceptedMission(int iMissionID) {
    std::shared_ptr<AMission> mission = FindAcceptableMission(iMissionID);
    if (mission) {
        dMissionsAccepted.erase(iMissionID);
        mission->InitFromContentID(iMissionID);
    } else {
        mission = std::make_shared<AMission>(iMissionID);
    }
    if (mission->data()) Accept(mission);
}

void AMissionComponent::RemoveAcceptedMission(int iContentID, bool bAddToAcceptable) {
    if (!dMissionsAccepted.contains(iContentID)) return;
    if (bAddToAcceptable) AddAcceptableMission(iContentID);
    dMissionsAccepted.erase(iContentID);
}

void AMissionComponent::AddAcceptableMission(int iContentID) {
    if (dMissionsAcceptable.contains(iContentID)) return;
    std::shared_ptr<AMission> mission = FindAcceptedMission(iContentID);
    if (mission) {
        mission->InitFromContentID(iContentID);
    } else {
        mission = std::make_shared<AMission>(iContentID);
    }
    mission->bAccepted = false;
    if (mission->data()) dMissionsAcceptable[iContentID] = mission;
}

void AMissionSyncManager::OnAddSyncedMissionID(int id) {
    if (!OnTestSyncedMissionID(id)) lSyncedMissionID.push_back(id);
}

void AMissionSyncManager::OnAddSync(int id) {
    const auto end = lMissionIDNeedsToSync.end();
    if (std::find(lMissionIDNeedsToSync.begin(), end, id) == end) lMissionIDNeedsToSync.push_back(id);
}

bool AMissionSyncManager::OnTestSyncedMissionID(int id) const {
    return std::ranges::find(lSyncedMissionID, id) != lSyncedMissionID.end();
}
