#include "results/OnlineSubsystem.h"

#include "core/UEventUpdater.h"
#include "net/AClientApis.h"
#include "net/Connection.h"

void OnlineSubsystem::Init() {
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
