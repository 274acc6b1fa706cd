// Orders, and what was paid for them. No real store and no channel knows this server: it asks the list that the
// client's stand-ins keep (src/sdk/Vendors.h), and only with the setting "testpayments". Without it, nothing counts as
// paid.
#include "Payments.h"

#include "Accounts.h"
#include "Client.h"
#include "Rules.h"
#include "Trouble.h"
#include "core/GameConfig.h"
#include "data/Payments.h"
#include "engine/Content.h"
#include "rules/Cards.h"

using namespace ParamNameDefs;
using nlohmann::json;
using Decision = GCPayOrderInform::EPayOrderResult;

namespace {

constexpr const char* notes = "payments";  // orders by id, with their transaction once they are paid
constexpr int mostAtOnce = 99;

std::string ListOfPaid() {
    if (GameConfig::Get("testpayments") != "1") return {};
    return engine::ReadFile(Trouble::Folder() / "payments.json").value_or("");
}

json ToList(const std::string& text) {
    const json list = json::parse(text, nullptr, false);
    return list.is_array() ? list : json::array();
}

/// The first avatar with an order like that, and its id; nobody without one.
template <class Test>
std::pair<std::shared_ptr<Avatar>, std::string> FindOrder(Test&& test) {
    for (const auto& avatar : Accounts::All()) {
        const json orders = avatar->notes.value(notes, json::object());
        for (const auto& [id, order] : orders.items()) {
            if (test(id, order)) return {Accounts::Find(avatar->AvatarName()), id};
        }
    }
    return {};
}

std::string OrderOf(const std::string& transaction) {
    return FindOrder([&](const auto&, const json& order) { return order.value("transaction", "") == transaction; })
        .second;
}

void Give(Avatar& avatar, const Payment& product, int count) {
    if (product.type == PaymentType::CardType) Cards::Give(avatar, product.cardId);
    std::map<int, int> history = avatar.LookupAllPaymentHistory();
    const std::int64_t gifts = history.contains(product.id)
                                   ? std::int64_t(product.freeDiamond) * count
                                   : product.donateDiamond + std::int64_t(product.freeDiamond) * (count - 1);
    history[product.id] += count;
    std::string text;
    for (const auto& [id, times] : history) text += fmt::format("{}{}:{}", text.empty() ? "" : ",", id, times);
    avatar.SetParamValue(PaymentHistory, text);

    // VIP levels are made for the first price of the list, whatever the player's currency is.
    const std::int64_t hundredths = std::llround(product.listPrice * 100) * count;
    const auto exp = int(avatar.GetVipExp() + hundredths / 10);
    avatar.SetParamValue(Money, avatar.GetMoney() + std::int64_t(product.diamond) * count + gifts);
    avatar.AddTotalPayRMB(hundredths);
    avatar.SetParamValue(VipExp, exp);
    avatar.SetParamValue(VIPLevel, AVipDataLoader::Instance().TestVipLevel(avatar.GetIntParamValue(VIPLevel), exp));
}

/// Each transaction counts once, whatever order it is named with, and so does each order.
Decision Decide(const std::string& orderID, const json& payment) {
    const std::string transaction = payment.value("id", "");
    const std::shared_ptr<Avatar> avatar = FindOrder([&](const auto& id, const json&) { return id == orderID; }).first;
    if (!avatar || transaction.empty()) return Decision::Fail;
    if (const std::string paid = OrderOf(transaction); !paid.empty()) {
        return paid == orderID ? Decision::Success : Decision::VerifyFailed;
    }
    json& order = avatar->notes[notes][orderID];
    const Payment* const product = TemplatePayment::Instance().GetPaymentById(order.at("product"));
    const bool isForStore = payment.value("order", "").empty();
    if (order.contains("transaction") || !product || (isForStore && product->productId != payment.at("product"))) {
        return Decision::VerifyFailed;
    }
    order["transaction"] = transaction;
    Give(*avatar, *product, order.at("count"));
    Accounts::Save();  // before anybody is told
    if (Player* const player = Player::Find(avatar->AvatarID)) player->Push(GCBuyProductSuccessInform{product->id});
    return Decision::Success;
}

Decision DecideReceipt(const std::string& orderID, const std::string& receipt) {
    const json paid = ToList(ListOfPaid());
    const auto payment =
        std::ranges::find_if(paid, [&](const json& each) { return each.value("receipt", "") == receipt; });
    // Without the list nobody can say that the receipt is no good.
    return payment == paid.end() ? Decision::Fail : Decide(orderID, *payment);
}

GCCreateOrderResult CreateOrder(Player& player, const CGCreateOrderRequest& request) {
    using enum GCCreateOrderResult::ECreateOrderResult;
    const Avatar& avatar = player.avatar;
    const Payment* const product = TemplatePayment::Instance().GetPaymentById(request.iProductID);
    if (!product || request.iProductNum < 1 || request.iProductNum > mostAtOnce) return {Fail};
    if (product->type == PaymentType::CardType) {  // one at a time
        if (avatar.GetPayCouponID() != 0 || request.iProductNum > 1) return {RepeatBuy};
        if (AVipDataLoader::Instance().GetVipValue(avatar.GetVipLevel(), EVipWelfare::CanBuyConpon) < 1) return {Fail};
    }
    const std::string order = fmt::format("A{}", Accounts::NewID());
    player.avatar.notes[notes][order] = {{"product", product->id}, {"count", request.iProductNum}};
    return {Success, order, product->id, request.iProductNum};
}

GCUpdateOrderResult UpdateOrder(Player&, const CGUpdateOrderRequest& request) {
    constexpr std::string_view mark = "#APPLEPAY#";
    const std::string text = request.sParams;
    const bool isReceipt = text.starts_with(mark);
    const Decision decision = isReceipt ? DecideReceipt(request.sOrderID, text.substr(mark.size())) : Decision::Fail;
    return {GCUpdateOrderResult::EUpdateOrderResult(decision), request.sOrderID};
}

void VerifyReceipt(Player& player, const CGVerifyReceiptRequest& request) {
    const bool isPaid = DecideReceipt(request.sOrderID, request.sReceiptData) == Decision::Success;
    player.Push(GCVerifyReceiptResult{request.sOrderID, isPaid ? "0" : "1"});
}

const Rules paymentsRules{CreateOrder, UpdateOrder, VerifyReceipt};

}  // namespace

void Payments::Tick() {
    static std::string seen;
    std::string text = ListOfPaid();
    if (text == seen) return;
    seen = std::move(text);
    for (const json& payment : ToList(seen)) {
        const std::string order = payment.value("order", "");
        if (order.empty() || !OrderOf(payment.value("id", "")).empty()) continue;
        const Decision decision = Decide(order, payment);
        Player::TellChanges();
        const auto [avatar, id] = FindOrder([&](const auto& known, const json&) { return known == order; });
        Player* const player = avatar ? Player::Find(avatar->AvatarID) : nullptr;
        if (!player) continue;
        const json& bought = avatar->notes[notes][order];
        player->Push(GCPayOrderInform{decision, order, bought.at("product"), bought.at("count")});
    }
}
