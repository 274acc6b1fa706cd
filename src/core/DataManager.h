// What the client knows about the current sign-in, apart from the avatar. `CurTask` stands with the missions
// (model/AMissionComponent.h), `LotteryItems` with the results (results/OnlineSubsystem.h).
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/Sdk.h"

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

}  // namespace Global

namespace DataManager {

/// The account of the social network that this one is bound to; 0 without one.
inline std::int64_t FbId = 0;

/// Who is signed in at the channels; without an id, nobody.
inline ChannelUser QkUserInfo, PDUserInfo, KorvuUserInfo;

// Login servers. The one that the player chose last is kept as "LastLoginServer".

const std::string& LoginServer();
void SetLoginServer(const std::string& address);
/// Takes the one of last time or, when it is no longer there, the first; its name, or nothing without any.
std::optional<std::string> InitLoginServer();

// Game servers. The one that the player entered last is kept as "LastServerId".

/// The game server that was chosen; -1 for none.
inline int curServerID = -1;
/// The newest server first.
const std::vector<GameServerCell>& AllServerList();
void SetServerList(std::vector<GameServerCell> servers);
const GameServerCell* GetServerDataById(int id);
/// It is there, and open.
bool IsServerValid(int id);
/// -1 when there is none, or it isn't valid any more.
int LastServerId();
void ChooseServer(int id);

/// The texts of the downloaded tables by name.
std::map<std::string, std::string>& TableDatas();
/// The text of a table: the downloaded one; in the local deployment, and until anything was downloaded, the one that
/// came with the game. A missing one is logged.
std::optional<std::string> GetTableFileContent(const std::string& relativePath);
std::optional<std::string> GetPackedTable(const std::string& relativePath);

}  // namespace DataManager
