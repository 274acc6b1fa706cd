// What is said on all channels, and to whom the player speaks.
#pragma once

#include "model/AEquip.h"
#include "model/KeptForAvatar.h"
#include "ui/framework/UI_Base.h"

struct ChatEvent;

class UI_Chat : public UI_Base {
public:
    static constexpr int worldTab = 1, privateTab = 3;

    // For the next opening: whoever opens the screen may say so before.
    static inline int startTab = worldTab;
    static inline KeptForAvatar<std::int64_t> curPrivateChatTargetID;
    static inline KeptForAvatar<std::string> curPrivateChatTargetName;

    static void Declare(engine::Declaration& declare);

    /// Opens on what is private, with somebody who has written to the player alone. Whoever opens the screen says so in
    /// the same call.
    void SetFriend(std::int64_t avatarID);
    /// Shows everybody that piece of the player's.
    static void SendEquipInfo(const AEquip& equip);

    void FirstFrame() override;

private:
    void ShowHistory();
    void ShowOlderLines();
    void ChatCB(const ChatEvent& line);
    void ReadWhatShows();

    void OnTab(int channel);
    void OnChangeChannel();
    void OnSendClick();
    void OnRefused();
    void ClickLinkCb(const std::string& link);

    void SetPrivateChatTarget(std::int64_t avatarID, const std::string& sNickName);
    void RefreshPeople();

    std::int64_t friendID = 0;  // who has written
    std::string said;           // the last line, until it shows
};
