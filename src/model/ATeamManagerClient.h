// The player's team for a dungeon.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "protocol/game.h"

class AAvatarClient;

class ATeamManagerClient {
public:
    explicit ATeamManagerClient(const AAvatarClient& me) : me(me) {}

    bool InTeam() const { return teamID > 0; }
    bool ImTeamleader() const;
    /// Nothing while the leader is none of those known.
    const GCTeammateData* teamleader() const;
    std::vector<GCTeammateData> teamMates() const;  // the player among them

    /// Whoever is there already stays as he is.
    void AddTeamMateData(const GCTeammateData& data) { dTeamMateDatas.try_emplace(data.iAvatarID, data); }
    void RemoveTeamMateData(std::int64_t iAvatarID) { dTeamMateDatas.erase(iAvatarID); }
    void OnQuitTeam();

    /// With everything that a fight needs of them, once the dungeon starts.
    void AddTeammates(const std::vector<GCCheckAvatarParamNotify>& avatarInfos);
    std::shared_ptr<AAvatarClient> OnGetTeammate(std::int64_t avatarID) const;
    std::vector<std::shared_ptr<AAvatarClient>> allMates() const;
    void Clear() { dTeammates.clear(); }

    int teamID = 0;  // 0: in no team
    int levelID = 0;
    std::int64_t iTeamleaderAvatarID = 0;

private:
    const AAvatarClient& me;
    std::map<std::int64_t, GCTeammateData> dTeamMateDatas;
    std::map<std::int64_t, std::shared_ptr<AAvatarClient>> dTeammates;
};
