#include "core/SecurePrefs.h"

#include <openssl/evp.h>

#include <memory>

#include "core/GameConfig.h"
#include "engine/Preferences.h"

namespace Preferences = engine::Preferences;

namespace Crypto {
namespace {

std::string Run(const std::string& from, bool isEncrypting) {
    const std::string key = GameConfig::Get("prefskey");
    if (key.size() != 32) throw std::runtime_error("conf.txt needs a \"prefskey\" of 32 characters");
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    const auto bytes = [](const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    std::string result(from.size() + 16, '\0');
    auto* const to = reinterpret_cast<unsigned char*>(result.data());
    int length = 0, rest = 0;
    const bool isDone =
        EVP_CipherInit_ex(cipher.get(), EVP_aes_256_ecb(), nullptr, bytes(key), nullptr, isEncrypting) &&
        EVP_CipherUpdate(cipher.get(), to, &length, bytes(from), int(from.size())) &&
        EVP_CipherFinal_ex(cipher.get(), to + length, &rest);
    if (!isDone) throw std::runtime_error("a stored value isn't in the form of this key");
    result.resize(std::size_t(length + rest));
    return result;
}

}  // namespace

std::string Encrypt(const std::string& toE) {
    const std::string secret = Run(toE, true);
    std::string text((secret.size() + 2) / 3 * 4 + 1, '\0');
    const int length = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                       reinterpret_cast<const unsigned char*>(secret.data()), int(secret.size()));
    text.resize(std::size_t(length));
    return text;
}

std::string Decrypt(const std::string& toD) {
    std::string secret(toD.size(), '\0');
    const int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(secret.data()),
                                       reinterpret_cast<const unsigned char*>(toD.data()), int(toD.size()));
    if (toD.empty() || length < 0) throw std::runtime_error("a stored value is no Base64");
    // The decoder counts the padding as bytes.
    const auto padding = std::min<std::size_t>(toD.size() - (toD.find_last_not_of('=') + 1), 2);
    secret.resize(std::size_t(length) - padding);
    return Run(secret, false);
}

}  // namespace Crypto

namespace SecurePrefs {

void SetString(const std::string& name, const std::string& value) {
    Preferences::SetText(Crypto::Encrypt(name), Crypto::Encrypt(value));
    Preferences::Save();
}

std::string GetString(const std::string& name, const std::string& defaultValue) {
    const std::string key = Crypto::Encrypt(name);
    return Preferences::Has(key) ? Crypto::Decrypt(Preferences::GetText(key)) : defaultValue;
}

}  // namespace SecurePrefs
