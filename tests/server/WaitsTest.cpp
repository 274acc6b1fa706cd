// What has to wait on the local server after its clock was set back, and what was paid for.
#include <functional>

#include "core/typeParser.h"
#include "protocol/arena.h"
#include "protocol/duels.h"
#include "protocol/endlesstower.h"
#include "protocol/gifts.h"
#include "protocol/king.h"
#include "protocol/levels.h"
#include "protocol/quiz.h"
#include "protocol/shops.h"
#include "protocol/signin.h"
#include "protocol/worldboss.h"
#include "server/RulesTest.h"

namespace {

constexpr int hour = 60, day = 24 * hour;  // minutes

class Waits : public RulesTest {
protected:
    /// The quiz and the dragon are there.
    Waits() {
        SetTime(minute);
        Give("level 20, Money 9999");
    }

    template <class Request>
    std::string Result(const Request& request) {
        return NameOf(caller.Ask(request).eResult);
    }
    /// How often he has been told so, after some more of the server's ticks.
    template <class Record>
    std::size_t Told() {
        for (int tick = 0; tick < 3; ++tick) Give("Energy 10");
        return caller.Pushed<Record>().size();
    }
    std::string Answer() {
        const GCGuessWhatStatusResult quiz = caller.Ask(CGGuessWhatStatusRequest{});
        const std::vector<int> questions = typeParser::StringToArray(quiz.sQuestions, ',');
        return Result(CGGuessWhatAnswerRequest{questions.at(std::size_t(quiz.iAnswerQuestionNum)), true});
    }
    std::string Revive() { return Result(CGAvatarRevivedRequest{CGAvatarRevivedRequest::EType::WoldBoss}); }

    int minute = 15;
};

TEST_F(Waits, AreOverWhenTheClockIsSetBack) {
    constexpr std::int64_t weakest = 34;
    constexpr int forest = 10069;
    std::size_t told = 0;
    const struct {
        const char* what;
        std::function<void()> begin;
        std::function<bool()> isOver;
    } waits[] = {
        {"the rest between duels", [&] { EXPECT_EQ(Result(ArenaChallengeRequest{weakest}), "Succ"); },
         [&] { return Result(ArenaChallengeRequest{weakest}) == "Succ"; }},
        {"the same, and what its end costs", [&] { Result(ArenaChallengeRequest{weakest}); },
         [&] {
             using enum BuyArenaCoolDownResult::ECoolDownResult;
             return caller.Ask(BuyArenaCoolDownRequest{}).iResult == int(CoolDownOver);
         }},
        {"a wrong answer",
         [&] {
             while (Answer() != "Wrong") continue;
         },
         [&] { return Answer() != "InColdTime"; }},
        {"an attempt on the throne", [&] { EXPECT_EQ(Result(CGKingGameBetrayRequest{}), "Success"); },
         [&] { return Result(CGKingGameBetrayRequest{}) == "Success"; }},
        {"a fall before the dragon",
         [&] {
             EXPECT_EQ(Result(CGStartWorldBossRequest{}), "Success");
             for (int blow = 0; blow < 20; ++blow) caller.Ask(CGCombatWithWorldBossRequest{0, 0, false});
             Give("Money 0");
             EXPECT_EQ(Revive(), "NotEnoughMoney");
         },
         [&] { return Revive() == "Success"; }},
        {"the next floor of a sweep",
         [&] {
             caller.Ask(CGTowerStopRushRequest{});
             Give("TowerCurCount 0, TowerMaxCount 20");
             EXPECT_EQ(Result(CGTowerRushRequest{}), "Success");
             told = Told<GCTowerRushNotify>();
         },
         [&] {
             SetTime(minute, 31);
             return Told<GCTowerRushNotify>() > told;
         }},
        {"the search for an opponent",
         [&] {
             told = caller.Pushed<GCPVPMatchSuccessInform>().size();
             caller.Ask(CGPVPStartMatchRequest{});
         },
         [&] {
             SetTime(minute, 9);
             return Told<GCPVPMatchSuccessInform>() > told;
         }},
        {"the way out of a level", [&] { EXPECT_EQ(Result(CGEnterLevelRequest{forest}), "Success"); },
         [&] {
             SetTime(minute, 9);
             caller.Ask(CGMoveRequestData{1, 2, 1.5f, 3});
             return caller.Ask(CGLevelEndRequest{forest, 3}).starNum == 0;
         }},
    };
    while (caller.Ask(CGKingGameRequest{}).kingID == 0) SetTime(minute += 2);
    minute = 35;
    for (const int back : {hour, day}) {
        for (const auto& [what, begin, isOver] : waits) {
            SetTime(minute += 10);
            Give("Money 9999");
            begin();
            SetTime(minute -= back);
            EXPECT_TRUE(isOver()) << what << ", " << back << " minutes back";
            minute += back;
        }
    }
}

TEST_F(Waits, NothingPaidIsLostWhenTheClockIsSetBack) {
    const auto offered = [&] {
        std::vector<int> goods;
        for (const auto& each : caller.Ask(CGRandomShopListRequest{}).lGoodsData) goods.push_back(each.goodsID);
        return goods;
    };
    EXPECT_TRUE(caller.Ask(CGRandomShopRefreshListRequest{}).bOK);
    const std::vector<int> paid = offered();
    Result(CGStartWorldBossRequest{});
    EXPECT_EQ(Result(CGWorldBossBuyBuffRequest{}), "Success");
    const std::size_t told = Told<GCRandomShopListResult>();
    SetTime(minute - day);
    EXPECT_EQ(Told<GCRandomShopListResult>(), told);
    EXPECT_EQ(offered(), paid);
    EXPECT_EQ(caller.Ask(CGStartWorldBossRequest{}).buffBuyTime, 1);
    SetTime(minute - day + hour, 1);
    EXPECT_GT(Told<GCRandomShopListResult>(), told) << "an hour later there are others";
}

TEST_F(Waits, WhoWasMadeWhileTheClockWasAheadHasHisFirstGift) {
    Give(fmt::format("rct {}", ApiDateTime::SecondsFromBegin() + 400 * ApiDateTime::secondsOfDay));
    caller.Ask(CGSelectAvatarRequestData{avatar});
    EXPECT_EQ(Result(CGDailySigninRequest{1, ""}), "Success");
}

}  // namespace
