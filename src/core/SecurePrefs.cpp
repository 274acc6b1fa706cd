/*
 * Keeps preferences whose names and values are both encrypted, and moves single values between
 * that form and the plain one. Numbers and bools become text, pass through SetString() and
 * GetString(), and are encrypted there by one cipher routine and written as Base64. The same name
 * has to encrypt to the same text each time, since the encrypted name is what a value is looked up
 * by. Failures to decrypt or to parse are thrown to the caller, and the stored entry is left as it
 * was.
 */
#include "core/SecurePrefs.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <memory>

#include "core/Base64.h"
#include "core/GameConfig.h"
#include "core/typeParser.h"
#include "engine/Log.h"
#include "engine/Preferences.h"

namespace Preferences = engine::Preferences;

namespace Crypto {
namespace {

// Both directions share this one routine; the flag is handed to OpenSSL, which then pads or strips
// the padding itself. The key is read from the configuration at each call, so a wrong length shows
// up at the first use and not at startup.
std::string Run(const std::string& from, bool isEncrypting) {
    const std::string key = GameConfig::Get("prefskey");
    if (key.size() != 32) throw std::runtime_error("conf.txt needs a \"prefskey\" of 32 characters");
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    const auto bytes = [](const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    // Padding adds 1 to 16 bytes: 20 bytes become 32, and 16 become 32 as well. The extra block is
    // room for that, and the resize below cuts the result to what was really written.
    std::string result(from.size() + 16, '\0');
    auto* const to = reinterpret_cast<unsigned char*>(result.data());
    int length = 0, rest = 0;
    // The order is fixed: Final writes behind the bytes that Update has put out, and when
    // decrypting it also checks the padding. The && stops at the first step that fails.
    const bool isDone =
        EVP_CipherInit_ex(cipher.get(), EVP_aes_256_ecb(), nullptr, bytes(key), nullptr, isEncrypting) &&
        EVP_CipherUpdate(cipher.get(), to, &length, bytes(from), int(from.size())) &&
        EVP_CipherFinal_ex(cipher.get(), to + length, &rest);
    if (!isDone) throw std::runtime_error("a stored value isn't in the form of this key");
    result.resize(std::size_t(length + rest));
    return result;
}

}  // namespace

std::string Encrypt(const std::string& toE) { return ToBase64(Run(toE, true)); }

std::string Decrypt(const std::string& toD) {
    const std::string secret = FromBase64(toD);
    // Even an empty text encrypts to 16 bytes, so an empty result here can't come from Encrypt().
    if (secret.empty()) throw std::runtime_error("a stored value is no Base64");
    return Run(secret, false);
}

}  // namespace Crypto

namespace SecurePrefs {
namespace {

template <class Number>
Number ToNumber(const std::string& name, const std::string& text) {
    if (const auto number = typeParser::Parse<Number>(text)) return *number;
    throw std::runtime_error("the stored \"" + name + "\" is no such number");
}

template <class Number>
Number GetNumber(const std::string& name, Number defaultValue) {
    // The default takes the same way through text and back as a stored number, so one parser
    // serves both cases.
    return ToNumber<Number>(name, GetString(name, fmt::format("{}", defaultValue)));
}

/// The text, as a value of that type reads.
std::string Checked(const std::string& name, const std::string& text, KeyType type) {
    switch (type) {
        case KeyType::Float: return fmt::format("{}", ToNumber<float>(name, text));
        case KeyType::Int: return fmt::format("{}", ToNumber<int>(name, text));
        case KeyType::String: return text;
        default: throw std::invalid_argument("a value of this type can't be moved");
    }
}

}  // namespace

void SetString(const std::string& name, const std::string& value) {
    Preferences::SetText(Crypto::Encrypt(name), Crypto::Encrypt(value));
    Preferences::Save();
}

std::string GetString(const std::string& name, const std::string& defaultValue) {
    // The encrypted name serves for both the test and the read, which saves encrypting it twice.
    const std::string key = Crypto::Encrypt(name);
    return Preferences::Has(key) ? Crypto::Decrypt(Preferences::GetText(key)) : defaultValue;
}

void SetInt(const std::string& name, int value) { SetString(name, fmt::format("{}", value)); }
void SetLong(const std::string& name, std::int64_t value) { SetString(name, fmt::format("{}", value)); }
void SetFloat(const std::string& name, float value) { SetString(name, fmt::format("{}", value)); }
void SetBool(const std::string& name, bool value) { SetInt(name, value); }
int GetInt(const std::string& name, int defaultValue) { return GetNumber(name, defaultValue); }
std::int64_t GetLong(const std::string& name, std::int64_t defaultValue) { return GetNumber(name, defaultValue); }
float GetFloat(const std::string& name, float defaultValue) { return GetNumber(name, defaultValue); }
// Just a stored 1 counts as true; a 2 would read as false.
bool GetBool(const std::string& name, bool defaultValue) { return GetInt(name, defaultValue) == 1; }

bool HasKey(const std::string& name, bool allowUncrypted) {
    return Preferences::Has(Crypto::Encrypt(name)) || (allowUncrypted && Preferences::Has(name));
}

void DeleteKey(const std::string& name, bool allowUncrypted) {
    Preferences::Delete(Crypto::Encrypt(name));
    if (allowUncrypted) Preferences::Delete(name);
    Preferences::Save();
}

std::optional<std::string> FromUnencrypredToEncrypted(const std::string& name, KeyType type) {
    if (!Preferences::Has(name)) return {};
    // Checked before anything is written, so a value of the wrong type throws while the plain
    // entry is still untouched.
    const std::string value = Checked(name, Preferences::GetText(name), type);
    // The new form is saved before the old one is deleted; if encrypting throws, the plain value
    // is still there.
    SetString(name, value);
    Preferences::Delete(name);
    Preferences::Save();
    return value;
}

std::optional<std::string> FromEncryptedToUnencrypted(const std::string& name, KeyType type) {
    if (!HasKey(name, false)) return {};
    const std::string value = Checked(name, GetString(name), type);
    Preferences::SetText(name, value);
    // False matters here: with true, the plain entry written one line above would be deleted too.
    // The save inside DeleteKey() also covers that entry.
    DeleteKey(name, false);
    return value;
}

bool Test(const std::string& toEncode) {
    const std::string encoded = Crypto::Encrypt(toEncode), decoded = Crypto::Decrypt(encoded);
    engine::log::Debug("test: {}\nencoded: {}\ndecoded: {}", toEncode, encoded, decoded);
    return decoded == toEncode;
}

}  // namespace SecurePrefs
