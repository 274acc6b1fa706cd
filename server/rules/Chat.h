// What is said, in public and in private. Companions like to talk, too.
#pragma once

#include "Player.h"

namespace Chat {

/// Whether he may speak to others once more, or invite or challenge them. Nobody who writes himself is ever too quick.
bool MayAddress(const Avatar& speaker);

/// A new friend has something to say, if he is a companion.
void Greet(Player& player, const Avatar& newFriend);

/// Now and then a companion says something to everybody.
void Tick();

}  // namespace Chat
