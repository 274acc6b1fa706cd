// The arena's lobby.
#include "ScreenStage.h"
#include "model/AArenaManagerClient.h"
#include "model/ATimeManagerClient.h"
#include "protocol/arena.h"
#include "results/FightEvents.h"
#include "toolkit/UIText.h"
#include "ui/hud/UI_Main.h"

namespace {

class ArenaLobby : public ScreenStage {
protected:
    // The manager is shared by the whole program, so opponents from an earlier test would
    // otherwise still be listed.
    ArenaLobby() { AArenaManagerClient::Instance().avatarList.clear(); }

    template <class Event, class Value>
    void Hear(const Event& event, const Value& value) {
        EventListener::Instance().DispatchEvent(event, value);
        Run(0.1f);
    }
    // A button counts as usable while its collider is on, since without one no click can reach it.
    bool IsUsable(const char* button) const { return At(button)->Get<engine::Collider>()->IsEnabled(); }
};

TEST_F(ArenaLobby, TheRewardCanBeTakenWhileItIsThere) {
    Open(E_UIDARENA);
    EXPECT_FALSE(IsUsable("ButtonsLingjiang"));
    // The second reward must replace the first. The exact list of two numbers would show a row
    // that was added instead.
    for (const int gold : {300, 500}) {
        Hear(EventDefs::PVPAward, GCFetchArenaRewardResult{gold, 20});
        EXPECT_TRUE(IsUsable("ButtonsLingjiang"));
        EXPECT_EQ(Texts("AwardItems", "Label_num"), (std::vector<std::string>{std::to_string(gold), "20"}));
    }
    Click("ButtonsLingjiang");
    EXPECT_TRUE(IsShown("AwardItems"));
    Click("Buttons_award");
    EXPECT_FALSE(IsShown("AwardItems"));
    // An answer without any reward locks the button again.
    Hear(EventDefs::PVPAward, GCFetchArenaRewardResult{0, 0});
    EXPECT_FALSE(IsUsable("ButtonsLingjiang"));
}

TEST_F(ArenaLobby, TheLogTellsWhoHasChallengedWhom) {
    Open(E_UIDARENA);
    const std::int64_t now = ATimeManagerClient::TotalSeconds();
    using Line = SelectArenaChallengeLogResult::ArenaChallengeLog;
    // The texts expected below show how a line is read: the first pair is the challenger, the
    // second the one challenged, and 0 means that the challenger won. The last line is the latest.
    const std::vector<Line> log = {
        {7, "Gwen", 9, "Max", 0, now}, {7, "Gwen", 9, "Max", 1, now}, {9, "Max", 7, "Gwen", 0, now}};
    for (int time = 0; time < 2; ++time) {  // nothing stands there twice
        Hear(EventDefs::PVPBroadcaset, log);
        const std::string text = TextAt("MoreBattle");
        // Finding the same place from both ends means that the line stands there once. If it were
        // missing, both would be npos and the next comparison would fail.
        EXPECT_EQ(text.find("you beat Max"), text.rfind("you beat Max"));
        EXPECT_LT(text.find("you beat Max"), text.find("you lost to Max"));
        EXPECT_NE(text.find("Max challenged you and won"), text.npos);
        EXPECT_NE(TextAt("Label_battleOnce").find("Max challenged you and won"), text.npos) << "the latest";
    }
}

TEST_F(ArenaLobby, TheWaitIsShownUntilItIsOver) {
    // The parameter holds when the wait began, not when it ends: 100 seconds ago it is still
    // running, and with 0 it is long over.
    me.SetParamValue(ParamNameDefs::ArenaCoolDown, ATimeManagerClient::TotalSeconds() - 100);
    Open(E_UIDARENA);
    EXPECT_TRUE(IsShown("Buttons_LeftTime"));
    me.SetParamValue(ParamNameDefs::ArenaCoolDown, std::int64_t(0));
    // A little more than a second, so that a display renewed once a second has its turn.
    Run(1.1f);
    EXPECT_FALSE(IsShown("Buttons_LeftTime"));
}

TEST_F(ArenaLobby, EachAnswerReplacesTheOpponents) {
    Open(E_UIDARENA);
    for (const char* const name : {"Max", "Mira"}) {
        AArenaManagerClient::Instance().avatarList = {
            {.iAvatarID = 9, .sNickName = name, .iContentID = 2, .iAvatarLvl = 4, .iRank = 3}};
        EventListener::Instance().DispatchEvent(EventDefs::ArenResult);
        Run(0.1f);
        EXPECT_EQ(Texts("Playerlist", "Label_cell_name"), std::vector<std::string>{name});
        // The figure of the first opponent must not stay beneath that of the second.
        EXPECT_EQ(At("Playerlist")->Child(1)->Find("Avata01")->ChildCount(), 1U);
    }
}

TEST_F(ArenaLobby, ALateAnswerOpensNoLobbyThatWasClosed) {
    Open(E_UIMAINUI);
    UI_Main::isLobbyWaiting = true;
    // The flag is set once, before the loop. The first answer uses it up and opens nothing, and
    // only the second one opens the lobby.
    for (const bool isOpened : {false, true}) {
        EventListener::Instance().DispatchEvent(EventDefs::ArenResult);
        Run(0.1f);
        EXPECT_EQ(bool(Factory_UI::GetUI(E_UIDARENA)), isOpened);
    }
}

}  // namespace
