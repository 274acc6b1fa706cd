// The store, where no channel takes payments. What is paid, and what must be kept of it, is for the payment service.
#include <optional>

#include "core/GameConfig.h"
#include "core/MonoInstancePool.h"
#include "core/Sdk.h"
#include "engine/Declaration.h"
#include "engine/Log.h"
#include "sdk/Vendors.h"

namespace {

constexpr int mostRetries = 5;  // of the store that doesn't load, at once

// Holds the one state of the store for all of PayHelper: Closed, then Loading, then Loaded, or
// back to Closed when loading fails.
class StoreCallbacks : public engine::Behaviour {
public:
    static engine::Ref<StoreCallbacks> Instance() {
        return MonoInstancePool::getInstance<StoreCallbacks>(true, "PayHelper");
    }
    static void Declare(engine::Declaration& declare) {
        declare.Answer("OnStoreLoaded", &StoreCallbacks::OnStoreLoaded);
        declare.Answer("OnTransactionComplete", &StoreCallbacks::OnTransactionComplete);
        declare.Answer("OnRestoreComplete", &StoreCallbacks::OnRestoreComplete);
        declare.Answer("OnVerificationComplete", &StoreCallbacks::OnVerificationComplete);
    }

    void Load() {
        // A further Init while the store loads or is loaded starts nothing. Without vendors the
        // state stays Closed, and BuyItem refuses.
        if (state != State::Closed || !Vendors::AreThere()) return;
        // Set before the store is asked, so that its answer can't be overwritten, however soon it
        // comes.
        state = State::Loading;
        Store::Load();
    }
    bool IsLoaded() const { return state == State::Loaded; }

    // There is one receiver, and a transaction that arrives without it is only logged. It should
    // be set before Init, as the store hands over unfinished payments as soon as it has loaded.
    engine::Binding<const PayHelper::Transaction&> callback;

private:
    void OnStoreLoaded(bool isLoaded) {
        // A failure has to set Closed before the retry below, or Load would return at once.
        state = isLoaded ? State::Loaded : State::Closed;
        engine::log::Info("StoreKit Init {}", isLoaded ? "Succeeded" : "Failed");
        // With 5 retries the store is tried six times: failures one to five find retries at 0 to 4
        // and load again, the sixth finds 5 and gives up. The count then starts afresh for a later
        // Init.
        if (isLoaded || retries++ == mostRetries) {
            retries = 0;
        } else {
            Load();
        }
    }
    void OnTransactionComplete(const PayHelper::Transaction& transaction) {
        engine::log::Info("OnTransactionComplete: {} state:{}", transaction.productId, int(transaction.state));
        if (transaction.state == PayHelper::PurchaseState::Failed) {
            engine::log::Info("Transaction failed with error, code: {} description: {}", transaction.fault.code,
                              transaction.fault.description);
        }
        if (callback) callback.Call("transaction", transaction);
    }
    void OnRestoreComplete(const std::optional<PayHelper::Fault>& fault) {
        if (fault) {
            engine::log::Info("OnRestoreComplete Error: {} {}", fault->code, fault->description);
        } else {
            engine::log::Info("OnRestoreComplete Success： Restore Compleated");
        }
    }
    /// What else it says holds the receipt, and stays out of the log.
    void OnVerificationComplete(int status) {
        engine::log::Info("HandleOnVerificationComplete Verification: Transaction verification status: {}", status);
    }

    enum class State { Closed, Loading, Loaded } state = State::Closed;
    int retries = 0;
};

}  // namespace

bool PayHelper::CanPay() {
    // With a channel's SDK the store's state doesn't matter, since the channel takes the payment.
    const bool isStore = GameConfig::GetSdk() == GameConfig::ESdk::NULL_;
    return isStore ? StoreCallbacks::Instance()->IsLoaded() : Vendors::AreThere();
}

void PayHelper::Init() { StoreCallbacks::Instance()->Load(); }

// True says only that the store was asked; how the purchase ended comes later through the
// callback.
bool PayHelper::BuyItem(int rechargeId, const std::string& productId, const std::string&) {
    if (!StoreCallbacks::Instance()->IsLoaded()) return false;
    engine::log::Info("PayHelper buyItem rechargeId={} productId={}", rechargeId, productId);
    Store::Buy(productId);
    return true;
}

// Until this is called the store keeps the payment open and delivers it again at its next load.
void PayHelper::UnlockProducts(const std::string& productId) { Store::Finish(productId); }

void PayHelper::RegistPayCB(const engine::Binding<const Transaction&>& callback) {
    StoreCallbacks::Instance()->callback = callback;
}
