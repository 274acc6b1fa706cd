// The social account.
#include <nlohmann/json.hpp>

#include "core/Base64.h"
#include "core/GameConfig.h"
#include "core/MonoInstancePool.h"
#include "core/Sdk.h"
#include "core/TextFormat.h"
#include "data/Texts.h"
#include "engine/Declaration.h"
#include "engine/Log.h"
#include "sdk/Vendors.h"

namespace {

// A row for this edition settles it, even if the id in that row is empty; the setting "fbappid"
// counts only where there is no row.
std::string AppId() {
    const GameParam* const edition = TemplateGamesParams::Instance().GetGameParam(GameConfig::GetGameId());
    return edition ? edition->fbAppId : GameConfig::Get("fbappid");
}

class SocialCallbacks : public engine::Behaviour {
public:
    // Answers are sent to a node by this name, so it must match the one that Vendors.cpp looks
    // for.
    static engine::Ref<SocialCallbacks> Instance() {
        return MonoInstancePool::getInstance<SocialCallbacks>(true, "FacebookHelper");
    }
    static void Declare(engine::Declaration& declare) {
        declare.Answer("OnInitComplete", &SocialCallbacks::OnInitComplete);
        declare.Answer("OnHide", &SocialCallbacks::OnHide);
        declare.Answer("HandleResult", &SocialCallbacks::HandleResult);
    }

    void Login(const FacebookHelper::Callback& callback) {
        // Kept before the network is asked, since HandleResult has only this field to go by. A
        // second sign-in before the answer replaces it, and the first caller then hears nothing.
        waiting = callback;
        if (Social::IsInitialized()) return Social::Login("public_profile,email");
        // Too early a try starts the network and fails at once. OnInitComplete doesn't take it up
        // again, so the caller has to ask anew.
        FacebookHelper::Init();
        Complete(false, {});
    }

private:
    void OnInitComplete() {
        engine::log::Info("Facebook Init OnInitComplete Called IsLoggedIn='{}' IsInitialized='{}'",
                          ToText(Social::IsLoggedIn()), ToText(Social::IsInitialized()));
    }
    /// Its own page lies over the game, or no longer.
    void OnHide(bool isGameShown) { engine::log::Info("the social network shows the game: {}", ToText(isGameShown)); }
    /// What the network says of the player is written to no log.
    void HandleResult(const Social::LoginResult& result) {
        // An error outweighs a cancellation, and that outweighs an empty answer. A cancelled
        // result may still carry an account in raw; the caller gets false and an empty text all
        // the same.
        const char* const fault = !result.error.empty() ? "failed"
                                  : result.isCancelled  ? "was cancelled"
                                  : result.raw.empty()  ? "gave nothing"
                                                        : nullptr;
        if (fault) engine::log::Info("the social sign-in {}", fault);
        Complete(!fault, fault ? "" : result.raw);
    }
    void Complete(bool isDone, const std::string& info) {
        // The field is emptied before the call, so a callback that signs in again keeps its new
        // entry, and a second answer to the same sign-in finds nobody to call.
        if (const FacebookHelper::Callback callback = std::exchange(waiting, {})) {
            callback.Call("social account", isDone, info);
        }
    }

    FacebookHelper::Callback waiting;  // the newest one
};

}  // namespace

void FacebookHelper::Init() {
    SocialCallbacks::Instance();  // which hears of it
    // The listener has to be there first, because an answer to a node that doesn't exist is lost.
    if (!Social::IsInitialized()) Social::Init(AppId(), "en_US");
}
bool FacebookHelper::IsLoggedIn() { return Social::IsLoggedIn(); }
void FacebookHelper::LogOut() { Social::LogOut(); }
void FacebookHelper::Login(const Callback& callback) { SocialCallbacks::Instance()->Login(callback); }
void FacebookHelper::Bind(const Callback& callback) { Login(callback); }
void FacebookHelper::Switch(const Callback& callback) { Login(callback); }

void FacebookHelper::LogPurchase(double amount, const std::string& currency, const std::string& productId,
                                 const std::string& receipt) {
    // Damaged JSON gives a discarded value here instead of an exception, and the purchase then
    // goes unreported.
    const nlohmann::json read = nlohmann::json::parse(FromBase64(receipt), nullptr, false);
    if (!read.is_object()) return;
    const auto environment = read.find("environment");
    const bool isKnown = environment != read.end() && environment->is_string() && *environment != "";
    // A missing, empty or non-text environment is sent as the word "null"; a receipt that says
    // "Sandbox" is sent as "Sandbox".
    Social::LogPurchase(amount, currency, productId, isKnown ? environment->get<std::string>() : "null");
}
