// Whom a player knows, and whom he doesn't want to hear from.
#pragma once

#include "Avatar.h"

namespace Friends {

/// Tells those who have him as a friend whether he is here.
void ShowStatus(const Avatar& person);

bool HasBlocked(const Avatar& avatar, std::int64_t other);
/// One of them has the other as a friend, and neither has blocked him.
bool AreFriends(const Avatar& one, const Avatar& other);

}  // namespace Friends
