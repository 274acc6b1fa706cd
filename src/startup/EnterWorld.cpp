/*
 * Takes the player from the avatar screens to the tutorial or the city, and remembers the avatar
 * last used. A screen calls ListenForEntry; the event of coming in then either asks for the
 * tutorial and polls until no level is current, or goes to the city at once.
 */
#include "startup/EnterWorld.h"

#include "core/Level_Change.h"
#include "core/Sdk.h"
#include "core/typeParser.h"
#include "engine/Preferences.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "ui/hud/NewGuide_One.h"

namespace {

// Has the user name in front, so that accounts sharing a device each keep their own avatar.
std::string LastAvatarKey() { return AClientApis::myUserInfo().sUsername + "CurAvatarID"; }

}  // namespace

std::int64_t EnterWorld::LastAvatar() {
    return typeParser::Int64Parse(engine::Preferences::GetText(LastAvatarKey()), -1);
}

void EnterWorld::SaveCurAvatar(std::int64_t avatarID) {
    engine::Preferences::SetText(LastAvatarKey(), std::to_string(avatarID));
    engine::Preferences::Save();
}

void EnterWorld::ListenForEntry() {
    Listen(EventDefs::ComInCityEvent, &EnterWorld::OnComeInLevel);
    Listen(EventDefs::EnterLevel, &EnterWorld::EnterLevelCb);
}

/// A new avatar has a level of its own ahead of it.
void EnterWorld::OnComeInLevel(const ComeInCityEvent& event) {
    // While the poll runs, a second event must not ask for the tutorial again.
    if (!event.InCity || IsPending(&EnterWorld::WaitForLevel)) return;
    if (ALoginClient::isConnected()) ALoginClient::Disconnect();
    using namespace NewGuideFlag;
    // The request is sent only when both flags call for it; if it can't be made, the city follows
    // directly.
    if (Get(NGPASS) != skipped && Get(NGFRDUP) == levelAhead && AClientApis::EnterLevelRequest(tutorialLevel, false)) {
        Every(0.5f, 0.5f, &EnterWorld::WaitForLevel);
    } else {
        GoToCity();
    }
}

void EnterWorld::EnterLevelCb(bool isLetIn) {
    if (isLetIn) NewGuide_One_Dup::Start();
}

/// Refused, or without an answer, he tries again the next time.
void EnterWorld::WaitForLevel() {
    if (AClientApis::curLevelID != 0) return;
    Cancel(&EnterWorld::WaitForLevel);
    GoToCity();
}

void EnterWorld::GoToCity() {
    using namespace NewGuideFlag;
    if (Get(NGPASS) != skipped && Get(NGFRCITY) == cityAhead) NewGuide_One_City::Start();
    Level_Change::LevelGo(LevelCtrl::main_city);
    ChannelSdkHelper::UploadRoleInfo(ChannelSdkHelper::RoleStep::Entered);
}
