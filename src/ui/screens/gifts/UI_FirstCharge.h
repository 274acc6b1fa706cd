// The gift for the first payment, and how the player would look with it.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_FirstCharge : public UI_Base {
public:
    void FirstFrame() override;
    void Enabled() override;

protected:
    bool isScreen = true;  // which makes room for the payment's

private:
    void RefreshBtnState();
    void ShowAvatar();
    void OnGetReward();
    void OnRecharge();

    bool hadCreateModel = false;
};

/// The same as a panel of another screen.
class UI_FirstGift : public UI_FirstCharge {
public:
    UI_FirstGift() { isScreen = false; }
};
