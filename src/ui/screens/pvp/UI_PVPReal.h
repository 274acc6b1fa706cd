// After a fight of one against one: who has won, and what it has brought.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_PVPReal : public UI_Base {
public:
    void FirstFrame() override;
    void Show(const GCPVPRewardInform& result);

private:
    void OnExitPvP();
};
