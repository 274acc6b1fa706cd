// What a platform's own code tells the game, by messages to the node "Util_SDK".
#include "core/MonoInstancePool.h"
#include "core/Sdk.h"
#include "core/typeParser.h"
#include "engine/Declaration.h"
#include "engine/Log.h"
#include "results/OnlineSubsystem.h"
#include "results/PaymentService.h"

namespace {

// The texts in Declare are the names that the platform's code calls, so renaming one there
// silences it.
class PlatformCallbacks : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare) {
        declare.Answer("APPSTOREReceipt", &PlatformCallbacks::APPSTOREReceipt);
        declare.Answer("SDKLoginCallback", &PlatformCallbacks::SDKLoginCallback);
        declare.Answer("SDKLogOutCallback", &PlatformCallbacks::SDKLogOutCallback);
    }

private:
    /// "order|receipt"
    void APPSTOREReceipt(const std::string& text) {
        const auto parts = typeParser::Split(text, '|');
        // Exactly two parts are needed: "17|abc" verifies the receipt "abc" for order "17", while
        // a text with no bar, or with two, is dropped without a word.
        if (parts.size() == 2) PaymentService::Instance()->VerifyReceipt(std::string(parts[0]), std::string(parts[1]));
    }
    void SDKLoginCallback(const std::string&) {
        Util_SDK::userId.clear();
        Util_SDK::tokenId.clear();
    }
    // Signing out on the platform's side ends in a new sign-in to the game.
    void SDKLogOutCallback() { OnlineSubsystem::Relogin(); }
};

}  // namespace

// Util_Share is put on the same node, so it shares the name that the platform's code addresses.
void Util_SDK::Init() { MonoInstancePool::getInstance<PlatformCallbacks>(true, "Util_SDK")->node.Add<Util_Share>(); }
void Util_SDK::AvatarLogined(const std::string& avatarId) { engine::log::Info("Loginde avatarId：{}", avatarId); }
