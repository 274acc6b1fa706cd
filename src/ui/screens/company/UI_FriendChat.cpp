#include "ui/screens/company/UI_FriendChat.h"

#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "net/Connection.h"
#include "protocol/friends.h"
#include "toolkit/Markup.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIText.h"
#include "ui/framework/ChatText.h"

namespace {

AFriendComponent& Friends() { return Me().friendComponentClient; }

std::string ToText(const FriendChatCell& line) {
    const bool isMine = line.senderID == Me().AvatarID;
    return fmt::format("[{}]{}:[-]{}", isMine ? "ffff00" : "ffffff", PlainText(line.senderName),
                       PlayersWords(line.content));
}

}  // namespace

engine::Ref<UI_FriendChat> UI_FriendChat::Instance() {
    if (const engine::Ref<UI_FriendChat> open = OpenScreen<UI_FriendChat>()) return open;
    const engine::Ref<engine::Node> node = Factory_UI::CreateUI(E_UIFriendChat);
    return node ? node->Get<UI_FriendChat>() : nullptr;
}

void UI_FriendChat::FirstFrame() {
    OnClick("btnSend", &UI_FriendChat::OnSubmit);
    Find<UIInput>("labelInput")->onSubmit = {{*this, &UI_FriendChat::OnSubmit}};
    Listen(EventDefs::FriendChatEvent, &UI_FriendChat::OnReceivedChat);
    Listen(EventDefs::FriendChatRefusedEvent, &UI_FriendChat::OnRefused);
}

void UI_FriendChat::SetTarget(std::int64_t avatarID, const std::string& name) {
    Begin("");
    TalkTo(avatarID, name);
    for (const FriendChatCell& line : Friends().OnGetFriendChatHistories(avatarID)) {
        Find<UITextList>("labelHistory")->Add(ToText(line));
    }
}

void UI_FriendChat::SetTarget(const FriendCell& other, bool isNew) {
    if (!isNew && other.avatarID != targetID) return SetTarget(other.avatarID, other.avatarName);
    if (isNew) Begin(GetText("sayhi"));
    TalkTo(other.avatarID, other.avatarName);
}

void UI_FriendChat::Begin(const std::string& typed) {
    said.clear();
    Find<UIInput>("labelInput")->SetValue(typed);
    Find<UITextList>("labelHistory")->Clear();
}

void UI_FriendChat::TalkTo(std::int64_t avatarID, const std::string& name) {
    targetID = avatarID;
    SetText("labelTitle", TemplateLocalText::Format("chatwith", "", PlainText(name)));
    ReadFriendChat(targetID);
}

void UI_FriendChat::OnReceivedChat(const FriendChatCell& line) {
    if (targetID == 0 || (line.senderID != targetID && line.receiverID != targetID)) return;
    if (line.receiverID == targetID) said.clear();
    Find<UITextList>("labelHistory")->Add(ToText(line));
    ReadFriendChat(targetID);
}

void UI_FriendChat::OnSubmit() {
    const engine::Ref<UIInput> input = Find<UIInput>("labelInput");
    const std::string words = WordsToSend(input->Value());
    if (words.empty() || net::IsOwed<CGFriendChatRequest>()) return;
    if (!AClientApis::FriendChatRequest(targetID, words)) return;
    said = input->Value();
    input->SetValue("");
}

void UI_FriendChat::OnRefused() { PutBack(said, *Find<UIInput>("labelInput")); }
