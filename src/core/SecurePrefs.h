// Preferences that can't be read or changed in their file: the receipts of purchases that the server hasn't confirmed
// yet.
//
// The key is the setting "prefskey" of conf.txt, 32 characters. What was stored under one key can be read with that
// only.
#pragma once

#include <stdexcept>
#include <string>

namespace Crypto {

/// AES-256 in ECB mode with PKCS#7 padding, as Base64: the form in which stored receipts lie on players' machines.
std::string Encrypt(const std::string& toE);
/// Throws std::runtime_error when the text wasn't encrypted with this key.
std::string Decrypt(const std::string& toD);

}  // namespace Crypto

namespace SecurePrefs {

void SetString(const std::string& name, const std::string& value);
/// The default when there is none. Throws std::runtime_error when there is one that can't be read; it stays where it
/// is, since it may be worth money.
std::string GetString(const std::string& name, const std::string& defaultValue = {});

}  // namespace SecurePrefs
