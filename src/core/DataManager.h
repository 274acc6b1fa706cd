// What the client knows about the current sign-in, apart from the avatar.
#pragma once

#include <string>
#include <vector>

/// A game server, as the login server lists it.
struct GameServerCell {
    int iGameServerID = 0;
    std::string sServerName;
    int iOnlinePlayerNum = 0;
    int iOnlinePlayerNumLimit = 0;  // below 1: closed
};

namespace DataManager {

/// The newest server first.
const std::vector<GameServerCell>& AllServerList();
void SetServerList(std::vector<GameServerCell> servers);

}  // namespace DataManager
