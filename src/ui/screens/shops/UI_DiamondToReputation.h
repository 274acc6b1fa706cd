// Prestige for gold or diamonds, in three sizes.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_DiamondToReputation : public UI_Base {
public:
    void FirstFrame() override;

private:
    void Refresh();
    void OnExchange(int offer);
};
