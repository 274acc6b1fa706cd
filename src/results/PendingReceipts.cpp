/*
 * Keeps one avatar's receipts as a single JSON text in SecurePrefs. All reads it, while Remember
 * and Forget read the whole object, change one entry and write it back.
 */
#include "results/PendingReceipts.h"

#include <nlohmann/json.hpp>

#include "core/SecurePrefs.h"
#include "core/typeParser.h"
#include "model/AAvatarClient.h"

namespace {

std::string Key() { return std::to_string(AGameClient::myAvatar().AvatarID) + "_RechargeInfo"; }

/// {"order": "avatar|receipt", …}; an empty object when nothing is stored or it is something else.
nlohmann::ordered_json Stored() {
    // The false turns exceptions off: broken text gives a discarded value, which is no object, so
    // it counts as empty.
    auto orders = nlohmann::ordered_json::parse(SecurePrefs::GetString(Key()), nullptr, false);
    return orders.is_object() ? orders : nlohmann::ordered_json::object();
}

}  // namespace

std::vector<std::pair<std::string, std::string>> PendingReceipts::All() {
    std::vector<std::pair<std::string, std::string>> receipts;
    // items() only refers to the object it goes through, so that needs a name to outlive the loop.
    const nlohmann::ordered_json stored = Stored();
    for (const auto& [orderID, value] : stored.items()) {
        const std::string text = value.is_string() ? value.get<std::string>() : std::string();
        const auto parts = typeParser::Split(text, '|');
        if (parts.size() != 2 || parts[1].empty()) continue;
        if (typeParser::Parse<std::int64_t>(parts[0]) != AGameClient::myAvatar().AvatarID) continue;
        receipts.emplace_back(orderID, parts[1]);
    }
    return receipts;
}

void PendingReceipts::Remember(const std::string& orderID, const std::string& receipt) {
    nlohmann::ordered_json orders = Stored();
    // A second receipt for the same order replaces the first.
    orders[orderID] = std::to_string(AGameClient::myAvatar().AvatarID) + "|" + receipt;
    SecurePrefs::SetString(Key(), orders.dump());
}

void PendingReceipts::Forget(const std::string& orderID) {
    nlohmann::ordered_json orders = Stored();
    // erase gives the number removed, so an unknown order costs no write.
    if (orders.erase(orderID) > 0) SecurePrefs::SetString(Key(), orders.dump());
}
