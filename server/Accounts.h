// Who plays here: the avatars of every account, kept in one file.
#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "Avatar.h"

namespace Accounts {

using Avatars = std::vector<std::shared_ptr<Avatar>>;

/// A file that can't be read is put aside, and told of.
void Open(std::filesystem::path file);

Avatars& Of(const std::string& account);
std::vector<std::shared_ptr<const Avatar>> All();
/// Whether its player is here or not; nothing when nobody has that name.
std::shared_ptr<Avatar> Find(const std::string& name);

/// What the world remembers beside its avatars, by subject.
nlohmann::json& World();

/// For an avatar, or an item with parameters of its own.
std::int64_t NewID();

/// When anything has changed.
void Save();

}  // namespace Accounts
