#include "ui/screens/company/UI_Friend.h"

#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "core/typeParser.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "protocol/people.h"
#include "results/AvatarRequests.h"
#include "results/Tips.h"
#include "toolkit/Markup.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIInput.h"
#include "ui/framework/Controls.h"
#include "ui/framework/UI_Pager.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/screens/company/UI_Chat.h"
#include "ui/screens/company/UI_FriendChat.h"

using EList = FriendCell::EType;

namespace {

constexpr int numPerPage = 5;
constexpr const char *online = "[00ff00]", *offline = "[aaaaaa]";

}  // namespace

struct UI_Friend::Entry {
    std::int64_t avatarID;
    std::string name;
    int profession;
    std::string level, displayID;
    const char* color = "[ffffff]";
};

void UI_Friend::FirstFrame() {
    const std::pair<const char*, EType> tabs[] = {{"btnFriend", EType::friends},
                                                  {"btnJustNow", EType::justNow},
                                                  {"btnNearBy", EType::nearBy},
                                                  {"btnBlack", EType::black},
                                                  {"btnSearch", EType::search}};
    for (const auto& [button, type] : tabs) OnClick(button, &UI_Friend::OnTab, type);
    OnClick("btnDelete", &UI_Friend::OnDelete);
    OnClick("btnMoveToBlack", &UI_Friend::OnMoveToBlack);
    OnClick("btnInvite", &UI_Friend::OnInviteTeam);
    OnClick("btnMail", &UI_Friend::OnMail);
    OnClick("btnChat", &UI_Friend::OnChat);
    OnClick("btnCheck", &UI_Friend::OnCheck);
    OnClick("btnAddFriend", &UI_Friend::OnSearch);
    OnChange<UI_Pager>("Pages", &UI_Friend::Refresh);
    Listen(EventDefs::FriendListEvent, &UI_Friend::Refresh);
    Listen(EventDefs::AddFriendEvent, &UI_Friend::Refresh);
    Listen(EventDefs::DeleteFriendEvent, &UI_Friend::Refresh);
    Listen(EventDefs::UpdateFriendEvent, &UI_Friend::Refresh);
    Listen(EventDefs::FriendChatEvent, &UI_Friend::Refresh);
    AClientApis::FriendListOnce();
    Refresh();
}

void UI_Friend::OnTab(EType type) {
    if (type == eCurType) return;
    eCurType = type;
    Find<UI_Pager>("Pages")->SetPage(0);
    Refresh();
}

std::vector<UI_Friend::Entry> UI_Friend::Entries() const {
    std::vector<Entry> entries;
    if (eCurType == EType::nearBy) {
        for (const auto& other : Me().mapManagerClient.avatarsInSight()) {
            if (other->AvatarID == Me().AvatarID) continue;
            const bool isKnown = Me().friendComponentClient.FindFriend(other->AvatarID);
            entries.push_back({other->AvatarID, other->AvatarName(), other->GetContentID(),
                               LevelMark(other->GetLevel()), fmt::format("id:{}", other->DisplayAvatarID()),
                               isKnown ? online : offline});
        }
        return entries;
    }
    const std::pair<EType, EList> lists[] = {
        {EType::friends, EList::Friend}, {EType::justNow, EList::Temp}, {EType::black, EList::Black}};
    for (const auto& [type, list] : lists) {
        if (type != eCurType) continue;
        for (const FriendCell& each : Me().friendComponentClient.GetTypedFriends(list)) {
            const std::string level = each.avatarLevel == 0 ? "??" : std::to_string(each.avatarLevel);
            entries.push_back({each.avatarID, each.avatarName, each.avatarContentID, LevelMark(level),
                               fmt::format("ID:{}", AAvatarCommon::FormatAvatarID(each.avatarName, each.avatarID))});
            if (type != EType::black) entries.back().color = each.bOnline ? online : offline;
        }
    }
    return entries;
}

void UI_Friend::Refresh() {
    const bool isSearch = eCurType == EType::search, isFriends = eCurType == EType::friends;
    Show("friendPanel", !isSearch);
    Show("searchPanel", isSearch);
    Show("btnDelete", isFriends || eCurType == EType::black);
    SetText("btnMoveToBlack", GetText(isFriends ? "btnAddBlack" : "btnAddFriend"));
    SetText("labelChosen", curAvatarID != 0 ? PlainText(curAvatarName) : GetText("friends_choose"));
    for (const char* const name : {"btnCheck", "btnMoveToBlack", "btnDelete", "btnMail", "btnChat"}) {
        StaticFuns::EnableObject(Find(name), curAvatarID != 0);
    }
    StaticFuns::EnableObject(Find("btnInvite"), curAvatarID != 0 && Me().teamManagerClient.InTeam());

    const std::vector<Entry> entries = Entries();
    Show("labelNoFriend", entries.empty() && (isFriends || eCurType == EType::justNow));
    SetText("labelNoFriend", GetText(isFriends ? "noFriends" : "friends_no_recent"));
    FillList("btnFriendCell", Find<UI_Pager>("Pages")->PageOf(entries, numPerPage),
             [this](const Cell& row, const Entry& entry) { ShowEntry(row, entry); });
}

void UI_Friend::ShowEntry(const Cell& row, const Entry& entry) {
    const auto write = [&](const char* label, const std::string& text) {
        row.SetText(label, entry.color + text + "[-]");
    };
    const bool isKnown = entry.profession != 0;
    write("Label_count", isKnown ? GetText(fmt::format("content{}", entry.profession)) : "??");
    write("Label_Level", entry.level);
    write("Label_name", PlainText(entry.name));
    write("Label_id", entry.displayID);
    row.SetSprite("Face", isKnown ? GetText(fmt::format("chead{}", entry.profession)) : "");
    row.Root().name = "Player-" + entry.name;
    row.SetChosen(entry.avatarID == curAvatarID);
    OnClick(row, &UI_Friend::OnSelect, entry.avatarID, entry.name);

    const std::vector<std::int64_t> writing = Me().friendComponentClient.GetFriendIDsChatting();
    row.Show("btnFriendChat", eCurType == EType::friends);
    row.Show("News", std::ranges::count(writing, entry.avatarID) > 0);
    OnClick(row, "btnFriendChat", &UI_Friend::OnFriendChat, entry.avatarID);
}

void UI_Friend::OnSelect(std::int64_t avatarID, const std::string& name) {
    curAvatarID = avatarID;
    curAvatarName = name;
    Refresh();
}

void UI_Friend::OnFriendChat(std::int64_t avatarID) {
    AFriendComponent& friends = Me().friendComponentClient;
    const FriendCell* const other = friends.FindFriend(avatarID);
    const engine::Ref<UI_FriendChat> chat = other ? UI_FriendChat::Instance() : nullptr;
    if (chat) chat->SetTarget(*other, friends.OnGetFriendChatHistories(avatarID).empty());
}

// ---- what is done with the chosen one

void UI_Friend::OnDelete() {
    if (curAvatarID == 0) return;
    if (eCurType == EType::friends) {
        UI_SystemTip::CreateTip(TemplateLocalText::Format("friends_remove_question", PlainName(curAvatarName)),
                                {*this, &UI_Friend::Remove, curAvatarID});
    }
    if (eCurType == EType::black) AClientApis::DeleteFriendRequest(EList::Black, curAvatarID);
}

void UI_Friend::Remove(std::int64_t avatarID) { AClientApis::DeleteFriendRequest(EList::Friend, avatarID); }

void UI_Friend::OnMoveToBlack() {
    if (curAvatarID == 0) return;
    if (eCurType != EType::friends) {
        AClientApis::AddFriendRequest(EList::Friend, curAvatarID);
        return;
    }
    UI_SystemTip::CreateTip(TemplateLocalText::Format("friends_block_question", PlainName(curAvatarName)),
                            {*this, &UI_Friend::Block, curAvatarID});
}

void UI_Friend::Block(std::int64_t avatarID) { AClientApis::AddFriendRequest(EList::Black, avatarID); }

void UI_Friend::OnInviteTeam() {
    if (curAvatarID <= 0 || !Me().teamManagerClient.InTeam()) return;
    AClientApis::CommonInviteRequest(CGCommonInviteRequest::EType::team, curAvatarID);
}

void UI_Friend::OnMail() { AClientApis::PKRequest(curAvatarID); }

void UI_Friend::OnChat() {
    if (curAvatarID == 0) return;
    UI_Chat::curPrivateChatTargetID = curAvatarID;
    UI_Chat::curPrivateChatTargetName = curAvatarName;
    UI_Chat::startTab = UI_Chat::privateTab;
    Factory_UI::CreateUI(E_UICHAT);
}

void UI_Friend::OnCheck() {
    if (curAvatarID != 0) AClientApis::CheckAvatarParamRequest(curAvatarID);
}

/// By the number that players have, or else by name.
void UI_Friend::OnSearch() {
    const std::string& number = Find<UIInput>("labelID")->Value();
    const std::string& name = Find<UIInput>("labelName")->Value();
    const std::int64_t displayID = typeParser::Int64Parse(number, -1);
    const bool isMe = number.empty() ? name == Me().AvatarName() : displayID == Me().DisplayAvatarID();
    if (isMe) return CommonTip("Itisyou");
    if (number.empty()) {
        if (!name.empty()) AClientApis::AddFriendRequest(EList::Friend, name);
        return;
    }
    if (displayID == 0) return CommonTip("invalidID");
    AClientApis::AddFriendRequestByDisplayID(EList::Friend, displayID);
}
