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

/// What is damaged in the file is left out, and a copy of it kept. Throws when it is there and can't be read: it must
/// not be replaced then.
void Open(std::filesystem::path file);
/// Whether something was left out that was that account's, or may have been.
bool HasLost(const std::string& account);

std::vector<std::shared_ptr<const Avatar>> All();

// What these give may be changed until the next save, and for as long as its player is here.

Avatars& Of(const std::string& account);
/// Whether its player is here or not; nothing when there is none.
std::shared_ptr<Avatar> Find(const std::string& name);
std::shared_ptr<Avatar> Find(std::int64_t avatarID);

/// What the world remembers beside its avatars, by subject.
nlohmann::json& World();

/// For an avatar, or an item with parameters of its own.
std::int64_t NewID();

/// Saves what has changed, once a second.
void Tick();
/// At once, before anybody is told of what must never be lost. False when it couldn't be written, or not what that
/// avatar has by now.
bool Save(std::int64_t avatarID = 0);

}  // namespace Accounts
