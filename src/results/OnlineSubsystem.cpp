/*
 * Has the groups of results register their handlers, gives the heartbeat its function, and offers
 * a debug line and the way back to the first screen.
 */
#include "results/OnlineSubsystem.h"

#include "core/Level_Change.h"
#include "core/UEventUpdater.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/signin.h"
#include "results/On.h"

void OnlineSubsystem::Init() {
    static bool isReady = false;
    // The flag is set before the first group registers, so a second call, even a nested one, does
    // nothing.
    if (std::exchange(isReady, true)) return;
    HandleSession();
    HandleAvatar();
    HandleGrowth();
    HandleLevels();
    HandleFights();
    HandleSocial();
    HandleShops();
    UEventUpdater::sendHeartBeats = [] {
        if (ALoginClient::isConnected()) AClientApis::LoginHeartBeatRequest();
        if (AGameClient::isConnected()) AClientApis::GameServerHeartBeat();
    };
}

void OnlineSubsystem::tellClientDebugLog(const std::string& sLog) {
    engine::log::Debug("{}", sLog);
    Raise(EventDefs::ClientLogEvent, sLog);
}

void OnlineSubsystem::Relogin() {
    if (ALoginClient::isConnected()) ALoginClient::Disconnect();
    if (AGameClient::isConnected()) AGameClient::Disconnect();
    Level_Change::LevelGo(LevelCtrl::sceneInit);
}
