/*
 * Takes a purchase from the request for an order to the server's verdict on the payment. Buy
 * checks for open purchases, AskOrder gets an order, and Pay hands it to the store or to a
 * channel's SDK. Receipts of the store are written in OnReceipt before SendNext sends them, one at
 * a time; OnOrderResult then settles them or leaves them for another try. Payments at a channel
 * are kept as pages until a result decides. Tick ends waits that take too long. Changes are made
 * to a copy of records, which Replace writes; lock keeps other clients away from the file.
 */
#include "results/PaymentService.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <ctime>

#include "core/ApiDateTime.h"
#include "core/Events.h"
#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/MonoInstancePool.h"
#include "data/Payments.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "model/AAvatarClient.h"
#include "net/Connection.h"
#include "protocol/payments.h"
#include "results/On.h"

namespace Preferences = engine::Preferences;
using GameConfig::ESdk;
using OrderResult = GCPayOrderInform::EPayOrderResult;
using PayHelper::PurchaseState;

namespace {

constexpr double longestOrder = 30, longestCheck = 10;  // seconds until the client goes on without the answer

double Now() { return engine::Time().realTime; }

void Tell(const char* text) { EventListener::Instance().DispatchEvent(MessageBoxEvent(MBType::OK, text, {}, {}, {})); }

const Payment* ProductOf(const std::string& productId) {
    for (const Payment* const product : TemplatePayment::Instance().GetAllPaymentByGameId(GameConfig::GetGameId())) {
        if (product->productId == productId) return product;
    }
    return nullptr;
}

const char* Currency() { return GameConfig::GetLanguage() == 1 ? "CNY" : "USD"; }

}  // namespace

engine::Ref<PaymentService> PaymentService::Instance() { return MonoInstancePool::getInstance<PaymentService>(true); }

PaymentService::~PaymentService() {
    // Closing the file gives up the lock, so that another client can take over the records.
    if (lock >= 0) close(lock);
}

void PaymentService::Created() {
    const auto listen = [&](auto event, auto method) {
        EventListener::Instance().RegistEventListener(event, *this, method);
    };
    listen(EventDefs::QKPayResult, &PaymentService::OnQKPayResult);
    listen(EventDefs::PDPayResult, &PaymentService::OnPublisherResult);
    listen(EventDefs::KorvuPayResult, &PaymentService::OnPublisherResult);
    listen(EventDefs::VerifyReceiptResultEvent, &PaymentService::OnVerifyResult);
    listen(EventDefs::RemoveAvatarEvent, &PaymentService::OnAvatarDeleted);
    Every(0.5f, 0.5f, &PaymentService::Tick);
    LoadStore();
}

// ---- the way to an order

void PaymentService::Buy(int productID) {
    const Payment* const product = TemplatePayment::Instance().GetPaymentById(productID);
    if (!product || asked) return;
    LoadStore();  // it may have been closed until now
    KeepUnwritten();
    if (!PayHelper::CanPay()) return Tell("PurchaseNotHere");
    if (!unwritten.empty()) return Tell("PurchaseFailed");  // the next one couldn't be written, either
    records.DropLapsed();
    const auto open = records.open.find(product->productId);
    const auto isHis = [](const PaymentRecords::Open& each) {
        return each.avatar == Me().AvatarID || each.avatar == 0;
    };
    // The store names the product alone. If avatar 1001 still waits for one and 1002 bought the
    // same, a receipt couldn't be told apart; so 1002 has to wait until it is answered or lapses.
    if (open != records.open.end() && !open->second.owed.empty() && !isHis(open->second)) {
        return Tell("PurchaseOfOther");
    }
    const bool isOneOpen =
        std::ranges::any_of(records.open,
                            [&](const auto& each) { return !each.second.owed.empty() && isHis(each.second); }) ||
        std::ranges::any_of(records.pages, [&](const auto& each) {
            return !PaymentRecords::IsLapsed(each.second.since) && each.second.avatar == Me().AvatarID;
        });
    if (!isOneOpen) return BuyAnyway(productID);
    EventListener::Instance().DispatchEvent(
        SystemTipEvent("PurchaseAgain", {*this, &PaymentService::BuyAnyway, productID}));
}

void PaymentService::BuyAnyway(int productID) {
    // asked is looked at again: Tick may have begun a request for a stray while the question was
    // open.
    if (!asked && AskOrder(productID, {})) Cover();
}

/// The answer must be told from those to earlier requests, which may come late.
bool PaymentService::AskOrder(int productID, const std::string& stray) {
    const std::uint32_t number = ++requests;
    // A copy of the registered handlers, so that the one added here, with its number, hears this
    // reply alone.
    auto handlers = net::replyHandlers<GCCreateOrderResult>;
    handlers.push_back(net::HandlerOf<GCCreateOrderResult>(
        [self = engine::Ref<PaymentService>(*this), number](const GCCreateOrderResult& result) {
            if (self) self->OnCreateOrder(number, result);
        }));
    const auto onReply = [handlers](std::string_view bytes) { net::Receive<GCCreateOrderResult>(bytes, handlers); };
    if (!net::GameServer().Send(CGCreateOrderRequest::service, CGCreateOrderRequest::isThrottled,
                                protocol::Encode(CGCreateOrderRequest{productID, 1, stray.empty() ? "" : receiptMark}),
                                onReply)) {
        return false;
    }
    asked = Request{number, productID, Me().AvatarID, stray, Now()};
    return true;
}

void PaymentService::OnCreateOrder(std::uint32_t number, const GCCreateOrderResult& result) {
    // If request 4 ran out of time and 5 is out, the late answer to 4 stops here and leaves 5
    // waiting.
    if (!asked || asked->number != number || asked->avatar != Me().AvatarID) return;
    const Request request = *std::exchange(asked, {});
    const BillIdEvent order{int(result.eResult), result.sOrderID, result.iProductID, result.iProductNum};
    const bool isOrder = result.eResult == GCCreateOrderResult::ECreateOrderResult::Success && !order.billId.empty();
    if (isOrder && !request.stray.empty()) {
        // The stored receipt keeps its empty order; OnOrderResult finds it again through named. If
        // sending fails, the text leaves sent, so SendNext asks for a new order.
        named[order.billId] = request.stray;
        if (!Send(order.billId, request.stray)) sent.erase(request.stray);
    } else if (isOrder && order.productId == request.productID) {
        Pay(order);
    } else {
        engine::log::Error("OnCreateOrderEvent eResult:{}", order.eResult);
        // A stray has no cover to take away; it stays in sent and gets its next try after the next
        // entry.
        if (request.stray.empty()) Uncover();
    }
}

void PaymentService::Pay(const BillIdEvent& order) {
    const Payment* const product = TemplatePayment::Instance().GetPaymentById(order.productId);
    if (!product) {
        engine::log::Error("OnCreateOrderEvent payData {} is null", order.productId);
        return Uncover();
    }
    underWay = order.billId;
    const ESdk sdk = GameConfig::GetSdk();
    if (sdk == ESdk::NULL_) {
        PaymentRecords changed = records;
        // Written before the store is asked: should the game end now, a receipt delivered at the
        // next start still finds its avatar and order.
        changed.open[product->productId].Ask(Me().AvatarID, order.billId);
        const PaymentRecords before = records;
        if (!records.Replace(changed)) {
            Uncover();
            return Tell("PurchaseFailed");
        }
        engine::log::Debug("order {} is noted", order.billId);
        if (!PayHelper::BuyItem(product->id, product->productId, order.billId)) {
            // Takes the note back; left there, it would count as an answer owed until it lapses.
            records.Replace(before);
            Uncover();
        }
    } else {
        PaymentRecords changed = records;
        std::erase_if(changed.pages, [](const auto& each) { return PaymentRecords::IsLapsed(each.second.since); });
        changed.pages[order.billId] = {Me().AvatarID, std::time(nullptr)};
        KeepPages(changed);
        calls.push_back(order.billId);
        if (sdk == ESdk::QUICK) ChannelSdkHelper::Pay(order);
        if (sdk == ESdk::PONDRA) PondraHelper::PDWork(order);
        if (sdk == ESdk::KORVU) KorvuSdkHelper::KVWork(order);
    }
    AnalyticsHelper::OnChargeRequest(order.billId, product->productId, product->price, Currency(), product->diamond,
                                     "");
}

// ---- the store

/// As soon as no other client has to do with the records.
void PaymentService::LoadStore() {
    if (lock < 0 && !Preferences::Folder().empty()) {
        const int file = open((Preferences::Folder() / "purchases.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
        // Without waiting: if another client holds the lock, this one goes on without it and tries
        // again at the next purchase or entry.
        if (file >= 0 && flock(file, LOCK_EX | LOCK_NB) == 0) {
            lock = file;
            // The client before may have changed them since this one began.
            if (Preferences::Save()) Preferences::Open(Preferences::Folder());
            PaymentRecords stored = PaymentRecords::Read();
            // Pages noted while there was no lock join the stored ones; for an order in both, the
            // stored page stays.
            stored.pages.merge(records.pages);
            records = std::move(stored);
        } else if (file >= 0) {
            close(file);
        }
    }
    // The store is listened to only with the lock, since a receipt has to be written. The callback
    // is set before Init, so what Init delivers isn't missed.
    if (lock < 0 || GameConfig::GetSdk() != ESdk::NULL_) return;
    PayHelper::RegistPayCB({*this, &PaymentService::OnTransaction});
    PayHelper::Init();
}

void PaymentService::OnTransaction(const PayHelper::Transaction& transaction) {
    switch (transaction.state) {
        case PurchaseState::Purchased:
        case PurchaseState::Restored: return OnReceipt(transaction);
        case PurchaseState::Failed: return OnStoreFailure(transaction.productId);
        case PurchaseState::Deferred: Uncover(); return Tell("PurchaseWaits");
    }
}

/// The store may deliver it at any time, and several times, and names the product only.
void PaymentService::OnReceipt(const PayHelper::Transaction& transaction) {
    const std::string& product = transaction.productId;
    const std::string digest = PaymentRecords::DigestOf(transaction.receipt);
    // At a start it delivers several at once: none is finished before the others are kept.
    if (records.settled.contains(digest)) return After(0, &PaymentService::Finish, product);
    if (records.Find(transaction.receipt)) return;
    PaymentRecords changed = records;
    const auto open = changed.open.find(product);
    if (const auto damaged = changed.damaged.extract(digest)) {
        // The new delivery brings the text, the damaged entry avatar and order; its refusals
        // aren't taken over, so those days are counted anew.
        changed.Add({damaged.mapped().avatar, damaged.mapped().order, product, transaction.receipt});
    } else if (transaction.state == PurchaseState::Restored || open == changed.open.end()) {
        // With avatar 0 and no order it is a stray, which SendNext sends for whichever avatar is
        // in the game.
        changed.Add({0, "", product, transaction.receipt});
    } else {
        // If no order is left, the receipt becomes a stray of this avatar. The copy is what
        // changes: when the write fails, the order is still there for the next try.
        const std::string order = open->second.TakeOrder();
        NotePaid(order);
        changed.Add({open->second.avatar, order, product, transaction.receipt});
        open->second.Answer();
    }
    if (records.Replace(changed)) {
        engine::log::Debug("a receipt for {} is kept", product);
        const Payment* const row = ProductOf(product);
        if (row) FacebookHelper::LogPurchase(row->price, Currency(), product, transaction.receipt);
        SendNext();
    } else {
        unwritten.push_back(transaction);
    }
}

void PaymentService::KeepUnwritten() {
    // The list is emptied before the loop, because OnReceipt appends to it whatever still can't be
    // written.
    for (const PayHelper::Transaction& transaction : std::exchange(unwritten, {})) OnReceipt(transaction);
}

/// Of two payments for one product, nobody knows which one it means.
void PaymentService::OnStoreFailure(const std::string& product) {
    Uncover();
    PaymentRecords changed = records;
    const auto open = changed.open.find(product);
    if (open == changed.open.end()) return;
    // Read before Answer removes one. With two answers owed, one goes and nothing is told; with a
    // single one whose order no receipt has taken, the player hears of it.
    const bool isSure = open->second.owed.size() == 1 && !open->second.order.empty();
    open->second.Answer();
    records.Replace(changed);
    if (isSure) Tell("PurchaseFailed");
}

void PaymentService::VerifyReceipt(const std::string& order, const std::string& receipt) {
    if (records.settled.contains(PaymentRecords::DigestOf(receipt))) return;
    if (lock >= 0 && !records.Find(receipt)) {
        PaymentRecords changed = records;
        // The product isn't known here. While such a receipt is kept, Finish unlocks nothing, for
        // it could belong to any product.
        changed.Add({Me().AvatarID, order, "", receipt});
        records.Replace(changed);
    }
    if (AClientApis::VerifyReceiptRequest(order, receipt)) sent.insert(receipt);
}

void PaymentService::OnVerifyResult(const GCVerifyReceiptResult& result) {
    // Anything but "0" counts as Fail and not as VerifyFailed, so it leads to Refuse and its count
    // of days, not to an immediate end.
    OnOrderResult({int(result.sStatus == "0" ? OrderResult::Success : OrderResult::Fail), result.sOrderID});
}

void PaymentService::OnAvatarDeleted(std::int64_t avatar) {
    PaymentRecords changed = records;
    changed.Release(avatar);
    if (lock >= 0) records.Replace(changed);
}

void PaymentService::EnterCity() {
    // What was under way for the avatar before ends here, and an emptied sent gives the receipts
    // one more try. KeepUnwritten comes before SendNext, so that receipts written now can go out
    // too.
    entered = Me().AvatarID;
    asked.reset();
    Uncover();
    sent.clear();
    sentAt.reset();
    LoadStore();
    if (lock < 0) return;
    records.ReadReceipts(entered);
    KeepUnwritten();
    SendNext();
}

/// One at a time, and each once after every entry.
void PaymentService::SendNext() {
    if (entered == 0 || entered != Me().AvatarID || sentAt) return;
    for (const PaymentRecords::Receipt& receipt : records.receipts) {
        const bool isStray = receipt.order.empty();
        if ((receipt.avatar != 0 && receipt.avatar != entered) || sent.contains(receipt.text)) continue;
        // Passed over rather than waited for, so a receipt with an order can go out meanwhile.
        if (isStray && asked) continue;
        const Payment* const product = isStray ? ProductOf(receipt.product) : nullptr;
        if (isStray && !product) continue;
        // One that can't be sent isn't marked and is tried again at the next Tick; those behind it
        // wait as long.
        if (isStray ? AskOrder(product->id, receipt.text) : Send(receipt.order, receipt.text))
            sent.insert(receipt.text);
        return;
    }
}

bool PaymentService::Send(const std::string& order, const std::string& receipt) {
    if (!AClientApis::UpdateOrderRequest(order, EOrderStatus::Verifying, receiptMark + receipt)) return false;
    sentAt = Now();
    return true;
}

void PaymentService::OnOrderResult(const BillIdEvent& result) {
    sentAt.reset();
    const std::string& order = result.billId;
    const auto code = OrderResult(result.eResult);
    const bool isDone = code == OrderResult::Success;
    if (records.pages.contains(order) || declined.contains(order)) return OnPageResult(result);
    const auto stray = named.find(order);
    // A stray is found by its text, which named holds under the order asked for it; others by
    // their own order.
    const auto receipt = std::ranges::find_if(records.receipts, [&](const PaymentRecords::Receipt& each) {
        return each.order.empty() ? stray != named.end() && stray->second == each.text : each.order == order;
    });
    if (receipt == records.receipts.end()) return;
    // A copy, since Settle and Refuse replace records and the found element goes with them.
    const PaymentRecords::Receipt known = *receipt;
    // Accepted or turned down, both are final. For a stray, the player isn't told.
    if (isDone || code == OrderResult::VerifyFailed) {
        if (Settle(known) && !known.order.empty()) TellResult(order, isDone);
    } else if (code != OrderResult::Fail || !Refuse(known, order)) {
        // The receipt is kept: the answer was neither of the final ones, or Fail on too few days.
        // When Refuse gives true, it has told the player itself.
        if (!known.order.empty()) TellUnconfirmed(order);
    }
}

/// False without the write: it stays, and is sent again.
bool PaymentService::Settle(const PaymentRecords::Receipt& receipt) {
    PaymentRecords changed = records;
    std::erase_if(changed.receipts, [&](const PaymentRecords::Receipt& each) { return each.text == receipt.text; });
    // The digest comes in with the same write that takes the receipt out, so a repeated delivery
    // is recognised. Finish has to follow the write, as it may end the payment at the store.
    changed.settled.insert(PaymentRecords::DigestOf(receipt.text));
    if (!records.Replace(changed)) return false;
    engine::log::Debug("a receipt for {} is settled", receipt.product);
    Finish(receipt.product);
    return true;
}

/// The server knows nothing of it. That may pass, but what it has said on so many days is true; then this gives true.
/// Days are counted, since a clock can be wrong.
bool PaymentService::Refuse(const PaymentRecords::Receipt& receipt, const std::string& order) {
    constexpr std::size_t mostDays = 7;
    PaymentRecords changed = records;
    const auto kept = std::ranges::find(changed.receipts, receipt.text, &PaymentRecords::Receipt::text);
    if (!kept->refusals.insert(std::time(nullptr) / ApiDateTime::secondsOfDay).second) return false;
    // Several refusals on one day count once. The first to sixth day are written and the receipt
    // stays. On the seventh, Settle starts from records without that day, so a failed write leaves
    // six and the next refusal tries again.
    if (kept->refusals.size() < mostDays) {
        records.Replace(changed);
        return false;
    }
    if (!Settle(receipt)) return false;
    engine::log::Warning("the server knows no payment for order {}", order);
    EventListener::Instance().DispatchEvent(MessageBoxEvent(MBType::OK, "PurchaseUnknown", {}, {}, {order}));
    return true;
}

/// The store could end another payment of that product instead. What stays unfinished comes again at a later start.
void PaymentService::Finish(const std::string& product) {
    const bool isOneKept = std::ranges::any_of(records.receipts, [&](const PaymentRecords::Receipt& each) {
        return each.product == product || each.product.empty();
    });
    const auto open = records.open.find(product);
    const bool isOneOwed = open != records.open.end() && !open->second.owed.empty();
    // With two receipts kept for a product, settling the first unlocks nothing; settling the
    // second does, if no answer is owed and nothing is unwritten.
    if (!isOneKept && !isOneOwed && unwritten.empty() && !product.empty()) PayHelper::UnlockProducts(product);
}

// ---- the channels

void PaymentService::OnQKPayResult(int state) {
    constexpr int paid = 1, cancelled = 2, failed = 3;
    // An unlisted state gives no text: the cover goes, and the order stays open for the server to
    // decide.
    OnChannelResult(state == paid, state == cancelled ? "PurchaseCancel"
                                   : state == failed  ? "PurchaseFailed"
                                                      : nullptr);
}

void PaymentService::OnPublisherResult(const std::string& status) {
    OnChannelResult(status == "1", status == "2" ? "PurchaseFailed" : status == "3" ? "PurchaseCancel" : nullptr);
}

/// Without the write, only a restart makes a difference.
void PaymentService::KeepPages(const PaymentRecords& changed) {
    if (lock < 0 || !records.Replace(changed)) records.pages = changed.pages;
}

void PaymentService::OnPageResult(const BillIdEvent& result) {
    const std::string& order = result.billId;
    if (OrderResult(result.eResult) == OrderResult::Verifying) return TellUnconfirmed(order);
    const bool isDone = OrderResult(result.eResult) == OrderResult::Success;
    const bool isToldFailed = declined.erase(order) > 0;
    PaymentRecords changed = records;
    changed.pages.erase(order);
    KeepPages(changed);
    // A failed order stays in calls: if the channel reports the failure too, it takes this entry
    // and not an earlier one.
    if (isDone) std::erase(calls, order);
    if (isDone || !isToldFailed) TellResult(order, isDone);
}

/// Whoever has paid hears more from the game server. Not every channel says which payment has failed: the latest, as a
/// rule. Should it have been another one, its success is still told.
void PaymentService::OnChannelResult(bool isPaidNow, const char* text) {
    if (isPaidNow) return NotePaid(calls.empty() ? "" : calls.back());
    Uncover();
    if (!text || calls.empty()) return;
    const std::string order = std::move(calls.back());
    calls.pop_back();
    PaymentRecords changed = records;
    if (changed.pages.erase(order) == 0) return;  // the server has said so before
    KeepPages(changed);
    // Lets a later result of the server still reach OnPageResult, though the page is gone.
    declined.insert(order);
    Tell(text);
}

// ---- what the player sees

void PaymentService::Tick() {
    // The waits end before SendNext, which they can hold back. An answer that comes after all is
    // dropped in OnCreateOrder.
    if (asked && (asked->avatar != Me().AvatarID || Now() - asked->since > longestOrder)) {
        if (std::exchange(asked, {})->stray.empty()) Uncover();
    }
    if (coveredAt && Now() - *coveredAt > GameConfig::GetUIWaitDur()) {
        if (isPaid) TellUnconfirmed(underWay);
        Uncover();
    }
    if (sentAt && Now() - *sentAt > longestCheck) sentAt.reset();
    SendNext();
}

void PaymentService::Cover() {
    Factory_UI::CreateUI(E_UIWaiting);
    coveredAt = Now();
    // Until Pay sets underWay anew, a late result for an earlier purchase can't lift this cover.
    underWay.clear();
    isPaid = false;
}

void PaymentService::Uncover() {
    if (std::exchange(coveredAt, {})) Factory_UI::CloseUI(E_UIWaiting);
}

// underWay is empty until Pay has an order; without the first test an empty order would match it.
void PaymentService::NotePaid(const std::string& order) { isPaid |= !order.empty() && order == underWay; }

void PaymentService::TellResult(const std::string& order, bool isDone) {
    if (order == underWay) Uncover();
    if (isDone) AnalyticsHelper::OnChargeSuccess(order);
    CommonTip(isDone ? "chenggong" : "shibai");
    Tell(isDone ? "PurchaseSuccess" : "PurchaseFailed");
}

/// Never as a failure: it may still come.
void PaymentService::TellUnconfirmed(const std::string& order) {
    if (order == underWay) Uncover();
    // Told once for an order, however often the server leaves it undecided.
    if (toldUnconfirmed.insert(order).second) Tell("PurchasePaid");
}
