// Binds the social account to this one, takes it off, or goes on with another.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Account : public UI_Base {
public:
    static constexpr int OPT_BIND = 1, OPT_SWITCH = 2;
    int AccountOpt = 0;

    void FirstFrame() override;

private:
    void OnBindUpdate();
    void UpdateView();
    void OnBtnFacebook();
    void DoSwitch();
    void OnSwitchResult(bool isDone, const std::string& info);
    void OnBindResult(bool isDone, const std::string& info);

    bool isBinding = false;  // the server has yet to answer
};
