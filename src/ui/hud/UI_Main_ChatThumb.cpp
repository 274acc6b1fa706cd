#include "ui/hud/UI_Main_ChatThumb.h"

#include "core/Factory_UI.h"
#include "model/AAvatarClient.h"
#include "toolkit/UIText.h"
#include "toolkit/UITweener.h"
#include "ui/framework/ChatText.h"
#include "ui/framework/Widgets.h"

namespace {

constexpr float silence = 180;  // seconds

}  // namespace

void UI_Main_ChatThumb::FirstFrame() {
    OnClick("Buttons_01", &UI_Main_ChatThumb::OnBtnChat);
    Find("ChatArea")->Add<LabelClickLink>()->delClick = {*this, &UI_Main_ChatThumb::ClickLinkCb};
    for (const auto& [channel, line] : Me().chatManagerClient.lastLines) ChatCB(ToEvent(channel, line));
    Listen(EventDefs::ChatEvent, &UI_Main_ChatThumb::ChatCB);
    After(silence, &UI_Main_ChatThumb::TickChat);
}

void UI_Main_ChatThumb::ChatCB(const ChatEvent& line) {
    const std::string text = ChatLine(line);
    if (text.empty()) return;
    Show("ChatArea");
    Find<UITextList>("ChatArea")->Add(text);
    Find<TweenAlpha>("ChatArea")->SetEnabled(false);
    Find<TweenAlpha>("ChatArea")->ResetToBeginning();
    Cancel(&UI_Main_ChatThumb::TickChat);
    After(silence, &UI_Main_ChatThumb::TickChat);
}

void UI_Main_ChatThumb::TickChat() { Find<TweenAlpha>("ChatArea")->PlayForward(); }
void UI_Main_ChatThumb::OnBtnChat() { Factory_UI::CreateUI(E_UICHAT); }
void UI_Main_ChatThumb::ClickLinkCb(const std::string& link) { FollowChatLink(link); }
