// The endless tower: its floors, how far up the player is, and the sweep of those that he has won before.
#pragma once

#include <limits>

#include "ui/framework/UI_Base.h"

class UI_Emocheng : public UI_Base {
public:
    void FirstFrame() override;

private:
    void Refresh();
    void ShowFloors();
    void ShowClimb();

    void OnEnter();
    void OnReset();
    void Reset();
    void OnDoubleReward();
    void DoubleReward();
    void OnIconDegula();
    void OnRewards();
    void OnRewardClose() { Hide("rewardPanel"); }
    void OnClose();

    void ShowSweep(bool isShown);
    void ShowProgress();
    void ShowTime();
    void OnRush();
    void OnRushAcc();
    void FinishRush();

    int shownCount = std::numeric_limits<int>::max();  // how far up he was when the floors were shown
};
