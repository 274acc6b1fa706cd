#include "core/DataManager.h"

#include <algorithm>

namespace DataManager {
namespace {

std::vector<GameServerCell> allServerList;

}  // namespace

const std::vector<GameServerCell>& AllServerList() { return allServerList; }

void SetServerList(std::vector<GameServerCell> servers) {
    allServerList = std::move(servers);
    std::stable_sort(allServerList.begin(), allServerList.end(),
                     [](const auto& a, const auto& b) { return a.iGameServerID > b.iGameServerID; });
}

}  // namespace DataManager
