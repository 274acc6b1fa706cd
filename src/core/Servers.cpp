/*
 * Holds the chosen login server, the list of game servers and the id of the chosen one, and rates
 * how full a game server is. The choices live twice, in variables for this run and in the
 * preferences for the next. SetServerList() has to come before ids are looked up or validated,
 * because those searches go through the list it stores.
 */
#include "core/Servers.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/Preferences.h"

ServerState Global::GetState(const GameServerCell& server) {
    // Closed servers leave first, which also keeps a limit of 0 out of the division. With a limit
    // of 100, 19 players give FREE, 20 give BUSY and 80 give FULL.
    if (server.iOnlinePlayerNumLimit < 1) return ServerState::BREAK;
    const double part = double(server.iOnlinePlayerNum) / server.iOnlinePlayerNumLimit;
    return part < 0.2 ? ServerState::FREE : part < 0.8 ? ServerState::BUSY : ServerState::FULL;
}

const char* Global::GetStateSprite(ServerState state) {
    switch (state) {
        case ServerState::FREE: return "state-green";
        case ServerState::BUSY: return "state-yellow";
        case ServerState::FULL: return "state-red";
        default: return "state-gray";
    }
}

int Global::GetLocalAddressFamily(const std::string& sIP, int /*iPort*/) {
    if (sIP.empty()) return -1;
    engine::log::Debug("Local AddressFamily:IPv4");
    return 2;
}

namespace DataManager {
namespace {

constexpr char lastLoginServer[] = "LastLoginServer", lastServerId[] = "LastServerId";

std::string loginServer;
std::vector<GameServerCell> allServerList;
int chosenServer = -1;

}  // namespace

const std::string& LoginServer() { return loginServer; }

void SetLoginServer(const std::string& address) {
    loginServer = address;
    engine::Preferences::SetText(lastLoginServer, address);
    engine::Preferences::Save();
}

std::optional<std::string> InitLoginServer() {
    const GameConfig::ServerList& servers = GameConfig::GetServerList();
    if (servers.empty()) return {};
    const std::string last = engine::Preferences::GetText(lastLoginServer);
    // Matched by address, not by name, so a renamed server is still found. Falling back to the
    // first one changes this run's address but not the preference.
    const auto known = std::ranges::find(servers, last, [](const auto& server) { return server.second; });
    const auto& [name, address] = known == servers.end() ? servers.front() : *known;
    loginServer = address;
    return name;
}

int curServerID() { return chosenServer; }

void SetCurServerID(int id) {
    engine::log::Debug("set curServerID:{}", id);
    chosenServer = id;
}

const std::vector<GameServerCell>& AllServerList() { return allServerList; }

void SetServerList(std::vector<GameServerCell> servers) {
    allServerList = std::move(servers);
    std::stable_sort(allServerList.begin(), allServerList.end(),
                     [](const auto& a, const auto& b) { return a.iGameServerID > b.iGameServerID; });
    // Has to follow the assignment, since LastServerId() looks the id up in the new list. It
    // replaces an earlier choice, with -1 if the last server is gone or closed.
    SetCurServerID(LastServerId());
}

// The pointer leads into the list itself and must not be kept across SetServerList().
const GameServerCell* GetServerDataById(int id) {
    const auto server = std::ranges::find(allServerList, id, &GameServerCell::iGameServerID);
    return server == allServerList.end() ? nullptr : &*server;
}

bool IsServerValid(int id) {
    const GameServerCell* const server = GetServerDataById(id);
    return server && server->iOnlinePlayerNumLimit >= 1;
}

int LastServerId() {
    const int last = engine::Preferences::GetInt(lastServerId, -1);
    return IsServerValid(last) ? last : -1;
}

// Unlike SetCurServerID(), this also remembers the id for the next run. It doesn't check that the
// server is valid; callers can ask IsServerValid().
void ChooseServer(int id) {
    SetCurServerID(id);
    engine::Preferences::SetInt(lastServerId, id);
    engine::Preferences::Save();
}

}  // namespace DataManager
