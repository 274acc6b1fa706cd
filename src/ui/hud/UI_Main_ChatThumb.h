// What is said, at the foot of the city's screen. It fades when nobody has spoken for a while.
#pragma once

#include "core/Events.h"
#include "ui/framework/UI_Base.h"

class UI_Main_ChatThumb : public UI_Page {
public:
    void FirstFrame() override;

private:
    void ChatCB(const ChatEvent& line);
    void TickChat();
    void OnBtnChat();
    void ClickLinkCb(const std::string& link);
};
