// Who and what the server shows on the player's map.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "protocol/common.h"

class AAvatarClient;

class AMapManagerClient {
public:
    explicit AMapManagerClient(AAvatarClient& me);

    /// Also moves the player himself. On another map he sees nobody yet.
    void ReceivedMoveData(const GCMoveResultData& result);

    std::vector<std::shared_ptr<AAvatarClient>> avatarsInSight() const;
    /// Only the city has any.
    std::vector<GCMoveResultData::GCSyncNpcInfo> npcsInsight() const;
    bool contains(std::int64_t avatarID) const { return dAvatars.contains(avatarID); }
    /// Nothing when he is out of sight.
    std::shared_ptr<AAvatarClient> Get(std::int64_t avatarID) const;

private:
    void MoveOneAvatar(const GCMoveResultData::GCSyncAvatarInfo& info, int mapID);

    AAvatarClient& me;
    std::map<std::int64_t, std::shared_ptr<AAvatarClient>> dAvatars;
    std::map<int, GCMoveResultData::GCSyncNpcInfo> dNpcs;
};
