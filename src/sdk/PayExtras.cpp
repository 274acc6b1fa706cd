#include "sdk/PayExtras.h"

#include <openssl/evp.h>

#include <nlohmann/json.hpp>

#include "data/Payments.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "results/BillIdEvent.h"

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
    return extras.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}

std::string ToBase64(const std::string& bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(std::size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                            reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()))));
    return text;
}

std::string FromBase64(const std::string& text) {
    std::string bytes(text.size(), '\0');
    const int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                                       reinterpret_cast<const unsigned char*>(text.data()), int(text.size()));
    const auto padding = int(text.size() - (text.find_last_not_of('=') + 1));  // counts as bytes there
    bytes.resize(std::size_t(std::max(length - padding, 0)));
    return bytes;
}
