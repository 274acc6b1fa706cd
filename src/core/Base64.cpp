#include "core/Base64.h"

#include <openssl/evp.h>

#include <algorithm>

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(std::size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                            reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()))));
    return text;
}

std::string FromBase64(std::string_view text) {
    std::string bytes(text.size(), '\0');
    const int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                                       reinterpret_cast<const unsigned char*>(text.data()), int(text.size()));
    // The decoder counts the padding as bytes.
    const auto padding = std::min<int>(int(text.size() - (text.find_last_not_of('=') + 1)), 2);
    bytes.resize(std::size_t(std::max(length - padding, 0)));
    return bytes;
}
