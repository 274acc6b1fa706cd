// What the local server gives for other money, and how often.
#include "protocol/shops.h"
#include "protocol/signin.h"
#include "server/RulesTest.h"

namespace {

class Exchanges : public RulesTest {
protected:
    struct Purse {
        std::int64_t gold, diamonds;
        int prestige;
        bool operator==(const Purse&) const = default;
    };
    Purse Told() {
        caller.Ask(CGHeartBeatRequestData{});
        for (const auto& params : caller.Pushed<ParamUpdateList>()) {
            for (const ParamUpdate& param : params.lParams) me.SetParamValue(param);
        }
        return {me.GetGold(), me.GetMoney(), me.GetPrestige()};
    }
    AAvatarClient me;
};

TEST_F(Exchanges, EachTakesItsPriceAndBringsWhatItsScreenForetells) {
    using enum GCExchangeGoldResult::EResult;
    using enum CGExchangeGoldRequest::EType;
    const struct {
        const char* gifts;
        CGExchangeGoldRequest::EType type;
        int offer;
        GCExchangeGoldResult::EResult result;
        Purse left;
    } cases[] = {
        {"level 30, Gold 0, Money 5, VipLevel 1", CGExchangeGoldRequest::EType::Gold, 0, Success, {150860, 5, 0}},
        {"Money 1", CGExchangeGoldRequest::EType::Gold, 0, NotEnoughMoney, {150860, 1, 0}},
        {"Money 5", CGExchangeGoldRequest::EType::Gold, 0, Success, {301720, 3, 0}},
        {"Money 50", CGExchangeGoldRequest::EType::Gold, 0, LowVipLevel, {301720, 50, 0}},
        {"Gold 99999", Prestige, 0, NotEnoughGold, {99999, 50, 0}},
        {"Gold 100001", Prestige, 0, Success, {1, 50, 100}},
        {"Money 500", Prestige, 1, LowVipLevel, {1, 500, 100}},
        {"VipLevel 2", Prestige, 1, Success, {1, 480, 600}},
        {"VipLevel 6, Money 199", Prestige, 2, NotEnoughMoney, {1, 199, 600}},
        {"Money 200", Prestige, 2, Success, {1, 0, 5600}},
        {"Money 200", Prestige, 3, Failed, {1, 200, 5600}},
        {"Money 200", Prestige, -1, Failed, {1, 200, 5600}},
        {"Money 200", Gold2, 0, Failed, {1, 200, 5600}},
    };
    for (const auto& each : cases) {
        Give(each.gifts);
        EXPECT_EQ(caller.Ask(CGExchangeGoldRequest{each.type, each.offer}).eResult, each.result) << each.gifts;
        EXPECT_TRUE(Told() == each.left) << each.gifts;
    }
}

TEST_F(Exchanges, TheMineIsForVipsAndOpensAFewTimesADay) {
    using enum GCGoldMineResult::EResult;
    const auto open = [&] { return caller.Ask(CGGoldMineRequest{CGGoldMineRequest::EType::Open}).eResult; };
    Give("Gold 0, Money 99");
    EXPECT_EQ(open(), LowVip);
    Give("VipLevel 1, bgmc 1");
    EXPECT_EQ(open(), NotEnoughMoney);
    Give("Money 300");
    EXPECT_EQ(open(), OpenSuccess);
    EXPECT_EQ(open(), LowVip);
    EXPECT_TRUE((Told() == Purse{999999, 200, 0}));
    JumpAhead(ApiDateTime::secondsOfDay);
    Give("Gold 0");  // when that is done, the clock was set, too
    EXPECT_EQ(open(), OpenSuccess);
}

/// He may have no button left that asks for more.
TEST_F(Exchanges, WhoeverPlaysOverMidnightIsToldOfTheNewDay) {
    Give("VipLevel 1, ExchargeGoldCount 3, epc 2, bgmc 2, eec 1");
    Told();
    const std::size_t told = caller.Pushed<ParamUpdateList>().size();
    JumpAhead(ApiDateTime::secondsOfDay);
    Await<ParamUpdateList>(caller, told + 1);  // without a word from him
    Told();
    EXPECT_EQ(me.GetExchangeCount(), 0);
    EXPECT_EQ(me.GetLastExchangePrestigeCount(), 2);
    EXPECT_EQ(me.GetLastGoldMinerCount(), 2);
    EXPECT_EQ(me.GetLastDevilTreasureCount(), 1);
}

}  // namespace
