// What players pay for with real money.
#pragma once

#include "Player.h"

namespace Payments {

/// Under which an avatar's notes have his orders by id, with the transaction that has paid for them. The world's have
/// those of deleted ones: for each transaction its order.
inline constexpr const char* subject = "payments";

/// Gives what was paid through a channel, also to those who aren't here.
void Tick();
/// Says again what has become of the player's payments there: he may have lost the connection meanwhile.
void Enter(const Player& player);
/// What he has paid for counts for no later avatar.
void Delete(const Avatar& avatar);

}  // namespace Payments
