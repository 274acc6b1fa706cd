// What the player's choices leave behind on this machine: numbers and texts by key.
//
// Save writes them at once and whole; a crash at any moment leaves the old ones or the new ones. Several clients may
// share the file: each adds only what it changed itself. A damaged file is set aside, with a line in the log, and its
// copy takes its place: the player's account hangs on what stands there.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

namespace engine::Preferences {

/// Where they are kept. Reads what is there.
void Open(std::filesystem::path folder);
/// The usual folder of the user for data of this game.
std::filesystem::path UsualFolder();
/// The one that is open, wherever it was moved. A deleted one is made anew in its place.
const std::filesystem::path& Folder();

/// Of a key that isn't there, or whose text is no number, the default.
int GetInt(std::string_view key, int otherwise = 0);
std::int64_t GetInt64(std::string_view key, std::int64_t otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
std::string GetText(std::string_view key, std::string otherwise = {});

void SetInt(std::string_view key, int value);
void SetInt64(std::string_view key, std::int64_t value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string value);

/// The text of a key that never changes: the one that it has, or else this one, saved at once. Of several clients that
/// start at the same moment, the first one decides.
std::string GetOrKeep(const std::string& key, const std::string& text);

bool Has(std::string_view key);
void Delete(std::string_view key);

/// False, with a line in the log, when they couldn't be written; they stay in memory, and the next Save tries again.
bool Save();

}  // namespace engine::Preferences
