/*
 * Keeps the list of game servers and the texts of the downloaded tables for as long as the program
 * runs. SetServerList replaces the whole list, highest id first. Tables are looked up by relative
 * path, or read from the packed content under Configs/ in the local deployment.
 */
#include "core/DataManager.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "engine/Content.h"
#include "engine/Log.h"

namespace DataManager {
namespace {

std::vector<GameServerCell> allServerList;

}  // namespace

const std::vector<GameServerCell>& AllServerList() { return allServerList; }

void SetServerList(std::vector<GameServerCell> servers) {
    allServerList = std::move(servers);
    // A stable sort, so servers with equal ids keep the order in which they were passed in.
    std::stable_sort(allServerList.begin(), allServerList.end(),
                     [](const auto& a, const auto& b) { return a.iGameServerID > b.iGameServerID; });
}

std::map<std::string, std::string>& TableDatas() {
    static std::map<std::string, std::string> texts;
    return texts;
}

std::optional<std::string> GetTableFileContent(const std::string& relativePath) {
    if (GameConfig::GetDeployment() == GameConfig::Deployment::LOCAL) return GetPackedTable(relativePath);
    const auto found = TableDatas().find(relativePath);
    if (found != TableDatas().end()) return found->second;
    engine::log::Warning("Table {} not exist!!!!", relativePath);
    return {};
}

std::optional<std::string> GetPackedTable(const std::string& relativePath) {
    auto text = engine::ContentText("Configs/" + relativePath);
    if (!text) engine::log::Error("there is no table {}", relativePath);
    return text;
}

}  // namespace DataManager
