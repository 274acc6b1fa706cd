// After the melee: who has won how often, and what it has brought the player. The scene knows the way back.
#pragma once

#include "protocol/game.h"
#include "ui/framework/UI_Base.h"

class UI_PVPLuandou : public UI_Base {
public:
    void Show(const GCRobberRewardInform& result);
};
