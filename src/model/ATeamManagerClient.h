// The player's team for a dungeon.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "protocol/common.h"

class AAvatarClient;

class ATeamManagerClient {
public:
    explicit ATeamManagerClient(const AAvatarClient& me);

    bool InTeam() const { return teamID > 0; }
    bool ImTeamleader() const;
    /// The last one who was known, until there is a record of the new one. Nothing when none ever was.
    const GCTeammateData* teamleader() const { return leader ? &*leader : nullptr; }
    void SetTeamleader(std::int64_t avatarID);
    /// The player among them, in the order in which they came.
    const std::vector<GCTeammateData>& teamMates() const { return lTeamMateDatas; }

    /// Whoever is there already stays as he is.
    void AddTeamMateData(const GCTeammateData& data);
    void RemoveTeamMateData(std::int64_t iAvatarID);
    void OnQuitTeam();

    /// With everything that a fight needs of them, once the dungeon starts.
    void AddTeammates(const std::vector<GCCheckAvatarParamNotify>& avatarInfos);
    std::shared_ptr<AAvatarClient> OnGetTeammate(std::int64_t avatarID) const;
    const std::vector<std::shared_ptr<AAvatarClient>>& allMates() const { return lTeammates; }
    void Clear() { lTeammates.clear(); }

    int teamID = 0;  // 0: in no team
    int levelID = 0;

private:
    const AAvatarClient& me;
    const GCTeammateData* Find(std::int64_t avatarID) const;

    std::int64_t iTeamleaderAvatarID = 0;
    std::vector<GCTeammateData> lTeamMateDatas;
    std::optional<GCTeammateData> leader;
    std::vector<std::shared_ptr<AAvatarClient>> lTeammates;
};
