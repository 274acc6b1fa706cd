// What a channel hands on to the game server with a payment. It is no secret, and must hold none.
#pragma once

#include <string>

struct BillIdEvent;
struct Payment;

/// The row that was ordered; the order names one that there is.
const Payment& ProductOf(const BillIdEvent& order);
/// {"aid": the avatar, "payid": the row, "prdid": the store's product, "uid": the account}
std::string PayExtras(const BillIdEvent& order);
