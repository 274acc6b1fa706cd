// Talks with the townsmen, and the screens that tell of missions.
#include "ScreenStage.h"
#include "data/Missions.h"
#include "model/MissionText.h"
#include "protocol/missions.h"
#include "scene/Data_Body.h"
#include "toolkit/Markup.h"
#include "ui/hud/TaskPath.h"
#include "ui/screens/levels/UI_Level.h"

using enum GCMissionUpdate::EGCMissionUpdateOperation;

namespace {

// Plays the server's part in missions: Hear reports a mission as acceptable, accepted or advanced,
// and the tests then read what the townsmen and the mission screens make of it. A mission's state
// decides who speaks of it, which text and rewards appear and which button is offered. Two tests
// publish small data tables of their own in place of the shared ones and must put the old ones
// back at the end.
constexpr int elder = 101, healer = 107;

class MissionScreens : public ScreenStage {
protected:
    // Puts the player in city 1 with its townsmen in sight, reported through the same move data a
    // server would send. The talks take names and pictures from there or from the tables, so both
    // have to fit together.
    MissionScreens() {
        engine::CreateNode("me")->tag = "Player";
        GCMoveResultData sight{.mapID = 1};
        for (const ANpcData* const npc : ANpcDataLoader::Instance().GetNpcsInCity(1)) {
            sight.npcs.push_back({npc->npcID, npc->contentID, "", 0, npc->npcName});
        }
        me.mapData.mapID = 1;
        me.mapManagerClient.ReceivedMoveData(sight);
    }

    // Progress travels as text in Args0. With done at 0 no parameter is sent at all, so this
    // cannot set progress back to 0.
    void Hear(int mission, GCMissionUpdate::EGCMissionUpdateOperation operation, int done = 0) {
        GCMissionUpdate update{mission, operation};
        if (done > 0) update.paramUpdates = {{ParamNameDefs::Args0.index, std::to_string(done)}};
        me.missionComponentClient.OnReceiveMissionUpdate(update);
    }
    void TalkAbout(int mission) {
        StaticFuns::OpenNpcTalk(mission);
        screen = Factory_UI::GetUI(E_UINPCTALK);
        Run(0.1f);
    }
    // The list learns whose missions to show from the instanceId of its Data_Base, so that is set
    // before the first Run.
    std::vector<std::string> MissionsOf(int townsman) {
        screen = Factory_UI::CreateUI(E_UINPCTALKPARENT);
        screen->Add<Data_Base>()->instanceId = townsman;
        Run(0.1f);
        return Texts("Table_List", "Quest_Label");
    }
};

TEST_F(MissionScreens, ATownsmanKnowsWhatHeGivesAndTakesBack) {
    using List = std::vector<std::string>;
    Hear(1001, AddAcceptable);
    Hear(1101, AddAcceptable);
    EXPECT_EQ(MissionsOf(elder), List{"Main    A New Face"});
    EXPECT_EQ(MissionsOf(healer), List{"Side    Fresh Slime"});
    // Mission 1001 starts with the elder, leads to the healer and returns to the elder once done
    // is 1. The healer keeps offering 1101 all the while, and the main mission is listed above the
    // side one.
    Hear(1001, AddAccepted);
    EXPECT_EQ(MissionsOf(elder), List());
    // The extra parentheses keep the comma inside the braces from splitting the macro's arguments.
    EXPECT_EQ(MissionsOf(healer), (List{"Main    A New Face", "Side    Fresh Slime"}));
    Hear(1001, UpdateAccepted, 1);
    EXPECT_EQ(MissionsOf(elder), List{"Main    A New Face"});
    EXPECT_EQ(TextAt("Label_Name"), "Elder Rowan");
    EXPECT_EQ(At("TextureNpc")->Get<UISprite>()->spriteName, "npchead/elder");

    SendClick(*At("Table_List")->Child(1)->Find("Button_State"));
    Run(0.1f);
    EXPECT_FALSE(screen) << "the talk takes the place of the list";
    EXPECT_TRUE(Factory_UI::GetUI(E_UINPCTALK));
}

TEST_F(MissionScreens, ADialogueGoesOnPageByPage) {
    // Publish replaces the tables for the whole program, so the present ones are kept here and
    // published again at the end. The checks in between are EXPECTs because a failed ASSERT would
    // leave the test before that.
    const auto tables = std::shared_ptr<const DataSet>(DataSet::Keep(&DataSet::Current()));
    const struct {
        const char *dialogue, *shown;  // "page/button" for each page that comes
        bool endsWell;
    } cases[] = {{"Hello|Yes", "Hello/Yes ", true},
                 {"Hello|Yes|Go|Now", "Hello/Yes Go/Now ", true},
                 {"Hello|Yes|Go", "Hello/Yes Hello/Yes ", false}};
    for (const auto& [dialogue, shown, endsWell] : cases) {
        const auto set = std::make_shared<DataSet>();
        AMissionData mission;
        mission.contentID = 5;
        mission.receiveDialog = dialogue;
        set->Of<AMissionDataLoader>().AddMissionData(mission);
        DataSet::Publish(set);
        TalkAbout(5);
        std::string seen;
        // The limit of two pages ends the loop for a talk that does not move on; one that closes
        // makes screen false and ends it sooner.
        for (int page = 0; page < 2 && screen; ++page) {
            seen += TextAt("Label_idletalk") + "/" + TextAt("Button_State") + " ";
            Click("Button_State");
        }
        EXPECT_EQ(seen, shown);
        EXPECT_EQ(!screen, endsWell) << dialogue;
        // The case that does not end well leaves its window open, and the next case must not find
        // it.
        Factory_UI::CloseUI(E_UINPCTALK);
    }
    DataSet::Publish(tables);
}

TEST_F(MissionScreens, AChapterWithoutANameIsAnEmptyPageOfTheStorysMap) {
    const auto tables = std::shared_ptr<const DataSet>(DataSet::Keep(&DataSet::Current()));
    const auto set = std::make_shared<DataSet>();
    for (const int chapter : {1, 2}) {
        set->Of<TemplateLevelA>().Add(
            {.levelAID = chapter, .levelAMainLevelID = chapter, .levelASubLevelID = 1, .levelABattleStyle = 1});
    }
    // Both chapters have a level, but only chapter 2 gets a name and a picture. Turning left to
    // chapter 1 must still work and show an empty title, 0/0 stars and no picture.
    set->Of<TemplateMainLevel>().Add(2, {2, "Second", "Chapter02"});
    DataSet::Publish(set);
    Open(E_UINORMALLEVEL);
    EXPECT_EQ(TextAt("Label_Mainlevelname"), "Second") << "his next level is there";
    EXPECT_TRUE(IsShown("Chapter02"));
    Click("Buttons_arrowleft");
    EXPECT_EQ(TextAt("Label_Mainlevelname"), "");
    EXPECT_EQ(TextAt("Label_Star"), "0/0");
    EXPECT_FALSE(IsShown("Chapter01") || IsShown("Chapter02"));
    DataSet::Publish(tables);
}

TEST_F(MissionScreens, AfterTheLastWordTheRewardsHaveTheWindowForThemselves) {
    Hear(1001, AddAccepted);
    TalkAbout(1001);
    EXPECT_EQ(TextAt("Label_Name"), "Healer Ana");
    EXPECT_EQ(Texts("AwardList", "Label_num").size(), 0u) << "nothing is done yet";
    Hear(1001, UpdateAccepted, 1);
    TalkAbout(1001);
    EXPECT_EQ(TextAt("Label_Name"), "Elder Rowan");
    EXPECT_EQ(Texts("AwardList", "Label_num").size(), 3u);
    Click("Button_State");
    // The click only asks for the mission to be handed in. The words stay until the event confirms
    // it, then give way to the rewards, and the window remains until it is closed by hand.
    EXPECT_TRUE(IsShown("Talkpanel")) << "his bag may be full";
    EventListener::Instance().DispatchEvent(EventDefs::TaskSubmitEbent, 1001);
    Run(0.1f);
    // An ASSERT, because the lines after it read from this window.
    ASSERT_TRUE(screen);
    EXPECT_FALSE(IsShown("Talkpanel"));
    Click("Button_Close");
    EXPECT_FALSE(screen);
}

TEST_F(MissionScreens, TheStoryIsTurnedPageByPageAndOnlyWhatWasTakenOnCanBeGivenUp) {
    Open(E_UITASK);
    EXPECT_EQ(TextAt("LabelLeft") + TextAt("LabelRight"), "00");
    EXPECT_FALSE(IsShown("Task"));
    Hear(1101, AddAccepted);
    Hear(1002, AddAcceptable);
    Hear(1102, AddAcceptable);
    Hear(2001, AddAccepted);
    Open(E_UITASK);
    // The two labels count the pages to the left and right: "02" is the first of three, "11" the
    // middle and "20" the last. One more step to the right stays on the last page. Of the pages
    // shown, the accepted 1101, "Fresh Slime", is the one that can be given up.
    const struct {
        const char *button, *title, *counts;
        bool canBeGivenUp;
    } steps[] = {{"Arrowleft", "The Forest Path", "02", false},
                 {"Arrowright", "Fresh Slime", "11", true},
                 {"Arrowright", "An Open Bill", "20", false},
                 {"Arrowright", "An Open Bill", "20", false}};
    for (const auto& [button, title, counts, canBeGivenUp] : steps) {
        Click(button);
        EXPECT_TRUE(TextAt("Quest_Label").starts_with(title)) << TextAt("Quest_Label");
        EXPECT_EQ(TextAt("LabelLeft") + TextAt("LabelRight"), counts);
        EXPECT_EQ(IsShown("Button_fangqi"), canBeGivenUp) << title;
    }
}

TEST_F(MissionScreens, AHuntLeadsToTheLevelOfItsPrey) {
    Hear(1101, AddAccepted);
    const auto hunt = me.missionComponentClient.FindAcceptedMission(1101);
    // No progress was sent with the mission, so the count starts at 0 of 8. The marks for colour
    // and links are taken off before comparing.
    EXPECT_EQ(WithoutMarks(StaticFuns::GetMissionDes(hunt.get(), true)), "Go to Forest Path and defeat: Mud Slime 0/8");
    StaticFuns::TaskPath(*hunt);
    const auto levels = OpenScreen<UI_Level>();
    ASSERT_TRUE(levels);
    // Following the mission must bring up the level screen with this level as its target, not just
    // the screen.
    EXPECT_EQ(levels->TargetLvId, 10069);
}

TEST_F(MissionScreens, ADailyMissionTellsItsGoalAndHowFarThePlayerHasCome) {
    // Each mission is sent a progress of 1; the goal behind the slash comes from the mission
    // itself.
    constexpr std::pair<int, const char*> texts[] = {{2003, "Defeat 30 enemies 1/30"},
                                                     {2004, "Prove yourself in the arena 1/1"},
                                                     {2005, "Strengthen equipment 1/3"},
                                                     {2006, "Raise skills 1/2"}};
    for (const auto& [mission, text] : texts) {
        Hear(mission, AddAccepted, 1);
        const auto accepted = me.missionComponentClient.FindAcceptedMission(mission);
        EXPECT_EQ(WithoutMarks(StaticFuns::GetMissionDes(accepted.get(), true)), text);
    }
}

TEST_F(MissionScreens, ADailyMissionBringsWhatItsPlaceInTheDayIsWorth) {
    Open(E_UIDAILYMISSION);
    EXPECT_EQ(TextAt("xunluBtn"), "Ten more");
    EXPECT_EQ(Texts("AwardList", "Label_num").size(), 0u);
    Hear(2001, AddAccepted);
    // At a progress of 4 the reward is worth one and a half times its base: 200 becomes 300.
    me.SetParamValue(ParamNameDefs::DailyMissionProgress, 4);
    Open(E_UIDAILYMISSION);
    EXPECT_EQ(TextAt("xunluBtn"), "Go there");
    EXPECT_EQ(Texts("AwardList", "Label_num").at(0), "300") << "200 at one and a half";
    Hear(2001, UpdateAccepted, 1);
    // The screen is opened anew after each change, so that it is filled from the new progress. At
    // 10 the mission can still be handed in, but the reward list must be empty and not keep the
    // 300.
    me.SetParamValue(ParamNameDefs::DailyMissionProgress, 10);
    Open(E_UIDAILYMISSION);
    EXPECT_EQ(TextAt("xunluBtn"), "Hand in");
    EXPECT_EQ(Texts("AwardList", "Label_num").size(), 0u) << "no rewards of the place before";
}

}  // namespace
