/*
 * Boots the game and then serves it as the listener for requests from everywhere. FirstFrame reads
 * the settings, prepares tables and channel, and gameBegin registers the handlers and loads the
 * first scene. From there events drive it: switching servers runs from OnServerSwitch over
 * OnSelectGameServer and OnGSConnected to OnAvatarList, each waiting for its own event. The
 * channels' calls at the end replace the stored account and start the login anew.
 */
#include "startup/Game.h"

#include "combat/battle/SBattleControl.h"
#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/InitValueDefs.h"
#include "core/Level_Change.h"
#include "core/MonoInstancePool.h"
#include "core/Servers.h"
#include "core/UEventUpdater.h"
#include "core/Util_Plugins.h"
#include "core/WordFilter.h"
#include "core/typeParser.h"
#include "data/Missions.h"
#include "data/Texts.h"
#include "engine/Application.h"
#include "engine/Download.h"
#include "engine/Gui.h"
#include "engine/Layers.h"
#include "engine/Log.h"
#include "engine/Physics.h"
#include "engine/World.h"
#include "levels/LevelController.h"
#include "model/AAvatarClient.h"
#include "model/MissionText.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "results/OnlineSubsystem.h"
#include "results/PaymentService.h"
#include "results/SessionEvents.h"
#include "scene/Data_SceneObjs.h"
#include "startup/AccountText.h"
#include "tables/TemplateManager.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Covers.h"
#include "ui/framework/GUIMessageBox.h"
#include "ui/framework/UI_SystemNotice.h"
#include "ui/framework/UI_SystemTip.h"

using engine::Ref;
using GameConfig::ESdk;

namespace {

// 150 days, which makes 12,960,000 seconds.
constexpr long long secondsOfDownloads = 150 * 86400;

Ref<Game> theGame;

const std::string Text(const std::string& key) { return TemplateLocalText::GetText(key); }

/// The arguments are keys, too.
std::string Text(const std::string& key, std::vector<std::string> arguments) {
    // The list is a copy, so translating in place leaves the one in the caller's event as it was.
    for (std::string& argument : arguments) argument = Text(argument);
    return FormatText(Text(key), arguments);
}

// The key is what a later RemoveNotices finds the notice by. Without a notice screen the text goes
// to the log only.
void Notice(const std::string& text, const std::string& key = {}) {
    engine::log::Debug("tips:{}", text);
    if (const Ref<UI_SystemNotice> notice = UI_SystemNotice::Instance()) notice->AddSystemNotice(text, key);
}

}  // namespace

Ref<Game> Game::Instance() { return theGame; }
void Game::Created() { theGame = *this; }

void Game::FirstFrame() {
    engine::SetDownloadCacheExpiry(secondsOfDownloads);
    // All that follows reads the settings. When they fail, neither a handler nor a scene is set
    // up; the boot object just stays, and PaintGui shows the fault in each frame.
    try {
        GameConfig::Init();
    } catch (const std::exception& error) {
        fault = fmt::format("The game can't start: {}", error.what());
        engine::log::Error("{}", fault);
        return;
    }
    // The startup tables come before the labels' translator and the channels, because texts are
    // looked up in them.
    InitValueDefs::Init();
    TemplateManager::LoadStartUpSet();
    UILabel::translate = TemplateLocalText::GetText;
    AnalyticsHelper::Start();
    Util_SDK::Init();
    switch (GameConfig::GetSdk()) {
        case ESdk::QUICK: ChannelSdkHelper::Init(); break;
        case ESdk::PONDRA: PondraHelper::Init(false); break;
        case ESdk::KORVU: KorvuSdkHelper::Init(false); break;
        default: break;
    }
    gameBegin();
}

void Game::gameBegin() {
    // Must precede the loading of the scene, or this node would go away with the old one, and all
    // handlers with it.
    engine::KeepAcrossLoads(node);
    engine::LoadScene(LevelCtrl::sceneInit);
    MonoInstancePool::getInstance<UEventUpdater>(true);
    OnlineSubsystem::Init();
    // This camera draws the interface alone; the world is left to the cameras of the scenes.
    node.GetBelow<UICamera>()->cullingMask = engine::LayerMask("GUI");
    const int others = engine::Layer("OtherPlayer");
    // Other players block neither the player nor one another, so a crowd can't shut anybody in.
    engine::IgnoreLayers(engine::Layer("Player"), others, true);
    engine::IgnoreLayers(others, others, true);

    // Generic, since each event brings its own argument type and so needs a handler of another
    // signature.
    const auto listen = [&](auto event, auto method) {
        EventListener::Instance().RegistEventListener(event, *this, method);
    };
    listen(EventDefs::SystemTipEvent, &Game::SystemTipEventCb);
    listen(EventDefs::CheckAvatarInfoEvent, &Game::CheckAvatarInfoCb);
    listen(EventDefs::MissionProgressEvent, &Game::MissionProgressCb);
    listen(EventDefs::EnterLevel, &Game::OnEnterLevel);
    listen(EventDefs::ReturnToLoginSceneEvent, &Game::returnToLoginCb);
    listen(EventDefs::FastBuyEvent, &Game::FastBuyEventCb);
    listen(EventDefs::NoticeEvent, &Game::NoticeEventCB);
    listen(EventDefs::MessageBoxEvent, &Game::MessageBoxEventCb);
    listen(EventDefs::ServerSwitched, &Game::OnServerSwitch);
    listen(EventDefs::SelectGameServer, &Game::OnSelectGameServer);
    listen(EventDefs::GameServerConnected, &Game::OnGSConnected);
    listen(EventDefs::ReceiveAvatarListEvent, &Game::OnAvatarList);
    listen(EventDefs::ReturnAvatarListEvent, &Game::OnReturnAvatarList);
    listen(EventDefs::HeartBeatEvent, &Game::OnHeartBeat);
    listen(EventDefs::PDUIEvent, &Game::OnPDUIEvent);

    FacebookHelper::Init();
    const auto wordsOf = [](const char* setting) {
        const std::string all = GameConfig::Get(setting);
        std::vector<std::string> words;
        // The pieces are views into the local string, so they are copied before it ends with the
        // lambda.
        for (const std::string_view word : typeParser::Split(all, ',')) words.emplace_back(word);
        return words;
    };
    WordFilter::SetWords(wordsOf("masked"));
    WordFilter::SetTitles(wordsOf("reserved"));
}

// Runs for every scene. What is already there is kept, so a scene may bring its own data node or
// interface root, and neither is made twice.
void Game::SceneLoaded() {
    if (!Data_SceneObjs::Instance()) {
        const Ref<engine::Node> data = engine::CreateNode("Data_Scene");
        data->tag = "DataScene";
        data->Add<Data_SceneObjs>();
        data->Add<LevelController>();
    }
    if (!UI_ParentObj::Instance()) {
        const Ref<engine::Node> root = engine::CreateNode("UIParent");
        root->layer = engine::Layer("GUI");
        root->localPosition = {1000, 1000, 1000};
        root->Add<UI_ParentObj>();
    }
}

void Game::PaintGui() {
    // Drawn by the engine directly, because at such a fault no interface has been built yet.
    if (!fault.empty()) engine::Gui::Label({40, 40, 1200, 40}, fault);
}

/// Only the aggregator's channels have something to say when the player leaves. By now no screen had a use for the key.
void Game::LateFrame() {
    if (GameConfig::GetSdk() != ESdk::QUICK || !engine::TheInput().WasPressed("Escape")) return;
    // A channel with a dialog of its own does the asking; otherwise ours asks, and DoQuit runs
    // only on a yes.
    if (ChannelSdkHelper::HasExitDialog()) return ChannelSdkHelper::Exit();
    SystemTipEventCb(SystemTipEvent("QuitConfirm", {*this, &Game::DoQuit}));
}

void Game::DoQuit() { ChannelSdkHelper::Exit(); }

// Sorts the tips by how they are shown: a dialog that wants an answer, a passing notice, or the
// display of fighting power. Except for SimpleText, which is shown as it comes, the tip's text is
// a key to look up.
void Game::SystemTipEventCb(const SystemTipEvent& tip) {
    switch (tip.eTipType) {
        case TIPTYPE::NORMAL:
        case TIPTYPE::HideConfirm: {
            // One that still waits for its answer asks something else from now on.
            const std::string content = Text(tip.sTips, tip.sTipsArg);
            Ref<UI_SystemTip> dialog = OpenScreen<UI_SystemTip>();
            if (dialog) {
                dialog->Ask(content, tip.confirmFunc, tip.cancelFunc);
            } else {
                dialog = UI_SystemTip::CreateTip(content, tip.confirmFunc, tip.cancelFunc);
            }
            // Told in both cases, not just for hiding: a dialog taken over from a HideConfirm tip
            // would otherwise lack its button for a NORMAL one.
            if (dialog) dialog->OnHideConfirmBtn(tip.eTipType == TIPTYPE::HideConfirm);
            break;
        }
        case TIPTYPE::CommonTip:
            Notice(Text(tip.sTips, tip.sTipsArg), tip.sTips);
            // Besides the notice, this one key opens a window, if that is allowed at present and
            // none is open already.
            if (tip.sTips == "notEnoughDiamond" && OnlineSubsystem::shouldOpenDiamondTip &&
                !Factory_UI::GetUI(E_UIDiamondNotEnough)) {
                Factory_UI::CreateUI(E_UIDiamondNotEnough);
            }
            break;
        case TIPTYPE::SimpleText: Notice(tip.sTips); break;
        case TIPTYPE::FightPowerTip:
            if (const Ref<UI_SystemNotice> notice = UI_SystemNotice::Instance()) notice->ShowFightPower();
            break;
        case TIPTYPE::BAG: break;
    }
}

void Game::CheckAvatarInfoCb(const GCCheckAvatarParamNotify& info) {
    // The screen gets its data by message after it was made, so nothing is sent when it could not
    // be made.
    if (const Ref<engine::Node> screen = Factory_UI::CreateUI(E_UICHECKAVATARINFO)) screen->Send("Refresh", info);
}

void Game::OnEnterLevel(bool isLetIn) {
    if (isLetIn) SBattleControl::GetInstance().EnterLevel();
}

void Game::MissionProgressCb(const std::shared_ptr<AMission>& mission) {
    // Daily missions advance without a notice, and one without table data has no name to show.
    if (!mission->data() || mission->data()->missionType == EMissionType::daily) return;
    const std::string& name = mission->data()->missionName;
    const std::string progress =
        TemplateLocalText::Format("updateMissionProgress", name, StaticFuns::GetMissionDes(mission.get(), true));
    // The name serves as the key: when a mission goes from 2 to 3 kills, the waiting notice about
    // 2 is dropped before that about 3 is added. It has to happen in this order, or the new one
    // would be removed as well.
    if (const Ref<UI_SystemNotice> notice = UI_SystemNotice::Instance()) notice->RemoveNotices(name);  // of before
    Notice((mission->completed() ? Text("missionListCompleted") : "") + progress, name);
}

void Game::returnToLoginCb() { OnlineSubsystem::Relogin(); }

void Game::FastBuyEventCb(const FastBuyEvent& event) {
    // An open screen is filled anew instead of a second one being laid over it.
    Ref<engine::Node> screen = Factory_UI::GetUI(E_UIFASTBUY);
    if (!screen) screen = Factory_UI::CreateUI(E_UIFASTBUY);
    if (screen) screen->Send("RefreshUIWithData", event);
}

void Game::NoticeEventCB(const GCAnnouncementNotify& notify) {
    // Only the content is a key here; the arguments are put in as the server sent them, unlike in
    // Text with arguments.
    AGameClient::myAvatar().chatManagerClient.OnAddChatCell(
        {.eChannle = CGChatRequestData::EChannel::system, .sContent = FormatText(Text(notify.content), notify.args)});
}

void Game::MessageBoxEventCb(const MessageBoxEvent& box) {
    GUIMessageBox::Create(FormatText(Text(box.content), box.args), box.mbType, box.yesCB, box.noCB);
}

void Game::OnServerSwitch(int serverID) {
    // Three ways out before anything changes: the server is the current one, it is closed, or the
    // request can't be sent. Only after that come the waiting cover and the new choice, so a
    // failed attempt leaves the old server chosen and no cover behind.
    if (serverID == DataManager::curServerID()) return;
    if (!DataManager::IsServerValid(serverID)) return Notice(Text("serverBreak"));
    if (!AClientApis::SelectServerRequest(serverID)) return;
    Util_Plugins::Util_WaitBegin(Text("connecting"));
    DataManager::ChooseServer(serverID);
}

void Game::OnSelectGameServer() {
    // The old connection has to go first, for AGameClient stands for one server at a time. Number
    // and address both come from the user info, which must be filled in before this event.
    if (AGameClient::isConnected()) AGameClient::Disconnect();
    const AClientApis::UserInfo& info = AClientApis::myUserInfo();
    DataManager::SetCurServerID(info.iSelectedGameServerID);
    Util_Plugins::Util_WaitBegin(Text("connecting"));
    AGameClient::OnConnect(info.sSelectedGameServerIP);
}

void Game::OnGSConnected(const std::string& sessionID) {
    // Introduces the player on the fresh connection: the session id ties it to the login, and the
    // account text is made now, so it holds the account as it stands.
    AClientApis::EnterGameServerRequest(int(GameConfig::GetPartner()), engine::DeviceId(), sessionID,
                                        AccountText::ForGame());
}

/// The player has signed in, or changed the server.
void Game::OnAvatarList() {
    // A list that comes in another scene opens nothing; these screens belong to the login scene.
    if (engine::TheWorld().SceneName() != LevelCtrl::login_scene) return;
    for (const int done : {E_UILOGIN, E_UIALLServerList, E_UIAnnouncement, E_UICreateAvatar}) Factory_UI::CloseUI(done);
    // Without an avatar there is nothing to choose from, so the player goes straight to making
    // one.
    Factory_UI::CreateUI(OnlineSubsystem::avatarList.empty() ? E_UICreateAvatar : E_UIAvatarList);
}

/// The avatar has left the world, wherever it was.
void Game::OnReturnAvatarList() {
    // Set before the change of scene, because LevelLogin::FirstFrame reads it there and clears it.
    LevelCtrl::bDirectGoToAvatarList = true;
    Level_Change::LevelGo(LevelCtrl::login_scene);
}

/// The server only tells of a heartbeat that orders the game to end.
void Game::OnHeartBeat() { engine::Quit(); }

void Game::OnPDUIEvent() { UUIWaiting::Close(); }

// Called by LevelLogin whenever its tables are complete, so it can run again after a return to the
// login scene. Pondra and Korvu were started with false at boot and get their second call here.
void Game::LevelInitComplete() {
    if (GameConfig::GetSdk() == ESdk::PONDRA) PondraHelper::Init(true);
    if (GameConfig::GetSdk() == ESdk::KORVU) KorvuSdkHelper::Init(true);
    PaymentService::Instance();  // from now on the store delivers what is left over
}

void Game::QKSwitchAccount(const ChannelUser& user) {
    // Refused before anything is stored, so the account signed in so far stays and no new login
    // begins.
    if (user.uid.empty()) return engine::log::Debug("an account without an id is no account");
    // Stored ahead of the new login, since AccountText::ForLogin takes the account from here.
    DataManager::QkUserInfo = user;
    OnlineSubsystem::Relogin();
}

void Game::QKLogout() {
    // With an empty uid AddAccount finds no account, so the next login text can't carry the old
    // one.
    DataManager::QkUserInfo = {};
    OnlineSubsystem::Relogin();
}
void Game::PDLogout() {
    DataManager::PDUserInfo = {};
    OnlineSubsystem::Relogin();
}
void Game::KVLogout() {
    DataManager::KorvuUserInfo = {};
    OnlineSubsystem::Relogin();
}
