// The value of the events by which astral screens learn what has changed.
#pragma once

#include <vector>

struct AstralUpdateEvent {
    enum class Cause { CreateDiamond = 1, CreateGold, Equip, Move, CreateMany, Pickup, Unequip, Upgrade };

    Cause cause;
    std::vector<int> updatePos;
};
