// What players get for coming, staying and being VIPs, each of it once.
#include <sstream>

#include "RulesTest.h"
#include "core/ApiDateTime.h"
#include "core/InitValueDefs.h"
#include "protocol/gifts.h"
#include "protocol/mail.h"
#include "protocol/signin.h"

namespace {

class Gifts : public RulesTest {
protected:
    static std::int64_t SecondsAt(const char* time) {
        std::tm parts{};
        std::istringstream(time) >> std::get_time(&parts, "%Y-%m-%d %H:%M");
        return std::int64_t(ApiDateTime::SecondsFromBegin(parts));
    }
    /// As if nobody had been there in between.
    void SetClock(const char* time) {
        std::ofstream(folder / "clock.txt") << SecondsAt(time) - std::time(nullptr);
        caller.Ask(CGHeartBeatRequestData{});
    }
    int SignIns() {
        int taken = 0;
        for (int day = -1; day <= 9; ++day) {
            taken += caller.Ask(CGDailySigninRequest{day, ""}).eResult == GCDailySigninResult::EResult::Success;
        }
        return taken;
    }
};

TEST_F(Gifts, EachDayOpensItsRewardsOnceWhateverTheCalendarDoes) {
    Give(fmt::format("rct {}", SecondsAt("2030-12-30 23:50")));
    constexpr struct {
        const char *what, *time;
        bool checksIn;
        int signIns;
    } cases[] = {{"the first day", "2030-12-30 23:55", true, 1},
                 {"the same day", "2030-12-30 23:59", false, 0},
                 {"midnight", "2030-12-31 00:00", true, 1},
                 {"the new year", "2031-01-01 00:00", true, 1},
                 {"one day left out", "2031-01-03 12:00", true, 2},
                 {"the clock set back by hours", "2031-01-03 01:00", false, 0},
                 {"the clock set back by days", "2031-01-01 12:00", true, 0},
                 {"a month later", "2031-02-03 12:00", true, 2},
                 {"nothing left of the first week", "2031-02-04 12:00", true, 0}};
    for (const auto& [what, time, checksIn, signIns] : cases) {
        SetClock(time);
        EXPECT_EQ(caller.Ask(CGDailyCheckRequest{}).bSuccess, checksIn) << what;
        EXPECT_FALSE(caller.Ask(CGDailyCheckRequest{}).bSuccess) << what;
        EXPECT_EQ(SignIns(), signIns) << what;
    }
}

TEST_F(Gifts, TheCalendarBeginsAnewOnTheDayAfterItsLast) {
    const int days = int(TemplateDailyCheck::Instance().GetAllDailyCheckData().size());
    SetClock("2031-01-31 12:00");
    Give(fmt::format("DailyCheckNum {}", days - 1));
    EXPECT_TRUE(caller.Ask(CGDailyCheckRequest{}).bSuccess);
    EXPECT_FALSE(caller.Ask(CGDailyCheckRequest{}).bSuccess);
    SetClock("2031-02-01 12:00");
    EXPECT_TRUE(caller.Ask(CGDailyCheckRequest{}).bSuccess);
}

TEST_F(Gifts, TimeOnlineBringsOneAfterTheOtherAndEachDayAnew) {
    constexpr struct {
        const char *what, *time;
        bool isReady;
    } cases[] = {{"just there", "2030-12-31 12:00", false},
                 {"four minutes", "2030-12-31 12:04", false},
                 {"five minutes", "2030-12-31 12:05", true},
                 {"the clock set back", "2030-12-31 11:00", false},
                 {"an hour of sleep", "2030-12-31 12:00", false},
                 {"eight minutes more", "2030-12-31 12:04", false},
                 {"ten minutes more", "2030-12-31 12:06", true},
                 {"the next day", "2031-01-01 12:00", false},
                 {"four minutes of that day", "2031-01-01 12:04", false},
                 {"five minutes of that day", "2031-01-01 12:05", true}};
    for (const auto& [what, time, isReady] : cases) {
        SetClock(time);
        EXPECT_EQ(caller.Ask(CGFetchOneDayGiftRequest{}).bOK, isReady) << what;
        EXPECT_FALSE(caller.Ask(CGFetchOneDayGiftRequest{}).bOK) << what;
    }
}

TEST_F(Gifts, ACodeCountsOnceAndUntilItsEnd) {
    using enum GCExternalActivationResult::EResult;
    SetClock("2030-12-31 12:00");
    const std::pair<const char*, GCExternalActivationResult::EResult> cases[] = {
        {"", Invalid}, {"WELCOME", Success}, {"WELCOME", Validated}, {"OPENING", OutOfTime}};
    for (const auto& [code, result] : cases) {
        EXPECT_EQ(caller.Ask(CGExternalActivationRequest{code}).eResult, result) << code;
    }
    EXPECT_EQ(Me().Count(InitValueDefs::cExternalActivationItemID), 1);
}

TEST_F(Gifts, TheFirstPaymentBringsOneMore) {
    using enum GCPayFirstRewardResult::EPayFirstRewardResult;
    EXPECT_EQ(caller.Ask(CGPayFirstRewardRequest{}).eResult, NoPay);
    Give("vex 10");
    EXPECT_EQ(caller.Ask(CGPayFirstRewardRequest{}).eResult, Success);
    EXPECT_EQ(caller.Ask(CGPayFirstRewardRequest{}).eResult, RepeatReward);
    std::vector<std::int64_t> pieces;
    const Owned me = Me();
    for (const ABagCell* const cell : me.bag.AllCells()) {
        if (APropDataLoader::Instance().Find<AEquipContent>(cell->ContentID)) pieces.push_back(cell->ContentID);
    }
    EXPECT_EQ(pieces, std::vector<std::int64_t>{450102}) << "the wings that fit him";
}

TEST_F(Gifts, WhatWasPaidInAllBringsOneRewardAfterTheOther) {
    const auto fetch = [&] {
        return caller.Ask(CGPayPlusRewardsRequest{}).eResult == GCPayPlusRewardsResult::EResult::Success;
    };
    Give("tpr 9999");
    EXPECT_FALSE(fetch());
    Give("tpr 50000");
    EXPECT_TRUE(fetch());
    EXPECT_EQ(Me().Count(160054), 1);
    EXPECT_TRUE(fetch());
    EXPECT_EQ(Me().Count(160055), 1);
    EXPECT_FALSE(fetch());
}

TEST_F(Gifts, AMonthCardBringsDiamondsOnThirtyDaysAndTheNextOneFollows) {
    const auto fetch = [&] { return caller.Ask(CGPayCouponRequest{}).eResult == GCPayCouponResult::EResult::Success; };
    EXPECT_FALSE(fetch()) << "without a card";
    SetClock("2030-12-30 23:59");
    Give("pc 1, Money 0");
    constexpr struct {
        const char *what, *time;
        bool isOpen;
    } cases[] = {{"the first day", "2030-12-30 23:59", true},
                 {"midnight", "2030-12-31 00:00", true},
                 {"the same day", "2030-12-31 23:59", false},
                 {"the new year", "2031-01-01 00:00", true},
                 {"days left out", "2031-01-09 12:00", true}};
    for (const auto& [what, time, isOpen] : cases) {
        SetClock(time);
        EXPECT_EQ(fetch(), isOpen) << what;
        EXPECT_FALSE(fetch()) << what;
    }
    EXPECT_EQ(Me().diamonds, 400);
    Give("pcd 29");
    SetClock("2031-01-10 12:00");
    EXPECT_TRUE(fetch());
    SetClock("2031-01-11 12:00");
    EXPECT_FALSE(fetch()) << "it is used up";
}

TEST_F(Gifts, EachTurnOfTheWheelCostsMoreCardsUntilTheNextDay) {
    constexpr int card = InitValueDefs::cPayLotteryCardID;
    const auto turn = [&] { return caller.Ask(CGPayLotteryRequest{}); };
    using enum GCPayLotteryResult::EResult;
    SetClock("2030-12-31 12:00");
    const std::vector<ItemInfo> offered = caller.Ask(CGPayLotteryListRequest{}).lItems;
    EXPECT_EQ(offered.size(), 10u);
    EXPECT_EQ(turn().eResult, NotEnoughLotteryCard);
    Give(fmt::format("item {} 80", card));
    for (const int left : {60, 20}) {
        const GCPayLotteryResult result = turn();
        ASSERT_EQ(result.eResult, Success);
        EXPECT_LT(std::size_t(result.targetSlot), offered.size());
        EXPECT_EQ(Me().Count(card), left);
    }
    EXPECT_EQ(turn().eResult, NotEnoughLotteryCard);
    SetClock("2031-01-01 12:00");
    EXPECT_EQ(turn().eResult, Success);
}

TEST_F(Gifts, EveryVipLevelBringsItsRewardOnceByLetterWhenTheBagIsFull) {
    const auto fetch = [&](int level) {
        return caller.Ask(CGFetchVipRewardRequest{level}).eResult == GCFetchVipRewardResult::EResult::Success;
    };
    EXPECT_FALSE(fetch(1));
    Give("VipLevel 2");
    for (const int level : {-1, 0, 3, 34}) EXPECT_FALSE(fetch(level)) << level;
    EXPECT_TRUE(fetch(2));
    EXPECT_FALSE(fetch(2));
    Give("item 160008 -3");
    FillBag();
    EXPECT_TRUE(fetch(1));
    EXPECT_EQ(Me().Count(160008), 0);
    EXPECT_FALSE(caller.Pushed<GCNewMailNotify>().empty());
    EXPECT_EQ(caller.Pushed<GCGameMessage>().back().content, "gift_by_letter");
}

TEST_F(Gifts, EveryVipLevelBringsItsEnergyAndItsCellsOfTheBagOnce) {
    constexpr struct {
        const char* gifts;
        int energy, cells;
    } cases[] = {{"VipLevel 1", 10, 30},
                 {"VipLevel 3", 20 + 30, 40},
                 {"VipLevel 0", 0, 40},
                 {"VipLevel 3", 0, 40},
                 {"VipLevel 30", 40 + 50 + 60 + 70 + 80 + 90 + 100, 75}};
    for (const auto& [gifts, energy, cells] : cases) {
        const int before = Number(ParamNameDefs::Energy);
        Give(gifts);
        EXPECT_EQ(Number(ParamNameDefs::Energy) - before, energy) << gifts;
        EXPECT_EQ(Me().bag.CurrentCellCount, cells) << gifts;
    }
}

}  // namespace
