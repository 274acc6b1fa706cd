// Preferences that can't be read or changed in their file: the receipts of purchases that the server hasn't confirmed
// yet.
//
// The key is the setting "prefskey" of conf.txt, 32 characters. What was stored under one key can be read with that
// only.
#pragma once

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>

namespace Crypto {

/// AES-256 in ECB mode with PKCS#7 padding, as Base64: the form in which stored receipts lie on players' machines.
std::string Encrypt(const std::string& toE);
/// Throws std::runtime_error when the text wasn't encrypted with this key.
std::string Decrypt(const std::string& toD);

}  // namespace Crypto

namespace SecurePrefs {

enum class KeyType { Float, Int, String, Long };

void SetString(const std::string& name, const std::string& value);
/// The default when there is none. Throws std::runtime_error when there is one that can't be read; it stays where it
/// is, since it may be worth money.
std::string GetString(const std::string& name, const std::string& defaultValue = {});

// Numbers are kept as texts. Reading one throws, too, when what is stored is none.

void SetInt(const std::string& name, int value);
void SetLong(const std::string& name, std::int64_t value);
void SetFloat(const std::string& name, float value);
void SetBool(const std::string& name, bool value);
int GetInt(const std::string& name, int defaultValue = 0);
std::int64_t GetLong(const std::string& name, std::int64_t defaultValue = 0);
float GetFloat(const std::string& name, float defaultValue = 0);
bool GetBool(const std::string& name, bool defaultValue = false);

// `allowUncrypted` also takes the plain preference of that name.

bool HasKey(const std::string& name, bool allowUncrypted = true);
void DeleteKey(const std::string& name, bool allowUncrypted = true);

// Between this form and the plain one. They give what they have moved, or nothing when it isn't there. Anything that is
// no value of that type stays where it is, and they throw; so does a Long.

std::optional<std::string> FromUnencrypredToEncrypted(const std::string& name, KeyType type);
std::optional<std::string> FromEncryptedToUnencrypted(const std::string& name, KeyType type);

/// Whether a text comes out as it went in, with a line for testers.
bool Test(const std::string& toEncode);

}  // namespace SecurePrefs
