// The texts of the tables: those that were downloaded, and those that came with the game.
#pragma once

#include <map>
#include <optional>
#include <string>

namespace DataManager {

/// The downloaded ones by name.
std::map<std::string, std::string>& TableDatas();
/// A bundle is an object of names and texts; "Alltxts" lists the tables among them. Throws when one is missing.
std::map<std::string, std::string> TablesIn(const std::string& bundle);
/// The text of a table: the downloaded one; in the local deployment, and until anything was downloaded, the one that
/// came with the game. A missing one is logged.
std::optional<std::string> GetTableFileContent(const std::string& relativePath);
std::optional<std::string> GetPackedTable(const std::string& relativePath);

}  // namespace DataManager
