#include "model/ATeamManagerClient.h"

#include "model/AAvatarClient.h"

bool ATeamManagerClient::ImTeamleader() const { return iTeamleaderAvatarID == me.AvatarID; }

const GCTeammateData* ATeamManagerClient::teamleader() const { return FindIn(dTeamMateDatas, iTeamleaderAvatarID); }

std::vector<GCTeammateData> ATeamManagerClient::teamMates() const {
    std::vector<GCTeammateData> mates;
    for (const auto& [id, mate] : dTeamMateDatas) mates.push_back(mate);
    return mates;
}

void ATeamManagerClient::OnQuitTeam() {
    teamID = levelID = 0;
    iTeamleaderAvatarID = 0;
    dTeamMateDatas.clear();
    dTeammates.clear();
}

void ATeamManagerClient::AddTeammates(const std::vector<GCCheckAvatarParamNotify>& avatarInfos) {
    for (const auto& info : avatarInfos) dTeammates[info.avatarID] = AAvatarClient::FromInfo(info);
}

std::shared_ptr<AAvatarClient> ATeamManagerClient::OnGetTeammate(std::int64_t avatarID) const {
    const auto* const mate = FindIn(dTeammates, avatarID);
    return mate ? *mate : nullptr;
}

std::vector<std::shared_ptr<AAvatarClient>> ATeamManagerClient::allMates() const {
    std::vector<std::shared_ptr<AAvatarClient>> mates;
    for (const auto& [id, mate] : dTeammates) mates.push_back(mate);
    return mates;
}
