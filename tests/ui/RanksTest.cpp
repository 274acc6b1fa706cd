// The ranks, and another player as everybody sees him.
#include <fmt/format.h>

#include "ScreenStage.h"
#include "protocol/ranks.h"
#include "toolkit/Markup.h"
#include "toolkit/UIControls.h"
#include "ui/screens/company/UI_Rank.h"

using enum ETopType;

namespace {

// Plays the server's part for two screens and reads back what they show. Ranking lists go out
// through the event listener to the screen that is already open, followed by a moment of frames in
// which it can redraw. The other fixture creates the screen of another player and sends it the
// data directly, before its first frame. Checks then go by node name, through the helpers of
// ScreenStage.
class Ranks : public ScreenStage {
protected:
    /// From that rank on.
    void Hear(ETopType ranks, int first, int count) {
        GCTopResult result{ranks};
        for (int rank = first; rank < first + count; ++rank) {
            result.topItems.push_back({rank, 1, fmt::format("P{}", rank), rank, 100 - rank, {0, 0}});
        }
        EventListener::Instance().DispatchEvent(EventDefs::RankEvent, result);
        Run(0.1f);
    }
    std::vector<std::string> Names() const { return Texts("Gridlist", "Label_name"); }
    bool IsUsable(const char* button) const { return At(button)->Get<engine::Collider>()->IsEnabled(); }
};

TEST_F(Ranks, ThePageIsThatOfItsRowsAndOtherRanksAreIgnored) {
    Open(E_UIRANK);
    Hear(TopOfLevel, 1, 10);
    EXPECT_EQ(Names().size(), 10U);
    EXPECT_EQ(TextAt("Label_Page"), "1");
    EXPECT_FALSE(IsUsable("Buttons_arrowleft"));
    Click("Buttons_arrowright");
    EXPECT_EQ(TextAt("Label_Page"), "1") << "its rows aren't here yet";
    // Levels are chosen, so this one row for the arena must not replace the ten on show.
    Hear(TopOfArena, 1, 1);
    EXPECT_EQ(Names().size(), 10U);
    Hear(TopOfLevel, 11, 3);
    EXPECT_EQ(TextAt("Label_Page"), "2");
    EXPECT_EQ(Names(), (std::vector<std::string>{"P11", "P12", "P13"}));
    // Three rows don't fill a page of ten, so nothing can follow.
    EXPECT_FALSE(IsUsable("Buttons_arrowright"));

    Click("Buttons_03PVP");
    EventListener::Instance().DispatchEvent(EventDefs::MyRankEvent, GCTopMyRankResult{TopOfArena, 4});
    // The answer for levels comes last but belongs to the other tab, so rank 4 has to stay.
    EventListener::Instance().DispatchEvent(EventDefs::MyRankEvent, GCTopMyRankResult{TopOfLevel, 9});
    for (int page = 1; page <= 10; ++page) {
        // Each answer holds ranks 1 to 10 again, so the page can't be reckoned from the ranks in
        // it.
        Hear(TopOfArena, 1, 10);
        EXPECT_EQ(TextAt("Label_Page"), std::to_string(page)) << "also where many share a rank";
        Click("Buttons_arrowright");
    }
    EXPECT_EQ(TextAt("Label_My"), "Rank: 4");
    EXPECT_EQ(TextAt("Label_03"), "Wins in a row");
    EXPECT_FALSE(IsUsable("Buttons_arrowright")) << "a hundred are enough";
}

TEST_F(Ranks, APlaceWithoutAnybodySaysSo) {
    Open(E_UIRANK);
    Click("Button_back");
    Hear(TopOfLevel, 1, 2);
    for (const auto& [place, isTaken] : {std::pair('1', true), std::pair('2', true), std::pair('3', false)}) {
        EXPECT_EQ(IsShown(std::string("BG00") + place), isTaken);
        EXPECT_EQ(IsShown(std::string("Label0") + place), !isTaken);
    }
    EXPECT_EQ(TextAt(At("BG002")->Find("Label_name")), "P2");
    EXPECT_GT(At("BG001")->Find("Avata01")->ChildCount(), 0U);
}

TEST_F(Ranks, OpenWithThoseThatWereChosen) {
    screen = Factory_UI::CreateUI(E_UIRANK);
    // Set before the first frame, in which the screen can read it. Open() would run frames too
    // early for that.
    screen->Get<UI_Rank>()->mChoice = TopOfArena;
    Run(0.1f);
    EXPECT_TRUE(At("Buttons_03PVP")->Get<UIToggle>()->Value());
    EXPECT_FALSE(At("Buttons_01Level")->Get<UIToggle>()->Value());
}

class Strangers : public ScreenStage {
protected:
    void See(const GCCheckAvatarParamNotify& info) {
        screen = Factory_UI::CreateUI(E_UICHECKAVATARINFO);
        screen->Send("Refresh", info);
        Run(0.1f);
    }
    std::string Frame(const char* cell) const { return At(cell)->Find("Icon01")->Get<UISprite>()->spriteName; }
};

TEST_F(Strangers, AreShownWithWhatIsKnownOfThemHoweverLittle) {
    // The name itself looks like markup and has to be shown letter by letter. Without lists of
    // equipment the cells keep the plain frame.
    See({.avatarName = "[u]X", .avatarLv = 3, .avatarContentID = 1, .battlePower = 930, .avatarID = 42});
    EXPECT_EQ(WithoutMarks(TextAt("avatarName")), "[u]X  Lv.3");
    EXPECT_EQ(TextAt("battlePower"), "930");
    EXPECT_EQ(Frame("Cell1"), "quality00");
    EXPECT_TRUE(IsShown("friendBtn"));
    EXPECT_TRUE(IsShown("blockBtn"));
    EXPECT_GT(At("Avatar")->ChildCount(), 0U);

    // The two lists run in parallel: the first place has a known piece, the second is empty, the
    // third has an unknown content. The ID 7 is that of the fixture's own avatar.
    See({.avatarName = "Gwen",
         .avatarContentID = 1,
         .lEquips = {5, 0, 6},
         .lEquipContents = {410021, 0, 4711},
         .avatarID = 7});
    EXPECT_EQ(Frame("Cell1"), "quality02");
    EXPECT_EQ(Frame("Cell3"), "quality00") << "no table has it";
    EXPECT_FALSE(IsShown("friendBtn")) << "that's the player";
    EXPECT_FALSE(IsShown("blockBtn"));
}

}  // namespace
