#include "model/AMapManagerClient.h"

#include <ranges>

#include "model/AAvatarClient.h"

namespace {

constexpr int cityMap = 1;

}  // namespace

AMapManagerClient::AMapManagerClient(AAvatarClient& me) : me(me) {}

void AMapManagerClient::ReceivedMoveData(const GCMoveResultData& result) {
    const auto& moving = result.movingAvatar;
    const bool isMe = moving && moving->avatarID == me.AvatarID;
    if (isMe && (result.mapID == AMapData::InvalidMapID || me.AvatarID == 0)) {
        me.mapData.mapID = cityMap;
        return;
    }
    if (me.mapData.mapID == AMapData::InvalidMapID) me.mapData.mapID = cityMap;
    if (isMe) {
        me.Move(result.mapID, *moving);
        if (!me.mapData.isSameMap(me.orignalMapData)) dAvatars.clear();
    } else if (moving && !result.bOut) {
        MoveOneAvatar(*moving, result.mapID);
    }
    if (moving && result.bOut) dAvatars.erase(moving->avatarID);
    for (const auto& info : result.lAvatars) MoveOneAvatar(info, result.mapID);
    if (!result.npcs.empty()) dNpcs.clear();
    for (const auto& npc : result.npcs) dNpcs.try_emplace(npc.npcID, npc);
}

void AMapManagerClient::MoveOneAvatar(const GCMoveResultData::GCSyncAvatarInfo& info, int mapID) {
    std::shared_ptr<AAvatarClient>& avatar = dAvatars[info.avatarID];
    if (!avatar) avatar = std::make_shared<AAvatarClient>();
    if (avatar->ContentID() == 0) avatar->reinit(info.avatarID, info.avatarName, info.avatarContent);
    avatar->Move(mapID, info);
    using namespace ParamNameDefs;
    avatar->SetParamValue(PVPHonorValue, info.avatarHonor);
    avatar->SetParamValue(Level, info.avatarLevel);
    avatar->SetParamValue(VIPLevel, info.avatarVipLevel);
    avatar->SetParamValue(CurTitleID, info.curTitleID);
    avatar->suitComponentClient.Wear(info.avatarSuitID1, info.avatarSuitID2, info.avatarSuitID3);
}

std::vector<std::shared_ptr<AAvatarClient>> AMapManagerClient::avatarsInSight() const {
    const auto avatars = std::views::values(dAvatars);
    return {avatars.begin(), avatars.end()};
}

std::vector<GCMoveResultData::GCSyncNpcInfo> AMapManagerClient::npcsInsight() const {
    if (me.mapData.mapID != cityMap) return {};
    const auto npcs = std::views::values(dNpcs);
    return {npcs.begin(), npcs.end()};
}

std::shared_ptr<AAvatarClient> AMapManagerClient::Get(std::int64_t avatarID) const {
    return ValueIn(dAvatars, avatarID);
}
