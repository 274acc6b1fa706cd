// The boot object: starts the game, stays for good, gives every scene what it needs, and answers what any part of the
// game may ask for: dialogs, notices, another server, the way back to the first screen.
#pragma once

#include "core/EventListener.h"
#include "core/Events.h"
#include "core/Sdk.h"
#include "engine/Component.h"
#include "model/AMissionComponent.h"

class Game : public engine::Behaviour {
public:
    static engine::Ref<Game> Instance();

    void Created() override;
    void FirstFrame() override;
    void SceneLoaded() override;
    void LateFrame() override;
    void PaintGui() override;

    /// What the channels need of the tables, which are there now.
    static void LevelInitComplete();

    // The channels tell that the account was changed, or signed out.

    void QKSwitchAccount(const ChannelUser& user);
    void QKLogout();
    void PDLogout();
    void KVLogout();

private:
    void gameBegin();

    void SystemTipEventCb(const SystemTipEvent& tip);
    void CheckAvatarInfoCb(const GCCheckAvatarParamNotify& info);
    void OnEnterLevel(bool isLetIn);
    void MissionProgressCb(const std::shared_ptr<AMission>& mission);
    void returnToLoginCb();
    void FastBuyEventCb(const FastBuyEvent& event);
    void NoticeEventCB(const GCAnnouncementNotify& notify);
    void MessageBoxEventCb(const MessageBoxEvent& box);
    void OnServerSwitch(int serverID);
    void OnSelectGameServer();
    void OnAvatarList();
    void OnGSConnected(const std::string& sessionID);
    void OnReturnAvatarList();
    void OnHeartBeat();
    void OnPDUIEvent();
    void DoQuit();

    std::string fault;  // why the game can't start
};
