// One server for each data folder. Whoever starts a game there while another one runs joins its server, which stays
// until the last of them has ended.
#pragma once

#include <filesystem>
#include <string>

namespace SharedFolder {

/// The address of the server that has the folder, and that stays for as long as this process runs. Empty when nobody
/// has it: then it belongs to this process.
std::string Join(const std::filesystem::path& folder);

// For whom it belongs to.

/// The folder itself, wherever it is moved, and never another one that takes its place.
const std::filesystem::path& Path();
/// Where the server before has listened; 0 when there was none.
int LastPort();
/// Tells those who come later where the server listens.
void Invite(const std::string& address);
/// Whether any games of those who have started it, or joined, still run.
bool IsJoined();
/// From now on nobody can join any more; false when somebody has.
bool Leave();

}  // namespace SharedFolder
