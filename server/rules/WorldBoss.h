// The world boss: whoever joins helps to wear the same one down, and all of them are rewarded when the fight is over.
#pragma once

#include "Player.h"

struct GCAvatarRevivedResult;

namespace WorldBoss {

/// He has joined, and the boss still stands.
bool Admits(const Avatar& avatar);
/// Until the time of this fight is over.
bool IsBeaten();
/// Up again: for free after the wait that he was told of, and earlier for diamonds.
GCAvatarRevivedResult Revive(Player& player);
void Tick();

}  // namespace WorldBoss
