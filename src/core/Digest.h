// Digests, and bytes as digits.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace Encrypter {

/// MD5 of a text whose letters are bytes, in hexadecimal: 32 digits, or the 16 in the middle for any other type. Throws
/// std::overflow_error at a letter above 255.
std::string MD5(std::string_view sMessage, int stype = 32);
/// Of the bytes as they are.
std::string MD5OfBytes(std::string_view bytes);

}  // namespace Encrypter

namespace ByteToHexStr {

/// Two capital digits for each.
std::string DoConvert(std::span<const std::uint8_t> bytes);

}  // namespace ByteToHexStr
