// Orders, and what was paid for them. No real store and no channel knows this server, and only with the setting
// "testpayments" does anything count as paid: what stands in the list that the client's stand-ins keep
// (src/sdk/Vendors.h), and the pretended store's receipts.
#include "Payments.h"

#include <fmt/format.h>

#include "Accounts.h"
#include "Allowance.h"
#include "Client.h"
#include "Clock.h"
#include "Rules.h"
#include "Trouble.h"
#include "core/ApiRandom.h"
#include "core/Base64.h"
#include "core/GameConfig.h"
#include "core/Sdk.h"
#include "core/typeParser.h"
#include "data/Payments.h"
#include "engine/Content.h"
#include "protocol/payments.h"
#include "rules/Cards.h"
#include "rules/Gifts.h"

using namespace ParamNameDefs;
using nlohmann::json;
using Decision = GCPayOrderInform::EPayOrderResult;

namespace {

constexpr int mostAtOnce = 99;

bool IsTested() { return GameConfig::Get("testpayments") == "1"; }

std::string ListOfPaid() {
    return IsTested() ? engine::ReadFile(Trouble::Folder() / "payments.json").value_or("") : "";
}

/// Without what is no payment.
json ToList(const std::string& text) {
    const auto isText = [](const json& payment, const char* name) {
        return !payment.contains(name) || payment.at(name).is_string();
    };
    json list = json::array();
    const json read = json::parse(text, nullptr, false);
    for (const json& each : read.is_array() ? read : json::array()) {
        const bool isPayment = each.is_object() && isText(each, "order") && isText(each, "id") &&
                               isText(each, "product") && isText(each, "receipt");
        if (isPayment) list.push_back(each);
    }
    return list;
}

/// What was paid with that receipt; nothing when nobody can say whether it is any good. A server on another machine
/// than the player's has no list of it: there, the receipt speaks for itself.
json PaymentWith(const std::string& receipt) {
    for (const json& payment : ToList(ListOfPaid())) {
        if (payment.value("receipt", "") == receipt) return payment;
    }
    const json read = json::parse(FromBase64(receipt), nullptr, false);
    std::error_code error;  // of a list that isn't on this machine
    const bool isElsewhere =
        read.is_object() && !std::filesystem::equivalent(read.value("list", ""), Trouble::Folder(), error);
    if (!IsTested() || !isElsewhere) return json::object();
    return {{"id", read.value("transaction", "")}, {"product", read.value("product", "")}};
}

/// An order's id tells whose it is and what for. So nothing needs to be kept of it until it is paid, and no crash of
/// this server can undo it.
std::string NewOrder(const Avatar& avatar, const Payment& product) {
    return fmt::format("A{}-{}-{:x}{:08x}", avatar.AvatarID, product.id, Now(), unsigned(ApiRandom::GetRandomSeed()));
}

/// Without a product when it is none.
AOrder ToOrder(const std::string& id) {
    const auto parts = typeParser::Split(id, '-');
    if (parts.size() != 3 || !parts[0].starts_with('A')) return {};
    return {.m_sOrderID = id,
            .m_iAvatarID = typeParser::Int64Parse(parts[0].substr(1)),
            .m_iProductID = typeParser::intParse(parts[1])};
}

/// The order that a transaction has paid for; empty when there is none.
std::string PaidBy(const std::string& transaction) {
    const json ofDeleted = Accounts::World().value(Payments::subject, json::object());
    if (ofDeleted.contains(transaction)) return ofDeleted[transaction];
    for (const auto& avatar : Accounts::All()) {
        const auto orders = avatar->notes.find(Payments::subject);
        if (orders == avatar->notes.end()) continue;
        for (const auto& [id, order] : orders->items()) {
            if (order.value("transaction", "") == transaction) return id;
        }
    }
    return {};
}

void Give(Avatar& avatar, const Payment& product) {
    if (product.type == PaymentType::CardType) Cards::Give(avatar, product.cardId);
    std::map<int, int> history = avatar.LookupAllPaymentHistory();
    const int gift = history[product.id]++ == 0 ? product.donateDiamond : product.freeDiamond;
    std::string text;
    for (const auto& [id, times] : history) text += fmt::format("{}{}:{}", text.empty() ? "" : ",", id, times);
    avatar.SetParamValue(PaymentHistory, text);

    // VIP levels are made for the first price of the list, whatever the player's currency is.
    const std::int64_t hundredths = std::llround(product.listPrice * 100);
    const int exp = avatar.AddParamValue(VipExp, int(hundredths * Util_SDK::exchangeRate / 100), true);
    avatar.SetParamValue(Money, avatar.GetMoney() + product.diamond + gift);  // also beyond the most that can be gained
    avatar.AddTotalPayRMB(hundredths);
    avatar.SetParamValue(VIPLevel, AVipDataLoader::Instance().TestVipLevel(avatar.GetIntParamValue(VIPLevel), exp));
}

/// Each transaction counts once, whatever order it is named with, and so does each order. Whatever an order was made
/// for, a payment is for one.
Decision Decide(const std::string& id, const json& payment) {
    const AOrder order = ToOrder(id);
    const Payment* const product = TemplatePayment::Instance().GetPaymentById(order.m_iProductID);
    const std::shared_ptr<Avatar> avatar = Accounts::Find(order.m_iAvatarID);
    const std::string transaction = payment.value("id", "");
    constexpr std::size_t longest = 100;  // that is kept of both
    const bool isFit = !transaction.empty() && id.size() + transaction.size() <= longest;
    if (!avatar || !product || !isFit) return Decision::Fail;
    if (const std::string paid = PaidBy(transaction); !paid.empty()) {
        return paid == id ? Decision::Success : Decision::VerifyFailed;
    }
    if (avatar->notes[Payments::subject].contains(id) || product->productId != payment.value("product", "")) {
        return Decision::VerifyFailed;
    }
    static std::map<std::int64_t, Allowance> allowances;  // by avatar: each time, everything is saved
    if (!allowances[avatar->AvatarID].Use(100, std::chrono::seconds(1))) return Decision::Verifying;
    Gifts::StartOffer(*avatar);  // he may be away since the last one
    DBByteStream params = avatar->OnWrite();
    const json before = avatar->notes;
    const bool isWaitingCard = product->type == PaymentType::CardType && avatar->GetPayCouponID() != 0;
    avatar->notes[Payments::subject][id] = {{"transaction", transaction}};
    Give(*avatar, *product);
    if (!Accounts::Save(avatar->AvatarID)) {  // before anybody is told
        // Found once more, so that the next save has this, too.
        Accounts::Find(order.m_iAvatarID)->OnRead(params);
        avatar->notes = before;
        return Decision::Verifying;
    }
    if (Player* const player = Player::Find(avatar->AvatarID)) {
        player->Push(GCBuyProductSuccessInform{product->id});
        if (isWaitingCard) player->Push(GCGameMessage{"cardWaits"});
    }
    return Decision::Success;
}

Decision DecideReceipt(const std::string& orderID, const std::string& receipt) {
    return Decide(orderID, PaymentWith(receipt));
}

/// Whoever has ordered hears of it, if he is here.
Decision DecideForChannel(const json& payment) {
    const std::string id = payment.value("order", "");
    const Decision decision = Decide(id, payment);
    const AOrder order = ToOrder(id);
    Player* const player = Player::Find(order.m_iAvatarID);
    if (player) player->Push(GCPayOrderInform{decision, id, order.m_iProductID, 1});
    return decision;
}

GCCreateOrderResult CreateOrder(Player& player, const CGCreateOrderRequest& request) {
    using enum GCCreateOrderResult::ECreateOrderResult;
    const Avatar& avatar = player.avatar;
    const Payment* const product = TemplatePayment::Instance().GetPaymentById(request.iProductID);
    if (!product || request.iProductNum < 1 || request.iProductNum > mostAtOnce) return {Fail};
    const bool isPaid = std::string_view(request.sParams) == receiptMark;  // and only its order got lost
    if (product->type == PaymentType::CardType && !isPaid) {               // one at a time
        if (avatar.GetPayCouponID() != 0 || request.iProductNum > 1) return {RepeatBuy};
        if (AVipDataLoader::Instance().GetVipValue(avatar.GetVipLevel(), EVipWelfare::CanBuyConpon) < 1) return {Fail};
    }
    return {Success, NewOrder(avatar, *product), product->id, request.iProductNum};
}

GCUpdateOrderResult UpdateOrder(Player&, const CGUpdateOrderRequest& request) {
    const std::string text = request.sParams;
    const bool isReceipt = text.starts_with(receiptMark);
    const Decision decision =
        isReceipt ? DecideReceipt(request.sOrderID, text.substr(receiptMark.size())) : Decision::Fail;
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
    static std::int64_t openSince = 0;  // when one couldn't be saved; it is tried again each second
    std::string text = ListOfPaid();
    if (text == seen && (openSince == 0 || openSince == Now())) return;
    seen = std::move(text);
    openSince = 0;
    for (const json& payment : ToList(seen)) {
        if (payment.value("order", "").empty() || !PaidBy(payment.value("id", "")).empty()) continue;
        if (DecideForChannel(payment) == Decision::Verifying) openSince = Now();
    }
    Player::TellChanges();
}

void Payments::Delete(const Avatar& avatar) {
    const json& notes = avatar.notes;
    if (!notes.contains(Payments::subject)) return;
    for (const auto& [id, order] : notes[Payments::subject].items()) {
        Accounts::World()[Payments::subject][order.value("transaction", "")] = id;
    }
}

void Payments::Enter(const Player& player) {
    for (const json& payment : ToList(ListOfPaid())) {
        if (ToOrder(payment.value("order", "")).m_iAvatarID == player.avatar.AvatarID) DecideForChannel(payment);
    }
}
