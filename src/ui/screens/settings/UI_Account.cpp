#include "ui/screens/settings/UI_Account.h"

#include "core/GameConstants.h"
#include "core/JsonHelper.h"
#include "core/Sdk.h"
#include "core/Util_Plugins.h"
#include "data/Texts.h"
#include "results/OnlineSubsystem.h"
#include "results/SessionEvents.h"
#include "ui/framework/GUIMessageBox.h"

using Util_Plugins::Util_WaitBegin, Util_Plugins::Util_WaitEnd;

void UI_Account::FirstFrame() {
    OnClick("ButtonFaceBook", &UI_Account::OnBtnFacebook);
    Listen(EventDefs::BindUpdateEvent, &UI_Account::OnBindUpdate);
    UpdateView();
}

void UI_Account::OnBindUpdate(const Answer& answer) {
    UpdateView();
    const auto* const bound = std::get_if<GCBindAccountResult::EResult>(&answer);
    if (bound && *bound != GCBindAccountResult::EResult::Success) OnBindResult(false, "");
}

void UI_Account::UpdateView() {
    const bool isSwitch = AccountOpt == OPT_SWITCH;
    SetText("LabelName", GetText(isSwitch ? "account_switch" : "account_bind"));
    SetText("LabelDesc", GetText(isSwitch ? "account_switch_desc" : "account_bind_desc"));
    if (!isSwitch) {
        SetText("ButtonFaceBook",
                GetText(DataManager::FbId <= 0 ? "bind" : "unbind") + " " + GetText("account_social"));
    }
}

void UI_Account::OnBtnFacebook() {
    const bool isBound = DataManager::FbId > 0;
    if (AccountOpt == OPT_SWITCH && isBound) {
        if (FacebookHelper::IsLoggedIn()) FacebookHelper::LogOut();
        DoSwitch();
    } else if (AccountOpt == OPT_SWITCH) {
        GUIMessageBox::Create(GetText("alertrolelost"), MBType::YESNO, {*this, &UI_Account::DoSwitch});
    } else if (isBound) {
        AClientApis::UnbindAccountRequest(GameConstants::Facebook);
    } else {
        Util_WaitBegin(GetText("logining"));
        FacebookHelper::Bind({*this, &UI_Account::OnBindResult});
    }
}

void UI_Account::DoSwitch() {
    Util_WaitBegin(GetText("logining"));
    FacebookHelper::Switch({*this, &UI_Account::OnSwitchResult});
}

void UI_Account::OnSwitchResult(bool isDone, const std::string& info) {
    Util_WaitEnd();
    const std::int64_t id = isDone ? JsonHelper::GetInt64(info, "user_id") : 0;
    if (id <= 0) return GUIMessageBox::Create(GetText("switchaccountfailed"), MBType::OK);
    DataManager::FbId = id;
    OnlineSubsystem::Relogin();
}

void UI_Account::OnBindResult(bool isDone, const std::string& info) {
    Util_WaitEnd();
    if (!isDone) return GUIMessageBox::Create(GetText("bindaccountfailed"), MBType::OK);
    AClientApis::BindAccountRequest(GameConstants::Facebook, info);
}
