// Every level of the content, as it is played.
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include "ListeningServer.h"
#include "LogCapture.h"
#include "actors/Input_Ctr.h"
#include "actors/Skill_Base.h"
#include "combat/battle/FightTriggers.h"
#include "combat/skills/Factory_Skill.h"
#include "core/Factory_UI.h"
#include "core/Level_Change.h"
#include "engine/Input.h"
#include "levels/LevelRun.h"
#include "net/AClientApis.h"
#include "scene/Data_SceneObjs.h"

extern "C" std::size_t __sanitizer_get_current_allocated_bytes();  // of the sanitizer with which all tests run

namespace {

class Levels : public testing::Test {
protected:
    static void SetUpTestSuite() { LevelRun::LoadContent(); }
};

/// Each plays some of the levels, so that several run side by side.
constexpr int parts = 8;
class AllLevels : public Levels, public testing::WithParamInterface<int> {};

TEST_P(AllLevels, CanBeWonByWhoIsAsStrongAsTheyAskFor) {
    const LogCapture log;
    int number = 0;
    for (const LevelAStruct& level : TemplateLevelA::Instance().GetLevelDic()) {
        // Nobody beats the world's boss alone.
        const bool isForAll = LvSubType(level.levelABattleStyle) == LvSubType::WORLDBOSS;
        if (isForAll || number++ % parts != GetParam()) continue;
        for (const int profession : {1, 2, 3}) {
            LevelRun::End end = LevelRun::End::Fallen;
            for (int attempt = 1; attempt <= 5 && end == LevelRun::End::Fallen; ++attempt) {
                LevelRun run;
                run.Enter(level.levelAID, profession, attempt);
                end = run.Fight(level.levelAIsHasLimitedTime > 0 ? float(level.levelALimitedTime) : 300);
            }
            EXPECT_EQ(int(end), int(LevelRun::End::Won))
                << level.levelAID << " \"" << level.levelASubLevelName << "\", by profession " << profession;
        }
    }
    EXPECT_EQ(fmt::format("{}", fmt::join(log.Lines(), "\n")), "");
}
INSTANTIATE_TEST_SUITE_P(Part, AllLevels, testing::Range(0, parts));

TEST_F(Levels, WhoFallsBehindTheFirstMapAndIsRevivedHasTheSecondAhead) {
    constexpr int keep = 10076;
    LevelRun run;
    run.Enter(keep, 1);
    ASSERT_EQ(run.Fight(300, "NextPoint(Clone)"), LevelRun::End::Won);
    const engine::Ref<engine::Node> player = engine::FirstTagged("Player");
    player->Get<Data_Body>()->SetHP(0);
    player->Get<Body_Base>()->GoDead();
    SBattleControl::GetInstance().PlayerRevive();
    for (int i = 0; i < 100; ++i) run.world.Frame(0.04);
    EXPECT_EQ(SBattleControl::GetInstance().Stars(), 0) << "nothing is won yet";
    EXPECT_EQ(run.Fight(300), LevelRun::End::Won);
}

TEST_F(Levels, ACompanionWhoFellBeforeFightsAgain) {
    ATeamManagerClient& team = AGameClient::myAvatar().teamManagerClient;
    team.teamID = 1;
    team.AddTeammates({{.avatarName = "Otto", .avatarLv = 20, .avatarContentID = 1, .hp = 5000, .avatarID = 2}});
    LevelRun run;
    run.Enter(10069, 1);
    EXPECT_EQ(run.Fight(300), LevelRun::End::Won) << "nobody waits for him";
    team.OnQuitTeam();
}

TEST_F(Levels, GroupsOfOneKindAndTargetsThatNeverComeHoldNobody) {
    constexpr int firstWaves = 1006911, areas = 100691, wolf = 20002;
    auto& waves = const_cast<LevelCStruct&>(*TemplateLevelC::Instance().GetLevelCByID(firstWaves));
    auto& places = const_cast<LevelCubeStruct&>(*TemplateLevelCube::Instance().GetLevelCubeByID(areas));
    const auto restore = [&, oldWaves = waves, oldPlaces = places] { waves = oldWaves, places = oldPlaces; };
    waves.iMonsterIdCount[0] = "20001,2|20001,1";
    waves.iMonsterBornPoint[0] = "group01|group01";
    waves.iMonsterMaxEveryGroup[0] = "2|1";
    waves.iMonsterBornInterval[0] = "0.5|0.5";
    places.unLockRule[1] = "2";
    places.unLockRulePara[1] = std::to_string(wolf + 1000);
    LevelRun run;
    run.Enter(10069, 1);
    EXPECT_EQ(run.Fight(200), LevelRun::End::Won);
    restore();
}

TEST_F(Levels, WhateverWayLeadsOutTheyCanBeEnteredAgain) {
    constexpr int forest = 10069;
    LevelRun run;
    run.Enter(forest, 1);
    Level_Change::LevelGo(LevelCtrl::login_scene);
    run.world.Frame(0);
    run.world.Frame(0.04);
    EXPECT_EQ(AClientApis::curLevelID, 0);
}

TEST_F(Levels, TheWizardIsKnownWhileHisBlastHidesHim) {
    constexpr int flashBlast = 14;
    LevelRun run;
    run.Enter(10069, 3);
    run.Fight(0.1f);
    const engine::Ref<engine::Node> player = engine::FirstTagged("Player");
    player->Get<AutoBattle>()->SetEnabled(false);
    Factory_Skill::CreateSkill(flashBlast, *player);
    while (player->IsActive() && player->Get<Skill_Base>()) run.world.Frame(0.04);
    ASSERT_FALSE(player->IsActive());
    EXPECT_EQ(StaticFuns::GetSelfObject(), player);
    EXPECT_TRUE(Input_Ctr::OfPlayer());
}

TEST_F(Levels, WhoIsNotLetInAnewCanLeave) {
    LevelRun run;
    run.Enter(10069, 1);
    SBattleControl::GetInstance().CountdownFail();
    AClientApis::curLevelID = 0;  // ended, to begin it anew
    SBattleControl::GetInstance().OnceMore();
    SBattleControl::GetInstance().ExitLevel();
    run.world.Frame(0);
    EXPECT_EQ(run.world.SceneName(), LevelCtrl::main_city);
}

class Tower : public Levels, protected LevelRun, protected ListeningServer {};

TEST_F(Tower, TellsTheServerWhenAPlayerWhoFellGoesBackToTheCity) {
    Enter(70001, 1);
    AGameClient::myAvatar().eCombatType = ECombatType::NormalLevel;  // the server has let him in
    SBattleControl::GetInstance().CountdownFail();
    for (int i = 0; i < 8; ++i) world.Frame(0.04);
    SendClick(*Factory_UI::GetUI(E_UILEVELPOINTS)->Find("BtnExitEndlessTower"));
    EXPECT_EQ(Told<CGLevelEndRequest>().size(), 1u);
    Leave();
}

TEST_F(Tower, EscapeLeadsFromAWonFloorToTheCity) {
    Enter(70001, 1);
    Factory_UI::CreateUI(E_UILEVELPOINTS)->Add<Data_LevelPoints>();
    for (int i = 0; i < 8; ++i) world.Frame(0.04);
    engine::TheInput().PressKey("Escape");
    for (int i = 0; i < 8; ++i) world.Frame(0.04);
    EXPECT_EQ(world.SceneName(), LevelCtrl::main_city);
}

TEST_F(Levels, OneThatNobodyKnowsLeadsToTheCityAlsoFromAnother) {
    LevelRun run;
    run.Enter(10069, 1);
    for (int i = 0; i < 8; ++i) run.world.Frame(0.04);  // its places are still to be found
    AClientApis::curLevelID = 99999;
    SBattleControl::GetInstance().EnterLevel();
    for (int i = 0; i < 60; ++i) run.world.Frame(0.04);
    EXPECT_EQ(run.world.SceneName(), LevelCtrl::main_city);
    EXPECT_FALSE(SBattleControl::Running());
}

TEST_F(Levels, WhoFallsBesideHisResultsKeepsThem) {
    for (const bool hasResults : {false, true}) {
        LevelRun run;
        run.Enter(10069, 1);
        run.Fight(0.1f);
        if (hasResults) AClientApis::curLevelID = 0;  // the server has counted his victory
        engine::FirstTagged("Player")->Get<Body_Base>()->GoDead();
        for (int i = 0; i < 125; ++i) run.world.Frame(0.04);
        EXPECT_EQ(bool(Factory_UI::GetUI(E_UILEVELPOINTS)), !hasResults);
    }
}

TEST_F(Levels, WhoFallsRightBeforeHisVictoryHasWon) {
    LevelRun run;
    run.Enter(10069, 1);
    SBattleControl& battle = SBattleControl::GetInstance();
    const auto wait = [&](int frames) {
        for (int i = 0; i < frames; ++i) run.world.Frame(0.04);
    };
    battle.CountdownFail();
    battle.PlayerRevive();  // which wins it after three seconds
    wait(70);
    engine::FirstTagged("Player")->Get<Body_Base>()->GoDead();
    wait(150);
    EXPECT_FALSE(Factory_UI::GetUI(E_UILEVELPOINTS)->Get<Data_LevelPoints>()->IsFailed);
}

TEST_F(Levels, TheMeadowForTrialsLeadsOn) {
    const LogCapture log;
    LevelRun run;
    run.Enter(10069, 1);
    Level_Change::LevelGo("LV_Try");
    run.world.Frame(0);
    const engine::Ref<GotoBattle> cube = engine::FindNode("training")->Get<GotoBattle>();
    run.Fight(2);
    cube->scene = LevelCtrl::main_city;
    cube->OnClick();
    run.world.Frame(0);
    EXPECT_EQ(run.world.SceneName(), LevelCtrl::main_city);
    EXPECT_EQ(fmt::format("{}", fmt::join(log.Lines(), "\n")), "");
}

TEST_F(Levels, TenInARowTakeNoMoreMemoryThanTwo) {
    constexpr int forest = 10069;
    LevelRun run;
    std::size_t afterTwo = 0;
    for (int visit = 1; visit <= 10; ++visit) {
        run.Enter(forest, 1);
        run.Fight(8);
        run.Leave();
        if (visit == 2) afterTwo = __sanitizer_get_current_allocated_bytes();
    }
    constexpr std::size_t noise = 50'000;
    EXPECT_LT(__sanitizer_get_current_allocated_bytes(), afterTwo + noise);
}

}  // namespace
