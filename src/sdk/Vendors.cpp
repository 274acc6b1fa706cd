/*
 * Acts as the store, the channels, the social network and the adverts within the game itself.
 * Calls from the helpers end in Tell, which sends a message to the helper's node, or to the
 * advert's listener, either at once or after a delay through StandIns. The first line of
 * payment.txt says how the player and the vendor behave, and is read anew each time it is needed.
 * Payments are made only while "teststore" is "1"; they are noted in payments.json, from which the
 * store delivers open ones again until Finish closes them.
 */
#include "sdk/Vendors.h"

#include <nlohmann/json.hpp>
#include <random>

#include "core/Base64.h"
#include "core/Digest.h"
#include "core/GameConfig.h"
#include "core/MonoInstancePool.h"
#include "data/Payments.h"
#include "engine/Application.h"
#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/ReplaceFile.h"
#include "engine/World.h"
#include "protocol/signin.h"

using Json = nlohmann::ordered_json;
using PayHelper::PurchaseState;

namespace {

enum class Outcome { Paid, Cancelled, Failed, Deferred };

// One way a payment can go. The outcome decides whether it is noted as paid, and answers how often
// the game hears of it, so the two can disagree on purpose.
struct Course {
    const char* word;
    Outcome outcome;
    float seconds = 1;  // until the answer
    int answers = 1;
};
// The first row also serves for an empty or unknown word, so "paid" must stay on top. With
// "silent" the payment is noted but no answer comes, with "left" there is neither, and "late" is
// noted at once but answered after 40 seconds.
constexpr Course courses[] = {{"paid", Outcome::Paid},         {"cancelled", Outcome::Cancelled},
                              {"failed", Outcome::Failed},     {"silent", Outcome::Paid, 0, 0},
                              {"late", Outcome::Paid, 40},     {"twice", Outcome::Paid, 1, 2},
                              {"deferred", Outcome::Deferred}, {"left", Outcome::Cancelled, 0, 0}};

std::filesystem::path File(const char* name) {
    // The setting moves payment.txt and payments.json together; without it both lie in the folder
    // of the preferences.
    const std::string shared = GameConfig::Get("steering");
    return (shared.empty() ? engine::Preferences::Folder() : std::filesystem::path(shared)) / name;
}

std::string Word() {
    const std::string text = engine::ReadFile(File("payment.txt")).value_or("");
    // Without a line break find gives npos and the whole text is taken. "failed\npaid" gives
    // "failed", so further lines can hold notes. A missing file gives an empty word.
    return text.substr(0, text.find('\n'));
}

Json Payments() {
    // A missing or damaged file, or one that holds no array, counts as an empty list.
    const Json read = Json::parse(engine::ReadFile(File("payments.json")).value_or("[]"), nullptr, false);
    return read.is_array() ? read : Json::array();
}
void Write(const Json& payments) { engine::ReplaceFile(File("payments.json"), payments.dump(1)); }

/// Of the store without an order, of a channel with one. Gives its receipt.
std::string NotePayment(const std::string& product, const std::string& order) {
    std::random_device random;
    // Each number is padded to eight hex digits, 255 to "000000ff", so an id has a "T" and sixteen
    // digits.
    const std::string id = fmt::format("T{:08x}{:08x}", random(), random());
    // FacebookHelper::LogPurchase reads "environment" back out of this receipt.
    Json sold{{"environment", "Sandbox"}, {"transaction", id}, {"product", product}};
    sold["list"] = GameConfig::Get("steering");  // that server goes by the list alone, which a test can hide from it
    const std::string receipt = ToBase64(sold.dump());
    Json payments = Payments();
    // Only a purchase from the store, which has no order, begins as open. The receipt is kept
    // whole, so that a later delivery gives the same one.
    payments.push_back(
        {{"id", id}, {"product", product}, {"order", order}, {"receipt", receipt}, {"isOpen", order.empty()}});
    Write(payments);
    engine::log::Debug("{} is paid", product);
    return receipt;
}

/// The product that a channel sells under such a number.
std::string SoldAs(int Payment::*number, int value) {
    for (const Payment* const product : TemplatePayment::Instance().GetAllPaymentByGameId(GameConfig::GetGameId())) {
        if (product->*number == value) return product->productId;
    }
    return {};
}

std::string SocialAccount() {
    const std::string named = GameConfig::Get("testsocial");
    if (!named.empty()) return named;
    // The same device keeps the same account. Eight hex digits reach 4294967295, too much for a
    // 32-bit int, hence stoll; the 1 keeps the result from being zero: "0000000a" gives 11.
    return std::to_string(1 + std::stoll(Encrypter::MD5(engine::DeviceId()).substr(0, 8), nullptr, 16));
}

// Without such a node the message is dropped. std::any keeps the exact type it is given, which is
// why callers pass a std::string or a typed optional rather than something that would merely
// convert.
void Tell(const char* node, const char* message, const std::any& value = {}) {
    if (const engine::Ref<engine::Node> listener = engine::FindNode(node)) listener->Send(message, value);
}

/// Answers after a while.
class StandIns : public engine::Behaviour {
public:
    static engine::Ref<StandIns> Instance() { return MonoInstancePool::getInstance<StandIns>(true, "StandIns"); }

    /// What the player does on the page for payments, and then what the library has to say, by a function of this
    /// class.
    template <class Answer>
    void Pay(const std::string& product, const std::string& order, Answer answer) {
        // The caller isn't told of this; no answer will follow.
        if (!Vendors::AreThere()) return;
        const auto found = std::ranges::find(courses, Word(), &Course::word);
        const Course& course = found == std::end(courses) ? courses[0] : *found;
        // A deferred payment is noted too. The store first reports it as Deferred without a
        // receipt, and since the note is open, the next LoadStore delivers it as Purchased.
        const bool isPaid = course.outcome == Outcome::Paid || course.outcome == Outcome::Deferred;
        const std::string receipt = isPaid ? NotePayment(product, order) : "";
        // This has to follow NotePayment, so that the list already holds the payment when the
        // server looks.
        if (isPaid && !order.empty())
            AClientApis::GameServerHeartBeat();  // the local server looks when it hears anything
        for (int i = 0; i < course.answers; ++i) {
            // The answer gets the order from a channel but the product from the store. With
            // "twice" both answers carry the same receipt, as the payment was noted once.
            After(course.seconds, answer, course.outcome, order.empty() ? product : order, receipt);
        }
    }

    // A deferred payment is reported as a success. The channel's own number is made from the
    // order: "A7" gives "channel-A7".
    void AnswerForAggregator(Outcome outcome, const std::string& order, const std::string&) {
        const char* const message = outcome == Outcome::Cancelled ? "onPayCancel"
                                    : outcome == Outcome::Failed  ? "onPayFailed"
                                                                  : "onPaySuccess";
        Tell("ChannelEventHandler", message, Aggregator::PayResult{"channel-" + order, order, ""});
    }
    void AnswerForPondra(Outcome outcome, const std::string&, const std::string&) {
        const char* const status = outcome == Outcome::Cancelled ? "3" : outcome == Outcome::Failed ? "2" : "1";
        // The message names no order, so the game can't tell from it which one was meant.
        Tell("PondraHelper", "OnPondraCB", Json{{"type", "work"}, {"status", status}}.dump());
    }
    void AnswerForKorvu(Outcome outcome, const std::string& order, const std::string&) {
        const bool isPaid = outcome == Outcome::Paid || outcome == Outcome::Deferred;
        // This publisher has just two messages, so cancelled and failed look alike to the game.
        Tell("KorvuSdkHelper", isPaid ? "OnWorkSuccess" : "OnWorkFail", order);
    }
    void AnswerForStore(Outcome outcome, const std::string& product, const std::string& receipt) {
        const PurchaseState state = outcome == Outcome::Paid       ? PurchaseState::Purchased
                                    : outcome == Outcome::Deferred ? PurchaseState::Deferred
                                                                   : PurchaseState::Failed;
        // Cancelled and refused share the state Failed and differ in the code, 2 or 1. In the
        // other cases the fault keeps its defaults.
        PayHelper::Fault fault;
        if (outcome == Outcome::Cancelled) fault = {2, "the player has cancelled it"};
        if (outcome == Outcome::Failed) fault = {1, "the payment was refused"};
        Deliver({product, state, state == PurchaseState::Purchased ? receipt : "", fault});
    }

    void LoadStore() {
        const bool isOpen = Word() != "closed";
        // Sent before any payment, so that PayHelper counts the store as loaded when the open ones
        // arrive. With "closed" PayHelper asks again, and each try reads the word anew.
        Tell("PayHelper", "OnStoreLoaded", isOpen);
        if (!isOpen) return;
        for (const Json& payment : Payments()) {
            if (payment.value("isOpen", false)) {
                Deliver({payment.at("product"), PurchaseState::Purchased, payment.at("receipt")});
            }
        }
        // An empty optional stands for success; it is typed because the listener expects an
        // optional fault.
        Tell("PayHelper", "OnRestoreComplete", std::optional<PayHelper::Fault>());
    }
    void LoadAdvert(const engine::Ref<engine::Node>& listener) {
        // The word is read when the advert answers, a second after it was asked for.
        if (listener) listener->Send(Word() == "failed" ? "OnAdFailedToLoad" : "OnAdLoaded");
    }
    void StartSocially() {
        // Set before the message, whose handler asks IsInitialized.
        isReady = true;
        Tell("FacebookHelper", "OnInitComplete");
    }
    void SignInSocially() {
        const std::string word = Word();
        const Json account{{"user_id", SocialAccount()}};
        // A cancelled or failed try also signs out a player who was signed in before. The account
        // is sent in any case; the listener drops it when there is a fault.
        isSignedIn = word != "cancelled" && word != "failed";
        Tell("FacebookHelper", "HandleResult",
             Social::LoginResult{word == "failed" ? "no connection" : "", word == "cancelled", account.dump()});
    }
    void SignInAtKorvu() { Tell("KorvuSdkHelper", "OnLoginCB", Json{{"userid", "player"}, {"token", "token"}}.dump()); }

    bool isReady = false, isSignedIn = false;  // the social network; the player there

private:
    static void Deliver(const PayHelper::Transaction& transaction) {
        Tell("PayHelper", "OnTransactionComplete", transaction);
    }
};

}  // namespace

bool Vendors::AreThere() { return GameConfig::Get("teststore") == "1"; }

void Aggregator::Init() {
    // The answer comes within this call, so the listener must exist before it.
    if (Vendors::AreThere()) Tell("ChannelEventHandler", "onInitSuccess");
}
void Aggregator::Login() {
    if (Vendors::AreThere()) Tell("ChannelEventHandler", "onLoginSuccess", ChannelUser{"player", "Player", "token"});
}
void Aggregator::Logout() {
    if (Vendors::AreThere()) Tell("ChannelEventHandler", "onLogoutSuccess");
}
void Aggregator::Pay(const Order& order, const Role& role) {
    engine::log::Debug("the aggregator takes {} x {} for {} {} of {}", order.price, order.amount, order.count,
                       order.goodsName, role.name);
    // stoi throws if goodsId doesn't begin with a number. The order's id must not be empty, or Pay
    // would treat this as a purchase from the store and leave it open.
    StandIns::Instance()->Pay(SoldAs(&Payment::id, std::stoi(order.goodsId)), order.cpOrderId,
                              &StandIns::AnswerForAggregator);
}
void Aggregator::Report(ChannelSdkHelper::RoleStep step, const Role& role) {
    engine::log::Debug("the aggregator hears of {} {}, level {}: {}", role.profession, role.name, role.level,
                       int(step));
}
void Aggregator::Exit() { Tell("ChannelEventHandler", "onExitSuccess"); }

void Pondra::Init(const std::string& appId, const std::string&, const std::string& version) {
    if (!Vendors::AreThere()) return;
    engine::log::Debug("the first publisher begins with {} {}", appId, version);
    // The code "1" is one of the two that PondraHelper takes as started.
    Tell("PondraHelper", "OnPondraCB", Json{{"type", "init"}, {"code", "1"}}.dump());
}
void Pondra::Login() {
    if (!Vendors::AreThere()) return;
    const Json user{{"type", "login"}, {"accountId", "player"}, {"user_name", "Player"}, {"token", "token"}};
    Tell("PondraHelper", "OnPondraCB", user.dump());
}
void Pondra::Pay(int mappingId, const std::string& productName, const std::string&, const std::string& roleName,
                 const std::string& orderId, const std::string&, const std::string&) {
    engine::log::Debug("the first publisher takes the price {} of {} for {}", mappingId, productName, roleName);
    // The number is turned back into the store's product id, which is what the list of payments
    // holds.
    StandIns::Instance()->Pay(SoldAs(&Payment::mappingId, mappingId), orderId, &StandIns::AnswerForPondra);
}

void Korvu::Init(const std::string& appId, const std::string&, const std::string& version) {
    if (!Vendors::AreThere()) return;
    engine::log::Debug("the second publisher begins with {} {}", appId, version);
    StandIns::Instance()->After(2, &StandIns::SignInAtKorvu);  // by itself, on the first screen
}
void Korvu::Pay(const std::string& productId, const std::string& productName, const std::string&, const std::string&,
                const std::string&, const std::string& roleName, const std::string& orderId, float price,
                const std::string& currency, const std::string&) {
    engine::log::Debug("the second publisher takes {} {} for {} of {}", price, currency, productName, roleName);
    StandIns::Instance()->Pay(productId, orderId, &StandIns::AnswerForKorvu);
}

void Store::Load() { StandIns::Instance()->After(0, &StandIns::LoadStore); }
// The empty order marks the purchase as the store's own, which keeps it open until Finish.
void Store::Buy(const std::string& productId) { StandIns::Instance()->Pay(productId, "", &StandIns::AnswerForStore); }
void Store::Finish(const std::string& productId) {
    Json payments = Payments();
    for (Json& payment : payments) {
        // One call closes one payment, the oldest open one, as new ones are added at the end. Two
        // open purchases of the same product need two calls; if none is open, nothing is written.
        if (payment.value("product", "") != productId || !payment.value("isOpen", false)) continue;
        payment["isOpen"] = false;
        Write(payments);
        return engine::log::Debug("a payment for {} is finished", productId);
    }
}

void Adverts::Load(const engine::Ref<engine::Node>& listener) {
    StandIns::Instance()->After(1, &StandIns::LoadAdvert, listener);
}
void Adverts::Show(const engine::Ref<engine::Node>& listener) {
    listener->Send("OnAdOpening");
    listener->Send("OnAdStarted");
    // The reward comes before the closing, and only "cancelled" withholds it; a listener that sees
    // OnAdClosed without it knows that none was earned.
    if (Word() != "cancelled") listener->Send("OnAdRewarded", AdvertHelper::Reward{"cookies", 1});
    listener->Send("OnAdClosed");
}

void Social::Init(const std::string&, const std::string&) {
    // Without vendors isReady stays false, and so each sign-in through FacebookHelper fails at
    // once.
    if (Vendors::AreThere()) StandIns::Instance()->After(0, &StandIns::StartSocially);
}
bool Social::IsInitialized() { return StandIns::Instance()->isReady; }
bool Social::IsLoggedIn() { return StandIns::Instance()->isSignedIn; }
void Social::Login(const std::string&) { StandIns::Instance()->After(1, &StandIns::SignInSocially); }
void Social::LogOut() { StandIns::Instance()->isSignedIn = false; }
void Social::LogPurchase(double amount, const std::string& currency, const std::string& productId,
                         const std::string& environment) {
    engine::log::Debug("the social network hears of {} for {} {} ({})", productId, amount, currency, environment);
}
