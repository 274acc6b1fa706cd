// The player's VIP level, the way to the next one, and what each level grants and gives.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Vip : public UI_Base {
public:
    void FirstFrame() override;

private:
    void Refresh();
    void RefreshCurVipInfo();
    void ChangedSelectVip();
    bool CanTurn(int by) const;
    void Turn(int by);
    void OnRecharge();
    void GetVipReward();

    int SelectedLevel = 0;
};
