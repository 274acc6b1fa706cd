// What the first seven days of the calendar bring, one day at a time.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_ConLoginAward : public UI_Base {
public:
    void FirstFrame() override;

private:
    void Refresh();
    void Choose(int day);
    void OnBtnGetAward();

    int chosen = 1;
};
