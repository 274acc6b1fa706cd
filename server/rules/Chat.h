// What is said, in public and in private. Companions like to talk, too.
#pragma once

#include "Player.h"

namespace Chat {

/// A new friend has something to say, if he is a companion.
void Greet(Player& player, const Avatar& newFriend);

/// Now and then a companion says something to everybody.
void Tick();

}  // namespace Chat
