// Everybody there is: the players, whether they are here or not, the companions, and those whom one only meets in the
// ranks and in the arena.
#pragma once

#include "Avatar.h"

namespace People {

using Person = std::shared_ptr<const Avatar>;

std::vector<Person> All();
/// Nothing when there is nobody of that id, or name.
Person Find(std::int64_t avatarID);
Person Find(const std::string& name);
bool IsHere(std::int64_t avatarID);

/// Of somebody without a player behind him, in the server's language.
std::string NameOf(std::int64_t id);
/// Somebody with the gear and the skills that are usual at his level.
Person Make(std::int64_t id, const std::string& name, int level, int profession);

/// Those without a player behind them who are about as strong as he is, the nearest first.
std::vector<Person> Nearest(const Avatar& avatar, std::size_t count);

/// All that others can learn about him, also to fight beside or against him.
GCCheckAvatarParamNotify ToRecord(const Avatar& avatar);

}  // namespace People
