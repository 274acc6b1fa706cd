// Preferences that can't be read or changed in their file: the receipts of purchases that the server hasn't confirmed
// yet.
//
// The key is the setting "prefskey" of conf.txt, 32 characters. What was stored under one key can be read with that
// only.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

namespace Crypto {

/// AES-256 in ECB mode with PKCS#7 padding, as Base64: the form in which stored receipts lie on players' machines.
std::string Encrypt(const std::string& toE);
/// Throws std::runtime_error when the text wasn't encrypted with this key.
std::string Decrypt(const std::string& toD);

}  // namespace Crypto

namespace SecurePrefs {

enum class KeyType { Float = 0, Int = 1, String = 2, Long = 3 };

void SetString(const std::string& name, const std::string& value);
/// The default when there is none. Throws std::runtime_error when there is one that can't be read; it stays where it
/// is, since it may be worth money.
std::string GetString(const std::string& name, const std::string& defaultValue = {});

// Numbers as texts. They, too, throw when what is stored is no such number.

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

/// Moves a preference between the two forms; false when there is none. The old one goes once the new one is stored.
bool FromUnencrypredToEncrypted(const std::string& name);
bool FromEncryptedToUnencrypted(const std::string& name);

}  // namespace SecurePrefs
