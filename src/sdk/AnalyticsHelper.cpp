// What is counted of players and payments. There is no library for the desktop, so it only goes to the log, for those
// who debug.
#include <fmt/ranges.h>

#include <algorithm>

#include "core/GameConfig.h"
#include "core/MonoInstancePool.h"
#include "core/Sdk.h"
#include "data/Texts.h"
#include "engine/Log.h"

namespace {

std::string account;  // who plays; empty before the first sign-in

template <class... Values>
void Track(const char* what, const Values&... values) {
    // The tuple only refers to the values, so nothing is copied before formatting. Track("used",
    // "potion", 3) writes "used potion 3" after the prefix.
    engine::log::Debug("analytics: {}", fmt::format("{} {}", what, fmt::join(std::tie(values...), " ")));
}
template <class Value>
void TrackAccount(const char* what, const Value& value) {
    // What describes an account is dropped until SetAccount has given an id that isn't empty.
    // Orders, rewards and missions go through Track directly and are written regardless.
    if (!account.empty()) Track(what, value);
}

/// As long as the program.
class Tracking : public engine::Behaviour {
public:
    void Created() override {
        const GameParam* const edition = TemplateGamesParams::Instance().GetGameParam(GameConfig::GetGameId());
        // Without a row for this game there is no id to report, and so no start.
        if (!edition) return;
        std::string partner = GameConfig::GetPartnerName(GameConfig::GetPartner());
        // The parameter is an unsigned char because std::tolower is undefined for negative values,
        // which a plain char can hold for bytes beyond ASCII.
        std::ranges::transform(partner, partner.begin(), [](unsigned char c) { return std::tolower(c); });
        // Partner "Abc" on channel 7 is written as "abc_7".
        Track("start", edition->tdAppId, fmt::format("{}_{}", partner, GameConfig::GetChannel()));
    }
    void Removed() override { Track("end"); }
};

}  // namespace

// Creating the component is what writes the start, and its removal writes the end.
void AnalyticsHelper::Start() { MonoInstancePool::getInstance<Tracking>(true, "AnalyticsHelper"); }

void AnalyticsHelper::SetAccount(const std::string& accountId) {
    // Must be set before the name, type, level and the other details, or TrackAccount drops them.
    // An empty id silences them again.
    account = accountId;
    Track("account", account);
}
void AnalyticsHelper::SetAccountName(const std::string& name) { TrackAccount("name", name); }
void AnalyticsHelper::SetAccountType(int type) { TrackAccount("type", type); }
void AnalyticsHelper::SetLevel(int level) { TrackAccount("level", level); }
void AnalyticsHelper::SetGender(int gender) { TrackAccount("gender", gender); }
void AnalyticsHelper::SetAge(int age) { TrackAccount("age", age); }
void AnalyticsHelper::SetGameServer(const std::string& server) { TrackAccount("server", server); }

void AnalyticsHelper::OnChargeRequest(const std::string& orderId, const std::string& productId, double amount,
                                      const std::string& currency, double virtualAmount,
                                      const std::string& paymentType) {
    // The order id comes first here and is all that OnChargeSuccess writes, so the two lines of a
    // payment can be matched by it.
    Track("order", orderId, productId, amount, currency, virtualAmount, paymentType);
}
void AnalyticsHelper::OnChargeSuccess(const std::string& orderId) { Track("paid", orderId); }
void AnalyticsHelper::OnReward(double virtualAmount, const std::string& reason) {
    Track("reward", virtualAmount, reason);
}
void AnalyticsHelper::OnPurchase(const std::string& item, int count, double price) {
    Track("bought", item, count, price);
}
void AnalyticsHelper::OnUse(const std::string& item, int count) { Track("used", item, count); }
void AnalyticsHelper::OnBegin(const std::string& mission) { Track("mission begun", mission); }
void AnalyticsHelper::onCompleted(const std::string& mission) { Track("mission completed", mission); }
void AnalyticsHelper::onFailed(const std::string& mission, const std::string& cause) {
    Track("mission failed", mission, cause);
}
void AnalyticsHelper::OnEvent(const std::string& action, const std::map<std::string, std::string>& parameters) {
    // The map is formatted as a whole by fmt's support for ranges, with its keys in sorted order;
    // an empty one appears as a pair of braces.
    Track(action.c_str(), parameters);
}
