// Teams of up to three for a level. Everybody fights it by himself, with copies of the others at his side.
#pragma once

#include "Player.h"

namespace Teams {

/// Hands a line to the others in the speaker's team; false when he has none.
bool Tell(const GCChatResultData& line);

/// A companion wants him in a team for that level.
void Invite(Player& player, const Avatar& companion, int levelID);
/// The player has asked everybody to join his team: a companion does.
void Advertise(const Player& player);

/// He has won a level: the companions in his team thank him for it, and go once nobody there fights any more.
void Won(Player& player);
/// The player leaves the world.
void Leave(const Player& player);

}  // namespace Teams
