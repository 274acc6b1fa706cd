// The login screen: a login server, and one of several ways to sign in.
#pragma once

#include "core/Sdk.h"
#include "ui/framework/UI_Base.h"

class UI_Login : public UI_Base {
public:
    void FirstFrame() override;
    void Removed() override;

private:
    void ShowButtons();
    void FillServers();
    void OnLoginPopupChange();

    void OnLogin();
    void OnBtnAccount();
    void OnBtnFacebook();
    void OnFBLogin(bool isDone, const std::string& info);
    void OnFBLoginCB(bool isDone, const std::string& info);
    void OnChannelLogin(ChannelUser* known, const ChannelUser& user);
    void OnQKLoginSuccess(const ChannelUser& user);
    void OnPDLoginSuccess(const ChannelUser& user);
    void OnKorvuLoginSuccess(const ChannelUser& user);

    /// Connects as soon as the tables are there.
    engine::Routine CoLogin();
    void OnLoginConnected();
    void SendLogin();
    void OnServerList();
    void AskForServers();
    void EnterGameCb(const std::string& parameters);

    void OnSwitchServer();
    void ShowGonggao();
};
