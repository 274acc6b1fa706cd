// The wheel of fortune: lottery cards for one of ten prizes. The server has drawn it before the wheel stops there.
#pragma once

#include <string>

#include "ui/framework/UI_Base.h"

class UI_Paylottery : public UI_Page {
public:
    void FirstFrame() override;
    void Enabled() override;
    void Disabled() override { Stop(); }

private:
    void ShowPrizes();
    void ShowCosts();
    void OnLottery();
    void OnRefresh();
    void OnGetLottleResult(int slot);
    void ShowAwardAnim();
    void Start();
    void StopUnanswered();
    void Stop();

    bool isTurning = false;  // or about to: the server has been asked
    int curhightIndex = -1;  // the slot that is lit
    int goStep = 0, hadRunCount = 0;
    std::string won;  // what the record will say
};
