// The platforms on which the game is distributed: their accounts, payments and adverts, and what they are told. Which
// of them signs the player in and takes his payments is the setting "sdk". None of them has a library for the desktop;
// with the setting "teststore", pretended ones stand in for them (sdk/Vendors.h). Without it, what is asked of them
// does nothing, or fails at once.
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/Component.h"

struct BillIdEvent;

/// A player as a channel knows him.
struct ChannelUser {
    std::string uid, userName, token;
};

namespace DataManager {

/// Who is signed in at the channels; without an id, nobody.
inline ChannelUser QkUserInfo, PDUserInfo, KorvuUserInfo;
/// The social account that this one is bound to; 0 without one.
inline std::int64_t FbId = 0;

}  // namespace DataManager

/// What a platform's own code takes over from the game. The desktop has none.
namespace Util_SDK {

constexpr int exchangeRate = 10;                                          // VIP experience for one unit of the price
constexpr bool hadSDK = false, hadPayment = false, hadCenterBtn = false;  // own accounts, payments and pages of players
inline bool shouldCheckVersion = false;                                   // or the store cares for new versions
inline std::string userId, tokenId;

/// From now on it can tell the game what happens.
void Init();
void AvatarLogined(const std::string& avatarId);
inline void SDKLogOut() {}  // answered by SDKLogOutCallback()

}  // namespace Util_SDK

/// What players share; nothing, as yet.
class Util_Share : public engine::Behaviour {
public:
    static engine::Ref<Util_Share> ShareInstance() { return instance; }
    void Created() override { instance = *this; }

private:
    static inline engine::Ref<Util_Share> instance;
};

/// Many channels behind one interface.
namespace ChannelSdkHelper {

void Init();
void Login();  // answered by "QKLoginSuccess"
void Logout();
bool IsQkLogin();
int GetQkChannelType();
bool HasExitDialog();
void Exit();  // and with it the game

/// What the channel is told of the player's avatar, and when.
enum class RoleStep { Created = 1, Entered = 2, Changed = 3 };
void UploadRoleInfo(RoleStep step);
/// For an order of the game server; so for the publishers below.
void Pay(const BillIdEvent& order);  // answered by "QKPayResult"

}  // namespace ChannelSdkHelper

namespace PondraHelper {

inline bool inited = false;  // as its library says

void Init(bool hasTables);
void PDLogin();  // answered by "PDLoginSuccess"
bool IsPDLogin();
void PDShowUserCenter();
void PDWork(const BillIdEvent& order);  // answered by "PDPayResult"

}  // namespace PondraHelper

namespace KorvuSdkHelper {

void Init(bool hasTables);
bool IsKVLogin();
void KVWork(const BillIdEvent& order);  // answered by "KorvuPayResult"

}  // namespace KorvuSdkHelper

/// The store, where no channel takes payments.
namespace PayHelper {

enum class PurchaseState { Purchased, Failed, Deferred, Restored };

/// As the store tells it.
struct Fault {
    int code = 0;
    std::string description;
};
struct Transaction {
    std::string productId;
    PurchaseState state;
    std::string receipt;  // when it was paid
    Fault fault;          // when it has failed
};

/// Whether a payment could begin now, at the channel or at the store.
bool CanPay();
/// Loads the store, which then delivers whatever was paid and never finished.
void Init();
/// False when nothing was begun.
bool BuyItem(int rechargeId, const std::string& productId, const std::string& orderId);
/// Ends a transaction of that product: the store forgets it.
void UnlockProducts(const std::string& productId);
/// Who hears of all transactions.
void RegistPayCB(const engine::Binding<const Transaction&>& callback);

}  // namespace PayHelper

/// Adverts, and what they bring to whoever watches them to the end.
namespace AdvertHelper {

struct Reward {
    std::string name;
    double amount = 0;
};

/// One for that screen, which hears OnAdLoaded() or OnAdFailedToLoad(). False when nobody provides any.
bool Load(const engine::Ref<engine::Node>& screen);
/// It hears OnAdOpening(), OnAdStarted(), OnAdRewarded(Reward) if he has earned it, and OnAdClosed().
void Show(const engine::Ref<engine::Node>& screen);

}  // namespace AdvertHelper

/// Counts players, payments, and whatever else is told to it.
namespace AnalyticsHelper {

void Start();

/// Whose the following are; without an account they do nothing.
void SetAccount(const std::string& accountId);
void SetAccountName(const std::string& name);
void SetAccountType(int type);
void SetLevel(int level);
void SetGender(int gender);
void SetAge(int age);
void SetGameServer(const std::string& server);

void OnChargeRequest(const std::string& orderId, const std::string& productId, double amount,
                     const std::string& currency, double virtualAmount, const std::string& paymentType);
void OnChargeSuccess(const std::string& orderId);
/// Diamonds that he hasn't paid for.
void OnReward(double virtualAmount, const std::string& reason);
void OnPurchase(const std::string& item, int count, double price);
void OnUse(const std::string& item, int count);
void OnBegin(const std::string& mission);
void onCompleted(const std::string& mission);
void onFailed(const std::string& mission, const std::string& cause);
void OnEvent(const std::string& action, const std::map<std::string, std::string>& parameters);

}  // namespace AnalyticsHelper

/// The social account.
namespace FacebookHelper {

/// Gets whether it went well and then {"user_id": …}. Only the newest one that waits is called.
using Callback = engine::Binding<bool, const std::string&>;

void Init();
bool IsLoggedIn();
void LogOut();
void Login(const Callback& callback);
void Bind(const Callback& callback);
void Switch(const Callback& callback);
/// A product of the store was paid for, with that receipt.
void LogPurchase(double amount, const std::string& currency, const std::string& productId, const std::string& receipt);

}  // namespace FacebookHelper
