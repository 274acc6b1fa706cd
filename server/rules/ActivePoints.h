// Active points: what a player does each day brings some, and they bring him rewards.
#pragma once

#include "Player.h"
#include "data/Activities.h"
#include "data/Missions.h"

namespace ActivePoints {

/// Yesterday's rewards that he hasn't taken come by letter.
void StartDay(Avatar& avatar);

/// For what no mission asks for. Missions::Done tells of all else by itself.
void Done(Player& player, EActivePointBehavior what);
void Done(Player& player, EMissionConditionType what, int target);

}  // namespace ActivePoints
