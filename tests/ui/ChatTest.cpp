// What is said on all channels, as the chat screen shows it.
#include "ScreenStage.h"
#include "core/Events.h"
#include "core/GameConfig.h"
#include "data/ChatLink.h"
#include "engine/Input.h"
#include "toolkit/Markup.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIText.h"
#include "ui/framework/ChatText.h"
#include "ui/framework/Widgets.h"
#include "ui/screens/company/UI_Chat.h"

using EChannel = CGChatRequestData::EChannel;

namespace {

// Feeds the chat screen and reads its lists back, mostly with colour and link marks removed. New
// lines arrive as dispatched events, older ones are put into the chat manager before the screen
// opens, and the person spoken to is set by a link or a message to the screen. The player's own id
// is 7, which decides whether a private line reads as to or from "Me". Time has to run after an
// event before the lists are compared.
class Chat : public ScreenStage {
protected:
    // The start tab is static and one test changes it, so it is set anew for each test.
    Chat() { UI_Chat::startTab = UI_Chat::worldTab; }

    void Say(EChannel channel, std::int64_t sender, const std::string& name, const std::string& content,
             std::int64_t receiver = 0) {
        ChatEvent line;
        line.eChannel = int(channel);
        line.avatarID = sender;
        line.sSenderName = name;
        line.sContent = content;
        line.receiverID = receiver;
        // This name shows only where the player is the sender: 7 to 43 reads "Me to Bob", while 42
        // to 7 reads "Ann to Me".
        line.sReceiverName = "Bob";
        EventListener::Instance().DispatchEvent(line);
        Run(0.1f);
    }
    std::string Shown(const char* list) const { return WithoutMarks(TextAt(list)); }
    // Returns what is left in the field after the tap, so getting the same text back means that it
    // was not sent.
    std::string Type(const std::string& text) {
        At("ChatInput")->Get<UIInput>()->SetValue(text);
        Click("Send");
        return At("ChatInput")->Get<UIInput>()->Value();
    }
};

TEST_F(Chat, EachChannelHasItsListAndOneHasThemAll) {
    // This line is stored before the screen exists and no event follows, so it can appear only if
    // the screen reads the history when it opens.
    me.chatManagerClient.OnAddChatCell(
        {.eChannle = EChannel::world, .sAvatarName = "Ann", .sContent = "old", .avatarID = 42});
    Open(E_UICHAT);
    // The cases build on each other, as the screen stays open: the second private case expects the
    // first one's line above its own. The system line is a template key with arguments split at
    // the bar, and the [u] in an argument must stay visible as text.
    const struct {
        EChannel channel;
        std::int64_t sender, receiver;
        const char *content, *list, *shown;
    } cases[] = {{EChannel::team, 42, 0, "hi", "02zudui", "[Team] Ann:hi"},
                 {EChannel::gild, 42, 0, "hi", "05gonghui", "[Guild] Ann:hi"},
                 {EChannel::system, 0, 0, "#CommonPvpResult#A|[u]B", "03xitong", "[System] A has defeated [u]B!"},
                 {EChannel::personal, 42, 7, "hi", "04geren", "Ann to Me: hi"},
                 {EChannel::personal, 7, 43, "hi", "04geren", "Ann to Me: hi\nMe to Bob: hi"}};
    std::string all = "[World] Ann:old";
    for (const auto& [channel, sender, receiver, content, list, shown] : cases) {
        Say(channel, sender, "Ann", content, receiver);
        EXPECT_EQ(Shown(list), shown);
        // Takes the last line of what is expected. Without a line break rfind gives npos, and npos
        // + 1 wraps to 0, so the whole text is taken; the last case adds just "Me to Bob: hi".
        all += "\n" + std::string(shown).substr(std::string(shown).rfind('\n') + 1);
    }
    EXPECT_EQ(Shown("00quanbu"), all);
    EXPECT_EQ(Shown("01shijie"), "[World] Ann:old");
    EXPECT_NE(TextAt("04geren").find("avatar|7|Ann"), std::string::npos)
        << "the player's own name, whatever stands there";
}

TEST_F(Chat, HostileLinesAreTextAndSlowNothingDown) {
    const std::string endless(10'000, '['), wide = [] {
        std::string text;
        for (int i = 0; i < 3000; ++i) text += "组";
        return text;
    }();
    // Marks in names and contents stay readable text, line breaks become spaces so that nobody can
    // fake a second line, and broken UTF-8 turns into U+FFFD. Names end after 24 characters and
    // contents after 200. The wide case shows that characters count and not bytes: 200 signs of
    // three bytes each are the 600 bytes expected.
    const struct {
        std::string name, content, shown;
    } cases[] = {{"A|b]", "[url=avatar|1|x]me[/url]", "A|b]:[url=avatar|1|x]me[/url]"},
                 {"[-][url=team|5]", "[team|5]", "[-][url=team|5]:[team|5]"},
                 {"Ann", "a\nb\fc\r[World] Otto:d", "Ann:a b c [World] Otto:d"},
                 {"\xFF", "\xC3(", "\uFFFD:\uFFFD("},
                 {"سلام", "שלום \U0001F600", "سلام:שלום \U0001F600"},
                 {endless, endless, endless.substr(0, 24) + ":" + endless.substr(0, 200)},
                 {"Ann", wide, "Ann:" + wide.substr(0, 600)}};
    for (const auto& [name, content, shown] : cases) {
        // Opening again for each case leaves its line alone in the list, as the exact comparison
        // needs.
        Open(E_UICHAT);
        Say(EChannel::world, 42, name, content);
        EXPECT_EQ(Shown("01shijie"), "[World] " + shown);
    }
    // The channels 1 to 4 get 25 lines each. Uncut, these would be 100 times 20,000 brackets, two
    // million in all, against the 100,000 bytes allowed below.
    for (int i = 0; i < 100; ++i) {
        me.chatManagerClient.OnAddChatCell(
            {.eChannle = EChannel(i % 4 + 1), .sAvatarName = endless, .sContent = endless, .avatarID = 42});
    }
    Open(E_UICHAT);
    EXPECT_LT(TextAt("00quanbu").size(), 100'000U);
}

TEST_F(Chat, ANameLeadsToItsPlayerWhoIsSpokenToFromNowOn) {
    Open(E_UICHAT);
    EXPECT_EQ(TextAt("Label_to"), "@");
    const auto follow = [&](const std::string& link) {
        // Calls the label's click handler directly, so that broken links can be tried which no
        // label would show.
        At("00quanbu")->Get<LabelClickLink>()->delClick.Call("link", link);
    };
    // An empty link, a missing, zero or unreadable id, a missing name and other kinds of link all
    // leave the target at 0.
    for (const char* const nobody :
         {"", "avatar", "avatar|0|X", "avatar|x|X", "avatar|77", "equip|x|1", "nothing|1|2"}) {
        follow(nobody);
        EXPECT_EQ(*UI_Chat::curPrivateChatTargetID, 0) << nobody;
    }
    // The first two bars separate kind, id and name. What follows is the name as a whole, so its
    // own bar and bracket survive.
    follow("avatar|77|A|b]");
    EXPECT_EQ(*UI_Chat::curPrivateChatTargetID, 77);
    EXPECT_EQ(*UI_Chat::curPrivateChatTargetName, "A|b]");
    EXPECT_EQ(WithoutMarks(TextAt("Label_to")), "@A|b]");
}

TEST_F(Chat, AnotherAvatarSpeaksToNobodyYet) {
    Open(E_UICHAT);
    screen->Send("SetFriend", std::int64_t(42));
    EXPECT_EQ(*UI_Chat::curPrivateChatTargetID, 42);
    // The target belongs to the avatar that chose it. The new one has another id and must not
    // inherit 42.
    AGameClient::DestroyMyAvatar();
    AGameClient::InitMyAvatar(8, "Second", 1);
    EXPECT_EQ(*UI_Chat::curPrivateChatTargetID, 0);
}

TEST_F(Chat, ANameCanBeTappedWhereItStands) {
    Open(E_UICHAT);
    Say(EChannel::world, 42, "Ann", "hi");
    const auto label = At("01shijie")->GetBelow<UILabel>();
    // Searches the label from its centre outwards to both edges in steps of 5. Once a target is
    // set, the inner condition fails at once, so the remaining columns cause no more taps.
    for (float x = -label->width / 2; x < label->width / 2; x += 5) {
        for (float y = -label->height / 2; y < label->height / 2 && UI_Chat::curPrivateChatTargetID == 0; y += 5) {
            if (label->LinkAt({x, y}).empty()) continue;
            // The point is local to the label; it becomes a world position first and then, through
            // the camera of the label's layer, the screen position that the input expects.
            const engine::Vector3 name =
                UICamera::ForLayer(label->node.layer)->WorldToScreen(label->node.Position() + engine::Vector3{x, y, 0});
            engine::TheInput().Press(0, {name.x, name.y});
            // Press and release need frames between them to be seen as a tap.
            Run(0.1f);
            engine::TheInput().Release(0);
            Run(0.1f);
        }
    }
    EXPECT_EQ(*UI_Chat::curPrivateChatTargetName, "Ann");
}

TEST_F(Chat, OpensInPrivateForThatTimeOnly) {
    UI_Chat::startTab = UI_Chat::privateTab;
    Open(E_UICHAT);
    EXPECT_TRUE(IsShown("04geren"));
    EXPECT_TRUE(IsShown("Label_to"));
    EXPECT_EQ(Shown("04geren"), "Choose somebody to talk to first.");
    EXPECT_EQ(Shown("00quanbu"), "Choose somebody to talk to first.");
    // The start tab counts for one opening. This second one goes back to the world tab though
    // nothing was reset here.
    Open(E_UICHAT);
    EXPECT_TRUE(IsShown("01shijie"));
    EXPECT_FALSE(IsShown("Label_to"));
}

TEST_F(Chat, WhatIsPrivateIsNewUntilItShowsAndWhoWroteFirstShowsWhole) {
    // A private message reaches the client in three places: the friend's history, which tells who
    // has written, the stored chat, and the event for an open screen.
    const auto write = [&](std::int64_t sender, const std::string& name, const std::string& content) {
        me.friendComponentClient.OnAddFriendChatHistory(sender, {sender, name, 0, 7, content});
        me.chatManagerClient.OnAddChatCell({.eChannle = EChannel::personal,
                                            .sAvatarName = name,
                                            .sContent = content,
                                            .avatarID = sender,
                                            .receiverID = 7});
        Say(EChannel::personal, sender, name, content, 7);
    };
    write(42, "Ann", "Are you there?");
    for (int i = 0; i < 20; ++i) write(43, "Otto", "Hi!");
    Open(E_UICHAT);
    // The screen is open on the world tab, so the private lines have not been seen and both
    // senders still count as new.
    EXPECT_EQ(me.friendComponentClient.GetFriendIDsChatting(), (std::vector<std::int64_t>{42, 43}));

    screen = Factory_UI::CreateUI(E_UICHAT);
    screen->Send("SetFriend", std::int64_t(42));
    Run(0.1f);
    EXPECT_TRUE(IsShown("04geren"));
    EXPECT_EQ(WithoutMarks(TextAt("Label_to")), "@Ann");
    // Ann's line is older than twenty from Otto and must still be there, at the top below the
    // notice.
    EXPECT_TRUE(Shown("04geren").starts_with("You are talking to Ann.\nAnn to Me: Are you there?\nOtto to Me: Hi!"));
    write(42, "Ann", "Hello?");
    EXPECT_TRUE(Shown("04geren").ends_with("Otto to Me: Hi!\nAnn to Me: Hello?"));
    // Showing the private tab clears both senders, and Ann's second message, which came while it
    // was shown, does not count as new either.
    EXPECT_TRUE(me.friendComponentClient.GetFriendIDsChatting().empty());
}

TEST_F(Chat, TheServersOwnLinesKeepTheirColoursLinksAndLength) {
    const std::string line = "[ff0000]The dragon[-] is [url=team|5]here[/url]. " + std::string(300, 'x');
    Open(E_UICHAT);
    Say(EChannel::system, 0, "", line);
    // Compared with its marks, unlike most lines here. The 300 letters alone exceed the 200
    // characters at which a player's line is cut.
    EXPECT_TRUE(TextAt("03xitong").ends_with(line));
}

TEST_F(Chat, WhatWasNotSaidStays) {
    std::string most;
    for (int i = 0; i < GameConfig::GetChatLimit(); ++i) most += "字";
    Open(E_UICHAT);
    EXPECT_EQ(Type(most), most) << "nobody is connected";
    // One character above the limit, the text is kept whole and not cut.
    EXPECT_EQ(Type(most + "!"), most + "!") << "it can be made shorter";
    std::string refused = "Hi!";
    PutBack(refused, *At("ChatInput")->Get<UIInput>());
    // Refused text goes in front of what has been typed since, with a space between. The result is
    // five characters over the limit and still nothing is lost.
    EXPECT_EQ(At("ChatInput")->Get<UIInput>()->Value(), "Hi! " + most + "!");
}

TEST_F(Chat, OnlyWhatTheGameWritesIsALink) {
    const ChatLink equipment = ChatLink::ToEquipment(9, 42, "[6fb7ff]", "Sword"),
                   team = ChatLink::ToTeam(5, "Join us!");
    for (const ChatLink& link : {equipment, team}) {
        const std::optional<ChatLink> read = ChatLink::Read(link.ToLine());
        ASSERT_TRUE(read) << link.ToLine();
        EXPECT_EQ(read->ToLine(), link.ToLine());
        EXPECT_EQ(read->words, link.words);
        // One added space is enough to make the line ordinary text, so a link is recognised only
        // when the whole line matches.
        EXPECT_FALSE(ChatLink::Read(link.ToLine() + " ")) << link.ToLine();
    }
    EXPECT_TRUE(team.IsInvitation());
    EXPECT_FALSE(equipment.IsInvitation());
}

}  // namespace
