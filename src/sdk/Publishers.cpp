// The channels of two publishers.
#include <nlohmann/json.hpp>

#include "core/Base64.h"
#include "core/GameConfig.h"
#include "core/MonoInstancePool.h"
#include "core/Sdk.h"
#include "core/Servers.h"
#include "data/Payments.h"
#include "data/Texts.h"
#include "engine/Declaration.h"
#include "engine/Log.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "results/BillIdEvent.h"
#include "results/On.h"
#include "sdk/PayExtras.h"
#include "sdk/Vendors.h"
#include "startup/Game.h"

namespace {

/// Its members are texts. Where one that is needed isn't, or all is damaged, the callback does nothing.
class Callback {
public:
    // Damaged text throws here, and the handlers catch it around their whole body.
    explicit Callback(const std::string& text) : members(nlohmann::json::parse(text)) {}

    // A missing member gives an empty text. One of another type throws: {"code": "1"} can be read,
    // {"code": 1} can't. Text that is valid JSON but no object throws here too.
    std::string operator[](const char* member) const { return members.value(member, ""); }

private:
    nlohmann::json members;
};
using DamagedCallback = nlohmann::json::exception;

/// The edition, whose row the tables have by now.
const GameParam* Edition() { return TemplateGamesParams::Instance().GetGameParam(GameConfig::GetGameId()); }

std::string ServerName() {
    // The current server may have no entry in the list; payments then carry an empty name.
    const GameServerCell* const server = DataManager::GetServerDataById(DataManager::curServerID());
    return server ? server->sServerName : "";
}

// Tokens stay out of the log.

class PondraCallbacks : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare) { declare.Answer("OnPondraCB", &PondraCallbacks::OnPondraCB); }

private:
    // This publisher sends everything through one message, told apart by "type". An unknown type
    // is passed over without a log.
    void OnPondraCB(const std::string& text) try {
        const Callback callback(text);
        const std::string type = callback["type"];
        if (type == "init") {
            // Both "0" and "1" count as started. Any other code, or none, sets inited back to
            // false.
            PondraHelper::inited = callback["code"] == "0" || callback["code"] == "1";
            engine::log::Info("PondraHelper OnPondraCB init code:{}", callback["code"]);
        } else if (type == "login") {
            // None of the three is required: a login without "accountId" is still raised, with an
            // empty uid.
            const ChannelUser user{callback["accountId"], callback["user_name"], callback["token"]};
            engine::log::Info("PondraHelper OnPondraCB login userId:{} userName={}", user.uid, user.userName);
            Raise(EventDefs::PDLoginSuccess, user);
        } else if (type == "logout") {
            engine::log::Info("PondraHelper OnPondraCB logout");
            Game::Instance()->PDLogout();
        } else if (type == "work") {
            const std::string status = callback["status"];
            engine::log::Info("PondraHelper OnPondraCB work status:{}", status);
            // The status goes on as it came, a text: Vendors.cpp sends "1" for paid, "2" for
            // failed and "3" for cancelled.
            Raise(EventDefs::PDPayResult, status);
        } else if (type == "ui") {
            const std::string status = callback["status"];
            engine::log::Info("PondraHelper OnPondraCB ui status:{}", status);
            Raise(EventDefs::PDUIEvent, status);
        }
    } catch (const DamagedCallback&) {
    }
};

// Unlike the first publisher, this one has a message for each event. Only the login is read as
// JSON; the other texts are logged as they are, so damaged ones do no harm to the event.
class KorvuCallbacks : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare) {
        declare.Answer("OnLoginCB", &KorvuCallbacks::OnLoginCB);
        declare.Answer("OnLogoutCB", &KorvuCallbacks::OnLogoutCB);
        declare.Answer("OnWorkSuccess", &KorvuCallbacks::OnWorkSuccess);
        declare.Answer("OnWorkFail", &KorvuCallbacks::OnWorkFail);
    }

private:
    void OnLoginCB(const std::string& text) try {
        const Callback callback(text);
        // The name stays empty, as only the id and the token are read from this message.
        const ChannelUser user{callback["userid"], "", callback["token"]};
        engine::log::Info("KorvuSdkHelper OnLoginCB login userId:{}", user.uid);
        Raise(EventDefs::KorvuLoginSuccess, user);
    } catch (const DamagedCallback&) {
    }
    void OnLogoutCB(const std::string& text) {
        engine::log::Info("KVSdkHelper OnLogoutCB sParams:{}", text);
        Game::Instance()->KVLogout();
    }
    void OnWorkSuccess(const std::string& text) {
        engine::log::Info("KVSdkHelper OnWorkSuccess sParams:{}", text);
        // The result is fixed by which message came, in the same numbers that the first publisher
        // uses. The text is not taken apart, so the receiver doesn't learn from it which order was
        // paid.
        Raise(EventDefs::KorvuPayResult, std::string("1"));
    }
    void OnWorkFail(const std::string& text) {
        engine::log::Info("KVSdkHelper OnWorkFail sParams:{}", text);
        // A cancelled payment arrives here too, so the "3" of the first publisher has no
        // counterpart.
        Raise(EventDefs::KorvuPayResult, std::string("2"));
    }
};

}  // namespace

void PondraHelper::Init(bool hasTables) {
    // The listener is made even without tables, and before the publisher starts, because the
    // publisher answers to this node by name and may do so within its Init.
    MonoInstancePool::getInstance<PondraCallbacks>(true, "PondraHelper");
    // Without tables the edition isn't looked up and the publisher isn't started; it takes a later
    // call with hasTables set to do that.
    const GameParam* const edition = hasTables ? Edition() : nullptr;
    if (edition) Pondra::Init(edition->appId, edition->appKey, edition->appVersion);
}
void PondraHelper::PDLogin() { Pondra::Login(); }
bool PondraHelper::IsPDLogin() { return !DataManager::PDUserInfo.uid.empty(); }
void PondraHelper::PDShowUserCenter() {}

void PondraHelper::PDWork(const BillIdEvent& order) {
    // Throws for an unknown product before the publisher has been asked for anything.
    const Payment& product = ProductOf(order);
    const GameParam* const edition = Edition();
    // No amount is sent: the publisher knows the product by mappingId. The bill's id ties the
    // payment to the order, and the extras travel as Base64 of their JSON.
    Pondra::Pay(product.mappingId, product.desc, ServerName(), AGameClient::myAvatar().AvatarName(), order.billId,
                edition ? edition->notifyUrl : "", ToBase64(PayExtras(order)));
}

void KorvuSdkHelper::Init(bool hasTables) {
    MonoInstancePool::getInstance<KorvuCallbacks>(true, "KorvuSdkHelper");
    const GameParam* const edition = hasTables ? Edition() : nullptr;
    // Vendors.cpp signs the player in by itself two seconds after this, without a call for it, so
    // OnLoginCB has to be ready by now.
    if (edition) Korvu::Init(edition->appId, edition->appKey, edition->appVersion);
}
bool KorvuSdkHelper::IsKVLogin() { return !DataManager::KorvuUserInfo.uid.empty(); }

void KorvuSdkHelper::KVWork(const BillIdEvent& order) {
    const Payment& product = ProductOf(order);
    const AAvatarClient& me = AGameClient::myAvatar();
    // Here the product goes by its store id and with its price, where PDWork sends only a mapped
    // number. The ids of server and avatar are turned into texts.
    Korvu::Pay(product.productId, product.desc, std::to_string(AClientApis::myUserInfo().iSelectedGameServerID),
               ServerName(), std::to_string(me.AvatarID), me.AvatarName(), order.billId, product.price,
               GameConfig::GetLanguage() == 1 ? "CNY" : "USD", ToBase64(PayExtras(order)));
}
