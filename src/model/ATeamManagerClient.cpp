/*
 * Holds the team twice: as short records while it gathers, and as whole avatars for the fight. The
 * leader is a copy of his record, so he stays known when that record is removed. His id and his
 * record can come in either order, since SetTeamleader and AddTeamMateData each fill in the copy
 * once both are there.
 */
#include "model/ATeamManagerClient.h"

#include <algorithm>

#include "model/AAvatarClient.h"

ATeamManagerClient::ATeamManagerClient(const AAvatarClient& me) : me(me) {}

bool ATeamManagerClient::ImTeamleader() const { return iTeamleaderAvatarID == me.AvatarID; }

// The pointer leads into the vector, so it holds only until the list changes.
const GCTeammateData* ATeamManagerClient::Find(std::int64_t avatarID) const {
    const auto mate = std::ranges::find(lTeamMateDatas, avatarID, &GCTeammateData::iAvatarID);
    return mate == lTeamMateDatas.end() ? nullptr : &*mate;
}

void ATeamManagerClient::SetTeamleader(std::int64_t avatarID) {
    iTeamleaderAvatarID = avatarID;
    // Without a record yet, the former leader's copy stays until AddTeamMateData brings the new
    // one.
    if (const GCTeammateData* const mate = Find(avatarID)) leader = *mate;
}

void ATeamManagerClient::AddTeamMateData(const GCTeammateData& data) {
    if (Find(data.iAvatarID)) return;
    lTeamMateDatas.push_back(data);
    if (data.iAvatarID == iTeamleaderAvatarID) leader = data;
}

void ATeamManagerClient::RemoveTeamMateData(std::int64_t iAvatarID) {
    std::erase_if(lTeamMateDatas, [&](const GCTeammateData& data) { return data.iAvatarID == iAvatarID; });
}

void ATeamManagerClient::OnQuitTeam() {
    teamID = levelID = 0;
    iTeamleaderAvatarID = 0;
    lTeamMateDatas.clear();
    leader.reset();
    lTeammates.clear();
}

void ATeamManagerClient::AddTeammates(const std::vector<GCCheckAvatarParamNotify>& avatarInfos) {
    for (const auto& info : avatarInfos) {
        // Newer information replaces the whole avatar and moves it to the end; whoever still holds
        // the old pointer keeps the old object.
        std::erase_if(lTeammates, [&](const auto& mate) { return mate->AvatarID == info.avatarID; });
        lTeammates.push_back(AAvatarClient::FromInfo(info));
    }
}

std::shared_ptr<AAvatarClient> ATeamManagerClient::OnGetTeammate(std::int64_t avatarID) const {
    const auto mate = std::ranges::find(lTeammates, avatarID, &AAvatarClient::AvatarID);
    return mate == lTeammates.end() ? nullptr : *mate;
}
