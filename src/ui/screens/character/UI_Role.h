// The player's character: his attributes, and the military ranks beside his own.
#pragma once

#include "ui/screens/character/UI_Gear.h"

class UI_Role : public UI_Gear {
protected:
    void Refresh() override;
};
