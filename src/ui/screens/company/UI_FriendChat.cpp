#include "ui/screens/company/UI_FriendChat.h"

#include "core/EventDefs.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "toolkit/Markup.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIText.h"
#include "ui/framework/ChatText.h"

namespace {

AFriendComponent& Friends() { return Me().friendComponentClient; }

/// Somebody who is no friend is known by what he wrote.
std::string NameOf(std::int64_t avatarID, const std::vector<FriendChatCell>& lines) {
    if (const FriendCell* const known = Friends().FindFriend(avatarID)) return known->avatarName;
    const auto his = std::ranges::find(lines, avatarID, &FriendChatCell::senderID);
    return his == lines.end() ? "" : his->senderName;
}

std::string ToText(const FriendChatCell& line) {
    const bool isMine = line.senderID == Me().AvatarID;
    return fmt::format("[{}]{}:[-]{}", isMine ? "ffff00" : "ffffff", PlainText(line.senderName),
                       PlayersWords(line.content));
}

}  // namespace

void UI_FriendChat::Declare(engine::Declaration& declare) { declare.Answer("SetTarget", &UI_FriendChat::SetTarget); }

void UI_FriendChat::FirstFrame() {
    OnClick("btnSend", &UI_FriendChat::OnSubmit);
    Find<UIInput>("labelInput")->onSubmit = {{*this, &UI_FriendChat::OnSubmit}};
    Listen(EventDefs::FriendChatEvent, &UI_FriendChat::OnReceivedChat);
}

void UI_FriendChat::SetTarget(std::int64_t avatarID) {
    targetID = avatarID;
    const std::vector<FriendChatCell>& lines = Friends().OnGetFriendChatHistories(targetID);
    SetText("labelTitle", TemplateLocalText::Format("chatwith", "", PlainText(NameOf(targetID, lines))));
    Find<UIInput>("labelInput")->SetValue(lines.empty() ? GetText("sayhi") : "");
    Find<UITextList>("labelHistory")->Clear();
    for (const FriendChatCell& line : lines) Find<UITextList>("labelHistory")->Add(ToText(line));
    Read();
}

void UI_FriendChat::OnReceivedChat(const FriendChatCell& line) {
    if (targetID == 0 || (line.senderID != targetID && line.receiverID != targetID)) return;
    Find<UITextList>("labelHistory")->Add(ToText(line));
    Read();
}

/// The others who show that he writes hear of it.
void UI_FriendChat::Read() {
    Friends().RemoveNewFriendChatTag(targetID);
    EventListener::Instance().DispatchEvent(EventDefs::UpdateFriendEvent, targetID);
}

void UI_FriendChat::OnSubmit() {
    const engine::Ref<UIInput> input = Find<UIInput>("labelInput");
    const std::string words = WordsToSend(input->Value());
    if (!words.empty() && AClientApis::FriendChatRequest(targetID, words)) input->SetValue("");
}
