// Active points with their help, and the quiz.
#include "ScreenStage.h"
#include "combat/battle/SBattleControl.h"
#include "core/ApiDateTime.h"
#include "core/FightView.h"
#include "core/InitValueDefs.h"
#include "data/Texts.h"
#include "protocol/king.h"
#include "protocol/quiz.h"
#include "protocol/worldboss.h"
#include "toolkit/Markup.h"
#include "ui/framework/UI_SystemNotice.h"

using namespace ParamNameDefs;

namespace {

// Puts made-up results before the screens for active points, the quiz, the king's contest, bosses
// and the tower, and checks what they show. The usual path is to change the state of `me` or build
// a result, dispatch the event that the screen listens to, and run a few frames before reading.
// Labels give the texts, and a button counts as usable when its collider is enabled. The server
// clock and the tower's sweep outlast a screen, so the tests that change them put them back.
class Contests : public ScreenStage {
protected:
    // The state has to change before the event, since the event carries no data and merely tells
    // the screen to read again. Before the bar stand pairs of activity and count, after it the
    // rewards already taken: "3:5,1:1,5:5|1" is activity 3 done five times and reward 1 taken.
    void Reach(const char* status) {
        me.activePointComponentClient.ActivePointFromDBString(status);
        EventListener::Instance().DispatchEvent(EventDefs::ActivePointEvent);
        Run(0.1f);
    }
    int LitStars() const {
        int lit = 0;
        for (int star = 1; star <= 10; ++star) {
            // A lit star has the default colour. The comparison adds 1 or 0, over the sprites
            // Sprite01 to Sprite10.
            lit += At(fmt::format("Sprite{:02}", star))->Get<UIWidget>()->color == engine::Color();
        }
        return lit;
    }
    static bool IsUsable(const Node& row, const char* button) {
        return row->Find(button, true)->Get<engine::Collider>()->IsEnabled();
    }
    Node Row(const char* list, int number) const { return At(list)->Child(number); }  // from 1
    void ShowQuiz(const GCGuessWhatStatusResult& state) {
        screen = Factory_UI::CreateUI(E_UIQUESTIONS);
        // The data is sent before the first frame, so the screen does not have to show itself
        // without questions.
        screen->Send("SetData", state);
        Run(0.04f);
    }
    void Answered(GCGuessWhatAnswerResult::EGuessWhatAnswerResult result) {
        EventListener::Instance().DispatchEvent(EventDefs::GuessGameAnwserEvent, GCGuessWhatAnswerResult{result});
        Run(0.04f);
    }
};

TEST_F(Contests, WhatWasDoneOftenEnoughIsDoneAndItsPointsOpenRewards) {
    // Starts without any points, so that the first count of stars is 0 whatever the fixture brings
    // along.
    me.activePointComponentClient = {};
    Open(E_UIActivePoint);
    EXPECT_EQ(LitStars(), 0);
    Reach("3:5,1:1,5:5|");
    EXPECT_EQ(TextAt("Label_Star"), "35/130");
    EXPECT_EQ(LitStars(), 3);
    EXPECT_EQ(TextAt(Row("Gridlist", 1)->Find("Label_count", true)), "1/2");
    EXPECT_TRUE(IsUsable(Row("Gridlist", 1), "Table_Goto"));
    // The count is not capped at what is needed: five out of three is shown as it is, and the way
    // there is closed. The first activity, at one of two, stays open.
    EXPECT_EQ(TextAt(Row("Gridlist", 3)->Find("Label_count", true)), "5/3");
    EXPECT_FALSE(IsUsable(Row("Gridlist", 3), "Table_Goto"));
    // 35 points are enough for the first reward but not for the second, so just one button works.
    EXPECT_TRUE(IsUsable(Row("Girdaward_Right", 1), "Button_Lingqu"));
    EXPECT_FALSE(IsUsable(Row("Girdaward_Right", 2), "Button_Lingqu"));
    Reach("3:5,1:1,5:5|1");
    EXPECT_FALSE(IsUsable(Row("Girdaward_Right", 1), "Button_Lingqu"));
    EXPECT_EQ(TextAt(Row("Girdaward_Right", 1)->Find("Button_Lingqu", true)), "Taken");
    Reach("|");  // on another day
    EXPECT_EQ(LitStars(), 0);
}

TEST_F(Contests, TheWayToWhatIsNotOpenYetLeavesTheScreenWhereItIs) {
    me.missionSyncManager = {};
    Open(E_UIActivePoint);
    // Tells whether the click led away, judged by the active points screen being gone afterwards.
    const auto go = [&](int row) {
        SendClick(*Row("Gridlist", row)->Find("Table_Goto", true));
        Run(0.1f);
        return !Factory_UI::GetUI(E_UIActivePoint);
    };
    EXPECT_FALSE(go(3)) << "the arena";
    me.missionSyncManager.OnAddSyncedMissionID(1012);
    // With the mission in place the level decides, tried on both sides of the limit: 14 stays and
    // 15 leads away.
    me.SetParamValue(Level, 14);
    EXPECT_FALSE(go(2)) << "devil levels";
    me.SetParamValue(Level, 15);
    EXPECT_TRUE(go(2));
    EXPECT_TRUE(Factory_UI::GetUI(E_UILEVEL_VIP));
}

TEST_F(Contests, TheHelpShowsATopicWithStarsForItsRewards) {
    Open(E_UIActivePoint);
    At("02")->SetActive(true);
    Run(0.1f);
    EXPECT_EQ(Texts("List_Left", "Label"), (std::vector<std::string>{"Resources", "Growth", "Ways to play"}));
    EXPECT_EQ(Texts("Tables_Help", "Label_name"), (std::vector<std::string>{"Gold", "Diamonds", "Prestige"}));
    SendClick(*Row("List_Left", 3));
    Run(0.1f);
    EXPECT_EQ(Texts("Tables_Help", "Label_name").front(), "Levels");
    // Counts the active children below the given reward in the first row of help; stars that are
    // not earned exist but are inactive.
    const auto stars = [&](int reward) {
        const Node all = Row("Tables_Help", 1)->Find("Tables001", true)->Child(reward)->Find("Star", true);
        return std::ranges::count_if(all->Children(), [](const Node& star) { return star->IsActive(); });
    };
    EXPECT_EQ(stars(1), 4);
    EXPECT_EQ(stars(2), 2);
    // One level below the 7 that the arena needs, so the click has to leave this screen open.
    me.SetParamValue(Level, 6);
    SendClick(*Row("Tables_Help", 2)->Find("Table_Goto", true));
    EXPECT_TRUE(Factory_UI::GetUI(E_UIActivePoint)) << "the arena begins at level 7";
}

TEST_F(Contests, TheQuizGoesThroughItsStatementsAndWaitsAfterAWrongAnswer) {
    using enum GCGuessWhatAnswerResult::EGuessWhatAnswerResult;
    // The entries 0, abc and -3 name no question and are passed over, so 40 follows directly after
    // 12 and the quiz has two statements instead of five.
    ShowQuiz({"12,0,abc,-3,40", 0, 0, 0});
    const std::string first = TextAt("labelContent");
    EXPECT_EQ(first, TemplateQuestions::Instance().GetData(12)->content);
    Answered(Failed);
    // A failed request is not an answer: the same statement stays and may be tried again.
    EXPECT_EQ(TextAt("labelContent"), first);
    Answered(Wrong);
    // A wrong answer counts as progress, but the next statement waits. Until then the countdown
    // takes its place and the answer button is hidden.
    EXPECT_EQ(TextAt("labelProcess"), "1");
    EXPECT_FALSE(IsShown("rightBtn"));
    EXPECT_EQ(TextAt("labelContent"), TemplateLocalText::Format("questionsCold", "4s"));
    // Longer than the countdown, so the second statement and its button must be back.
    Run(5);
    EXPECT_EQ(TextAt("labelContent"), TemplateQuestions::Instance().GetData(40)->content);
    EXPECT_TRUE(IsShown("rightBtn"));
    Answered(Right);
    // Two statements are done and one was right. No wait follows a right answer, and as nothing is
    // left the closing text shows at once.
    EXPECT_EQ(TextAt("labelProcess"), "2");
    EXPECT_EQ(TextAt("labelRight"), "1");
    EXPECT_EQ(TextAt("labelContent"), TemplateLocalText::GetText("questionsComplete"));
}

TEST_F(Contests, AWrongAnswerTakesThePlaceOfWhatTheOneBeforeHasBrought) {
    using enum GCGuessWhatAnswerResult::EGuessWhatAnswerResult;
    ShowQuiz({"12,40", 0, 0, 0});
    const auto notices = UI_SystemNotice::Instance();
    // The second argument marks this notice as the quiz's own, so the next quiz result can replace
    // it. The one about Ann has no such mark and must keep its place below.
    notices->AddSystemNotice("Right! You get 5000 gold.", "questionsReward");
    notices->AddSystemNotice("Ann is here.");
    Run(0.1f);
    Answered(Wrong);
    std::vector<std::string> lines;
    for (const Node& line : notices->node.Find("labels")->Children()) {
        // Lines that are not in use stay in the tree as inactive nodes and are left out of the
        // comparison.
        if (line->IsActive()) lines.push_back(WithoutMarks(TextAt(line)));
    }
    EXPECT_EQ(lines, (std::vector<std::string>{"That was wrong.", "Ann is here."}));
}

TEST_F(Contests, TheBracketShowsWhoIsLeftInEachRound) {
    using enum GCKingGameResult::ESection;
    // Contestants are named by index, 0 to 7, and neighbours meet: with 1, 2, 5 and 6 out, the
    // round of four shows 0, 3, 4 and 7. When both of a pair are out, ranks tell who went further:
    // in the final with ranks 1 to 8, 0 stands before 1 and 2 before 3. Where nothing tells, the
    // slot of the last two stays empty, as for the left half when only 5 remains.
    const struct {
        GCKingGameResult::ESection stage;
        std::set<int> out;
        std::vector<int> four, two;  // -1: not known
        // Cases that name no ranks get eight zeros, so the result has to be worked out from who is
        // out.
        std::vector<int> ranks = std::vector<int>(8);
    } cases[] = {{Eight, {}, {-1, -1, -1, -1}, {-1, -1}},
                 {Four, {1, 2, 5, 6}, {0, 3, 4, 7}, {-1, -1}},
                 {Two, {0, 2, 3, 4, 6, 7}, {1, 3, 5, 7}, {1, 5}},
                 {Final, {0, 1, 2, 3, 4, 6, 7}, {1, 3, 5, 7}, {-1, 5}},
                 {Final, {0, 1, 3, 4, 5, 6, 7}, {1, 2, 5, 7}, {2, -1}},
                 {Two, {0, 3, 4, 7}, {1, 2, 5, 6}, {1, 2}, {1, 2, 3, 4, 5, 6, 7, 8}},
                 {Final, {0, 1, 2, 3, 4, 6, 7}, {0, 2, 5, 6}, {-1, 5}, {1, 2, 3, 4, 5, 6, 7, 8}},
                 {Two, {0, 1, 3, 4, 6, 7}, {0, 2, 5, 6}, {2, 5}, {4, 8, 0, 8, 8, 0, 4, 8}},
                 {Final, {0, 1, 3, 4, 5, 6, 7}, {0, 2, 5, 6}, {2, 5}, {4, 8, 1, 8, 8, 2, 4, 8}},
                 {Final, {0, 1, 2, 3, 4, 6, 7}, {0, 2, 5, 6}, {2, 5}, {4, 8, 2, 8, 8, 1, 4, 8}}};
    for (const auto& [stage, out, four, two, ranks] : cases) {
        SCOPED_TRACE(int(stage));
        // Opened anew for each case, so that a name left from the case before cannot fill a slot
        // that should be empty.
        Open(E_UIKING);
        GCKingGameResult contest{.eSection = stage, .bPrepared = false, .myRank = 0, .bHasReward = false};
        for (int i = 0; i < 8; ++i) {
            // Ids start at 1 because i + 1 is used, while names start at 0, so a label reading "3"
            // is the contestant with index 3.
            contest.lData.push_back({i + 1, std::to_string(i), 1, ranks[std::size_t(i)], out.contains(i)});
        }
        EventListener::Instance().DispatchEvent(EventDefs::KingResult, contest);
        Run(0.1f);
        // Slots are named by round and place from 1, such as "4-2". A value of -1 demands an empty
        // name, not a missing slot.
        const auto expect = [&](int round, const std::vector<int>& shown) {
            for (std::size_t i = 0; i < shown.size(); ++i) {
                const Node slot = At(fmt::format("{}-{}", round, i + 1));
                EXPECT_EQ(TextAt(slot->Find("Label_name", true)), shown[i] < 0 ? "" : std::to_string(shown[i]));
            }
        };
        // The first column shows all eight in every case, whoever is already out.
        expect(8, {0, 1, 2, 3, 4, 5, 6, 7});
        expect(4, four);
        expect(2, two);
        EXPECT_FALSE(IsShown("Buttons_Baoming"));
        EXPECT_TRUE(IsShown("Label_state"));
    }
}

TEST_F(Contests, AThroneIsSeizedFromOthersOnlyAndAnOldRewardComesFirst) {
    // King 0 means an empty throne, 42 somebody else and 7 the player. Gifts need a king, whoever
    // he is, but only somebody else can be overthrown. A waiting reward takes the button although
    // the player has not signed up.
    const struct {
        std::int64_t king;
        bool isSignedUp, hasReward;
        const char* button;
        bool takesGifts, canFall;
    } cases[] = {{0, false, false, "Sign up", false, false},
                 {42, false, true, "Take reward", true, true},
                 {7, true, true, "You are in", true, false}};
    // The screen is opened once for all cases, so each result must also undo what the one before
    // has enabled.
    Open(E_UIKING);
    for (const auto& [king, isSignedUp, hasReward, button, takesGifts, canFall] : cases) {
        SCOPED_TRACE(king);
        GCKingGameResult contest{.eSection = GCKingGameResult::ESection::Prepare,
                                 .bPrepared = isSignedUp,
                                 .myRank = 0,
                                 .bHasReward = hasReward};
        contest.kingID = king;
        EventListener::Instance().DispatchEvent(EventDefs::KingResult, contest);
        Run(0.1f);
        EXPECT_EQ(TextAt("Buttons_Baoming"), button);
        EXPECT_EQ(IsUsable(screen, "Buttons_Good"), takesGifts);
        EXPECT_EQ(IsUsable(screen, "Buttons_Cuanwei"), canFall);
    }
}

TEST_F(Contests, AShortListOfContestantsShowsThoseThatThereAre) {
    Open(E_UIKING);
    GCKingGameResult contest{
        .eSection = GCKingGameResult::ESection::Two, .bPrepared = false, .myRank = 0, .bHasReward = true};
    // Three contestants instead of eight. Ann is out, so Otto comes through to the first slot of
    // the last two, while Lin has no opponent and still shows in 8-3. The later slots have no data
    // behind them.
    contest.lData = {{1, "Ann", 2, 0, true}, {2, "Otto", 1, 0, false}, {3, "Lin", 3, 0, false}};
    EventListener::Instance().DispatchEvent(EventDefs::KingResult, contest);
    Run(0.1f);
    EXPECT_EQ(TextAt(At("8-3")->Find("Label_name", true)), "Lin");
    EXPECT_EQ(TextAt(At("2-1")->Find("Label_name", true)), "Otto");
    // The reward is offered in this stage too, not only while contestants sign up.
    EXPECT_EQ(TextAt("Buttons_Baoming"), "Take reward");
}

TEST_F(Contests, ABossLosesHisLifeLayerByLayer) {
    const Node hud = Factory_UI::CreateUI(E_UIFIGHTUI);
    IFightView& view = StaticFuns::GetFightUIView();
    view.ShowBoss("Gorm", 650, 600);
    // Life is divided into six layers of 100. At 450 four are full and the fifth is half full,
    // hence X5 and 0.5. More than the maximum shows as 108.3% but fills no seventh layer, and at 0
    // the last layer remains, empty. Going from 450 to 460 checks that life may also rise.
    const struct {
        float left;
        const char *layers, *percent, *color;
        float part;
    } cases[] = {{650, "X6", "108.3%", "Blood06", 1},   {450, "X5", "75.0%", "Blood05", 0.5f},
                 {460, "X5", "76.7%", "Blood05", 0.6f}, {150, "X2", "25.0%", "Blood02", 0.5f},
                 {99.5f, "X1", "16.6%", "Blood01", 1},  {0, "X1", "0.0%", "Blood01", 0}};
    for (const auto& [left, layers, percent, color, part] : cases) {
        SCOPED_TRACE(left);
        view.SetBossBlood(left, 600);
        EXPECT_EQ(TextAt(hud->Find("LabelLeftNum", true)), layers);
        EXPECT_EQ(TextAt(hud->Find("Blood", true)->Find("Thumb", true)), percent);
        const engine::Ref<UISprite> bar = hud->Find("Blood", true)->Find("Foreground", true)->Get<UISprite>();
        EXPECT_EQ(bar->spriteName, color);
        EXPECT_NEAR(bar->fill, part, 0.01f);
    }
    // With a maximum of 5 a layer is less than one point: 3 / (5 / 6) is 3.6, which makes X4.
    // Whole-number division would give layers of 0 here.
    view.ShowBoss("Gorm's mouse", 3, 5);
    EXPECT_EQ(TextAt(hud->Find("LabelLeftNum", true)), "X4");
    // The screen was created directly and not through Open, so the test removes it itself.
    engine::Destroy(hud);
}

TEST_F(Contests, TheWorldBossHasRanksBeforeThePlayerHasOne) {
    Open(E_UIWORLDBOSS);
    GCWorldBossRankNotify ranks{.iBossCurHp = 500};
    // Sent with the second place first, so the order on the screen must come from the ranks. A
    // share of 0.1234 is shown as 12.3%.
    ranks.lRankInfos = {{"Ann", 2, 0.1f, 90, 9, 2}, {"Otto", 1, 0.1234f, 120, 10, 1}};
    EventListener::Instance().DispatchEvent(EventDefs::WorldBossRank, ranks);
    Run(0.1f);
    EXPECT_EQ(Texts("Playerlist", "Label_name"), (std::vector<std::string>{"Otto", "Ann"}));
    EXPECT_EQ(Texts("Playerlist", "Label_count").front(), "12.3%");
}

TEST_F(Contests, WhoFellBeforeTheWorldBossWaitsFromTheMomentThatWasTold) {
    ATimeManagerClient& times = me.timeManagerClient;
    // Forgets any remembered moment, so that the first part really starts without one and shows
    // the full 20 seconds.
    times.OnClear();
    Open(E_UIWORLDBOSS);
    screen->Send("ShowFailUI");
    Run(0.1f);
    EXPECT_EQ(TextAt("Label_TimeUpdate"), "20s") << "nothing was told";
    EXPECT_EQ(TextAt("Button_Fuhuo"), TemplateLocalText::Format("zuanshifuhuo", InitValueDefs::cReviveCost));
    // Moves the server's clock 21 seconds on, one more than the wait. The time left stops at 0 and
    // does not become negative, and the text with a price gives way to another.
    ApiDateTime::serverIsAhead = ApiDateTime::LocalZone() + 21;
    Run(1.1f);
    EXPECT_EQ(TextAt("Label_TimeUpdate"), "0s");
    EXPECT_EQ(TextAt("Button_Fuhuo"), TemplateLocalText::GetText("mianfeifuhuo"));
    EventListener::Instance().DispatchEvent(EventDefs::AvatarRevivedEvent);
    Run(0.1f);
    EXPECT_FALSE(IsShown("UIFail"));
    *ApiDateTime::serverIsAhead += 100;
    // The moment is remembered first and the clock then moves 5 seconds on, so 15 of 20 remain.
    // Counting from when the panel opens would show 20 again.
    times.OnRememberTime(ETimeType::WorldBossColdTime);
    *ApiDateTime::serverIsAhead += 5;
    screen->Send("ShowFailUI");
    Run(0.1f);
    EXPECT_EQ(TextAt("Label_TimeUpdate"), "15s");
    EventListener::Instance().DispatchEvent(EventDefs::WorldBossAward, {});
    Run(0.1f);
    // The award has ended the fight, so the same message that opened the panel before must now do
    // nothing.
    screen->Send("ShowFailUI");
    EXPECT_FALSE(IsShown("UIFail")) << "it is over";
    // The offset is static and would shift the clock for the tests that follow.
    ApiDateTime::serverIsAhead.reset();
}

TEST_F(Contests, WhoStillStandsBeforeTheWorldBossWhenTheTimeIsUpIsTold) {
    // The same end of time has two outcomes: with 0 life the panel for the fallen shows, and with
    // 50 a dialog tells that it is over.
    for (const int life : {0, 50}) {
        me.SetParamValue(CurHp, life);
        Open(E_UIWORLDBOSS);
        SBattleControl::GetInstance().CountdownFail();
        Run(0.1f);
        EXPECT_EQ(IsShown("UIFail"), life == 0);
        EXPECT_EQ(bool(Factory_UI::GetUI(E_UISYSTEMTIP)), life > 0);
        // The control and its node outlast the screen. Removing the node and running one frame
        // lets the second round start without what the first has left.
        engine::Destroy(Node(SBattleControl::GetInstance().node));
        world.Frame(0.02);
    }
}

TEST_F(Contests, TheTowerOpensAtTheNextFloorAndAddsUpItsLastRewards) {
    me.SetParamValue(Level, 20);
    me.SetParamValue(TowerCurCount, 5);
    me.SetParamValue(TowerMaxCount, 7);
    // Twenty-one entries: one of 7000, one without an amount, and nineteen of 10. The sum shown is
    // 19 * 10 = 190, so the old large entry must be left out and the incomplete one must not upset
    // the rest.
    std::string rewards = "1001,7000:1001";
    for (int i = 0; i < 19; ++i) rewards += ":1001,10";
    me.SetParamValue(TowerRewards, rewards);
    Open(E_UIEMOCHENG);
    // Five floors are done, so floor 6 is next and the screen opens on the second page, where that
    // floor comes first.
    EXPECT_EQ(TextAt("labelPage"), "2/2");
    EXPECT_EQ(Texts("Floors", "Label_name").front(), "[ff00ff]Floor 6");
    EXPECT_EQ(TextAt("labelCurCount"), "Floor: 6");
    Click("rewardsBtn");
    EXPECT_EQ(Texts("rewardTable", "Label_num"), (std::vector<std::string>{"190"}));

    Click("toGuajiSceneBtn");
    me.towerRushManager.OnSetSecondsPerCount(30);
    // Each floor brings as much gold as its number, and 9 of a second item that the lines checked
    // below do not mention.
    for (int floor = 1; floor <= 5; ++floor) me.towerRushManager.OnReceiveRushResult(floor, {1001, 1}, {floor, 9});
    EventListener::Instance().DispatchEvent(EventDefs::RushNotifyEvent);
    Run(0.1f);
    EXPECT_EQ(Texts("Process", "Line").front(), "Floor 3: Gold x3    ");
    EXPECT_EQ(Texts("Process", "Line").back(), "Floor 5: Gold x5    ");
    // The list keeps the last three floors, but the total covers all five: 1 + 2 + 3 + 4 + 5 = 15.
    EXPECT_EQ(TextAt("labelRewardGold"), "15");
    // Two of the seven floors are left at 30 seconds each, which makes one minute.
    EXPECT_EQ(TextAt("labelGuajiTime"), "Time left 1:00");
    // Within the sweep this button leads back to the climb; the same button closes the whole
    // screen at the end of the test.
    Click("Button_Close");
    EXPECT_TRUE(IsShown("Climb")) << "back from the sweep";
    // The count falls back to 0 and the refresh turns to the first page, as floor 1 is next again.
    me.SetParamValue(TowerCurCount, 0);
    EventListener::Instance().DispatchEvent(EventDefs::TowerRefresh);
    Run(0.1f);
    EXPECT_EQ(TextAt("labelPage"), "1/2") << "from the bottom again";
    Click("toGuajiSceneBtn");
    // The results of the sweep are kept apart from the count, so they are still listed after the
    // reset.
    EXPECT_EQ(Texts("Process", "Line").back(), "Floor 5: Gold x5    ") << "which he has swept";
    Click("returnBtn");
    // The count jumps to 6, yet the page stays at 1, although opening the screen at 5 turned to
    // page 2. Forward progress must not move the page while somebody is looking at it.
    me.SetParamValue(TowerCurCount, 6);
    EventListener::Instance().DispatchEvent(EventDefs::TowerRefresh);
    Run(0.1f);
    EXPECT_EQ(TextAt("labelPage"), "1/2") << "a sweep turns no pages";
    Click("Button_Close");
    EXPECT_FALSE(Factory_UI::GetUI(E_UIEMOCHENG));
    // Drops the five results, so that the sweep does not carry over.
    me.towerRushManager = {};
}

}  // namespace
