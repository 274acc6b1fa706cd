// The battle's screen, and the one that shows how a level went.
#include "ListeningServer.h"
#include "ScreenStage.h"
#include "core/EventDefs.h"
#include "core/EventListener.h"
#include "core/InitValueDefs.h"
#include "data/Levels.h"
#include "protocol/levels.h"
#include "scene/Data_People.h"
#include "toolkit/Markup.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/screens/levels/UI_Choujiang.h"

namespace {

// Tests play the fight screen, the reward cards, the level lists and the hints after a defeat by
// clicking and pressing keys as a player would. The constructor makes a tagged player with 100 Hp
// and 500 Money, and the listening server records what the client asks. A test first sets the
// state of `me`, then opens a screen, lets time run, and reads labels or CurHp. The current task
// and the card reward are set through static calls, so they belong to no single screen.
class Battle : public ScreenStage, protected ListeningServer {
protected:
    Battle() {
        const Node player = engine::CreateNode("player");
        player->tag = "Player";
        player->Add<Data_People>();
        me.SetParamValue(ParamNameDefs::Hp, 100);
        me.SetParamValue(ParamNameDefs::Money, 500);
    }

    // The inventory handler is called directly, without a server message. With 0 the same stack is
    // reported as used up, which the test of the pause needs later on.
    void Hold(int potions) {
        constexpr int knowsPotions = 10069, potion = InitValueDefs::cRestoreInBattleItemID;
        me.levelComponentClient.lLevels[knowsPotions] = {knowsPotions, 3, 0};
        me.inventoryComponentClient.OnReceiveInventoryUpdate({25, {{1, potion, potion, potions}}});
    }
    /// What somebody with a life of 80 has after that key.
    int LifeAfterKey() {
        // CurHp goes back to 80 on each call, so 100 means that this very press healed and 80 that
        // it did nothing, whatever earlier calls did.
        me.SetParamValue(ParamNameDefs::CurHp, 80);
        engine::TheInput().PressKey("5");
        engine::TheInput().ReleaseKey("5");
        Run(0.1f);
        net::GameServer().ExcuseAnswers();  // it is the pause that counts, not the answer
        return me.CurHp();
    }
};

TEST_F(Battle, KeysReachNothingThatLiesBelowADialog) {
    Hold(1);
    Open(E_UIFIGHTUI);
    UI_SystemTip::CreateTip("Leave?", {});
    Run(0.1f);
    // The one potion must survive this press, or the same key could not heal once the dialog is
    // closed. The second check also proves that the key itself works.
    EXPECT_EQ(LifeAfterKey(), 80);
    Factory_UI::CloseUI(E_UISYSTEMTIP);
    Run(0.1f);
    EXPECT_EQ(LifeAfterKey(), 100);
}

TEST_F(Battle, APauseFollowsEachPotionAndOnlyATapPaysWhenNoneIsLeft) {
    constexpr float pause = InitValueDefs::cRestoreInBattleCold;
    Hold(2);
    Open(E_UIFIGHTUI);
    EXPECT_EQ(LifeAfterKey(), 100);
    EXPECT_EQ(LifeAfterKey(), 80);
    // Counted from the first potion, the third press comes at about pause - 1.8 seconds and the
    // fourth at about pause + 0.3, so the two lie on either side of its end.
    Run(pause - 2);
    EXPECT_EQ(LifeAfterKey(), 80);
    Run(2);
    EXPECT_EQ(LifeAfterKey(), 100);
    Hold(0);
    // The second potion's pause has to pass first; otherwise the refusal could come from the pause
    // and not from the empty stack.
    Run(pause);
    EXPECT_EQ(LifeAfterKey(), 80);
    // CurHp is still 80 from the last key press. The tap heals without a potion, where the key did
    // nothing.
    Click("Skill06_HMP");
    EXPECT_EQ(me.CurHp(), 100);
}

TEST_F(Battle, ACardThatIsNeverTurnedOverHoldsNobody) {
    UI_Choujiang::SetReward({{InitValueDefs::cReviveItemID, 1}}, 1);
    Open(E_UIChoujiang);
    // The cards need time to be dealt before one can be tapped. The test dispatches no result for
    // the choice, so the button has to offer closing by itself within the next 4 seconds.
    Run(8);
    Click("Card2");
    Run(4);
    EXPECT_EQ(TextAt("btnConfirm"), "Close");
}

TEST_F(Battle, TheCardsAreDealtInTheSameTimeOnSlowMachines) {
    // A deal counted in frames instead of seconds would take twelve times as long at 0.2 as at
    // 1/60.
    for (const double frame : {1 / 60., 0.2}) {
        UI_Choujiang::SetReward({{InitValueDefs::cReviveItemID, 1}}, 1);
        Open(E_UIChoujiang);
        const double start = engine::Time().realTime;
        const auto isDealt = [&] { return screen->Find("btnConfirm")->Get<engine::Collider>()->IsEnabled(); };
        while (!isDealt() && engine::Time().realTime < start + 9) world.Frame(frame);
        // Between 3.5 and 5.3 seconds pass. If the button is not enabled, the loop gives up after
        // 9 seconds and this check fails instead of the test hanging.
        EXPECT_NEAR(engine::Time().realTime - start, 4.4, 0.9) << frame;
    }
}

TEST_F(Battle, ARestoreIsThereAtOnceButNoOtherBeforeTheAnswerWhichMayTakeItBack) {
    me.SetParamValue(ParamNameDefs::CurHp, 80);
    Open(E_UIFIGHTUI);
    Click("Skill06_HMP");
    EXPECT_EQ(me.CurHp(), 100);
    // The false answer takes back the 20 points that were shown ahead of it, so CurHp drops from
    // 100 to 80.
    EventListener::Instance().DispatchEvent(EventDefs::RestoreInBattleEvent, false);
    Run(0.1f);
    EXPECT_EQ(me.CurHp(), 80);
    Open(E_UIFIGHTUI);
    Run(0.6f);
    // Neither a new screen nor 0.6 seconds of waiting makes room for a second restore: life stays
    // at 80 and the server has heard one request in all.
    Click("Skill06_HMP");
    EXPECT_EQ(me.CurHp(), 80);
    EXPECT_EQ(Told<CGRestorInBattleRequest>().size(), 1u);
}

TEST_F(Battle, WhoeverOpensTheLevelsLeadsThereAheadOfTheMission) {
    constexpr int mission = 1002, forest = 10069, bridge = 10071;
    me.SetParamValue(ParamNameDefs::Level, 10);
    for (int level = forest; level <= bridge; ++level) me.levelComponentClient.lLevels[level] = {level, 3, 0};
    me.missionComponentClient.AddAcceptedMission(mission);
    DataManager::SetCurTask(me.missionComponentClient.FindAcceptedMission(mission));
    Open(E_UILEVEL_NORMAL);
    EXPECT_EQ(TextAt("TargetLevelName"), "Your goal: Forest Path");
    screen = Factory_UI::CreateUI(E_UILEVEL_NORMAL);
    // The target is sent before the first frame runs. The current task still points to the forest,
    // so a label about the bridge shows that the message wins.
    screen->Send("TargetLvId", bridge);
    Run(0.1f);
    EXPECT_TRUE(TextAt("TargetLevelName").ends_with("Bridge")) << TextAt("TargetLevelName");
    // The task was set through a static call and would otherwise still be there when the next test
    // starts.
    DataManager::SetCurTask(nullptr);
}

TEST_F(Battle, TheLevelThatHeHasChosenStaysChosenUntilHeFollowsAnotherMission) {
    constexpr int forest = 10069, den = 10070, bridge = 10071;
    me.SetParamValue(ParamNameDefs::Level, 10);
    for (int level = forest; level <= bridge; ++level) me.levelComponentClient.lLevels[level] = {level, 3, 0};
    const auto follow = [&](int mission) {
        me.missionComponentClient.AddAcceptedMission(mission);
        DataManager::SetCurTask(me.missionComponentClient.FindAcceptedMission(mission));
    };
    // The expected fighting capacity stands in for the chosen level, which works as long as these
    // three levels have different values.
    const auto power = [](int level) {
        return std::to_string(TemplateLevelA::Instance().GetLevelAByID(level)->exceptedFightingCapacity);
    };
    follow(1002);
    Open(E_UILEVEL_NORMAL);
    EXPECT_EQ(TextAt("Label_zhanli"), power(forest));
    Click("Level10070");
    Open(E_UILEVEL_NORMAL);
    EXPECT_EQ(TextAt("Label_zhanli"), power(den));
    // Choice and goal are separate: the details are those of 10070, while the goal still names the
    // level of the mission.
    EXPECT_EQ(TextAt("TargetLevelName"), "Your goal: Forest Path");
    follow(1005);
    Open(E_UILEVEL_NORMAL);
    EXPECT_EQ(TextAt("Label_zhanli"), power(bridge));
    DataManager::SetCurTask(nullptr);
}

TEST_F(Battle, ALevelThatIsntOpenYetIsShownToWhomIsLedThereWithWhatOpensIt) {
    constexpr int keep = 10076, lake = 10078;
    const auto lead = [&](int level) {
        screen = Factory_UI::CreateUI(E_UILEVEL_NORMAL);
        screen->Send("TargetLvId", level);
        Run(0.1f);
        return WithoutMarks(TextAt("TargetLevelName"));
    };
    EXPECT_EQ(lead(keep), "Win Bone Yard first.");
    EXPECT_EQ(lead(lake), "Win Windy Pass first.") << "in another chapter";
    // With level 10075 won, the first condition is met and the next one, the player's own level,
    // is named instead.
    me.levelComponentClient.lLevels[keep - 1] = {keep - 1, 3, 0};
    EXPECT_EQ(lead(keep), "You need level 15.");
}

TEST_F(Battle, TheScreenOfTestLevelsListsThem) {
    Open(E_UILEVEL_TEST);
    EXPECT_EQ(Texts("LevelList01", "Level_Name"), (std::vector<std::string>{"First Fight", "Training Ground"}));
}

TEST_F(Battle, HintsAfterADefeatLeadOnlyWhereThePlayerMayGo) {
    constexpr int refineryOpens = 1004;
    Open(E_UILEVELPOINTS);
    const auto isPlanned = [] { return bool(engine::FindNode("UI_Level_Points_Delay")); };
    Click("qianghua");
    EXPECT_FALSE(isPlanned());
    me.missionSyncManager.OnAddSyncedMissionID(refineryOpens);
    // The mission opens one hint and not the other, so a click on this one must still plan
    // nothing.
    Click("Jineng");
    EXPECT_FALSE(isPlanned());
    Click("qianghua");
    EXPECT_TRUE(isPlanned());
}

}  // namespace
