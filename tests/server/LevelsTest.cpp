// Levels as the local server opens, counts and rewards them.
#include "core/InitValueDefs.h"
#include "data/Levels.h"
#include "protocol/endlesstower.h"
#include "protocol/levels.h"
#include "protocol/mail.h"
#include "protocol/signin.h"
#include "protocol/sweep.h"
#include "server/RulesTest.h"

namespace {

constexpr int forest = 10069, wolfDen = 10070, wolfKing = 11001, treasury = 11015, chest = 20012;

class LevelRules : public RulesTest {
protected:
    std::string Enter(int level) { return NameOf(caller.Ask(CGEnterLevelRequest{level}).eResult); }
    /// Gives the stars that the server counts.
    int End(int level, int stars = 3) { return caller.Ask(CGLevelEndRequest{level, stars}).starNum; }
    std::size_t Draw(bool all = false) { return caller.Ask(CGFetchOneLevelRewardRequest{all}).lRewards.size(); }
    std::string Buy(int count) {
        return NameOf(caller.Ask(CGBuySubLevelCountRequest{CGBuySubLevelCountRequest::EType::Elite, count}).eResult);
    }
};

TEST_F(LevelRules, OnlyAVictoryCountsAndOnlyOnce) {
    EXPECT_EQ(End(forest), 0) << "he was never there";
    EXPECT_EQ(Enter(wolfDen), "LowLevel");
    EXPECT_EQ(Enter(forest), "Success");
    EXPECT_EQ(End(wolfDen), 0) << "he was elsewhere";
    EXPECT_EQ(Enter(forest), "Success");
    EXPECT_EQ(End(forest, 0), 0) << "he fell";
    EXPECT_EQ(Draw(), 0u);
    Give("level 3");
    EXPECT_EQ(Enter(wolfDen), "LowLevel") << "the one before it isn't won";

    EXPECT_EQ(Enter(forest), "Success");
    EXPECT_EQ(End(forest, 2), 2);
    const std::int64_t gold = Me().gold;
    EXPECT_EQ(End(forest, 3), 2) << "the answer was lost on the way";
    EXPECT_EQ(Me().gold, gold);
    EXPECT_EQ(Draw(), 1u);
    EXPECT_EQ(Draw(true), 1u);
    EXPECT_EQ(Draw(true), 0u) << "a card for each star";
    EXPECT_EQ(Enter(wolfDen), "Success");
}

TEST_F(LevelRules, CardsForWhichTheBagHasNoRoomAndThoseThatWereLeftComeByMail) {
    const auto letters = [&](Caller& reader) {
        return reader.Ask(CGSelectMailListRequest{int(MailConstDefine::EMailType::System)}).vMailInfos.size();
    };
    FillBag();
    Enter(forest);
    End(forest);
    const std::size_t before = letters(caller);
    EXPECT_EQ(Draw(true), 3u);
    const std::size_t drawn = letters(caller);
    EXPECT_GT(drawn, before);
    Enter(forest);
    EXPECT_EQ(letters(caller), drawn) << "all had been turned over";

    End(forest);
    Caller again(server.address + "/game");  // his connection was lost
    again.ComeBack("device", avatar);
    EXPECT_EQ(letters(again), drawn + 1);
    EXPECT_TRUE(again.Ask(CGFetchOneLevelRewardRequest{true}).lRewards.empty());
}

TEST_F(LevelRules, WhatMonstersDropComesInOneLetterWhenTheBagIsFull) {
    const auto letters = [&] {
        return caller.Ask(CGSelectMailListRequest{int(MailConstDefine::EMailType::System)}).vMailInfos;
    };
    const LevelAStruct& level = *TemplateLevelA::Instance().GetLevelAByID(forest);
    FillBag();
    const std::size_t before = letters().size();
    std::size_t picked = 0;
    while (picked < 2) {
        Give("Energy 200");
        ASSERT_EQ(Enter(forest), "Success");
        for (const auto& [monster, count] : level.Monsters()) {
            for (int i = 0; i < count; ++i) caller.Ask(CGMonsterDeathRequest{monster});
        }
        caller.Ask(CGHeartBeatRequestData{});  // by now he has heard of all
        const auto drops = caller.Pushed<GCDropResultInform>();
        for (; picked < drops.size(); ++picked) {
            EXPECT_EQ(caller.Ask(CGPickPropRequest{drops[picked].iDropResultID}).eResult,
                      GCPickPropResult::EResult::Success);
        }
    }
    ASSERT_EQ(letters().size(), before + 1);
    caller.Ask(CGSellPropRequestData{Me().bag.CurrentCellCount, 1});
    EXPECT_EQ(caller.Ask(CGExtractMailAttachmentRequest{letters()[0].iMailID}).iResult, 0);
    EXPECT_EQ(Me().Count(level.dropItem1), int(picked));
}

TEST_F(LevelRules, RunsEndUntilTheNextDayAndMoreCanBeBought) {
    Give("level 20, beaten 10076, VipLevel 0, Money 25");
    for (int run = 0; run < 3; ++run) {
        ASSERT_EQ(Enter(wolfKing), "Success");
        End(wolfKing);
    }
    EXPECT_EQ(Enter(wolfKing), "NotEnoughTimes");
    EXPECT_EQ(Buy(1), "LowVip");
    Give("VipLevel 8");
    EXPECT_EQ(Buy(3), "NotEnoughMoney");
    EXPECT_EQ(Buy(-1), "LowVip");
    EXPECT_EQ(Buy(2), "Success");
    ASSERT_EQ(Enter(wolfKing), "Success");
    End(wolfKing);
    EXPECT_EQ(Number(ParamNameDefs::ZentroLevelCount), 1);
    JumpAhead(ApiDateTime::secondsOfDay);
    for (int run = 0; run < 4; ++run) {
        ASSERT_EQ(Enter(wolfKing), "Success") << "with the one that he had bought and not used";
        End(wolfKing);
    }
    EXPECT_EQ(Enter(wolfKing), "NotEnoughTimes");
}

TEST_F(LevelRules, NoClockThatIsSetBackBringsADayAgain) {
    constexpr std::int64_t hour = 3600;
    const std::int64_t untilMidnight =
        ApiDateTime::secondsOfDay - std::int64_t(ApiDateTime::SecondsFromBegin()) % ApiDateTime::secondsOfDay;
    constexpr struct {
        const char* what;
        std::int64_t afterMidnight;
        bool isNew;
    } cases[] = {{"the evening", -hour, false},
                 {"midnight", hour, true},
                 {"the hour before it once more", -hour / 2, false},
                 {"and midnight, too", hour, false},
                 {"a day later", ApiDateTime::secondsOfDay + hour, true}};
    Give("Energy 7");
    for (const auto& [what, afterMidnight, isNew] : cases) {
        JumpAhead(untilMidnight + afterMidnight);
        Give("Gold 1");  // once the clock is set
        caller.Ask(CGSelectAvatarRequestData{avatar});
        EXPECT_EQ(Number(ParamNameDefs::Energy) > 7, isNew) << what;
        Give("Energy 7");
    }
}

TEST_F(LevelRules, WhoReportsHisPlaceInTheCityHasLeftHisLevel) {
    Caller friendly(server.address + "/game");
    friendly.Enter("friend", "Wren");
    const auto last = [&] {
        GCMoveResultData told;
        for (const auto& move : friendly.Pushed<GCMoveResultData>()) {
            if (move.movingAvatar && move.movingAvatar->avatarID == avatar) told = move;
        }
        return told;
    };
    Enter(forest);
    while (!last().bOut) Caller::Listen();
    JumpAhead(10);
    Give("Gold 1");  // once the clock is set
    caller.Ask(CGMoveRequestData{1, 2, 1.5f, 3});
    while (!last().bIn) Caller::Listen();
    EXPECT_EQ(End(forest), 0);
}

TEST_F(LevelRules, TheTowerGoesUpFloorByFloorAndTheTreasuryPaysByTheChest) {
    Give("level 20");
    const auto next = [&] { return caller.Ask(CGEnterTowerRequest{}).levelID; };
    EXPECT_EQ(next(), 70001);
    EXPECT_EQ(Enter(70002), "LowLevel");
    EXPECT_EQ(Enter(70001), "Success");
    EXPECT_EQ(End(70001), 3);
    EXPECT_EQ(next(), 70002);
    EXPECT_EQ(Enter(70001), "LowLevel");

    ASSERT_EQ(Enter(treasury), "Success");
    for (int i = 0; i < 3; ++i) caller.Ask(CGMonsterDeathRequest{chest, 0, 0, 0});
    for (int i = 0; i < 9; ++i) caller.Ask(CGMonsterDeathRequest{20001, 0, 0, 0});  // there are none
    const GCLevelEndResult result = caller.Ask(CGLevelEndRequest{treasury, 2});
    ASSERT_EQ(result.rewards.size(), 1u);
    EXPECT_EQ(result.rewards[0].num, 80'000 / 4) << "for three of twelve";
}

TEST_F(LevelRules, WhatCostsNothingPaysOnceAndCantBeSwept) {
    constexpr int firstFight = 60001;
    ASSERT_EQ(Enter(firstFight), "Success");
    EXPECT_EQ(End(firstFight), 3);
    EXPECT_EQ(Draw(true), 3u) << "a card for each star";
    const std::int64_t gold = Me().gold;
    ASSERT_EQ(Enter(firstFight), "Success");
    EXPECT_EQ(End(firstFight), 3);
    EXPECT_EQ(Draw(true), 0u);
    EXPECT_EQ(caller.Ask(CGRushLevelRequest{firstFight}).eResult, GCRushLevelResult::EResult::Failed);
    EXPECT_EQ(Me().gold, gold);
}

TEST_F(LevelRules, ARevivalTakesAnItemThenDiamonds) {
    Give("Money 60");
    Enter(forest);
    const auto revive = [&] {
        return std::string(NameOf(caller.Ask(CGAvatarRevivedRequest{CGAvatarRevivedRequest::EType::Normal}).eResult));
    };
    EXPECT_EQ(revive(), "Success");
    EXPECT_EQ(Me().Count(InitValueDefs::cReviveItemID), 0);
    EXPECT_EQ(revive(), "Success");
    EXPECT_EQ(revive(), "NotEnoughMoney");
}

}  // namespace
