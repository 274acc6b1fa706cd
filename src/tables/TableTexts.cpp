/*
 * Finds the text of a table by name, either in the map of downloaded texts or in the game's own
 * content. TablesIn unpacks a bundle into such a map, and GetTableFileContent chooses between the
 * two sources.
 */
#include "tables/TableTexts.h"

#include <nlohmann/json.hpp>
#include <sstream>
#include <stdexcept>

#include "core/GameConfig.h"
#include "engine/Content.h"
#include "engine/Log.h"

namespace DataManager {

std::map<std::string, std::string>& TableDatas() {
    static std::map<std::string, std::string> texts;
    return texts;
}

// Names are separated by any white space. A name without a text, or with one that isn't a string,
// throws as well, so the caller gets all the listed tables or none.
std::map<std::string, std::string> TablesIn(const std::string& bundle) {
    const auto texts = nlohmann::json::parse(bundle);
    std::map<std::string, std::string> tables;
    std::istringstream names(texts.at("Alltxts").get<std::string>());
    for (std::string name; names >> name;) {
        if (!tables.emplace(name, texts.at(name).get<std::string>()).second) {
            throw std::runtime_error("it lists " + name + " twice");
        }
    }
    return tables;
}

std::optional<std::string> GetTableFileContent(const std::string& relativePath) {
    const bool isLocal = GameConfig::GetDeployment() == GameConfig::Deployment::LOCAL;
    if (isLocal || TableDatas().empty()) return GetPackedTable(relativePath);
    const auto found = TableDatas().find(relativePath);
    if (found != TableDatas().end()) return found->second;
    // Once anything was downloaded, the packed copy doesn't stand in for a missing table.
    engine::log::Warning("Table {} not exist!!!!", relativePath);
    return {};
}

std::optional<std::string> GetPackedTable(const std::string& relativePath) {
    auto text = engine::ContentText("Configs/" + relativePath);
    if (!text) engine::log::Error("there is no table {}", relativePath);
    return text;
}

}  // namespace DataManager
