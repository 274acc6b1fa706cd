// The channels behind the aggregator.
#include "core/ApiDateTime.h"
#include "core/GameConfig.h"
#include "core/MonoInstancePool.h"
#include "core/Sdk.h"
#include "core/Servers.h"
#include "data/Payments.h"
#include "data/Texts.h"
#include "engine/Application.h"
#include "engine/Declaration.h"
#include "engine/Log.h"
#include "model/AAvatarClient.h"
#include "results/BillIdEvent.h"
#include "results/On.h"
#include "results/OnlineSubsystem.h"
#include "sdk/PayExtras.h"
#include "sdk/Vendors.h"
#include "startup/Game.h"

using Aggregator::PayResult;

namespace {

// Chinese for "none", sent for the role's texts that the game has no value for.
constexpr char nothing[] = "无";

/// What it is told with a payment, too.
Aggregator::Role ThePlayer() {
    const AAvatarClient& me = AGameClient::myAvatar();
    const GameServerCell* const server = DataManager::GetServerDataById(DataManager::curServerID());
    const std::int64_t created = me.GetInt64ParamValue(ParamNameDefs::RoleCreateTime);
    Aggregator::Role role;
    role.balance = std::to_string(me.GetMoney());
    role.id = std::to_string(me.AvatarID);
    role.level = std::to_string(me.GetLevel());
    role.name = me.AvatarName();
    role.serverId = std::to_string(DataManager::curServerID());
    // A server that isn't in the list leaves the name empty, while its id is still sent.
    role.serverName = server ? server->sServerName : "";
    role.vipLevel = std::to_string(me.GetVipLevel());
    // Without a creation time, that is at 0 or below, the current time is sent instead.
    role.createTime = std::to_string(created > 0 ? created : std::int64_t(ApiDateTime::SecondsFromBeginUTC()));
    engine::log::Debug("roleCreateTime:{}", role.createTime);
    return role;
}

/// Hears what the aggregator has to say. It never writes a token to the log.
class ChannelEventHandler : public engine::Behaviour {
public:
    static void Declare(engine::Declaration& declare) {
        // The strings are the names under which answers arrive; a method may be renamed, but its
        // string must stay as the sender has it.
        declare.Answer("onInitSuccess", &ChannelEventHandler::onInitSuccess);
        declare.Answer("onInitFailed", &ChannelEventHandler::onInitFailed);
        declare.Answer("onLoginSuccess", &ChannelEventHandler::onLoginSuccess);
        declare.Answer("onLoginFailed", &ChannelEventHandler::onLoginFailed);
        declare.Answer("onSwitchAccountSuccess", &ChannelEventHandler::onSwitchAccountSuccess);
        declare.Answer("onLogoutSuccess", &ChannelEventHandler::onLogoutSuccess);
        declare.Answer("onPaySuccess", &ChannelEventHandler::onPaySuccess);
        declare.Answer("onPayCancel", &ChannelEventHandler::onPayCancel);
        declare.Answer("onPayFailed", &ChannelEventHandler::onPayFailed);
        declare.Answer("onExitSuccess", &ChannelEventHandler::onExitSuccess);
    }

private:
    static void Log(const char* callback, const ChannelUser& user) {
        // The fields are picked one by one, so that a new field of ChannelUser doesn't reach the
        // log by itself.
        engine::log::Info("ChannelEventHandler {} userId:{} userName={}", callback, user.uid, user.userName);
    }
    static void Log(const char* callback, const PayResult& result) {
        engine::log::Info("ChannelEventHandler {} orderId:{} cpOrderId:{} extraParam:{}", callback, result.orderId,
                          result.cpOrderId, result.extraParam);
    }

    void onInitSuccess() { engine::log::Info("ChannelEventHandler onInitSuccess"); }
    void onInitFailed(const std::string& fault) {
        engine::log::Info("ChannelEventHandler onInitFailed errMsg:{}", fault);
    }
    void onLoginSuccess(const ChannelUser& user) {
        Log("onLoginSuccess", user);
        // Signing in only raises an event for whoever listens, whereas switching accounts and
        // signing out call the game directly.
        Raise(EventDefs::QKLoginSuccess, user);
    }
    void onLoginFailed(const std::string& fault) {
        engine::log::Info("ChannelEventHandler onLoginFailed errMsg:{}", fault);
    }
    void onSwitchAccountSuccess(const ChannelUser& user) {
        Log("onSwitchAccountSuccess", user);
        Game::Instance()->QKSwitchAccount(user);
    }
    void onLogoutSuccess() {
        engine::log::Info("ChannelEventHandler onLogoutSuccess");
        Game::Instance()->QKLogout();
    }
    /// The game server tells the player.
    void onPaySuccess(const PayResult& result) {
        Log("onPaySuccess", result);
        // The three outcomes share one event and differ by its number: 1 for paid, 2 for
        // cancelled, 3 for failed. Listeners depend on these values.
        Raise(EventDefs::QKPayResult, 1);
    }
    void onPayCancel(const PayResult& result) {
        Log("onPayCancel", result);
        Raise(EventDefs::QKPayResult, 2);
    }
    void onPayFailed(const PayResult& result) {
        Log("onPayFailed", result);
        Raise(EventDefs::QKPayResult, 3);
    }
    void onExitSuccess() {
        engine::log::Info("ChannelEventHandler onExitSuccess");
        engine::Quit();
    }
};

}  // namespace

void ChannelSdkHelper::Init() {
    // The handler is made before the aggregator starts, so that an answer during Init already
    // finds its listener.
    MonoInstancePool::getInstance<ChannelEventHandler>(true, "ChannelEventHandler");
    Aggregator::Init();
}
void ChannelSdkHelper::Login() { Aggregator::Login(); }
void ChannelSdkHelper::Logout() { Aggregator::Logout(); }
// Judged by the user id that the game has stored, without asking the aggregator.
bool ChannelSdkHelper::IsQkLogin() { return !DataManager::QkUserInfo.uid.empty(); }
int ChannelSdkHelper::GetQkChannelType() { return 0; }
bool ChannelSdkHelper::HasExitDialog() { return false; }
// This only asks the aggregator; the program ends when onExitSuccess arrives.
void ChannelSdkHelper::Exit() { Aggregator::Exit(); }

/// Whoever calls it doesn't ask which channel there is.
void ChannelSdkHelper::UploadRoleInfo(RoleStep step) {
    if (GameConfig::GetSdk() != GameConfig::ESdk::QUICK) return;
    constexpr const char* professions[] = {"", "zhanshi", "cike", "fashi"};
    const AAvatarClient& me = AGameClient::myAvatar();
    Aggregator::Role role = ThePlayer();
    auto profession = std::size_t(me.GetContentID());
    if (step == RoleStep::Created && !OnlineSubsystem::avatarList.empty()) {  // it isn't the player's avatar yet
        // The new avatar is taken to be the last of the list. Only id, name, level and profession
        // are replaced; the other values stay as ThePlayer read them.
        const AvatarCell& created = OnlineSubsystem::avatarList.back();
        role.id = std::to_string(created.iAvatarID);
        role.name = created.sNickName;
        role.level = std::to_string(created.avatarLevel);
        profession = std::size_t(created.iContentID);
    }
    role.gender = role.partyRoleName = role.friends = nothing;
    // Ids are sent as numbers in text, so a missing one is "0" and not the word for none.
    role.partyId = role.partyRoleId = "0";
    role.power = std::to_string(me.GetFightPower());
    role.professionId = std::to_string(profession);
    // The first entry is a filler, so ids 1 to 3 index the list directly. With 0 or 4 the name
    // stays unset while the id is still sent; a negative id has become a huge unsigned number and
    // fails the upper bound.
    if (profession > 0 && profession < std::size(professions)) {
        role.profession = TemplateLocalText::GetText(professions[profession]);
    }
    Aggregator::Report(step, role);
}

// Turns a bill from the game server into an order for the aggregator. Nothing is returned: the
// outcome arrives later in onPaySuccess, onPayCancel or onPayFailed.
void ChannelSdkHelper::Pay(const BillIdEvent& order) {
    const Payment& product = ProductOf(order);
    Aggregator::Order sold;
    sold.goodsId = std::to_string(product.id);
    sold.goodsName = TemplateLocalText::GetText("diamond");
    // The bill's id travels along as cpOrderId, a field that PayResult has too, so the log lines
    // of a result can be matched to their bill.
    sold.cpOrderId = order.billId;
    sold.extraParams = PayExtras(order);
    sold.amount = product.price;
    // The count is the diamonds in the product, not how many products are bought: 60 diamonds at a
    // price of 6 give amount 6 and count 60.
    sold.count = product.diamond;
    // The role is read anew for each payment, so balance and level are those of this moment.
    Aggregator::Pay(sold, ThePlayer());
}
