#include "startup/UI_ShowAllServerList.h"

#include "core/Factory_UI.h"
#include "core/Util_Plugins.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "results/Tips.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/GUIMessageBox.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr int pageModle = 12;  // servers on a page

std::string CellName(int cell) { return fmt::format("Button_Near{}", cell + 1); }

}  // namespace

void UI_ShowAllServerList::FirstFrame() {
    OnClick("Button_Close", &UI_ShowAllServerList::OnClose);
    OnClick("ButtonRecent", &UI_ShowAllServerList::OnBtnRecent);
    OnClick("But_Next", &UI_ShowAllServerList::OnBtnNext);
    for (int cell = 0; cell < pageModle; ++cell) {
        OnClick(CellName(cell), &UI_ShowAllServerList::SelectServerClick, cell);
    }

    const int last = DataManager::LastServerId();
    if (last != -1) curServerID = last;
    Show("ButtonRecent", last != -1);

    const Ref<Node> original = Find("ButtonGpPrefab"), pages = original->Parent();
    const int count = int(DataManager::AllServerList().size());
    for (int page = 1; (page - 1) * pageModle < count; ++page) {
        const Ref<Node> button = Instantiate(original, pages);
        button->GetBelow<UILabel>()->text = std::to_string(page);
        OnClick(*button, &UI_ShowAllServerList::OnBtnGroup, page);
    }
    original->SetActive(false);
    OnBtnGroup(1);
}

/// Who came from the avatars has left the login screen behind.
void UI_ShowAllServerList::OnClose() {
    OnCloseUI();
    if (!Factory_UI::GetUI(E_UILOGIN)) Factory_UI::CreateUI(E_UILOGIN);
}

void UI_ShowAllServerList::OnBtnGroup(int page) {
    const std::vector<GameServerCell>& all = DataManager::AllServerList();
    const std::size_t start = std::min(std::size_t(page - 1) * pageModle, all.size());
    const std::size_t end = std::min(start + pageModle, all.size());
    RefreshAllServer({all.begin() + long(start), all.begin() + long(end)});
}

void UI_ShowAllServerList::OnBtnRecent() {
    if (const GameServerCell* const last = DataManager::GetServerDataById(DataManager::LastServerId())) {
        RefreshAllServer({*last});
    }
}

void UI_ShowAllServerList::RefreshAllServer(std::vector<GameServerCell> servers) {
    shown = std::move(servers);
    for (int cell = 0; cell < pageModle; ++cell) {
        const Ref<Node> button = Find(CellName(cell));
        button->SetActive(cell < int(shown.size()));
        if (cell >= int(shown.size())) continue;
        const GameServerCell& server = shown[std::size_t(cell)];
        button->At("SpriteState")->Get<UISprite>()->spriteName = Global::GetStateSprite(Global::GetState(server));
        button->At("ServernameLabel")->Get<UILabel>()->text = server.sServerName;
    }
    RefreshChoice();
}

void UI_ShowAllServerList::RefreshChoice() {
    for (std::size_t cell = 0; cell < shown.size(); ++cell) {
        Find(CellName(int(cell)))->At("Backgroundhl")->SetActive(shown[cell].iGameServerID == curServerID);
    }
    const GameServerCell* const chosen = DataManager::GetServerDataById(curServerID);
    SetText("Label_list", chosen ? chosen->sServerName : "");
}

void UI_ShowAllServerList::SelectServerClick(int cell) {
    curServerID = shown[std::size_t(cell)].iGameServerID;
    RefreshChoice();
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
