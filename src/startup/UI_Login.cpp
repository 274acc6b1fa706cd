#include "startup/UI_Login.h"

#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/GameConstants.h"
#include "core/JsonHelper.h"
#include "core/Servers.h"
#include "core/Util_Plugins.h"
#include "data/Texts.h"
#include "engine/Application.h"
#include "engine/Log.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "results/Tips.h"
#include "startup/AccountText.h"
#include "startup/LevelLogin.h"
#include "startup/UI_Announcement.h"
#include "toolkit/UIText.h"
#include "ui/framework/Background.h"
#include "ui/framework/GUIMessageBox.h"

using GameConfig::ESdk;
using Util_Plugins::Util_WaitBegin, Util_Plugins::Util_WaitEnd;

namespace {

void Tell(const std::string& text) { GUIMessageBox::Create(text, MBType::OK); }

/// Of the social account; 0, which the player is told, when the sign-in there failed.
std::int64_t SocialId(bool isDone, const std::string& info) {
    Util_WaitEnd();
    const std::int64_t id = isDone ? JsonHelper::GetInt64(info, "user_id") : 0;
    if (id > 0) return id;
    Tell(TemplateLocalText::GetText("FacebookLoginFailed"));
    return 0;
}

}  // namespace

void UI_Login::FirstFrame() {
    OnClick("Btn_EnterGame", &UI_Login::OnLogin);
    OnClick("BtnGuest", &UI_Login::OnLogin);
    OnClick("BtnAccount", &UI_Login::OnBtnAccount);
    OnClick("BtnFacebook", &UI_Login::OnBtnFacebook);
    OnClick("btnSwitchServer", &UI_Login::OnSwitchServer);
    OnClick("Btn_Gonggao", &UI_Login::ShowGonggao);
    Listen(EventDefs::LoginConnected, &UI_Login::OnLoginConnected);
    Listen(EventDefs::GameServerListEvent, &UI_Login::OnServerList);
    Listen(EventDefs::EnterGameEvent, &UI_Login::EnterGameCb);
    Listen(EventDefs::QKLoginSuccess, &UI_Login::OnQKLoginSuccess);
    Listen(EventDefs::PDLoginSuccess, &UI_Login::OnPDLoginSuccess);
    Listen(EventDefs::KorvuLoginSuccess, &UI_Login::OnKorvuLoginSuccess);

    SetText("labelVersion", GameConfig::GetClientVersion());
    const GameParam* const edition = TemplateGamesParams::Instance().GetGameParam(GameConfig::GetGameId());
    SetText("labelTitle", edition ? edition->name : "");
    Show("BG01", edition && ShowBackground(Find<UITexture>("BG01"), edition->bgLogin));
    ShowButtons();
    Show("btnSwitchServer", ALoginClient::isConnected());  // else there is nothing to choose from
    FillServers();
    Util_WaitEnd();
    if (!UI_Announcement::hadShow) ShowGonggao();
}

void UI_Login::Removed() { Util_WaitEnd(); }

void UI_Login::ShowButtons() {
    const ESdk sdk = GameConfig::GetSdk();
    const bool isChannel = sdk == ESdk::QUICK || sdk == ESdk::PONDRA;
    const bool isKnown =
        DataManager::FbId > 0 || ChannelSdkHelper::IsQkLogin() || PondraHelper::IsPDLogin();  // goes straight on
    const bool isGuest = GameConfig::Get("guest") == "1" || GameConfig::GetRemote("guest") == "1";
    Show("BtnAccount", isChannel);
    Show("Btn_EnterGame", !isChannel && isKnown);
    Show("BtnFacebook", !isChannel && !isKnown);
    Show("BtnGuest", isGuest && (isChannel || !isKnown));
    SetSprite("BtnGuest", isChannel ? "button" : "button gold");  // there the account comes first
}

void UI_Login::FillServers() {
    const engine::Ref<UIPopupList> servers = Find<UIPopupList>("LoginPopupList");
    servers->Clear();
    for (const auto& [name, address] : GameConfig::GetServerList()) servers->AddItem(name, address);
    if (const auto chosen = DataManager::InitLoginServer()) servers->SetValue(*chosen);
    OnChange<UIPopupList>("LoginPopupList", &UI_Login::OnLoginPopupChange);
}

void UI_Login::OnLoginPopupChange() {
    const std::any* const address = Find<UIPopupList>("LoginPopupList")->Data();
    if (address) DataManager::SetLoginServer(std::any_cast<std::string>(*address));
}

void UI_Login::OnSwitchServer() { Factory_UI::CreateUI(E_UIALLServerList); }
void UI_Login::ShowGonggao() { Factory_UI::CreateUI(E_UIAnnouncement); }

void UI_Login::OnLogin() {
    StopRoutine(&UI_Login::CoLogin);
    StartRoutine(&UI_Login::CoLogin);
}

void UI_Login::OnBtnAccount() {
    if (GameConfig::GetSdk() == ESdk::QUICK) ChannelSdkHelper::Login();
    if (GameConfig::GetSdk() == ESdk::PONDRA) PondraHelper::PDLogin();
}

void UI_Login::OnChannelLogin(ChannelUser* known, const ChannelUser& user) {
    if (user.uid.empty()) return Tell("Login Failed! Please retry later.");
    *known = user;
    OnLogin();
}
void UI_Login::OnQKLoginSuccess(const ChannelUser& user) { OnChannelLogin(&DataManager::QkUserInfo, user); }
void UI_Login::OnKorvuLoginSuccess(const ChannelUser& user) { OnChannelLogin(&DataManager::KorvuUserInfo, user); }
void UI_Login::OnPDLoginSuccess(const ChannelUser& user) {
    OnChannelLogin(&DataManager::PDUserInfo, user);
    if (!user.uid.empty()) PondraHelper::PDShowUserCenter();
}

void UI_Login::OnBtnFacebook() { FacebookHelper::Login({*this, &UI_Login::OnFBLogin}); }

void UI_Login::OnFBLogin(bool isDone, const std::string& info) {
    const std::int64_t id = SocialId(isDone, info);
    if (id == 0) return;
    DataManager::FbId = id;
    OnLogin();
}

engine::Routine UI_Login::CoLogin() {
    while (!LevelLogin::GameInited) {
        Util_WaitBegin(TemplateLocalText::GetText("logining"));
        co_await engine::Seconds{1};
    }
    if (DataManager::LoginServer().empty()) {  // the settings name none
        Util_WaitEnd();
        CommonTip("loginFailed");
        co_return;
    }
    Util_WaitBegin(TemplateLocalText::GetText("logining"), true);
    if (AGameClient::isConnected()) AGameClient::Disconnect();
    if (ALoginClient::isConnected()) ALoginClient::Disconnect();
    engine::log::Info("login server {}", DataManager::LoginServer());
    AClientApis::LoginServerConnect(DataManager::LoginServer());
}

void UI_Login::OnLoginConnected() {
    // An account that is bound to a social one is only let in with that.
    const bool isChannel = ChannelSdkHelper::IsQkLogin() || PondraHelper::IsPDLogin();
    if (isChannel || DataManager::FbId <= 0 || FacebookHelper::IsLoggedIn()) return SendLogin();
    Util_WaitBegin(TemplateLocalText::GetText("connecting"), true);
    FacebookHelper::Login({*this, &UI_Login::OnFBLoginCB});
}

void UI_Login::OnFBLoginCB(bool isDone, const std::string& info) {
    const std::int64_t id = SocialId(isDone, info);
    if (id == 0) return;
    SendLogin();  // under the id that the servers know
    DataManager::FbId = id;
}

void UI_Login::SendLogin() {
    AClientApis::LoginRequest(engine::DeviceId(), AccountText::ForLogin(), int(GameConfig::GetPartner()),
                              GameConfig::GetChannel());
}

void UI_Login::OnServerList() {
    Util_WaitEnd();
    if (DataManager::AllServerList().empty()) {
        return GUIMessageBox::Create(GetText("server_none"), MBType::YESNO, {*this, &UI_Login::AskForServers});
    }
    Show("btnSwitchServer", true);
    OnSwitchServer();
}

void UI_Login::AskForServers() {
    if (AClientApis::GameServerListRequest()) Util_WaitBegin(GetText("connecting"));
}

void UI_Login::EnterGameCb(const std::string& parameters) {
    DataManager::FbId = JsonHelper::GetInt64(parameters, GameConstants::FbIdKey, DataManager::FbId);
}
