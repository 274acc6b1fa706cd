#include "startup/EnterWorld.h"

#include "core/Level_Change.h"
#include "core/Sdk.h"
#include "core/typeParser.h"
#include "engine/Preferences.h"
#include "net/AClientApis.h"
#include "net/Connection.h"

namespace {

std::string LastAvatarKey() { return AClientApis::myUserInfo().sUsername + "CurAvatarID"; }

}  // namespace

std::int64_t EnterWorld::LastAvatar() {
    return typeParser::Int64Parse(engine::Preferences::GetText(LastAvatarKey()), -1);
}

void EnterWorld::SaveCurAvatar(std::int64_t avatarID) {
    engine::Preferences::SetText(LastAvatarKey(), std::to_string(avatarID));
    engine::Preferences::Save();
}

void EnterWorld::OnComeInLevel(const ComeInCityEvent& event) {
    if (!event.InCity) return;
    if (ALoginClient::isConnected()) ALoginClient::Disconnect();
    Level_Change::LevelGo(LevelCtrl::main_city);
    ChannelSdkHelper::UploadRoleInfo(ChannelSdkHelper::RoleStep::Entered);
}
