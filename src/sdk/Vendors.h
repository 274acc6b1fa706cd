// The libraries of the platforms, as their makers offer them. None exists for the desktop. With the setting "teststore"
// these pretend to: a purchase goes its whole way, and nobody's money moves. Without it they do nothing.
//
// What becomes of the next payments, and of adverts, is told by the file payment.txt beside the preferences; it holds
// one word:
//
//     paid                   the usual
//     cancelled, failed      so; an advert is closed too early, or can't be loaded
//     silent                 paid, and the client hears of it at its next start, if ever
//     left                   not paid, and the client hears of nothing
//     late, twice            paid, and told after forty seconds, or two times
//     deferred               the store waits for somebody's approval, and has it at the next start
//     closed                 the store can't be loaded
//
// What was paid stands in payments.json there, which a server on this machine can ask; one elsewhere takes the store's
// receipts at their word.
//
// They answer by messages to nodes of the game, as named below.
#pragma once

#include <string>

#include "core/Sdk.h"

namespace Vendors {

bool AreThere();

}  // namespace Vendors

/// Many channels behind one library. It tells "ChannelEventHandler".
namespace Aggregator {

struct Order {
    std::string goodsId, goodsName, goodsDesc, quantifier, cpOrderId, extraParams;
    double price = 1, amount = 0;
    int count = 0;
};
struct Role {
    std::string balance, id, level, name, party, serverId, serverName, vipLevel, createTime;
    std::string gender, power, partyId, professionId, profession, partyRoleId, partyRoleName, friends;  // not to pay
};
struct PayResult {
    std::string orderId, cpOrderId, extraParam;
};

void Init();                                     // onInitSuccess() or onInitFailed(text)
void Login();                                    // onLoginSuccess(ChannelUser) or onLoginFailed(text)
void Logout();                                   // onLogoutSuccess()
void Pay(const Order& order, const Role& role);  // onPaySuccess, onPayCancel or onPayFailed(PayResult)
void Report(ChannelSdkHelper::RoleStep step, const Role& role);
/// Also without a library: whoever wants to leave can. onExitSuccess()
void Exit();

}  // namespace Aggregator

/// Of a publisher. It tells "PondraHelper" by OnPondraCB(text).
namespace Pondra {

void Init(const std::string& appId, const std::string& key, const std::string& version);
void Login();
void Pay(int mappingId, const std::string& productName, const std::string& serverName, const std::string& roleName,
         const std::string& orderId, const std::string& notifyUrl, const std::string& extras);

}  // namespace Pondra

/// Of another one. It tells "KorvuSdkHelper" by OnLoginCB, OnWorkSuccess or OnWorkFail(text).
namespace Korvu {

void Init(const std::string& appId, const std::string& key, const std::string& version);
void Pay(const std::string& productId, const std::string& productName, const std::string& serverId,
         const std::string& serverName, const std::string& roleId, const std::string& roleName,
         const std::string& orderId, float price, const std::string& currency, const std::string& extras);

}  // namespace Korvu

/// It tells "PayHelper" by OnStoreLoaded(bool), OnTransactionComplete(PayHelper::Transaction),
/// OnRestoreComplete(std::optional<PayHelper::Fault>) and, where it looks at receipts, OnVerificationComplete(int).
namespace Store {

/// Afterwards it delivers whatever was paid and not finished, and says when that is all.
void Load();
void Buy(const std::string& productId);
void Finish(const std::string& productId);

}  // namespace Store

/// Videos with a reward. They tell the node that is named, as core/Sdk.h says. Here each is over at once.
namespace Adverts {

void Load(const engine::Ref<engine::Node>& listener);
void Show(const engine::Ref<engine::Node>& listener);

}  // namespace Adverts

/// A social network. It tells "FacebookHelper" by OnInitComplete(), OnHide(isGameShown) and HandleResult(LoginResult).
/// Each device has an account there, unless the setting "testsocial" names another by its id.
namespace Social {

struct LoginResult {
    std::string error;
    bool isCancelled = false;
    std::string raw;  // {"user_id": …}
};

void Init(const std::string& appId, const std::string& language);
bool IsInitialized();
bool IsLoggedIn();
void Login(const std::string& permissions);
void LogOut();
void LogPurchase(double amount, const std::string& currency, const std::string& productId,
                 const std::string& environment);

}  // namespace Social
