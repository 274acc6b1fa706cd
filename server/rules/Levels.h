// Levels, as other rules and the tours see them.
#pragma once

#include "Player.h"
#include "data/Levels.h"

struct GCEnterLevelResult;

namespace Levels {

/// He has left his last level, perhaps by a lost connection: what its cards hold that he could still turn over comes by
/// mail.
void HandOutCards(Player& player);
/// He is in the city, whatever way he took.
void ComeBack(Player& player);
/// A new day brings all runs anew.
void StartDay(Avatar& avatar);

/// He is fighting in that level; without one: in any.
bool IsIn(const Avatar& avatar, int levelID = 0);
/// Why he can't have a run there, or Success.
GCEnterLevelResult Test(Avatar& avatar, const LevelAStruct& level);
/// For one run, also from the bottle.
void PayEnergy(Avatar& avatar, const LevelAStruct& level);

struct Gains {
    int experience, gold, skillPoints;
};
/// He has done a run with so many stars, and has what it brings.
Gains Win(Player& player, const LevelAStruct& level, int stars);
/// As well as the last time, without a fight.
Gains WinAgain(Player& player, const LevelAStruct& level);

/// The player has won that level and all before it.
void Beat(Player& player, int last);

}  // namespace Levels
