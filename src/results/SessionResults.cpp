// Connections, sign-in, servers and the avatars of the account.
#include "core/EventDefs.h"
#include "core/Events.h"
#include "core/GameConstants.h"
#include "core/JsonHelper.h"
#include "core/MonoInstancePool.h"
#include "core/Sdk.h"
#include "core/Servers.h"
#include "core/UEventUpdater.h"
#include "core/Util_Plugins.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "protocol/login.h"
#include "protocol/people.h"
#include "protocol/signin.h"
#include "results/AvatarRequests.h"
#include "results/DialogButtons.h"
#include "results/On.h"
#include "results/OnlineSubsystem.h"
#include "results/SessionEvents.h"

using Util_Plugins::Util_WaitEnd;

namespace {

constexpr int cEndClient = 3;  // the command of a heartbeat that ends the game

engine::Ref<UEventUpdater> Updater() { return MonoInstancePool::getInstance<UEventUpdater>(true); }

/// A question about the game server, whose other answer is to leave it.
void Ask(const char* key, void (DialogButtons::*confirm)()) {
    Util_WaitEnd();
    EventListener::Instance().DispatchEvent(SystemTipEvent(TIPTYPE::NORMAL, key, DialogButtons::To(confirm),
                                                           DialogButtons::To(&DialogButtons::LeaveGameServer), {}));
}

// What follows depends on whether the client was reconnecting by itself: then the player is sent
// back to the login, otherwise a tip is enough.
void OnLoginServerEnd(net::End end) {
    if (end != net::End::Unanswered) return;  // the game goes on without it
    Util_WaitEnd();
    if (AClientApis::bAutoConnectingGameServer) {
        OnlineSubsystem::TellAndReturnToLogin("lostloginserver");
    } else {
        CommonTip("loginFailed");
    }
}

// The first lines run at every end, whoever caused it: the detection stops, the level is forgotten
// and the avatar is destroyed. Only then is it decided what the player hears.
void OnGameServerEnd(net::End end) {
    Updater()->StopDetect();
    AClientApis::curLevelID = AClientApis::curLevelTimeStamp = 0;
    AGameClient::DestroyMyAvatar();
    // Reads the flag and sets it back to true in one step, before any return. So setting it to
    // false silences one end only, and the next one is told again.
    const bool isTold = std::exchange(OnlineSubsystem::s_bNeedTip, true);
    // An end that the client asked for returns before Util_WaitEnd, so a wait that is showing
    // isn't ended here.
    if (end == net::End::Asked) return;
    Util_WaitEnd();
    if (!isTold) return;
    if (end == net::End::Elsewhere) {
        OnlineSubsystem::TellAndReturnToLogin("playedElsewhere");
    } else {
        OnlineSubsystem::reconnectGameServerTip();
    }
}

// A refused login leaves the user info as it was.
void TakeLogin(const LCLoginResultData& result) {
    if (!result.bOK) return;
    AClientApis::UserInfo& info = AClientApis::myUserInfo();
    // One number carries both IDs, the channel in the last four decimal digits: 1230045 gives
    // partner 123 and channel 45. Both lines have to divide by the same 10000.
    info.iPartnerID = result.iPartnerID / 10000;
    info.iChannelID = result.iPartnerID % 10000;
    info.sUsername = result.sAccount;
    info.iUserID = result.iUserID;
}

void TakeServerList(const LCGameServerListResultData& result) {
    std::vector<GameServerCell> servers;
    for (const auto& server : result.gameServerList) {
        servers.push_back(
            {server.iGameServerID, server.sGameServerName, server.iOnlinePlayerNum, server.iOnlinePlayerNumLimit});
    }
    DataManager::SetServerList(std::move(servers));
    const AClientApis::UserInfo& info = AClientApis::myUserInfo();
    // Built from what TakeLogin has stored, so the list has to come after a login that succeeded;
    // HandleSession asks for it only then. Partner 123, channel 45 and user 678 give "123_45_678".
    AnalyticsHelper::SetAccount(fmt::format("{}_{}_{}", info.iPartnerID, info.iChannelID, info.iUserID));
}

void TakeSelectedServer(const LCEnterGameResultData& result) {
    AClientApis::UserInfo& info = AClientApis::myUserInfo();
    info.sSession = result.sSession;
    info.iSessionArg = result.iSessionArg;
    info.iSelectedGameServerID = result.iGameServerID;
    info.sSelectedGameServerIP = result.sGameServerIP;
    info.iSelectedGameServerPort = result.iGameServerPort;
    const auto& servers = DataManager::AllServerList();
    const auto server = std::ranges::find(servers, result.iGameServerID, &GameServerCell::iGameServerID);
    // The name isn't in the result but comes from the list that TakeServerList stored. If the ID
    // isn't in that list, the name of the former choice stays.
    if (server != servers.end()) info.sSelectedGameServerName = server->sServerName;
}

// Only 0 lets the player in. 1 and 2 offer to try again, 4 offers the download, and each of these
// three can also be answered by leaving. Any other code does nothing here.
void TellEntry(const GCEnterGameResultData& result) {
    switch (result.iResult) {
        case 0:
            AClientApis::ServerTimeRequest();
            // Stored before the event is raised, so that its listeners already find the list.
            // TakeSelectedAvatar takes an avatar out of it again.
            OnlineSubsystem::playedElsewhere = JsonHelper::GetInt64s(result.sParams, GameConstants::PlayedKey);
            Raise(EventDefs::EnterGameEvent, std::string(result.sParams));
            return;
        case 1: return Ask("gameserverfailed", &DialogButtons::EnterGameServer);
        case 2: return Ask("gameserverfull", &DialogButtons::EnterGameServer);
        case 4: return Ask("NewGameVersion", &DialogButtons::OnDownLink);
        default: return;
    }
}

// Told while the player waits for a place. With 5 the dialog shows that number and its button
// leads back to the login; with 0 the turn has come, and entry is requested anew.
void TellQueue(const GCInQueueInform& inform) {
    net::GameServer().ExcuseAnswers();
    Util_WaitEnd();
    if (inform.lastNum == 0) {
        AClientApis::EnterGameServerRequest();
        Raise(EventDefs::SytemTipOperationEvent);  // closes the dialog
    } else {
        EventListener::Instance().DispatchEvent(SystemTipEvent(TIPTYPE::HideConfirm, "inqueue", {},
                                                               DialogButtons::To(&DialogButtons::ReturnToLogin),
                                                               {std::to_string(inform.lastNum)}));
    }
}

// Any avatar still in play is destroyed first, since the player is now back at the choice. The
// list is kept as well as raised, because later handlers change it and TakeSelectedAvatar raises
// it again.
void TakeAvatarList(const GCAvatarListNotifyData& list) {
    AGameClient::DestroyMyAvatar();
    Util_WaitEnd();
    OnlineSubsystem::avatarList = list.avatarList;
    Raise(EventDefs::ReceiveAvatarListEvent, list.avatarList);  // its screen is also the way on into the city
    // While reconnecting the client doesn't wait for a choice from the list. The request comes
    // last, when the list is already stored and told.
    if (AClientApis::bAutoConnectingGameServer) AClientApis::SelectAvatarRequest(0);
}

// A new avatar is selected at once, without a further choice. On success the wait isn't ended
// here; if the selection then fails, TakeSelectedAvatar ends it.
void TakeCreatedAvatar(const GCCreateAvatarResultData& result) {
    if (result.iResult != GCCreateAvatarResultData::EGCCreateAvatarResult::CreateSucc) {
        CommonTip(NameOrNumber(result.iResult));
        Util_WaitEnd();
        return;
    }
    // Has to be in the list before the selection is answered: a failed selection shows this list,
    // and the new avatar would be absent from it.
    OnlineSubsystem::avatarList.push_back({result.iAvatarID, result.sNickName, result.iContentID, 1});
    AClientApis::SelectAvatarRequest(result.iAvatarID);
    Raise(EventDefs::CreateAvatarSuc, result.iAvatarID);
}

void TakeSelectedAvatar(const GCSelectAvatarResultData& result) {
    using enum GCSelectAvatarResultData::EResult;
    if (result.eResult == Success) {
        // Once selected here, the avatar no longer counts as played elsewhere.
        std::erase(OnlineSubsystem::playedElsewhere, result.iAvatarID);
        // My avatar is set up before SelectAvatarEvent goes out below, so listeners can use it.
        AGameClient::InitMyAvatar(result.iAvatarID, result.sNickName, result.iContentID);
        Util_SDK::AvatarLogined(std::to_string(result.iAvatarID));
    } else {
        Util_WaitEnd();
        if (result.eResult == Lockout) {
            EventListener::Instance().DispatchEvent(SystemTipEvent(TIPTYPE::NORMAL, "Lockout", {}, {result.sReason}));
        } else {
            CommonTip("enterFailed");
        }
        // One that was just created is there all the same: the player goes on from the list.
        Raise(EventDefs::ReceiveAvatarListEvent, OnlineSubsystem::avatarList);
    }
    // Raised after a failure too, so the event alone doesn't mean that the avatar is in play.
    Raise(EventDefs::SelectAvatarEvent, result.iAvatarID);
}

void TakeDeletedAvatar(const GCDeleteAvatarResult& result) {
    const auto removed = std::erase_if(OnlineSubsystem::avatarList,
                                       [&](const AvatarCell& avatar) { return avatar.iAvatarID == result.avatarID; });
    // erase_if gives the number removed. If the avatar is already gone, the count is 0 and no
    // event goes out.
    if (removed) Raise(EventDefs::RemoveAvatarEvent, result.avatarID);
}

void TakeAvatarInfo(const GCUpdateAvatarInfoInform& inform) {
    AvatarCell* const avatar = OnlineSubsystem::FindAvatar(inform.avatarID);
    // News of an avatar that isn't in the list is dropped; it adds no entry.
    if (!avatar) return;
    avatar->avatarLevel = inform.level;
    avatar->iContentID = inform.contentID;
    avatar->avatarSuitID1 = inform.suitID1;
    avatar->avatarSuitID2 = inform.suitID2;
    avatar->avatarSuitID3 = inform.suitID3;
}

void TakeBinding(const GCBindAccountResult& result) {
    const bool isBound = result.eResult == GCBindAccountResult::EResult::Success;
    DataManager::FbId = isBound ? JsonHelper::GetInt64(result.sParam, GameConstants::FbIdKey, DataManager::FbId) : 0;
}

}  // namespace

// Gives null for an unknown ID. The pointer leads into avatarList itself, so changes through it
// last, but it mustn't be kept: adding or removing avatars can leave it dangling.
AvatarCell* OnlineSubsystem::FindAvatar(std::int64_t avatarID) {
    const auto avatar = std::ranges::find(avatarList, avatarID, &AvatarCell::iAvatarID);
    return avatar == avatarList.end() ? nullptr : &*avatar;
}

void OnlineSubsystem::resultCmdFrontEndServerInvalid() {
    // Used for both buttons, so either answer leads back to the login.
    const auto back = DialogButtons::To(&DialogButtons::ReturnToLogin);
    EventListener::Instance().DispatchEvent(SystemTipEvent(TIPTYPE::NORMAL, "loginFailed", back, back, {}));
}

// Ties each record of the session to its handlers. Where a record is both stored and raised, the
// storing is put first, so that listeners read the new state.
void OnlineSubsystem::HandleSession() {
    net::LoginServer().onEnd = OnLoginServerEnd;
    net::GameServer().onEnd = OnGameServerEnd;

    // A refused login has two effects, the end of the wait and a tip, hence the second When for
    // the same member.
    On<LCLoginResultData>()
        .Do(TakeLogin)
        .When(&LCLoginResultData::bOK, {{true, AClientApis::GameServerListRequest}, {false, Util_WaitEnd}})
        .When(&LCLoginResultData::bOK, {{false, "loginFailed"}});
    // RegistEvent is raised either way and says whether it worked. Of the failures only 1 means a
    // name already used; the others share one text.
    On<LCRegistResultData>().Do(Util_WaitEnd).Do([](const LCRegistResultData& result) {
        Raise(EventDefs::RegistEvent, result.iResult == 0);
        if (result.iResult != 0) CommonTip(result.iResult == 1 ? "usernameUsed" : "SystemError");
    });
    On<LCSystemRegistResultData>().RaiseAll(EventDefs::SystemRegistEvent);
    On<LCGameServerListResultData>().Do(TakeServerList).Raise(EventDefs::GameServerListEvent);
    On<LCEnterGameResultData>().Do(TakeSelectedServer).Raise(EventDefs::SelectGameServer);

    On<GCEnterGameResultData>().Do(TellEntry);
    On<GCInQueueInform>().Do(TellQueue);
    On<GCServerTimeResultData>().Do(
        [](const GCServerTimeResultData& result) { Updater()->OnReceiveServerTime(result.iTotalSeconds); });
    On<GCHeartBeatResultData>().Do([](const GCHeartBeatResultData& result) {
        // Other heartbeats raise nothing, so listeners needn't tell the commands apart.
        if (result.command == cEndClient) Raise(EventDefs::HeartBeatEvent, result.command);
    });

    On<GCAvatarListNotifyData>().Do(TakeAvatarList);
    On<GCReturnAvatarPanelResultData>().Do(AGameClient::DestroyMyAvatar).Raise(EventDefs::ReturnAvatarListEvent);
    On<GCSelectAvatarResultData>().Do(TakeSelectedAvatar);
    On<GCCreateAvatarResultData>().Do(TakeCreatedAvatar);
    On<GCDeleteAvatarResult>().When({{"Success", TakeDeletedAvatar}});
    On<GCUpdateAvatarInfoInform>().Do(TakeAvatarInfo);
    // Raised with the code of a binding, so the variant holds its first alternative; the unbinding
    // below fills the second.
    On<GCBindAccountResult>().Do(TakeBinding).Raise(EventDefs::BindUpdateEvent, &GCBindAccountResult::eResult);
    On<GCUnbindAccountResult>()
        .Do([] { DataManager::FbId = 0; })
        .Raise(EventDefs::BindUpdateEvent, &GCUnbindAccountResult::eResult);
}
