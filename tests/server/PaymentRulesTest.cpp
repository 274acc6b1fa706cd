// What the server gives for money, and for what only looks like it.
#include <nlohmann/json.hpp>

#include "LogCapture.h"
#include "core/Base64.h"
#include "engine/ReplaceFile.h"
#include "protocol/gifts.h"
#include "protocol/payments.h"
#include "protocol/signin.h"
#include "server/RulesTest.h"

namespace {

using Decision = GCUpdateOrderResult::EUpdateOrderResult;

class PaymentRules : public RulesTest {
protected:
    /// What the store has sold, each under its own receipt: the number of the transaction.
    void Sell(std::initializer_list<const char*> products) {
        nlohmann::json paid = nlohmann::json::array();
        for (const char* const product : products) {
            const std::string id = std::to_string(paid.size());
            paid.push_back({{"id", "T" + id}, {"product", product}, {"order", ""}, {"receipt", id}});
        }
        engine::ReplaceFile(folder / "payments.json", paid.dump());
    }
    std::string Order(int product, int count = 1) {
        return caller.Ask(CGCreateOrderRequest{product, count, ""}).sOrderID;
    }
    Decision Show(const std::string& order, const std::string& receipt) {
        return caller.Ask(CGUpdateOrderRequest{order, EOrderStatus::Verifying, "#APPLEPAY#" + receipt}).eResult;
    }
    /// As the player was told.
    std::unique_ptr<AAvatarClient> Told() { return ToldTo(caller); }
    static std::unique_ptr<AAvatarClient> ToldTo(Caller& who) {
        who.Ask(CGHeartBeatRequestData{});
        auto told = std::make_unique<AAvatarClient>();
        for (const auto& params : who.Pushed<ParamUpdateList>()) {
            for (const ParamUpdate& param : params.lParams) told->SetParamValue(param);
        }
        return told;
    }
};

TEST_F(PaymentRules, TakeEachPaymentAndEachOrderOnce) {
    Sell({"game.diamonds.60", "game.diamonds.60", "game.diamonds.300"});
    const std::string first = Order(1), second = Order(1);
    EXPECT_EQ(Show(first, "forged"), Decision::Fail);
    EXPECT_EQ(Show("A1", "0"), Decision::Fail);
    EXPECT_EQ(Show(first, "2"), Decision::VerifyFailed) << "paid for something else";
    EXPECT_EQ(Show(first, "0"), Decision::Success);
    EXPECT_EQ(Show(first, "0"), Decision::Success);
    EXPECT_EQ(Show(second, "0"), Decision::VerifyFailed);
    EXPECT_EQ(Show(first, "1"), Decision::VerifyFailed);
    EXPECT_EQ(Told()->GetMoney(), 500 + 60 + 60);
    EXPECT_EQ(Show(second, "1"), Decision::Success);
    EXPECT_EQ(Told()->GetMoney(), 500 + 60 + 60 + 60) << "the gift comes with the first one";
    EXPECT_EQ(Told()->GetTotalPayRMB(), 1200);
    EXPECT_EQ(Told()->GetVipExp(), 120);
    EXPECT_EQ(Told()->GetVipLevel(), 1);
    EXPECT_EQ(Told()->LookupBuyTimesByProductID(1), 2);
}

TEST_F(PaymentRules, TakeNoPaymentOfADeletedAvatarAgain) {
    Sell({"game.diamonds.60"});
    EXPECT_EQ(Show(Order(1), "0"), Decision::Success);
    caller.Ask(CGReturnAvatarPanelRequestData{});
    EXPECT_EQ(caller.Ask(CGDeleteAvatarRequest{avatar}).eResult, GCDeleteAvatarResult::EResult::Success);
    EXPECT_EQ(caller.Ask(CGDeleteAvatarRequest{avatar}).eResult, GCDeleteAvatarResult::EResult::AlreadyDeleted);
    caller.Enter("device", "Gwen");
    EXPECT_EQ(Show(Order(1), "0"), Decision::VerifyFailed);
}

TEST_F(PaymentRules, GiveWhatWasPaidForAndNotWhatWasOrdered) {
    Sell({"game.diamonds.60"});
    EXPECT_EQ(Show(Order(1, 99), "0"), Decision::Success);
    EXPECT_EQ(Told()->GetMoney(), 500 + 60 + 60);
    // At a channel, of which the server hears by itself.
    nlohmann::json paid;
    for (const std::string& order : {Order(6, 99), Order(1, 99)}) {
        paid.push_back({{"id", order}, {"product", "game.diamonds.60"}, {"order", order}});
    }
    engine::ReplaceFile(folder / "payments.json", paid.dump());
    EXPECT_EQ(Await<GCPayOrderInform>(caller).eResult, GCPayOrderInform::EPayOrderResult::VerifyFailed);
    EXPECT_EQ(Await<GCPayOrderInform>(caller, 2).eResult, GCPayOrderInform::EPayOrderResult::Success);
    EXPECT_EQ(Told()->GetMoney(), 500 + 60 + 60 + 60);
}

TEST_F(PaymentRules, ConfirmNothingThatCannotBeSaved) {
    const LogCapture log;
    Sell({"game.diamonds.60"});
    const std::filesystem::path obstacle = folder / "server.json.new";  // as if the disk was full
    std::filesystem::create_directory(obstacle);
    const std::string order = Order(1);
    EXPECT_EQ(Show(order, "0"), Decision::Verifying);
    EXPECT_EQ(Told()->GetMoney(), 500);
    std::filesystem::remove(obstacle);
    EXPECT_EQ(Show(order, "0"), Decision::Success);

    // What a channel has told is tried again without another word.
    std::filesystem::create_directory(obstacle);
    engine::ReplaceFile(folder / "payments.json",
                        nlohmann::json{{{"id", "C1"}, {"product", "game.diamonds.60"}, {"order", Order(1)}}}.dump());
    EXPECT_EQ(Await<GCPayOrderInform>(caller).eResult, GCPayOrderInform::EPayOrderResult::Verifying);
    std::filesystem::remove(obstacle);
    while (caller.Pushed<GCPayOrderInform>().back().eResult != GCPayOrderInform::EPayOrderResult::Success) {
        Caller::Listen();
    }
    server.Stop(SIGKILL);

    const LocalServer next(folder);
    Caller again(next.address + "/game");
    again.ComeBack("device", avatar);
    EXPECT_EQ(ToldTo(again)->GetMoney(), 500 + 60 + 60 + 60);
}

TEST_F(PaymentRules, TakeTheWordOfAPretendedReceiptFromAnotherMachine) {
    const auto receipt = [](const char* product, const std::filesystem::path& list) {
        return ToBase64(nlohmann::json{{"transaction", "T1"}, {"product", product}, {"list", list}}.dump());
    };
    EXPECT_EQ(Show(Order(1), receipt("game.diamonds.60", folder)), Decision::Fail) << "it isn't in the list here";
    EXPECT_EQ(Show(Order(1), receipt("game.diamonds.300", "")), Decision::VerifyFailed);
    EXPECT_EQ(Show(Order(1), receipt("game.diamonds.60", "")), Decision::Success);
    EXPECT_EQ(Show(Order(1), receipt("game.diamonds.60", "")), Decision::VerifyFailed) << "it was taken before";
}

TEST_F(PaymentRules, SellOneCardAtATimeAndKeepWhatWasPaidNevertheless) {
    Sell({"game.card.1", "game.card.2"});
    const std::string order = Order(7), other = Order(8);
    EXPECT_EQ(Show(order, "0"), Decision::Success);
    EXPECT_EQ(Told()->GetPayCouponID(), 1);
    EXPECT_EQ(Order(8), "");
    EXPECT_NE(caller.Ask(CGCreateOrderRequest{8, 1, "#APPLEPAY#"}).sOrderID, "") << "it is paid already";
    EXPECT_EQ(caller.Ask(CGCreateOrderRequest{1, 0, ""}).eResult, GCCreateOrderResult::ECreateOrderResult::Fail);
    EXPECT_EQ(Show(other, "1"), Decision::Success);
    EXPECT_EQ(Told()->GetPayCouponID(), 1);
    EXPECT_EQ(caller.Pushed<GCGameMessage>().back().content, "cardWaits");
    Give("pcd 29");
    caller.Ask(CGPayCouponRequest{});
    EXPECT_EQ(Told()->GetPayCouponID(), 2) << "it waits for the end of the first one";
}

}  // namespace
