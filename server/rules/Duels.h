// One player against another, in real time: by the match for honour, or because one has asked the other. Whoever finds
// nobody fights somebody of the server's own.
#pragma once

#include "Player.h"

struct CGResponseInviteRequest;
struct GCResponseInviteResult;

namespace Duels {

/// A new day allows new fights of every kind between players.
void StartDay(Avatar& avatar);

/// He learns the names of those he has fought.
void Enter(Player& player);
/// He looks for nobody any more. That he was to fight somebody counts as running away.
void Leave(Player& player);

/// He asks somebody to a duel; false when that one isn't there.
bool Challenge(Player& player, std::int64_t targetID);
/// He has been asked to a duel, and answers.
GCResponseInviteResult Answer(Player& player, const CGResponseInviteRequest& request);

/// Finds opponents for those who have waited long enough.
void Tick();

}  // namespace Duels
