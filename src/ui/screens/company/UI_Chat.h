// What is said on all channels, and to whom the player speaks.
#pragma once

#include "model/AEquip.h"
#include "ui/framework/UI_Base.h"

struct ChatEvent;

class UI_Chat : public UI_Base {
public:
    static constexpr int worldTab = 1, privateTab = 3;

    // For the next opening: whoever opens the screen may say so before.
    static inline int startTab = worldTab;
    static inline std::int64_t curPrivateChatTargetID = 0;
    static inline std::string curPrivateChatTargetName;

    /// Shows everybody that piece of the player's.
    static void SendEquipInfo(const AEquip& equip);

    void FirstFrame() override;

private:
    void ShowHistory();
    void ChatCB(const ChatEvent& line);

    void OnTab(int channel);
    void OnChangeChannel();
    void OnSendClick();
    void ClickLinkCb(const std::string& link);

    void SetPrivateChatTarget(std::int64_t avatarID, const std::string& sNickName);
    void RefreshPeople();
};
