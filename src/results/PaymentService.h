// Everything that is paid with real money. It lives as long as the program; screens only say what the player wants:
//
//     PaymentService::Instance()->Buy(product);   // a row of the payment table
//
// One purchase is under way at a time: the game server makes an order, the store or the channel takes the money, the
// server confirms. Of the store's receipts, each is stored before it is sent, sent until the server has decided on it,
// and only then finished at the store. So it comes through whenever the game ends. The channels tell the server
// themselves.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/Sdk.h"
#include "engine/Component.h"
#include "results/BillIdEvent.h"
#include "results/PaymentRecords.h"

struct GCCreateOrderResult;
struct GCVerifyReceiptResult;

class PaymentService : public engine::Behaviour {
public:
    static engine::Ref<PaymentService> Instance();

    ~PaymentService() override;
    void Created() override;

    void Buy(int productID);
    /// The player's avatar is in the city: what he has paid before is told again.
    void EnterCity();
    /// One that the store's own code has for an order.
    void VerifyReceipt(const std::string& order, const std::string& receipt);
    /// What the server says of an order, asked or by itself; by the codes of GCPayOrderInform.
    void OnOrderResult(const BillIdEvent& result);

private:
    bool CallsOnRealTime() const override { return true; }

    // Asking the server for an order.

    struct Request {
        std::uint32_t number = 0;
        int productID = 0;
        std::int64_t avatar = 0;
        std::string stray;  // the receipt that needs the order, when it isn't for a purchase
        double since = 0;
    };
    void BuyAnyway(int productID);
    bool AskOrder(int productID, const std::string& stray);
    void OnCreateOrder(std::uint32_t number, const GCCreateOrderResult& result);
    void Pay(const BillIdEvent& order);

    // The store, and the receipts that it gives.

    void LoadStore();
    void OnTransaction(const PayHelper::Transaction& transaction);
    void OnReceipt(const PayHelper::Transaction& transaction);
    void KeepUnwritten();
    void OnStoreFailure(const std::string& product);
    void OnVerifyResult(const GCVerifyReceiptResult& result);
    void OnAvatarDeleted(std::int64_t avatar);
    void SendNext();
    bool Send(const std::string& order, const std::string& receipt);
    bool Settle(const PaymentRecords::Receipt& receipt);
    bool Refuse(const PaymentRecords::Receipt& receipt, const std::string& order);
    void Finish(const std::string& product);

    // The channels.

    void KeepPages(const PaymentRecords& changed);
    void OnPageResult(const BillIdEvent& result);
    void OnQKPayResult(int state);
    void OnPublisherResult(const std::string& status);
    void OnChannelResult(bool isPaid, const char* text);

    // What the player sees.

    void Tick();
    void Cover();
    void Uncover();
    void NotePaid(const std::string& order);
    void TellResult(const std::string& order, bool isDone);
    void TellUnconfirmed(const std::string& order);

    PaymentRecords records;
    int lock = -1;  // a file that one client holds, of all that share the records: only that one has to do with them

    std::optional<Request> asked;
    std::uint32_t requests = 0;
    std::string underWay;             // the order of the latest purchase
    bool isPaid = false;              // so it is, as far as the client knows
    std::optional<double> coveredAt;  // since when the player waits

    std::int64_t entered = 0;                       // the avatar
    std::set<std::string> sent;                     // receipts, since then
    std::optional<double> sentAt;                   // the last one, until the server answers
    std::map<std::string, std::string> named;       // strays by their new orders
    std::vector<PayHelper::Transaction> unwritten;  // what couldn't be stored
    std::set<std::string> toldUnconfirmed;          // orders

    std::vector<std::string> calls;  // orders of which the channel has told no failure so far, the latest last
    std::set<std::string> declined;  // those of which it has, as far as the client can tell them apart
};
