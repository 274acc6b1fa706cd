// The player's letters.
#include <fmt/format.h>

#include "ScreenStage.h"
#include "model/ATimeManagerClient.h"
#include "protocol/mail.h"
#include "toolkit/Markup.h"
#include "toolkit/UIControls.h"

namespace {

using EType = MailConstDefine::EMailType;
using Mail = AMailComponentClient::Mail;

// Puts letters straight into the player's mail component, raises the events the mail screen
// listens to, and reads the result from its labels. SetLetters supplies the list and Arrive the
// body of one letter, so a test decides in which order they come, and can let a body arrive after
// another letter was chosen. After each of these a short Run gives the screen time to redraw
// before anything is read.
class Letters : public ScreenStage {
protected:
    // The new list takes the place of the old one, so a letter left out is gone. It may be called
    // before the screen is open, which then shows the list on opening.
    void SetLetters(std::vector<Mail> letters) {
        me.mailComponentClient.OnReceiveMails(EType::System, std::move(letters));
        EventListener::Instance().DispatchEvent(EventDefs::MailListEvent);
        Run(0.1f);
    }
    // State 0 is a letter not yet read, 1 one that was. The send time is now, so tests of age
    // subtract from it.
    static Mail Letter(std::int64_t id, bool hasItems = false, int state = 0) {
        return {id, state, fmt::format("Letter {}", id), ATimeManagerClient::TotalSeconds(), EType::System, hasItems};
    }
    void Arrive(const GCSelectMailResult& letter) {
        EventListener::Instance().DispatchEvent(EventDefs::SelectMailEvent, letter);
        Run(0.1f);
    }
    // Rows count from 0, while the first letter is Child(1) of the list.
    Node Row(int number) const { return At("Mails")->Child(number + 1); }
    void ClickIn(int row, const char* name) {
        SendClick(*Row(row)->Find(name, true));
        Run(0.1f);
    }
    bool IsTicked(int row) const { return Row(row)->Find("Tick", true)->Get<UIToggle>()->Value(); }
    std::vector<std::string> Subjects() const { return Texts("Mails", "Subject"); }
};

TEST_F(Letters, FourStandOnAPageAndAPageThatIsGoneGivesWayToTheLastOne) {
    Open(E_UIMAIL);
    EXPECT_TRUE(IsShown("NoMail"));
    EXPECT_EQ(TextAt("mailCount"), "0/0");
    EXPECT_EQ(TextAt("Pages"), "1/1");
    // Letters 1, 4 and 5 are unread and letter 2 still has items. Letter 3, read and empty, is the
    // one left out, which makes 4 of 5.
    SetLetters({Letter(1), Letter(2, true, 1), Letter(3, false, 1), Letter(4), Letter(5)});
    EXPECT_EQ(TextAt("mailCount"), "4/5") << "one that was read has something left in it";
    EXPECT_EQ(TextAt("Pages"), "1/2");
    SendClick(*At("Pages")->Child(2));
    Run(0.1f);
    EXPECT_EQ(Subjects(), std::vector<std::string>{"Letter 5"});
    // The second page is open at this moment and no longer exists with a single letter, so the
    // screen has to fall back to page 1.
    SetLetters({Letter(1)});
    EXPECT_EQ(TextAt("Pages"), "1/1");
    EXPECT_EQ(Subjects(), std::vector<std::string>{"Letter 1"});
}

TEST_F(Letters, ATimeIsToldInHoursAndMinutes) {
    // The -5 puts the letter five seconds into the future, as when two clocks differ, and must not
    // give a negative age. 125 * 60 seconds are 2 hours and 5 minutes; 26 hours stay hours and do
    // not turn into days.
    constexpr std::pair<int, const char*> times[] = {
        {-5, "just now"}, {30, "just now"}, {125 * 60, "2h 5min ago"}, {26 * 3600, "26h 0min ago"}};
    Open(E_UIMAIL);
    for (const auto& [seconds, text] : times) {
        Mail letter = Letter(1);
        letter.iSendTime -= seconds;
        SetLetters({letter});
        EXPECT_EQ(Texts("Mails", "Time"), std::vector<std::string>{text});
    }
}

TEST_F(Letters, ATickStaysWithItsLetterAndNoneIsPutOnOneWithSomethingInIt) {
    SetLetters({Letter(1), Letter(2, true), Letter(3)});
    Open(E_UIMAIL);
    ClickIn(2, "Tick");
    EXPECT_TRUE(IsTicked(2));
    // Letter 4 comes in at the front and moves letter 3 from row 2 to row 3. A tick kept by row
    // number would now sit on letter 2, which has items.
    SetLetters({Letter(4), Letter(1), Letter(2, true), Letter(3)});
    EXPECT_FALSE(IsTicked(2));
    EXPECT_TRUE(IsTicked(3));
    Click("selectAllBtn");
    EXPECT_TRUE(IsTicked(0) && IsTicked(1) && !IsTicked(2) && IsTicked(3));
    // With all that can be ticked already ticked, the same button clears them, the one set by hand
    // included.
    Click("selectAllBtn");
    EXPECT_FALSE(IsTicked(0) || IsTicked(1) || IsTicked(2) || IsTicked(3));
}

TEST_F(Letters, AnAnswerOpensOnlyTheLetterThatWasAskedFor) {
    SetLetters({Letter(1, true), Letter(2)});
    Open(E_UIMAIL);
    SendClick(*Row(0));
    // The third value is the letter's id and the seventh its items as id:count pairs. Of these
    // just 160006:5 counts: a count of 0, a word, an unknown id and an id without a count are
    // dropped. The empty sender name at the end is shown as "System".
    Arrive({0, 1, 1, "One", "First", 0, "160006:5,160006:0,abc,99999:1,160006", 0, ""});
    EXPECT_EQ(TextAt("mailContent"), "First");
    EXPECT_EQ(TextAt("mailSender"), "System");
    const std::string potion = APropDataLoader::Instance().FindContentByContentID(160006)->m_sName;
    EXPECT_EQ(TextAt("mailAttachment"), potion + " x5  ");
    EXPECT_TRUE(IsShown("receiveBtn"));

    SendClick(*Row(1));
    Run(0.1f);
    EXPECT_EQ(TextAt("mailContent"), "") << "not the one before";
    EXPECT_FALSE(IsShown("receiveBtn"));
    Arrive({0, 1, 1, "One", "First", 0, "160006:5", 0, ""});
    EXPECT_EQ(TextAt("mailContent"), "") << "a late one";
    Arrive({0, 1, 2, "Two", "Second", 0, "", 0, "Otto"});
    EXPECT_EQ(TextAt("mailContent"), "Second");
    // Letter 1 has been opened too but still holds items, so it counts; letter 2 is read and
    // empty.
    EXPECT_EQ(me.mailComponentClient.UnreadCount(), 1);
    SetLetters({Letter(1, true)});
    EXPECT_EQ(TextAt("mailContent"), "") << "it is no more";
}

TEST_F(Letters, OnlyTheServersOwnAreKeysOfTexts) {
    const std::pair<EType, const char*> shown[] = {{EType::System, "Critical"}, {EType::Personal, "crit"}};
    Open(E_UIMAIL);
    // "crit" is the key of the text "Critical". In a system letter it is looked up, while a player
    // who writes the same word must see it unchanged, in the list as well as in the opened letter.
    for (const auto& [type, text] : shown) {
        SetLetters({{1, 0, "crit", 0, type}});
        EXPECT_EQ(Subjects(), std::vector<std::string>{text});
        SendClick(*Row(0));
        Arrive({0, int(type), 1, "crit", "crit", 0, "", 7, "Otto"});
        EXPECT_EQ(TextAt("mailName"), text);
        EXPECT_EQ(TextAt("mailContent"), text);
    }
}

TEST_F(Letters, WhatStrangersWriteIsShownAsItStands) {
    SetLetters({Letter(1)});
    Open(E_UIMAIL);
    SendClick(*Row(0));
    const std::string hostile[] = {"[ff0000]red", "[url=team|5]come[/url]", "a]b[c", std::string(10'000, 'x'),
                                   "two\nlines",  "\xff\xfe bad",           "سلام"};
    for (const std::string& text : hostile) {
        Arrive({0, 1, 1, text, text, 0, "", 7, text});
        for (const char* const label : {"mailName", "mailSender", "mailContent"}) {
            const std::string shown = WithoutMarks(TextAt(label));
            // Comparing the first three bytes leaves a label free to cut a long text short.
            EXPECT_TRUE(WithoutMarks(PlainText(text)).starts_with(shown.substr(0, 3))) << label << ": " << shown;
            // The [url] in a stranger's text must not become a link that can be clicked.
            EXPECT_EQ(At(label)->Get<UILabel>()->LinkAt({}), "");
        }
    }
}

}  // namespace
