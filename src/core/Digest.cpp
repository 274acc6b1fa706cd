#include "core/Digest.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <pugixml.hpp>
#include <stdexcept>

#include "core/Unicode.h"

std::string Md5(std::string_view sMessage, int stype) {
    std::string bytes;
    for (const char32_t letter : ToUnicode(sMessage)) {
        if (letter > 255) throw std::overflow_error("a letter of the text is no byte");
        bytes += char(letter);
    }
    const std::string hex = Md5OfBytes(bytes);
    return stype == 32 ? hex : hex.substr(8, 16);
}

std::string Md5OfBytes(std::string_view bytes) {
    unsigned char digest[16];
    EVP_Digest(bytes.data(), bytes.size(), digest, nullptr, EVP_md5(), nullptr);
    std::string hex;
    for (const unsigned char byte : digest) hex += fmt::format("{:02x}", byte);
    return hex;
}

double MathEvaluate(std::string_view expression) {
    // The same operators as XPath has, under other names.
    std::string query = "number(";
    for (const char c : expression) {
        if (c == '/') {
            query += " div ";
        } else if (c == '%') {
            query += " mod ";
        } else if (c == '+' || c == '-' || c == '*') {
            query += std::string(" ") + c + " ";
        } else if ((c >= '0' && c <= '9') || c == '.' || c == '(' || c == ')' || c == ' ') {
            query += c;
        } else {
            throw std::invalid_argument("no expression");
        }
    }
    try {
        return pugi::xpath_query((query + ")").c_str()).evaluate_number(pugi::xml_document());
    } catch (const pugi::xpath_exception& error) {
        throw std::invalid_argument(error.what());
    }
}
