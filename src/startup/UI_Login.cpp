#include "startup/UI_Login.h"

#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "engine/Application.h"
#include "net/AClientApis.h"

void UI_Login::FirstFrame() {
    OnClick("Btn_EnterGame", &UI_Login::OnEnterGame);
    Listen(EventDefs::LoginConnected, &UI_Login::OnConnected);
    Listen(EventDefs::GameServerListEvent, &UI_Login::OnServerList);
}

void UI_Login::OnEnterGame() {
    const GameConfig::ServerList& servers = GameConfig::GetServerList();
    if (servers.empty()) {
        SetText("labelAnnounce", "No login server is configured");
        return;
    }
    SetText("labelAnnounce", "Connecting to " + servers.front().first);
    AClientApis::LoginServerConnect(servers.front().second);
}

void UI_Login::OnConnected() {
    AClientApis::LoginRequest(engine::DeviceId(), "{}", int(GameConfig::GetPartner()), GameConfig::GetFixedChannel());
}

void UI_Login::OnServerList() { Factory_UI::CreateUI(E_UIALLServerList); }
