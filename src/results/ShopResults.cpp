// Shops, orders and everything that payments bring.
#include "core/EventDefs.h"
#include "model/AAvatarClient.h"
#include "protocol/gifts.h"
#include "protocol/payments.h"
#include "protocol/shops.h"
#include "results/BillIdEvent.h"
#include "results/On.h"
#include "results/OnlineSubsystem.h"
#include "results/PaymentService.h"
#include "results/ShopEvents.h"

using AGameClient::myAvatar;
using namespace OnlineSubsystem;

namespace {

/// The payment knows what it means, and whether the player hears of it.
template <class Result>
void TellOrder(const Result& result) {
    // The code travels as a plain number, and OnOrderResult reads it by the codes of
    // GCPayOrderInform. So both records that come through here need the same numbers for the same
    // meanings.
    BillIdEvent bill{int(result.eResult), result.sOrderID};
    // Decided for each record type when compiling. Only iProductID is looked for, so a record that
    // has it must have iProductNum too; without it, the product fields of the bill stay as they
    // were made.
    if constexpr (requires { result.iProductID; }) {
        bill.productId = result.iProductID;
        bill.productNum = result.iProductNum;
    }
    PaymentService::Instance()->OnOrderResult(bill);
    // The payment has dealt with the result before any listener hears of it. Verifying is no
    // decision yet, so only the payment learns of it.
    if (result.eResult != decltype(result.eResult)::Verifying) Raise(EventDefs::UpdateOrderEvent, bill);
}

}  // namespace

// Ties the records of shops, payments, the lottery and rewards to what they change and tell.
// Several take a second When, since one code can need two effects.
void OnlineSubsystem::HandleShops() {
    On<GCRandomShopListResult>()
        .Do([](const GCRandomShopListResult& result) {
            myAvatar().randomShopComponentClient.ReceivedGoodsList(result);
        })
        .Raise(EventDefs::RandomShopListEvent);
    // After a purchase the event goes out and the list is requested anew; the answer comes in
    // through the handler above. The other codes listed only tell the player why nothing was
    // bought.
    On<GCRandomShopBuyResult>()
        .When({{"Success", Event(EventDefs::RandmoShopBuyEvent, &GCRandomShopBuyResult::eResult)},
               {"BagFull", "bagFull"},
               {"NotEnoughMoney", diamondNotEnough},
               {"NotEnoughGold", goldNotEnough},
               {"NotEnoughPrestige", prestigeNotEnough}})
        .When({{"Success", [] { net::CallInTurn(CGRandomShopListRequest{}); }}});
    On<GCRandomShopRefreshListResult>().When(
        &GCRandomShopRefreshListResult::bOK,
        {{true, Event(EventDefs::RandomShopRefreshList, &GCRandomShopRefreshListResult::bOK)},
         {false, diamondNotEnough}});
    On<GCNormalShopBuyResult>().When({{"Success", Event<GCNormalShopBuyResult>(EventDefs::NormalShopResultEvent)},
                                      {"NotEnoughGold", goldNotEnough},
                                      {"NotEnoughMoney", diamondNotEnough},
                                      {"FullBag", "bagFull"},
                                      {"Fail", "SystemError"},
                                      {"NotEnoughPrestige", prestigeNotEnough},
                                      {"NotEnoughItem", "BuyNotEnoughItem"}});
    // Success is listed with an empty action so that it doesn't fall to the second argument, which
    // takes the remaining codes. That one joins "eaResult" and the code into the key of the text,
    // so a new code needs a text of its own.
    On<GCExternalActivationResult>().When({{"Success", [] {}}}, {[](const GCExternalActivationResult& result) {
                                              CommonTip("eaResult" + NameOrNumber(result.eResult));
                                          }});
    On<GCFetchVipRewardResult>()
        .When({{"Success", "getRewardSuccess"}, {"Fail", "getRewardFail"}})
        .When({{"Success", Event(EventDefs::GetVipRewardEvent, &GCFetchVipRewardResult::vipLevel)}});

    // Doesn't go through TellOrder: a new order is raised as an event whatever its code, and
    // OnOrderResult isn't called for it here.
    On<GCCreateOrderResult>().Do([](const GCCreateOrderResult& result) {
        Raise(EventDefs::CreateOrderEvent,
              BillIdEvent{int(result.eResult), result.sOrderID, result.iProductID, result.iProductNum});
    });
    // The two ways in which news of an existing order arrives; both end in the same function, so
    // they are treated alike.
    On<GCUpdateOrderResult>().Do(TellOrder<GCUpdateOrderResult>);
    On<GCPayOrderInform>().Do(TellOrder<GCPayOrderInform>);
    On<GCVerifyReceiptResult>().RaiseAll(EventDefs::VerifyReceiptResultEvent);
    On<GCBuyProductSuccessInform>()
        .Do("goumaichenggong")
        .Raise(EventDefs::PaymentSuccessEvent, &GCBuyProductSuccessInform::iProductID);

    On<GCPayLotteryListResult>()
        .Do([](const GCPayLotteryListResult& result) { DataManager::LotteryItems = result.lItems; })
        .Raise(EventDefs::PayLottleList, &GCPayLotteryListResult::lItems);
    // The event is raised for every code. A win on slot 5 brings 5, anything else -1; without
    // enough cards the player gets the tip and the wheel gets -1. Raised on success alone, the
    // wheel would go on waiting.
    On<GCPayLotteryResult>()
        .When({{"NotEnoughLotteryCard", "notEnoughLotteryCard"}})
        .Do([](const GCPayLotteryResult& result) {
            const bool isWon = result.eResult == GCPayLotteryResult::EResult::Success;
            Raise(EventDefs::PayLottleResult, isWon ? result.targetSlot : -1);  // the wheel waits for it
        });
    // Only a success replaces the stored items; otherwise the former ones stay in use.
    On<GCPayLotteryRefreshResult>().When({{"Success",
                                           [](const GCPayLotteryRefreshResult& result) {
                                               DataManager::LotteryItems = result.lItems;
                                               Raise(EventDefs::LottleRefreshResult, result.lItems);
                                           }},
                                          {"NotEnoughMoney", diamondNotEnough}});
    On<GCPayLotteryLogResult>().Raise(EventDefs::PayLottleRecord, &GCPayLotteryLogResult::lLogData);
    On<GCPayCouponResult>().When({{"Success", "lingquSuccess"}, {"Fail", "lingqufail"}});
    // LowVipLevel needs a lambda because vipNotEnough takes an argument, while diamondNotEnough
    // can be handed over by name.
    On<GCPayCouponBuyResult>().When({{"Success", "goumaichenggong"},
                                     {"NotEnoughMoney", diamondNotEnough},
                                     {"LowVipLevel", [] { vipNotEnough(EVipWelfare::CanBuyConpon); }},
                                     {"NoSuchCoupon", "noSuchCoupon"}});
    On<GCPayPlusRewardsResult>().When({{"Success", "lingquSuccess"}, {"Fail", "lingqufail"}});
    // Each code has its text, but the event goes out on success alone, so its listeners may take
    // the reward as given.
    On<GCPayFirstRewardResult>()
        .When({{"Success", "lingquSuccess"},
               {"Fail", "lingqufail"},
               {"NoPay", "noPay"},
               {"RepeatReward", "repeatReward"},
               {"NotEnoughBag", "notEnoughBag"}})
        .When({{"Success", Event<GCPayFirstRewardResult>(EventDefs::PayFirstRewardEvent)}});
    On<GCAdsRewardedResult>().Raise(EventDefs::AdsRewardedEvent, &GCAdsRewardedResult::eResult);
}
