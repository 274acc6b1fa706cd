// Purchases of this avatar that the store has confirmed and the game server hasn't yet. They are kept until it does,
// and told again at every entry into the city, so that nothing that was paid is lost.
#pragma once

#include <string>
#include <utility>
#include <vector>

namespace PendingReceipts {

/// The order and the store's receipt of each.
std::vector<std::pair<std::string, std::string>> All();
/// The store has confirmed that order.
void Remember(const std::string& orderID, const std::string& receipt);
/// The server has taken note of that order.
void Forget(const std::string& orderID);

}  // namespace PendingReceipts
