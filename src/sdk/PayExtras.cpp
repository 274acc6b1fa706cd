/*
 * Finds the product row that an order names and packs its ids with those of the player into one
 * JSON text for the channel.
 */
#include "sdk/PayExtras.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "data/Payments.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "results/BillIdEvent.h"

// An unknown row throws, so callers may use the result unchecked.
const Payment& ProductOf(const BillIdEvent& order) {
    const Payment* const product = TemplatePayment::Instance().GetPaymentById(order.productId);
    if (!product) throw std::runtime_error(fmt::format("there is no product {}", order.productId));
    return *product;
}

std::string PayExtras(const BillIdEvent& order) {
    const nlohmann::ordered_json extras{{"aid", std::to_string(AGameClient::myAvatar().AvatarID)},
                                        {"payid", std::to_string(order.productId)},
                                        {"prdid", ProductOf(order).productId},
                                        {"uid", std::to_string(AClientApis::myUserInfo().iUserID)}};
    // Invalid UTF-8 becomes a replacement character; the default handler would throw.
    return extras.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}
