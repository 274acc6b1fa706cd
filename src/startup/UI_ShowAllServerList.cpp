#include "startup/UI_ShowAllServerList.h"

#include <ranges>

#include "core/Factory_UI.h"
#include "core/Util_Plugins.h"
#include "data/Texts.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "results/Tips.h"
#include "ui/framework/GUIMessageBox.h"

namespace {

constexpr std::size_t pageModle = 12;  // servers on a page

}  // namespace

void UI_ShowAllServerList::FirstFrame() {
    OnClick("Button_Close", &UI_ShowAllServerList::OnClose);
    OnClick("ButtonRecent", &UI_ShowAllServerList::OnBtnRecent);
    OnClick("But_Next", &UI_ShowAllServerList::OnBtnNext);

    const int last = DataManager::LastServerId();
    const bool isBack = last != -1;
    if (isBack) curServerID = last;
    Show("ButtonRecent", isBack);

    const std::size_t pages = (DataManager::AllServerList().size() + pageModle - 1) / pageModle;
    Show("Pages", isBack || pages > 1);
    FillList("Pages", std::views::iota(std::size_t(0), pages), [this](const Cell& button, std::size_t page) {
        button.SetText("Label", std::to_string(page + 1));
        OnClick(button, &UI_ShowAllServerList::OnBtnGroup, page);
    });
    OnBtnGroup(0);
}

/// Who came from the avatars has left the login screen behind.
void UI_ShowAllServerList::OnClose() {
    OnCloseUI();
    if (!Factory_UI::GetUI(E_UILOGIN)) Factory_UI::CreateUI(E_UILOGIN);
}

void UI_ShowAllServerList::OnBtnGroup(std::size_t page) {
    const auto servers =
        DataManager::AllServerList() | std::views::drop(page * pageModle) | std::views::take(pageModle);
    shown.assign(servers.begin(), servers.end());
    ShowServers();
}

void UI_ShowAllServerList::OnBtnRecent() {
    const GameServerCell* const last = DataManager::GetServerDataById(DataManager::LastServerId());
    if (!last) return;
    shown = {*last};
    ShowServers();
}

void UI_ShowAllServerList::ShowServers() {
    for (std::size_t place = 0; place < pageModle; ++place) {
        const Cell button(*Find(fmt::format("Button_Near{}", place + 1)));
        button.Root().SetActive(place < shown.size());
        if (place >= shown.size()) continue;
        const GameServerCell& server = shown[place];
        button.SetSprite("SpriteState", Global::GetStateSprite(Global::GetState(server)));
        button.SetText("ServernameLabel", server.sServerName);
        button.Show("Backgroundhl", server.iGameServerID == curServerID);
        OnClick(button, &UI_ShowAllServerList::SelectServerClick, int(server.iGameServerID));
    }
    const GameServerCell* const chosen = DataManager::GetServerDataById(curServerID);
    SetText("Label_list", chosen ? chosen->sServerName : "");
}

void UI_ShowAllServerList::SelectServerClick(int serverID) {
    curServerID = serverID;
    ShowServers();
}

void UI_ShowAllServerList::OnBtnNext() {
    const bool isChosen = curServerID >= 1;
    if (!isChosen || !DataManager::IsServerValid(curServerID)) {
        GUIMessageBox::Create(TemplateLocalText::GetText(isChosen ? "serverBreak" : "pleaseSelectServer"), MBType::OK);
        return;
    }
    DataManager::ChooseServer(curServerID);
    // The login server is left when an avatar enters the world; only a new sign-in leads back to it.
    if (!ALoginClient::isConnected()) {
        CommonTip("lostloginserver");
        return OnClose();
    }
    if (!AClientApis::SelectServerRequest(curServerID)) return;  // the last choice is under way
    Util_Plugins::Util_WaitBegin(TemplateLocalText::GetText("connecting"));
}
