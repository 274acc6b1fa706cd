// Binds the social account to this one, takes it off, or goes on with another.
#pragma once

#include <variant>

#include "protocol/signin.h"
#include "ui/framework/UI_Base.h"

class UI_Account : public UI_Base {
public:
    static constexpr int OPT_BIND = 1, OPT_SWITCH = 2;
    int AccountOpt = 0;

    void FirstFrame() override;

private:
    using Answer = std::variant<GCBindAccountResult::EResult, GCUnbindAccountResult::EResult>;

    void OnBindUpdate(const Answer& answer);
    void UpdateView();
    void OnBtnFacebook();
    void DoSwitch();
    void OnSwitchResult(bool isDone, const std::string& info);
    void OnBindResult(bool isDone, const std::string& info);
};
