// What the client knows about the current sign-in, apart from the avatar.
#pragma once

#include <cstdint>
#include <map>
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

namespace DataManager {

/// The account of the social network that this one is bound to; 0 without one.
inline std::int64_t FbId = 0;

/// The newest server first.
const std::vector<GameServerCell>& AllServerList();
void SetServerList(std::vector<GameServerCell> servers);

/// The texts of the downloaded tables by name.
std::map<std::string, std::string>& TableDatas();
/// The text of a table: the downloaded one, or in the local deployment the one that came with the game. A missing one
/// is logged.
std::optional<std::string> GetTableFileContent(const std::string& relativePath);
std::optional<std::string> GetPackedTable(const std::string& relativePath);

}  // namespace DataManager
