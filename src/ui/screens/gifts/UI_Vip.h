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
    void OnGetVipReward(int level);
    void OnRecharge();
    void GetVipReward();

    int SelectedLevel = 0;
    int rewardedLevel = -1;  // whose reward has come; the avatar may not know it yet
};
