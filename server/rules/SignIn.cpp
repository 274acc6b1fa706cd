// The way in: any account is welcome, there is one server to play on, and then the player chooses an avatar.
#include "protocol/signin.h"

#include "Accounts.h"
#include "Allowance.h"
#include "Clock.h"
#include "Rules.h"
#include "Trouble.h"
#include "core/GameConstants.h"
#include "core/JsonHelper.h"
#include "core/Unicode.h"
#include "core/typeParser.h"
#include "data/Texts.h"
#include "protocol/login.h"
#include "rules/Names.h"
#include "rules/Payments.h"

namespace {

constexpr std::size_t mostAvatars = 5;

/// It can be kept in a file and be read again.
bool IsAccount(const std::string& name) {
    constexpr std::size_t longest = 100;  // devices name themselves in 32 letters
    return !name.empty() && name.size() <= longest && ToUtf8(ToUnicode(name)) == name;
}

// On the login server.

LCLoginResultData Login(Client&, const CLLoginRequestData& request) {
    return {.iPartnerID = int(unsigned(request.iPartnerID) * 10000u + unsigned(request.iChannelID)),
            .sAccount = request.sAccount,
            .bOK = !request.sAccount.empty() && !Trouble::Is("login"),
            .iUserID = 1};
}
LCLogoutResultData Logout(Client&, const CLLogoutRequestData&) { return {}; }
LCHeartBeatResultData LoginHeartBeat(Client&, const CLHeartBeatRequestData&) { return {}; }

/// All lead to the same place; the list looks like one of a real day.
LCGameServerListResultData GameServerList(Client&, const CLGameServerListRequestData&) {
    if (Trouble::Is("deserted")) return {};
    const auto name = [](int id) { return TemplateLocalText::GetText("server_" + std::to_string(id)); };
    return {{{1, 312, name(1), 400}, {2, 95, name(2), 400}, {3, 12, name(3), 400}}};
}
LCEnterGameResultData ChooseServer(Client& client, const CLEnterGameRequestData& request) {
    return {request.iGameServerID, client.address + "/game", 0, "local", 0};
}

// On the game server.

/// His own. Whoever has yet to sign in has none, and can't make any.
Accounts::Avatars& AvatarsOf(const Client& client) {
    if (client.account.empty()) throw std::runtime_error("nobody has signed in");
    return Accounts::Of(client.account);
}

void PushAvatars(Client& client) {
    GCAvatarListNotifyData list;
    for (const auto& each : AvatarsOf(client)) {
        const ASuitComponent& suits = each->suitComponentClient;
        list.avatarList.push_back({each->AvatarID, each->AvatarName(), each->GetContentID(), each->GetLevel(),
                                   suits.curSuitID1(), suits.curSuitID2(), suits.curSuitID3()});
    }
    client.Push(list);
}

/// Which account goes with a social one, by its id. Nothing in a sign-in proves that id.
nlohmann::json& BoundAccounts() {
    nlohmann::json& bound = Accounts::World()["boundAccounts"];
    if (!bound.is_object()) bound = nlohmann::json::object();
    return bound;
}

GCEnterGameResultData EnterGame(Client& client, const CGEnterGameRequestData& request) {
    enum { Entered, Failed, Full, Queued };
    if (!IsAccount(request.username)) return {Failed};
    if (Trouble::Is("full")) return {Full};
    if (Trouble::Is("queue")) {
        client.Push(GCInQueueInform{5});
        return {Queued};
    }
    client.player.reset();
    const std::string social = std::to_string(JsonHelper::GetInt64(request.sParams, "fbid"));
    client.account = BoundAccounts().value(social, std::string(request.username));
    PushAvatars(client);
    if (Accounts::HasLost(client.account)) client.Push(GCGameMessage{"savedDamaged"});
    std::int64_t bound = 0;
    for (const auto& [id, account] : BoundAccounts().items()) {
        if (account == client.account) bound = typeParser::Int64Parse(id);
    }
    nlohmann::json played = nlohmann::json::array();
    for (const auto& avatar : AvatarsOf(client)) {
        if (Player::Find(avatar->AvatarID)) played.push_back(avatar->AvatarID);
    }
    return {Entered, nlohmann::json{{GameConstants::FbIdKey, bound}, {GameConstants::PlayedKey, played}}.dump()};
}
GCBindAccountResult BindAccount(Client& client, const CGBindAccountRequest& request) {
    using enum GCBindAccountResult::EResult;
    const std::int64_t social = JsonHelper::GetInt64(request.bindInfo, "user_id");
    if (social <= 0 || client.account.empty()) return {Failed};
    const std::string id = std::to_string(social);
    if (BoundAccounts().value(id, client.account) != client.account) return {AlreadyBind};
    BoundAccounts()[id] = client.account;
    return {Success, nlohmann::json{{"fbid", social}}.dump()};
}
GCUnbindAccountResult UnbindAccount(Client& client, const CGUnbindAccountRequest& request) {
    nlohmann::json left = nlohmann::json::object();
    for (const auto& [id, account] : BoundAccounts().items()) {
        if (account != client.account) left[id] = account;
    }
    BoundAccounts() = std::move(left);
    return {GCUnbindAccountResult::EResult::Success, request.platform};
}
GCHeartBeatResultData HeartBeat(Client&, const CGHeartBeatRequestData&) { return {}; }
GCServerTimeResultData ServerTime(Client&, const CGServerTimeRequestData&) { return {Now()}; }

GCCreateAvatarResultData CreateAvatar(Client& client, const CGCreateAvatarRequestData& request) {
    using enum GCCreateAvatarResultData::EGCCreateAvatarResult;
    const std::string& name = request.sNickName;
    if (request.iContentID < 1 || request.iContentID > 3) return {InvalidContentID};
    Accounts::Avatars& avatars = AvatarsOf(client);
    if (avatars.size() >= mostAvatars) return {MaxAvatarNum};
    if (const auto result = Names::Test(name); result != CreateSucc) return {result};
    static Allowance newcomers;  // of all clients, who could fill the disk with them
    if (!newcomers.Use(100, std::chrono::seconds(1))) return {SystemError};
    avatars.push_back(std::make_shared<Avatar>(Accounts::NewID(), name, request.iContentID));
    static Allowance saves;
    if (saves.Use(10, std::chrono::seconds(1))) Accounts::Save();  // he may be paid for in the next second
    return {CreateSucc, avatars.back()->AvatarID, name, request.iContentID};
}

GCDeleteAvatarResult DeleteAvatar(Client& client, const CGDeleteAvatarRequest& request) {
    using enum GCDeleteAvatarResult::EResult;
    Accounts::Avatars& avatars = AvatarsOf(client);
    const auto deleted = std::ranges::find(avatars, request.avatarID, [](const auto& each) { return each->AvatarID; });
    if (deleted == avatars.end() || Player::Find(request.avatarID)) return {AlreadyDeleted, request.avatarID};
    Payments::Delete(**deleted);
    avatars.erase(deleted);
    return {Success, request.avatarID};
}

GCSelectAvatarResultData SelectAvatar(Client& client, const CGSelectAvatarRequestData& request) {
    using enum GCSelectAvatarResultData::EResult;
    const Accounts::Avatars& avatars = AvatarsOf(client);
    const auto selected =
        std::ranges::find(avatars, request.iAvatarID, [](const auto& each) { return each->AvatarID; });
    if (selected == avatars.end() || Trouble::Is("barred")) return {Fail, request.iAvatarID};
    const std::shared_ptr<Avatar> avatar = *selected;
    client.player.reset();
    if (Player* const elsewhere = Player::Find(avatar->AvatarID)) {
        Client& other = elsewhere->client;
        other.Close(GameConstants::PlayedElsewhere);
        other.player.reset();
    }
    client.player.emplace(client, avatar);
    return {Success, avatar->AvatarID, avatar->AvatarName(), avatar->GetContentID()};
}

GCReturnAvatarPanelResultData ReturnAvatarPanel(Client& client, const CGReturnAvatarPanelRequestData&) {
    client.player.reset();
    PushAvatars(client);
    return {};
}

const Rules signInRules{Login,        Logout,       LoginHeartBeat, GameServerList,   ChooseServer,
                        EnterGame,    BindAccount,  UnbindAccount,  HeartBeat,        ServerTime,
                        CreateAvatar, DeleteAvatar, SelectAvatar,   ReturnAvatarPanel};

}  // namespace
