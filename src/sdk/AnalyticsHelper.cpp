// What is counted of players and payments. There is no library for the desktop, so it only goes to the log, for those
// who debug.
#include <algorithm>

#include "core/GameConfig.h"
#include "core/Sdk.h"
#include "data/Texts.h"
#include "engine/Log.h"

namespace {

std::string account;  // who plays; empty before the first sign-in

}  // namespace

void AnalyticsHelper::Start() {
    const GameParam* const edition = TemplateGamesParams::Instance().GetGameParam(GameConfig::GetGameId());
    if (!edition) return;
    std::string partner = GameConfig::GetPartnerName(GameConfig::GetPartner());
    std::ranges::transform(partner, partner.begin(), [](unsigned char c) { return std::tolower(c); });
    engine::log::Debug("analytics: {} by {}_{}", edition->tdAppId, partner, GameConfig::GetChannel());
}
void AnalyticsHelper::SetAccount(const std::string& accountId) {
    account = accountId;
    engine::log::Debug("analytics: account {}", account);
}
void AnalyticsHelper::SetLevel(int level) {
    if (!account.empty()) engine::log::Debug("analytics: level {}", level);
}
void AnalyticsHelper::OnChargeRequest(const std::string& orderId, const std::string& productId, double amount,
                                      const std::string& currency, double virtualAmount) {
    engine::log::Debug("analytics: order {} of {} for {} {}, {} diamonds", orderId, productId, amount, currency,
                       virtualAmount);
}
void AnalyticsHelper::OnChargeSuccess(const std::string& orderId) {
    engine::log::Debug("analytics: {} is paid", orderId);
}
