/*
 * Computes MD5 digests through OpenSSL and writes bytes as hexadecimal digits. A letter such as
 * U+00E9 enters the digest as the single byte E9.
 */
#include "core/Digest.h"

#include <fmt/ranges.h>
#include <openssl/evp.h>

#include <stdexcept>

#include "core/Unicode.h"

std::string Encrypter::MD5(std::string_view sMessage, int stype) {
    std::string bytes;
    for (const char32_t letter : ToUnicode(sMessage)) {
        if (letter > 255) throw std::overflow_error("a letter of the text is no byte");
        bytes += char(letter);
    }
    const std::string digits = MD5OfBytes(bytes);
    // Skips 8 digits and keeps 16, which are bytes 4 to 11 of the digest.
    return stype == 32 ? digits : digits.substr(8, 16);
}

std::string Encrypter::MD5OfBytes(std::string_view bytes) {
    unsigned char digest[16];
    EVP_Digest(bytes.data(), bytes.size(), digest, nullptr, EVP_md5(), nullptr);
    return fmt::format("{:02x}", fmt::join(digest, ""));
}

std::string ByteToHexStr::DoConvert(std::span<const std::uint8_t> bytes) {
    return fmt::format("{:02X}", fmt::join(bytes, ""));
}
