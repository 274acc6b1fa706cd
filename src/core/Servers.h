// The login servers and the game servers that there are, and those that the player chose.
#pragma once

#include <optional>
#include <string>
#include <vector>

/// A game server, as the login server lists it.
struct GameServerCell {
    int iGameServerID = 0;
    std::string sServerName;
    int iOnlinePlayerNum = 0;
    int iOnlinePlayerNumLimit = 0;  // below 1: closed
};

enum class ServerState { FREE = 0, BUSY = 1, FULL = 2, BREAK = 3 };

namespace Global {

ServerState GetState(const GameServerCell& server);
const char* GetStateSprite(ServerState state);

/// Of a server's address: 2, for IPv4; -1 without an address.
int GetLocalAddressFamily(const std::string& sIP, int iPort);

}  // namespace Global

namespace DataManager {

// Login servers. The one that the player chose last is kept as "LastLoginServer".

const std::string& LoginServer();
void SetLoginServer(const std::string& address);
/// Takes the one of last time or, when it is no longer there, the first; its name, or nothing without any.
std::optional<std::string> InitLoginServer();

// Game servers. The one that the player entered last is kept as "LastServerId".

/// The game server that was chosen; -1 for none.
int curServerID();
void SetCurServerID(int id);
/// The newest one first.
const std::vector<GameServerCell>& AllServerList();
void SetServerList(std::vector<GameServerCell> servers);
const GameServerCell* GetServerDataById(int id);
/// It is there, and open.
bool IsServerValid(int id);
/// -1 when there is none, or it isn't valid any more.
int LastServerId();
void ChooseServer(int id);

}  // namespace DataManager
