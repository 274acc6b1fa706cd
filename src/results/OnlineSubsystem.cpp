#include "results/OnlineSubsystem.h"

#include "core/DataManager.h"
#include "core/EventDefs.h"
#include "core/EventListener.h"
#include "net/Connection.h"

namespace OnlineSubsystem {

void Init() { net::HandleReply(&resultCmdGameServerList); }

void resultCmdGameServerList(const LCGameServerListResultData& result) {
    std::vector<GameServerCell> servers;
    for (const auto& server : result.gameServerList) {
        servers.push_back(
            {server.iGameServerID, server.sGameServerName, server.iOnlinePlayerNum, server.iOnlinePlayerNumLimit});
    }
    DataManager::SetServerList(std::move(servers));
    EventListener::Instance().DispatchEvent(EventDefs::GameServerListEvent);
}

}  // namespace OnlineSubsystem
