// Who is in the city: the players who are connected, and a few who only seem to be. Everybody sees everybody.
#pragma once

#include "Player.h"

namespace City {

/// As the clients in the city see him.
GCMoveResultData::GCSyncAvatarInfo ToPerson(const Avatar& avatar);

/// Also tells the newcomer who is there already.
void Enter(Player& player);
/// The avatar stays where it is until it comes back.
void Leave(Player& player);

/// Whether that companion is about: in the city, though not always to be met there.
bool Has(std::int64_t companion);

/// Tells everybody else how the player looks.
void Show(const Player& player);

/// Now and then: some of those who only seem to be walk on.
void Tick();

}  // namespace City
