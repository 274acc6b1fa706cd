// The screens before and after fights of players in real time.
#include "ListeningServer.h"
#include "ScreenStage.h"
#include "core/EventDefs.h"
#include "core/EventListener.h"
#include "protocol/duels.h"
#include "protocol/melee.h"
#include "results/OnlineSubsystem.h"
#include "ui/screens/pvp/UI_PVPLuandou.h"
#include "ui/screens/pvp/UI_PVPReal.h"

namespace {

using namespace ParamNameDefs;

// Checks what the screens show around a real-time fight: the record, the search for an opponent
// and the two result windows. The data comes in three ways: as parameters of the player set before
// the screen opens, as an event or a server answer while it is open, or handed to the screen's own
// Show. The expected values are then read from labels and from which nodes are visible.
class MatchScreens : public ScreenStage {};

TEST_F(MatchScreens, TheRecordTellsWholeNumbersAndWhoHasBeatenWhom) {
    // The rate is cut, not rounded: 2 of 3 is 66.67 and shows as 66, and 0 of 0 gives 0 instead of
    // a division by zero. An entry of the history is time, opponent's id and 1 for a win. The
    // greatest time is the latest fight wherever it stands, so "90,8,0;100,8,1;" also ends in a
    // win over Max.
    const struct {
        int fights, won;
        const char *history, *rate, *last;
    } cases[] = {{0, 0, "", "Won 0% (0 of 0)", ""},
                 {3, 2, "100,8,1;90,8,0;", "Won 66% (2 of 3)", "you beat Max"},
                 {5, 3, "90,8,0;100,8,1;", "Won 60% (3 of 5)", "you beat Max"},  // as older servers wrote it
                 {4, 4, "100,8,0;", "Won 100% (4 of 4)", "Max beat you"}};
    // The history holds just the id 8, so the name has to be known beforehand.
    me.PVPComponentClient.AddNickName(8, "Max");
    for (const auto& each : cases) {
        me.SetParamValue(PVPTotalTimes, each.fights);
        me.SetParamValue(PVPWinTimes, each.won);
        me.SetParamValue(PVPHistory, std::string(each.history));
        Open(E_UIPVPRealMatch);
        EXPECT_EQ(TextAt("Label_Selfshenglv"), each.rate);
        EXPECT_NE(TextAt("Label_battle").find(each.last), std::string::npos);
        EXPECT_NE(TextAt("Label_Message").find(each.last), std::string::npos) << "the latest";
    }
}

TEST_F(MatchScreens, AnOpponentWhoComesTooLateIsNone) {
    Open(E_UIPVPRealMatch);
    const std::string before = TextAt("ButtonsPipei");
    // No search was started here, so the opponent must neither be shown nor change the button.
    EventListener::Instance().DispatchEvent(EventDefs::PVPMatchSuc,
                                            std::optional(GCPVPAvatarInfo{.iAvatarID = 8, .sNickName = "Max"}));
    Run(2);
    EXPECT_EQ(TextAt("LabelOtherName"), "");
    EXPECT_EQ(TextAt("ButtonsPipei"), before);
}

// Adds the listening server, since a search sends a request that has to be answered and counted.
class MatchSearch : public MatchScreens, protected ListeningServer {};

TEST_F(MatchSearch, GoesOnWhenTheOpponentHasRunAwayBeforeTheFight) {
    OnlineSubsystem::Init();
    Open(E_UIPVPRealMatch);
    const std::string before = TextAt("ButtonsPipei");
    // The second round shows that a refused fight leaves nothing behind that would block a new
    // search.
    for (int search = 0; search < 2; ++search) {
        Click("ButtonsPipei");
        EXPECT_FALSE(IsShown("ButtonsLuandou"));
        net::Answer(GCPVPStartMatchResult{GCPVPAvatarInfo{.iAvatarID = 8, .sNickName = "Max"}});
        Run(8);
        EXPECT_TRUE(IsShown("Ready"));
        net::Answer(GCRealPlayerKillResult{GCRealPlayerKillResult::EResult::Refused});
        Run(0.5f);
        EXPECT_FALSE(IsShown("Ready"));
        EXPECT_TRUE(IsShown("ButtonsLuandou"));
        EXPECT_EQ(TextAt("ButtonsPipei"), before);
    }
    // One request for each click: the refusal brings the button back but does not start a search
    // by itself.
    EXPECT_EQ(std::ranges::count(Told(), std::string_view(CGPVPStartMatchRequest::service), &net::Frame::service), 2);
}

TEST_F(MatchScreens, TheResultShowsEachRewardWithoutItsCount) {
    constexpr int chest = 160055, unknown = 1;
    using Rewards = std::vector<GCPVPRewardInform::PVPRewardItem>;
    // Two entries of the same chest stay two icons and are not added up to one of 5. The unknown
    // id gets no icon, which leaves 1 of 2.
    const std::pair<Rewards, std::size_t> cases[] = {
        {{}, 0}, {{{chest, 2}, {chest, 3}}, 2}, {{{unknown, 1}, {chest, 1}}, 1}};
    for (const auto& [rewards, icons] : cases) {
        Open(E_UIPVPRealResult);
        screen->Get<UI_PVPReal>()->Show({.bWin = icons > 0, .iHonorValue = 200, .iPrestige = 50, .rewards = rewards});
        EXPECT_EQ(IsShown("Win"), icons > 0);
        EXPECT_EQ(IsShown("Fail"), icons == 0);
        // A vector made from a number holds that many empty strings, so this checks both how many
        // icons there are and that their count labels are blank.
        EXPECT_EQ(Texts("Grid01Suc", "Label_num"), std::vector<std::string>(icons));
    }
}

TEST_F(MatchScreens, TheMeleesTableHasARowForEachOfTheFirst) {
    const GCRobberRewardInform::RankCell cell{.rank = 1, .nickName = "Max", .contentID = 2};
    for (const std::size_t fighters : {0, 5, 30}) {
        Open(E_UILUANDOURESULT);
        // The braces {fighters, cell} make that many copies of the one cell. The table stops at 8
        // rows, so 30 fighters fill 8 and 5 fill 5.
        screen->Get<UI_PVPLuandou>()->Show({{{1001, 43200}, {1007, 180}, {1006, 90}}, {fighters, cell}});
        EXPECT_EQ(Texts("Gridlist", "Label_job"),
                  std::vector<std::string>(std::min<std::size_t>(fighters, 8), "Gunner"));
        // This is the amount of reward 1007, found by its id among the three.
        EXPECT_EQ(TextAt("Label_ry"), "180");
    }
}

}  // namespace
