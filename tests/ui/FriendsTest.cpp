// Friends and all others whom the player meets, and his conversations with them.
#include <fmt/format.h>

#include "ScreenStage.h"
#include "toolkit/Markup.h"
#include "toolkit/UIInput.h"
#include "ui/screens/company/UI_FriendChat.h"

using EType = FriendCell::EType;

namespace {

class Friends : public ScreenStage {
protected:
    void Know(std::int64_t id, const std::string& name, EType type = EType::Friend, int level = 20,
              bool isOnline = true) {
        me.friendComponentClient.AddFriend({id, name, level, level ? 1 : 0, type, isOnline});
    }
    void Write(std::int64_t sender, std::int64_t receiver, const std::string& content) {
        const FriendChatCell line{sender, sender == me.AvatarID ? "Gwen" : "Ann", 0, receiver, content};
        me.friendComponentClient.OnAddFriendChatHistory(sender == me.AvatarID ? receiver : sender, line);
        EventListener::Instance().DispatchEvent(EventDefs::FriendChatEvent, line);
        Run(0.1f);
    }
    std::vector<std::string> Names() const { return Texts("btnFriendCell", "Label_name"); }
    Node Row(int number) const { return At("btnFriendCell")->Child(number + 1); }
};

TEST_F(Friends, AreListedFivePerPageWithWhatIsKnownOfThem) {
    Open(E_UIFriend);
    EXPECT_TRUE(IsShown("labelNoFriend"));
    EXPECT_EQ(TextAt("labelNoFriend"), "You have no friends yet.");
    for (int id = 11; id < 17; ++id) Know(id, fmt::format("F{}", id), EType::Friend, id);
    Know(17, "F17", EType::Friend, 0, false);
    Know(18, "Bad", EType::Black);
    EventListener::Instance().DispatchEvent(EventDefs::FriendListEvent);
    Run(0.1f);
    EXPECT_FALSE(IsShown("labelNoFriend"));
    EXPECT_EQ(Names().size(), 5U);
    EXPECT_EQ(Names()[0], "[00ff00]F16[-]") << "the highest first";
    EXPECT_EQ(TextAt(Row(0)->Find("Label_Level")), "[00ff00]Lv.16[-]");
    EXPECT_EQ(TextAt(Row(0)->Find("Label_count")), "[00ff00]Soldier[-]");
    EXPECT_EQ(TextAt(Row(0)->Find("Label_id")),
              fmt::format("[00ff00]ID:{}[-]", AAvatarCommon::FormatAvatarID("F16", 16)));
    SendClick(*At("Pages")->Child(2));
    Run(0.1f);
    EXPECT_EQ(Names(), (std::vector<std::string>{"[00ff00]F11[-]", "[aaaaaa]F17[-]"}));
    EXPECT_EQ(TextAt(Row(1)->Find("Label_Level")), "[aaaaaa]Lv.??[-]");
    EXPECT_EQ(TextAt(Row(1)->Find("Label_count")), "[aaaaaa]??[-]");
    Click("btnBlack");
    EXPECT_EQ(TextAt("Pages"), "1/1");
    EXPECT_EQ(WithoutMarks(Names()[0]), "Bad");
    EXPECT_EQ(TextAt("btnMoveToBlack"), "Befriend");
    Click("btnJustNow");
    EXPECT_TRUE(IsShown("labelNoFriend"));
    EXPECT_EQ(TextAt("labelNoFriend"), "You have talked to nobody yet.");
    EXPECT_FALSE(IsShown("btnDelete"));
}

TEST_F(Friends, TheChosenOneStaysChosenWhateverHisNameIs) {
    const std::string endless(10'000, '[');
    const std::pair<std::string, std::string> names[] = {
        {"A:b|c", "A:b|c"},           {"[ff0000]Red[/url]", "[ff0000]Red[/url]"},
        {"one\ntwo\f", "one two "},   {"小龙", "小龙"},
        {"\xFF\xC3", "\uFFFD\uFFFD"}, {endless, endless.substr(0, 200)}};
    Open(E_UIFriend);
    std::int64_t id = 11;
    for (const auto& [name, shown] : names) {
        me.friendComponentClient = {};
        Know(++id, name);
        EventListener::Instance().DispatchEvent(EventDefs::FriendListEvent);
        Run(0.1f);
        EXPECT_EQ(WithoutMarks(Names()[0]), shown);
        SendClick(*Row(0));
        Run(0.1f);
        EXPECT_EQ(WithoutMarks(TextAt("labelChosen")), shown);
        Click("btnBlack");
        EXPECT_EQ(WithoutMarks(TextAt("labelChosen")), shown);
        Click("btnFriend");
    }
}

TEST_F(Friends, AConversationTakesItsOwnLinesAndNoOthers) {
    const auto talk = [&](std::int64_t with, const std::string& name) {
        UI_FriendChat::Instance()->SetTarget(with, name);
        Run(0.1f);
    };
    Know(42, "Ann");
    Write(42, 7, "[u]hello");
    Write(43, 7, "who are you?");
    Open(E_UIFriendChat);
    talk(42, "Ann");
    EXPECT_EQ(WithoutMarks(TextAt("labelTitle")), "Chat with Ann");
    EXPECT_EQ(TextAt("labelHistory").substr(0, 15), "[ffffff]Ann:[-]");
    EXPECT_EQ(WithoutMarks(TextAt("labelHistory")), "Ann:[u]hello");
    EXPECT_EQ(me.friendComponentClient.GetFriendIDsChatting(), std::vector<std::int64_t>{43});
    Write(7, 42, "hi");
    Write(43, 7, "hello?");
    EXPECT_EQ(WithoutMarks(TextAt("labelHistory")), "Ann:[u]hello\nGwen:hi");

    UI_FriendChat::Instance()->SetTarget({44, "Otto"}, true);
    Run(0.1f);
    EXPECT_EQ(WithoutMarks(TextAt("labelTitle")), "Chat with Otto");
    EXPECT_EQ(TextAt("labelHistory"), "");
    EXPECT_EQ(At("labelInput")->Get<UIInput>()->Value(), "Hello!") << "somebody new";
    UI_FriendChat::Instance()->SetTarget({44, "Otto"}, false);
    EXPECT_EQ(At("labelInput")->Get<UIInput>()->Value(), "Hello!") << "the same one still";
    talk(43, "Ann");
    EXPECT_EQ(WithoutMarks(TextAt("labelHistory")), "Ann:who are you?\nAnn:hello?");
    EXPECT_EQ(At("labelInput")->Get<UIInput>()->Value(), "");
    EXPECT_TRUE(me.friendComponentClient.GetFriendIDsChatting().empty());
}

}  // namespace
