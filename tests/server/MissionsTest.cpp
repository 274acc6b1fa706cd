// Missions as the local server gives, counts and rewards them.
#include <fmt/format.h>

#include <fstream>

#include "core/GameConfig.h"
#include "data/Missions.h"
#include "engine/Content.h"
#include "model/AAvatarClient.h"
#include "protocol/bag.h"
#include "protocol/levels.h"
#include "protocol/missions.h"
#include "protocol/signin.h"
#include "protocol/skills.h"
#include "server/Caller.h"
#include "tables/TemplateManager.h"

using namespace ParamNameDefs;

namespace {

using Acceptance = GCAccepteMissionResult::EResult;

/// Knows what a client knows: from answers and pushes.
class Missions : public LocalServerTest {
protected:
    static void SetUpTestSuite() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        TemplateManager::LoadAtOnce();
    }
    Missions() { avatar = caller.Enter("device"); }

    AAvatarClient& Me() {
        caller.Ask(CGHeartBeatRequestData{});
        const auto updates = caller.Pushed<GCMissionUpdate>();
        for (; updatesTaken < updates.size(); ++updatesTaken) {
            me.missionComponentClient.OnReceiveMissionUpdate(updates[updatesTaken]);
        }
        const auto params = caller.Pushed<ParamUpdateList>();
        for (; paramsTaken < params.size(); ++paramsTaken) {
            for (const ParamUpdate& param : params[paramsTaken].lParams) me.SetParamValue(param);
        }
        return me;
    }
    Acceptance Accept(int mission) {
        Me();
        const Acceptance result = caller.Ask(CGAcceptMissionRequest{mission}).eResult;
        if (result == Acceptance::Success) me.missionComponentClient.AddAcceptedMission(mission);
        return result;
    }
    bool Submit(int mission) {
        Me();
        const bool isTaken = caller.Ask(CGSubmitMissionRequest{mission}).bOK;
        if (isTaken) me.missionComponentClient.RemoveAcceptedMission(mission, false);
        return isTaken;
    }
    bool GiveUp(int mission) {
        Me();
        const bool isGone = caller.Ask(CGAdaptMissionRequest{mission}).bOK;
        if (isGone) me.missionComponentClient.RemoveAcceptedMission(mission, true);
        return isGone;
    }
    bool Win(int level) {
        if (caller.Ask(CGEnterLevelRequest{level}).eResult != GCEnterLevelResult::EResult::Success) return false;
        return caller.Ask(CGLevelEndRequest{level, 3}).starNum == 3;
    }
    bool TalkAbout(int mission) { return caller.Ask(CGNpcInteractionRequest{0, mission}).bSuccess; }
    GCCompleteMissionDirectlyResult::EResult Finish(int mission) {
        return caller.Ask(CGCompleteMissionDirectlyRequest{mission}).eResult;
    }
    void Give(const std::string& gifts) {
        const std::filesystem::path file = folder / fmt::format("give-{}.txt", avatar);
        std::ofstream(file) << gifts;
        while (std::filesystem::exists(file)) Caller::Listen();
    }
    int Daily() {
        const auto mission = Me().missionComponentClient.OnGetDailyMission();
        return mission ? mission->mContentID() : 0;
    }

    LocalServer server{folder};
    Caller caller{server.address + "/game"};
    std::int64_t avatar = 0;
    AAvatarClient me;
    std::size_t updatesTaken = 0, paramsTaken = 0;
};

TEST_F(Missions, TheStoryLeadsANewPlayerToItsEndByNothingButTalksAndLevels) {
    using enum EMissionConditionType;
    const auto typeOf = [](const auto& mission) { return mission->data()->missionType; };
    int done = 0;
    while (true) {
        const auto offered = Me().missionComponentClient.GetAllAcceptableMissions();
        const auto next = std::ranges::find(offered, EMissionType::main, typeOf);
        if (next == offered.end()) break;
        const AMissionData mission = *(*next)->data();
        SCOPED_TRACE(mission.missionName);
        ASSERT_EQ(Accept(mission.contentID), Acceptance::Success);
        EXPECT_FALSE(Submit(mission.contentID)) << "before it is done";
        if (mission.missionConditionType == talk) {
            EXPECT_TRUE(TalkAbout(mission.contentID));
        } else {
            ASSERT_EQ(mission.missionConditionType, DailyGoThroughLevel);
            EXPECT_FALSE(TalkAbout(mission.contentID)) << "no level is won by words";
            ASSERT_TRUE(Win(mission.targetID)) << "at level " << Me().GetLevel();
        }
        ASSERT_TRUE(Submit(mission.contentID));
        EXPECT_FALSE(Submit(mission.contentID)) << "twice";
        ++done;
    }
    EXPECT_EQ(done, int(AMissionDataLoader::Instance().OnGetTypedMissionDatas(EMissionType::main).size()));
    EXPECT_GE(done, 15);
    const std::vector<GCReceiveItemNotify> told = caller.Pushed<GCReceiveItemNotify>();
    EXPECT_EQ(int(told.size()), done) << "each brings something, and says so";
}

TEST_F(Missions, OnlyWhatIsOpenCanBeTakenOn) {
    EXPECT_EQ(Accept(99), Acceptance::NoSuchMission);
    EXPECT_EQ(Accept(1002), Acceptance::CannotAdapt);
    EXPECT_EQ(Accept(2001), Acceptance::CannotAdapt) << "a daily one comes by itself";
    EXPECT_EQ(Accept(1001), Acceptance::Success);
    EXPECT_TRUE(GiveUp(1001));
    EXPECT_EQ(Accept(1001), Acceptance::Success);
    EXPECT_TRUE(TalkAbout(1001));
    EXPECT_EQ(Accept(1002), Acceptance::LastMissionCompleteNoSubmit);
    EXPECT_TRUE(Submit(1001));
    EXPECT_EQ(Accept(1001), Acceptance::AlreadyCompleted);
    EXPECT_EQ(Accept(1002), Acceptance::Success);
}

TEST_F(Missions, MonstersCountForTheMissionThatNamesThem) {
    constexpr int herbs = 1101, slime = 20001, wolf = 20002, firstFight = 60001, forest = 10069;
    Give("mission 1002, level 2");
    ASSERT_EQ(Accept(herbs), Acceptance::Success);
    const auto isDone = [&] { return Me().missionComponentClient.FindAcceptedMission(herbs)->completed(); };
    const auto killAllIn = [&](int level) {
        caller.Ask(CGEnterLevelRequest{level});
        for (int kill = 0; kill < 12; ++kill) {
            for (const int monster : {slime, wolf}) caller.Ask(CGMonsterDeathRequest{monster});
        }
    };
    killAllIn(firstFight);
    EXPECT_FALSE(isDone()) << "there are only three";
    killAllIn(forest);
    EXPECT_TRUE(isDone());
    EXPECT_TRUE(Submit(herbs));
}

TEST_F(Missions, ABagWithoutRoomKeepsTheRewardWhereItIs) {
    Accept(1001);
    TalkAbout(1001);
    const GCBagCellUpdateData bag = caller.Pushed<GCBagCellUpdateData>().at(0);
    for (int cell = int(bag.cells.size()); cell < bag.iTotalCellNum; ++cell) Give("item 410011");
    const std::int64_t gold = Me().GetGold();
    EXPECT_FALSE(Submit(1001));
    EXPECT_EQ(Me().GetGold(), gold);
    ASSERT_FALSE(caller.Pushed<GCGameMessage>().empty());
    caller.Ask(CGSellPropRequestData{bag.iTotalCellNum});
    EXPECT_TRUE(Submit(1001));
    EXPECT_GT(Me().GetGold(), gold);
}

TEST_F(Missions, NewsFollowEachHandInEvenIfNothingNewIsOffered) {
    constexpr int last = 1019;
    Give("mission 1018, level 30");
    ASSERT_EQ(Accept(last), Acceptance::Success);
    TalkAbout(last);
    Me();
    const std::size_t before = caller.Pushed<GCMissionUpdate>().size();
    EXPECT_TRUE(Submit(last));
    Me();
    EXPECT_GT(caller.Pushed<GCMissionUpdate>().size(), before) << "the compass waits for them";
}

TEST_F(Missions, TheNextOneOfTheStoryIsToldFirst) {
    Accept(1001);
    TalkAbout(1001);
    Me();
    const std::size_t before = caller.Pushed<GCMissionUpdate>().size();
    EXPECT_TRUE(Submit(1001));
    Me();
    const auto news = caller.Pushed<GCMissionUpdate>();
    ASSERT_GT(news.size(), before);
    EXPECT_EQ(news[before].contentID, 1002) << "the compass would keep to whatever else it knows";
}

TEST_F(Missions, TenDailyMissionsFollowEachOtherAndTheNextDayBringsMore) {
    using enum GCCompleteMissionDirectlyResult::EResult;
    using Renewal = GCRefreshDailyMissionResult::EResult;
    const auto renew = [&] { return caller.Ask(CGRefreshDailyMissionRequest{}).eResult; };
    Give("Money 200");
    EXPECT_EQ(renew(), Renewal::SystemError) << "there is one";
    EXPECT_EQ(Finish(1001), NoNeed);
    EXPECT_TRUE(GiveUp(Daily()));
    for (int place = 1; place < 10; ++place) {
        const int mission = Daily();
        ASSERT_NE(mission, 0) << place;
        EXPECT_EQ(Me().GetMissionProgress(), place);
        EXPECT_EQ(Finish(mission), Success);
        EXPECT_EQ(Finish(mission), NoNeed);
        EXPECT_TRUE(Submit(mission));
    }
    EXPECT_EQ(Me().GetMissionCompletedTimes(), 9);
    EXPECT_EQ(Daily(), 0);
    EXPECT_EQ(renew(), Renewal::Success);
    EXPECT_EQ(Me().GetMoney(), 200 - 9 * 10 - 100);
    EXPECT_NE(Daily(), 0);
    for (int place = 0; place < 10; ++place) EXPECT_TRUE(GiveUp(Daily()));
    EXPECT_EQ(renew(), Renewal::NotEnoughTime) << "once a day without VIP";
    JumpAhead(ApiDateTime::secondsOfDay);
    Me();
    EXPECT_EQ(Me().GetMissionProgress(), 0);
    EXPECT_NE(Daily(), 0);
}

TEST_F(Missions, EachStepOfASkillCountsForTheDay) {
    constexpr int twoSteps = 2006;
    Give("level 6, VipLevel 3, SkillPoint 50");
    while (Daily() != twoSteps) {
        ASSERT_TRUE(GiveUp(Daily()));
        Give("DailyMissionProgress 0");
    }
    caller.Ask(CGSkillStrengthenRequest{1, 2});
    EXPECT_TRUE(Me().missionComponentClient.OnGetDailyMission()->completed());
}

TEST_F(Missions, ThereIsADailyOneAtEveryLevelAndNoneIsPaidForThatCannotCome) {
    for (int level = 1; level <= 1000; ++level) {
        const auto knowsAll = [](int) { return true; };
        ASSERT_TRUE(AMissionDataLoader::Instance().OnGetRandomDailyMissionData(level, knowsAll)) << level;
    }
    Give("level 2000, Money 100");
    EXPECT_TRUE(GiveUp(Daily()));
    ASSERT_EQ(Daily(), 0);
    EXPECT_EQ(caller.Ask(CGRefreshDailyMissionRequest{}).eResult, GCRefreshDailyMissionResult::EResult::SystemError);
    EXPECT_EQ(Me().GetMoney(), 100);
}

TEST_F(Missions, WhatWasDoneBeforeMidnightKeepsWhatItPromised) {
    Give("Money 100, DailyMissionProgress 9, DailyMissionCompletedTimes 9");
    const int mission = Daily();
    Finish(mission);
    const std::int64_t gold = Me().GetGold();
    const AMissionData& row = *AMissionDataLoader::Instance().OnFindMissionDataByContentID(mission);
    JumpAhead(ApiDateTime::secondsOfDay);
    EXPECT_EQ(Me().GetMissionProgress(), 9);
    EXPECT_TRUE(Submit(mission));
    EXPECT_EQ(Me().GetGold() - gold, 2 * row.rewardGold) << "for the tenth of its day";
    EXPECT_EQ(Me().GetMissionProgress(), 0);
    EXPECT_NE(Daily(), 0);
}

TEST_F(Missions, ThoseThatHeHasPaidForComeBeforeThoseOfTheNextDay) {
    Give("Money 100, DailyMissionProgress 9");
    EXPECT_TRUE(GiveUp(Daily()));
    caller.Ask(CGRefreshDailyMissionRequest{});
    ASSERT_EQ(Me().GetMoney(), 0) << "he has paid";
    EXPECT_TRUE(GiveUp(Daily()));
    JumpAhead(2 * ApiDateTime::secondsOfDay);
    Me();
    for (int place = 1; place < 10; ++place) {
        EXPECT_EQ(Me().GetMissionProgress(), place);
        EXPECT_TRUE(GiveUp(Daily()));
    }
    EXPECT_EQ(Me().GetMissionProgress(), 0);
    EXPECT_NE(Daily(), 0);
}

}  // namespace
