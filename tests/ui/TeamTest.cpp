// Teams: those that can be joined, and the player's own.
#include "ScreenStage.h"
#include "protocol/teams.h"
#include "scene/Data_Body.h"
#include "toolkit/Markup.h"
#include "toolkit/UIControls.h"

namespace {

// The tests play the server: they send lists of teams or change the player's own team, tell the
// screen by event and read what it shows. A team's level decides below which tab it is listed.
// teamLevel belongs to the first tab and volcano to the second, while kingOfWolves is listed below
// neither of them, though a screen opened for it lights the first.
constexpr int teamLevel = 10070, kingOfWolves = 11001, volcano = 12001, trainingGround = 10002;

class Teams : public ScreenStage {
protected:
    void Hear(const std::vector<TeamListData>& teams) {
        EventListener::Instance().DispatchEvent(EventDefs::TeamListEvent, teams);
        Run(0.1f);
    }
    // Teams made here differ in level and leader alone, so the leader's name is how tests tell
    // them apart. The 2 at the end is shown as "2/3".
    static TeamListData TeamFor(int level, const char* leader) { return {7, level, "", leader, 2}; }
    // The default gives a mate something to wear; an empty list is allowed too and must not keep
    // him from being shown.
    static GCTeammateData Mate(std::int64_t id, const char* name, std::vector<int> args = {1002, 470002, 0}) {
        return {id, name, 12, 900, 1, std::move(args)};
    }
    /// The first leads.
    void Join(const std::vector<GCTeammateData>& mates) {
        ATeamManagerClient& team = me.teamManagerClient;
        team.teamID = 5;
        team.levelID = teamLevel;
        // An empty list has no first mate to read, so the leader becomes 99, an id that belongs to
        // nobody in the team.
        team.SetTeamleader(mates.empty() ? 99 : mates[0].iAvatarID);
        for (const GCTeammateData& mate : mates) team.AddTeamMateData(mate);
        EventListener::Instance().DispatchEvent(EventDefs::UpdateTeamEvent);
        Run(0.1f);
    }
};

TEST_F(Teams, OnlyThoseOfTheOpenTypeAreListedWhateverArrives) {
    Open(E_UITeam);
    EXPECT_EQ(TextAt("Pages"), "1/1");
    // Of four teams two remain: volcano is of another type, and level 4711 isn't known at all.
    Hear({TeamFor(teamLevel, "Pia"), TeamFor(volcano, "Lin"), TeamFor(4711, "Nobody"), TeamFor(teamLevel, "[u]X")});
    EXPECT_EQ(Texts("labelGroup", "Label_time"), (std::vector<std::string>{"Wolf Den", "Wolf Den"}));
    EXPECT_EQ(Texts("labelGroup", "Label_jindu"), (std::vector<std::string>{"2/3", "2/3"}));
    // The name itself contains something that looks like markup. It has to come out as plain
    // letters, so it must still be there once the real marks are removed.
    EXPECT_EQ(WithoutMarks(Texts("labelGroup", "Label_leader")[1]), "[u]X");
    // The volcano team from the last list doesn't appear here. The new tab stays empty until a
    // list arrives for it.
    Click("btnToggle1");
    EXPECT_TRUE(Texts("labelGroup", "Label_time").empty());
    Hear({});
    EXPECT_TRUE(IsShown("labelNoTeam"));
}

TEST_F(Teams, WhoComesForALevelSeesTheTeamsForItAndItsType) {
    const auto openFor = [this](int level) {
        screen = Factory_UI::CreateUI(E_UITeam);
        // The level is handed over before the first frame, in which the screen chooses its tab and
        // filter.
        screen->GetOrAdd<Data_Base>()->Id = level;
        Run(0.1f);
    };
    openFor(trainingGround);
    EXPECT_EQ(TextAt("labelEnergyCost"), "Training levels cost no energy");
    openFor(volcano);
    // Opened for one level, the screen shows just the teams for it: two of these three.
    Hear({TeamFor(teamLevel, "Pia"), TeamFor(volcano, "Lin"), TeamFor(volcano, "Otto")});
    EXPECT_EQ(Texts("labelGroup", "Label_leader"), (std::vector<std::string>{"Lin", "Otto"}));
    EXPECT_TRUE(At("btnToggle1")->Get<UIToggle>()->Value());
    EXPECT_EQ(TextAt("labelEnergyCost"), "Devil levels cost 15 energy");
}

TEST_F(Teams, WhoeverLeavesOneSeesOthersBelowATabThatIsLit) {
    for (const auto& [level, tab] : {std::pair(kingOfWolves, "btnToggle0"), std::pair(volcano, "btnToggle1")}) {
        screen = Factory_UI::CreateUI(E_UITeam);
        screen->GetOrAdd<Data_Base>()->Id = level;
        Run(0.1f);
        // Number 7 is the player, so she has a team and leaves it while the screen stays open. The
        // level it was opened for must no longer narrow the list, but one tab has to be lit.
        Join({Mate(7, "Gwen")});
        me.teamManagerClient.OnQuitTeam();
        EventListener::Instance().DispatchEvent(EventDefs::UpdateTeamEvent);
        Run(0.1f);
        EXPECT_TRUE(At(tab)->Get<UIToggle>()->Value()) << level;
        Hear({TeamFor(teamLevel, "Pia"), TeamFor(volcano, "Lin"), TeamFor(kingOfWolves, "Otto")});
        // For the king of wolves the first tab is lit and lists its own type, so Pia appears and
        // Otto, whose team is for that very level, does not.
        EXPECT_EQ(Texts("labelGroup", "Label_leader"), (std::vector<std::string>{level == volcano ? "Lin" : "Pia"}));
        Factory_UI::CloseUI(E_UITeam);
    }
}

TEST_F(Teams, ANewTeamIsForALevelThatIsOpen) {
    // A page has room for six rows, and these levels open more than that, so there are two pages.
    for (int level = 10069; level < 10076; ++level) me.levelComponentClient.lLevels[level] = {level, 3, 0};
    Open(E_UITeam);
    // One button serves both ways: it leads to the choice of a level and then, named "Back", to
    // the teams again.
    Click("btnCreate");
    EXPECT_EQ(TextAt("labelTitle"), "Choose a level");
    EXPECT_EQ(TextAt("btnCreate"), "Back");
    EXPECT_EQ(TextAt("Pages"), "1/2");
    EXPECT_EQ(Texts("labelGroup", "Label_time").size(), 6U);
    SendClick(*At("Pages")->Child(2));
    Run(0.1f);
    EXPECT_EQ(TextAt("Pages"), "2/2");
    // Leaving from page 2 must also reset the page, since the list of teams has just one.
    Click("btnCreate");
    EXPECT_EQ(TextAt("labelTitle"), "Teams");
    EXPECT_EQ(TextAt("Pages"), "1/1");
}

TEST_F(Teams, TheOwnOneShowsItsLeaderFirstAndNoMoreMatesThanThereAreOfThem) {
    me.SetParamValue(ParamNameDefs::FightPower, 1);
    Open(E_UITeam);
    // Four mates for three places: the last is left out. Gwen is the player and is marked green,
    // and her empty list tests that a mate without anything to wear still has a row.
    Join({Mate(11, "Otto"), Mate(7, "Gwen", {}), Mate(12, "Lin"), Mate(13, "Pia")});
    EXPECT_EQ(TextAt("labelTeamName"), "Team of Otto");
    EXPECT_EQ(Texts("Mates", "Name"), (std::vector<std::string>{"Otto", "[00ff00]Gwen", "Lin"}));
    EXPECT_FALSE(IsShown("btnStart")) << "Otto says when";
    EXPECT_TRUE(IsShown("btnCloseTeam"));
    // The new leader moves to the front while the others keep their order, and as she is the
    // player, the button to start appears.
    me.teamManagerClient.SetTeamleader(7);
    EventListener::Instance().DispatchEvent(EventDefs::UpdateTeamEvent);
    Run(0.1f);
    EXPECT_TRUE(IsShown("btnStart"));
    EXPECT_EQ(Texts("Mates", "Name"), (std::vector<std::string>{"[00ff00]Gwen", "Otto", "Lin"}));
    me.teamManagerClient.OnQuitTeam();
    EventListener::Instance().DispatchEvent(EventDefs::DisbandTeamEvent);
    Run(0.1f);
    EXPECT_TRUE(IsShown("btnCreate"));
}

TEST_F(Teams, ATeamWhoseLeaderIsntKnownIsShownAllTheSame) {
    Open(E_UITeam);
    // The team has an id but no mates. The screen must still treat it as the player's own, with
    // three blank names.
    Join({});
    EXPECT_TRUE(IsShown("btnCloseTeam"));
    EXPECT_EQ(Texts("Mates", "Name"), (std::vector<std::string>{"", "", ""}));
}

}  // namespace
