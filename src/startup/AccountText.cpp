/*
 * Builds the JSON by which the two servers learn who is playing. TheChannel picks the entry for
 * the SDK that is set, and AddAccount copies the signed-in user from DataManager, if there is one.
 * Both texts read this at the moment of the call, so a changed account shows in the next one.
 */
#include "startup/AccountText.h"

#include <nlohmann/json.hpp>

#include "core/GameConfig.h"
#include "core/GameConstants.h"
#include "core/Sdk.h"
#include "net/AClientApis.h"

using Json = nlohmann::ordered_json;

namespace {

struct Channel {
    const char *sdk, *prefix;
    const ChannelUser* user;  // nothing when the channel has no account of its own
};

Channel TheChannel() {
    switch (GameConfig::GetSdk()) {
        case GameConfig::ESdk::QUICK: return {"quick", "qk_", &DataManager::QkUserInfo};
        case GameConfig::ESdk::PONDRA: return {"pondra", "pd_", &DataManager::PDUserInfo};
        case GameConfig::ESdk::KORVU: return {"korvu", "", nullptr};
        default: return {"null", "", nullptr};
    }
}

/// False without an account to tell of.
bool AddAccount(Json& text, const Channel& channel) {
    // Tested before anything is written: on false the text is unchanged, and ForLogin puts the
    // social id there instead.
    if (!channel.user || channel.user->uid.empty()) return false;
    // The prefix keeps equal ids of two channels apart: uid 42 becomes qk_42 or pd_42.
    text["account"] = channel.prefix + channel.user->uid;
    text["username"] = channel.user->userName;
    text["token"] = channel.user->token;
    return true;
}

// A user name may hold broken UTF-8, at which dump would throw by default; here a replacement
// character takes its place.
std::string ToText(const Json& text) { return text.dump(-1, ' ', false, Json::error_handler_t::replace); }

}  // namespace

std::string AccountText::ForLogin() {
    Json text = Json::object();
    const Channel channel = TheChannel();
    if (AddAccount(text, channel)) {
        text["channel"] = GameConfig::GetChannel();
        text["sdk"] = channel.sdk;
    } else {
        text[GameConstants::FbIdKey] = DataManager::FbId;
    }
    text["appver"] = GameConfig::GetClientVersion();
    return ToText(text);
}

std::string AccountText::ForGame() {
    Json text = Json::object();
    const Channel channel = TheChannel();
    text[GameConstants::UserIdKey] = AClientApis::myUserInfo().iUserID;
    text[GameConstants::FbIdKey] = DataManager::FbId;
    text["sdk"] = channel.sdk;
    AddAccount(text, channel);
    text["channel"] = GameConfig::GetChannel();
    text["appver"] = GameConfig::GetClientVersion();
    return ToText(text);
}
