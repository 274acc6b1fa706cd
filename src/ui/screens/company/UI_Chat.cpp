#include "ui/screens/company/UI_Chat.h"

#include <ranges>

#include "core/Events.h"
#include "core/typeParser.h"
#include "data/ChatLink.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "results/AvatarRequests.h"
#include "results/Tips.h"
#include "toolkit/Markup.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIText.h"
#include "ui/framework/ChatText.h"
#include "ui/framework/Widgets.h"

using EChannel = CGChatRequestData::EChannel;

namespace {

constexpr struct {
    EChannel channel;
    const char *tab, *list;
    const char* name;  // in the list of those that the player can speak on
} channels[] = {{EChannel::world, "01Table", "01shijie", "TabWorld"},
                {EChannel::gild, "05Table", "05gonghui", "TabGild"},
                {EChannel::personal, "03Table", "04geren", "TabPersonal"},
                {EChannel::team, "02Table", "02zudui", "TabTeam"},
                {EChannel::system, "04Table", "03xitong", nullptr}};
constexpr const char* allLines = "00quanbu";

enum class PvtFilter { Common, Nearby, Friends };
constexpr std::size_t mostPeople = 10;

std::string PartyOf(std::int64_t avatarID, const std::string& name) {
    if (avatarID != Me().AvatarID) return PlayerLink(avatarID, name);
    return "[00ff00]" + PlayerLink(avatarID, name, GetText("wo")) + "[-]";
}

std::string PrivateLine(const ChatEvent& line) {
    if (line.sContent.empty()) return {};
    return TemplateLocalText::Format("privatechatto", PartyOf(line.avatarID, line.sSenderName),
                                     PartyOf(line.receiverID, line.sReceiverName)) +
           ChatContent(line);
}

using People = std::vector<std::pair<std::int64_t, std::string>>;

/// Those with whom the player spoke in private, the latest first.
People RecentPeople() {
    People people;
    const std::deque<ChatCell> lines = ValueIn(Me().chatManagerClient.dChatHistory, EChannel::personal);
    for (const ChatCell& line : std::views::reverse(lines)) {
        const auto other = line.sSenderID == Me().AvatarID ? std::pair(line.sReceiverID, line.sReceiverName)
                                                           : std::pair(line.sSenderID, line.sSenderName);
        if (std::ranges::count(people, other) == 0) people.push_back(other);
    }
    return people;
}

/// With whom he could want to.
People PeopleOf(PvtFilter filter) {
    People people;
    if (filter == PvtFilter::Common) people = RecentPeople();
    if (filter == PvtFilter::Nearby) {
        for (const auto& other : Me().mapManagerClient.avatarsInSight()) {
            people.emplace_back(other->AvatarID, other->AvatarName());
        }
    }
    if (filter == PvtFilter::Friends) {
        for (const FriendCell& each : Me().friendComponentClient.GetTypedFriends(FriendCell::EType::Friend)) {
            people.emplace_back(each.avatarID, each.avatarName);
        }
    }
    people.resize(std::min(people.size(), mostPeople));
    std::erase_if(people, [](const auto& each) { return each.first == Me().AvatarID; });
    return people;
}

}  // namespace

void UI_Chat::Declare(engine::Declaration& declare) { declare.Answer("SetFriend", &UI_Chat::SetFriend); }

void UI_Chat::SetFriend(std::int64_t avatarID) {
    friendID = curPrivateChatTargetID = avatarID;
    startTab = privateTab;
    // Whom the player has deleted since is known by what he wrote.
    const FriendCell* const known = Me().friendComponentClient.FindFriend(avatarID);
    const auto& lines = Me().friendComponentClient.OnGetFriendChatHistories(avatarID);
    const auto his = std::ranges::find(lines, avatarID, &FriendChatCell::senderID);
    curPrivateChatTargetName = known ? known->avatarName : his != lines.end() ? his->senderName : "";
    ReadFriendChat(avatarID);
}

void UI_Chat::FirstFrame() {
    OnClick("Send", &UI_Chat::OnSendClick);
    Find<UIInput>("ChatInput")->onSubmit = {{*this, &UI_Chat::OnSendClick}};
    OnChange<UIPopupList>("Popup List", &UI_Chat::OnChangeChannel);
    OnChange<UIPopupList>("Filter_List", &UI_Chat::RefreshPeople);
    Find(allLines)->Add<LabelClickLink>()->delClick = {*this, &UI_Chat::ClickLinkCb};
    for (const auto& [channel, tab, list, name] : channels) {
        Find(list)->Add<LabelClickLink>()->delClick = {*this, &UI_Chat::ClickLinkCb};
        if (!name) continue;
        OnClick(tab, &UI_Chat::OnTab, int(channel));
        Find<UIPopupList>("Popup List")->AddItem(GetText(name), channel);
    }
    Find<UIToggle>(fmt::format("0{}Table", startTab))->SetValue(true);
    OnTab(int(startTab == privateTab ? EChannel::personal : EChannel::world));
    startTab = worldTab;
    SetPrivateChatTarget(*curPrivateChatTargetID, *curPrivateChatTargetName);
    ShowHistory();
    ReadWhatShows();
    for (const char* const tab : {"00Table", "03Table"}) OnChange<UIToggle>(tab, &UI_Chat::ReadWhatShows);
    Listen(EventDefs::ChatEvent, &UI_Chat::ChatCB);
    Listen(EventDefs::ChatEvent, &UI_Chat::ReadWhatShows);
    Listen(EventDefs::ChatRefusedEvent, &UI_Chat::OnRefused);

    for (const char* const filter : {"RecentRecord", "NearbyPlayer", "MyFriends"}) {
        Find<UIPopupList>("Filter_List")->AddItem(GetText(filter));
    }
    Find<UIPopupList>("Filter_List")->SetValue(GetText("RecentRecord"));
    Listen(EventDefs::FriendListEvent, &UI_Chat::RefreshPeople);
    Listen(EventDefs::ChatEvent, &UI_Chat::RefreshPeople);
    AClientApis::FriendListOnce();
}

// ---- what was said

void UI_Chat::ShowHistory() {
    if (friendID != 0) ShowOlderLines();
    for (const auto& [channel, lines] : Me().chatManagerClient.dChatHistory) {
        for (const ChatCell& line : lines) ChatCB(ToEvent(channel, line));
    }
}

/// Of the one who has written: what is no longer among the last lines, since others have written as well.
void UI_Chat::ShowOlderLines() {
    const std::deque<ChatCell> last = ValueIn(Me().chatManagerClient.dChatHistory, EChannel::personal);
    const auto& lines = Me().friendComponentClient.OnGetFriendChatHistories(friendID);
    const auto later = std::ranges::count_if(
        last, [&](const ChatCell& line) { return line.sSenderID == friendID || line.sReceiverID == friendID; });
    for (const FriendChatCell& line : lines | std::views::take(std::max(std::ssize(lines) - later, 0L))) {
        ChatCB(ToEvent(EChannel::personal,
                       {line.senderID, line.senderName, line.receiverID, *curPrivateChatTargetName, line.content}));
    }
}

void UI_Chat::ChatCB(const ChatEvent& line) {
    const auto channel =
        std::ranges::find(channels, EChannel(line.eChannel), [](const auto& each) { return each.channel; });
    const std::string text = EChannel(line.eChannel) == EChannel::personal ? PrivateLine(line) : ChatLine(line);
    if (text.empty() || channel == std::end(channels)) return;
    Find<UITextList>(channel->list)->Add(text);
    Find<UITextList>(allLines)->Add(text);
    if (line.avatarID == Me().AvatarID) said.clear();
}

/// What is private stands in two of the lists.
void UI_Chat::ReadWhatShows() {
    const std::vector<std::int64_t> writers = Me().friendComponentClient.GetFriendIDsChatting();
    const bool isRead = Find<UIToggle>("00Table")->Value() || Find<UIToggle>("03Table")->Value();
    Show("News", !isRead && !writers.empty());
    SetText("News", std::to_string(writers.size()));
    for (const std::int64_t writer : writers) {
        if (isRead) ReadFriendChat(writer);
    }
}

/// A name leads to its player, who is also the one that is spoken to from now on.
void UI_Chat::ClickLinkCb(const std::string& link) {
    FollowChatLink(link);
    const auto parts = typeParser::Split(link, '|');
    if (parts.size() < 3 || parts[0] != "avatar") return;
    const std::int64_t avatarID = typeParser::Int64Parse(parts[1], -1);
    if (avatarID > 0) SetPrivateChatTarget(avatarID, link.substr(std::size_t(parts[2].data() - link.data())));
}

// ---- what the player says

void UI_Chat::OnTab(int channel) {
    for (const auto& each : channels) {
        if (each.channel == EChannel(channel)) Find<UIPopupList>("Popup List")->SetValue(GetText(each.name));
    }
}

void UI_Chat::OnChangeChannel() {
    const bool isPrivate = std::any_cast<EChannel>(*Find<UIPopupList>("Popup List")->Data()) == EChannel::personal;
    Show("Label_to", isPrivate);
    if (!isPrivate) return;
    const std::string hint =
        curPrivateChatTargetName->empty()
            ? GetText("noPrivateChatTarget")
            : TemplateLocalText::Format("curPrivateChatTarget", PlainText(*curPrivateChatTargetName));
    for (const char* const list : {"04geren", allLines}) Find<UITextList>(list)->Add("[ff0000]" + hint + "[-]");
}

void UI_Chat::OnSendClick() {
    const engine::Ref<UIInput> input = Find<UIInput>("ChatInput");
    const EChannel channel = std::any_cast<EChannel>(*Find<UIPopupList>("Popup List")->Data());
    const std::int64_t target = channel == EChannel::personal ? *curPrivateChatTargetID : 0;
    if (channel == EChannel::personal && target == 0) return CommonTip("noPrivateChatTarget");
    const std::string words = WordsToSend(input->Value());
    if (words.empty() || net::IsOwed<CGChatRequestData>() || !AClientApis::ChatRequest(channel, words, target)) return;
    said = input->Value();
    input->SetValue("");
}

void UI_Chat::OnRefused() { PutBack(said, *Find<UIInput>("ChatInput")); }

void UI_Chat::SendEquipInfo(const AEquip& equip) {
    const int color = (int(equip.GetQuality()) + 1) / 4 + 1;
    const ChatLink link = ChatLink::ToEquipment(
        equip.m_iItemID(), Me().AvatarID, GetText(fmt::format("qualityC{}", color)), equip.equipContent()->m_sName);
    if (AClientApis::ChatRequest(EChannel::world, link.ToLine(), 0)) CommonTip("equipInfoSent");
}

// ---- to whom

void UI_Chat::SetPrivateChatTarget(std::int64_t avatarID, const std::string& sNickName) {
    curPrivateChatTargetID = avatarID;
    curPrivateChatTargetName = sNickName;
    SetText("Label_to", "@" + PlainText(sNickName));
}

void UI_Chat::RefreshPeople() {
    const PvtFilter filter = PvtFilter(Find<UIPopupList>("Filter_List")->Index());
    FillList("People", PeopleOf(filter), [this](const Cell& row, const auto& person) {
        row.SetText("Label", PlainText(person.second));
        OnClick(row, &UI_Chat::SetPrivateChatTarget, person.first, person.second);
    });
}
