/*
 * Keeps the client's settings as key-value maps for the local text, the remote text and the values
 * given for this run, next to typed copies that the getters return. Init lays the given values
 * over the local ones and then parses the typed copies from the result; InitRemote later takes its
 * settings from the remote text. Set must therefore come before Init, and InitRemote after it,
 * since Init would put the local numbers back.
 */
#include "core/GameConfig.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <optional>
#include <stdexcept>

#include "core/Sdk.h"
#include "core/typeParser.h"
#include "engine/Content.h"
#include "engine/Log.h"

namespace GameConfig {
namespace {

using Pairs = std::map<std::string, std::string, std::less<>>;

Pairs dataLocal, dataRemote, dataGiven;
std::string lang = LANG_ZHCN, cdnUrl;
Deployment deployment = Deployment::LOCAL;
ServerList serverList;
ESdk eSdk = ESdk::NULL_;
EPartnerID partnerID = EPartnerID::Test;
int fixedChannel = 0, gameId = 0, iChatLmt = 20, iUIWaitDur = 30;

// Indexed by the value of EPartnerID, so the order must match that enumeration. The names also end
// up in the download path, in lower case.
constexpr const char* partnerNames[] = {"Test",   "Direct", "Harbor", "Lantern", "Meadow",   "Orchard", "Pine",
                                        "Quarry", "River",  "Summit", "Tower",   "AppStore", "Valley",  "Willow"};

// Trims before it removes the quotes, so spaces inside them stay: "\" a \"" becomes " a ". Quotes
// in the middle of the text go too.
std::string Unquoted(std::string_view text) {
    std::string result(typeParser::Trim(text));
    std::erase(result, '"');
    return result;
}

/// The first of several pairs with one key counts; `repeated` is told the others.
template <class Repeated>
void Read(std::string_view text, Pairs& pairs, Repeated repeated) {
    pairs.clear();
    for (const std::string_view line : typeParser::Split(text, '\n')) {
        std::string key, value;
        // emplace leaves an existing key alone and reports false, which is what makes the first
        // pair count.
        if (GetEquationKV(line, key, value) && !pairs.emplace(key, value).second) repeated(key);
    }
}

const std::string& ValueOf(const Pairs& pairs, std::string_view key) {
    // Static, so that the returned reference stays valid for a key that isn't there.
    static const std::string nothing;
    const auto found = pairs.find(key);
    return found == pairs.end() ? nothing : found->second;
}

// Reads the merged local map, so a value passed to Set can satisfy it too.
int Required(std::string_view key) {
    if (const auto number = typeParser::Parse<int>(Get(key))) return *number;
    throw std::runtime_error(fmt::format("conf.txt needs a whole number for \"{}\"", key));
}

// A missing key or a number below `least` leaves the value as it was without a word; only text
// that isn't a number is worth a warning.
void TakeRemoteNumber(std::string_view key, int& value, int least) {
    const std::string text = GetRemote(key);
    const auto number = typeParser::Parse<int>(text);
    if (number && *number >= least) value = *number;
    if (!number && !text.empty()) engine::log::Warning("the remote conf.txt has no number for \"{}\"", key);
}

/// a.b.c as one number that can be compared.
std::optional<std::int64_t> VersionValue(const std::string& version) {
    // 1.2.3 becomes 1 * 1000000 + 2 * 10000 + 3 = 1020003. The order holds while the middle part
    // stays below 100 and the last below 10000; 1.100.0 would equal 2.0.0.
    constexpr std::int64_t weights[] = {1'000'000, 10'000, 1};
    const auto parts = typeParser::Split(version, '.');
    if (parts.size() != std::size(weights)) return {};
    std::int64_t value = 0;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const auto number = typeParser::Parse<int>(parts[i]);
        if (!number) return {};
        value += *number * weights[i];
    }
    return value;
}

}  // namespace

std::string GetPartnerName(EPartnerID partner) {
    // A negative value turns into a huge index here, so the one comparison sends it to the plain
    // number as well.
    const auto index = std::size_t(partner);
    return index < std::size(partnerNames) ? partnerNames[index] : std::to_string(int(partner));
}

void Set(const std::string& key, std::string value) { dataGiven[key] = std::move(value); }
bool SetPair(std::string_view pair) {
    // Splits at the first equals sign, so "a=b=c" gives the key a and the value b=c. Unlike lines
    // of conf.txt, the parts are neither trimmed nor unquoted.
    const std::size_t equals = pair.find('=');
    if (equals == pair.npos) return false;
    Set(std::string(pair.substr(0, equals)), std::string(pair.substr(equals + 1)));
    return true;
}

void Init() {
    const auto text = engine::ContentText("conf");
    if (!text) throw std::runtime_error("content/conf.txt is missing");
    Read(*text, dataLocal,
         [](const std::string& key) { throw std::runtime_error(fmt::format("conf.txt has \"{}\" twice", key)); });
    // Has to follow Read, which empties the map first, and precede the parsing below, which must
    // see the overrides.
    for (const auto& [key, value] : dataGiven) dataLocal[key] = value;
    lang = Get("lang");
    cdnUrl = Get("cdn");
    ParseServerList(Get("server"));
    const std::string deploy = Get("deploy");
    // Any other text, also a missing key, means LOCAL.
    deployment = deploy == "dev" ? Deployment::DEV : deploy == "prd" ? Deployment::PRD : Deployment::LOCAL;
    eSdk = ESdk(Required("sdk"));
    partnerID = EPartnerID(Required("partner"));
    fixedChannel = Required("channelfix");
    gameId = Required("gameid");
    iChatLmt = Required("chatlmt");
    iUIWaitDur = Required("uiwait-dur");
}

void InitRemote(std::string_view text) {
    // Returns before Read empties the map, so what an earlier remote text brought stays.
    if (text.empty()) return;
    Read(text, dataRemote, [](const std::string& key) {
        engine::log::Warning("the remote conf.txt has \"{}\" twice; the first counts", key);
    });
    ParseServerList(GetRemote("server"));
    // A game id below 1 is ignored; the two numbers after it may be any int, as their lower bound
    // is the smallest one.
    TakeRemoteNumber("gameid", gameId, 1);
    TakeRemoteNumber("chatlmt", iChatLmt, std::numeric_limits<int>::min());
    TakeRemoteNumber("uiwait-dur", iUIWaitDur, std::numeric_limits<int>::min());
}

std::string Get(std::string_view key) { return ValueOf(dataLocal, key); }
std::string GetRemote(std::string_view key) { return ValueOf(dataRemote, key); }

bool GetEquationKV(std::string_view line, std::string& key, std::string& value) {
    // Cleared first, so both are empty whenever the result is false.
    key.clear();
    value.clear();
    line = typeParser::Trim(line);
    const std::size_t equals = line.find('=');
    if (line.starts_with("//") || line.starts_with('#') || equals == line.npos) return false;
    const std::string left = Unquoted(line.substr(0, equals)), right = Unquoted(line.substr(equals + 1));
    // A key without a value counts as no pair. Get returns the empty text for it, as for a key
    // that was never written.
    if (left.empty() || right.empty()) return false;
    key = left;
    value = right;
    return true;
}

void ParseServerList(std::string_view text) {
    serverList.clear();
    for (const std::string_view entry : typeParser::Split(text, ';')) {
        const auto parts = typeParser::Split(typeParser::Trim(entry), ',');
        // Also drops the empty entry behind a closing semicolon.
        if (parts.size() != 2) continue;
        // The first entry of a name wins and keeps its place: "A,x;B,y;A,z" gives A with x, then B
        // with y.
        const auto known = std::ranges::find(serverList, parts[0], [](const auto& server) { return server.first; });
        if (known == serverList.end()) serverList.emplace_back(parts[0], parts[1]);
    }
}

const ServerList& GetServerList() { return serverList; }

int GetLanguage() { return lang == LANG_ZHCN ? 1 : 0; }
Deployment GetDeployment() { return deployment; }
ESdk GetSdk() { return eSdk; }
EPartnerID GetPartner() { return partnerID; }
int GetFixedChannel() { return fixedChannel; }
int GetChannel() { return eSdk == ESdk::QUICK ? ChannelSdkHelper::GetQkChannelType() : fixedChannel; }
int GetGameId() { return gameId; }
int GetChatLimit() { return iChatLmt; }
int GetUIWaitDur() { return iUIWaitDur; }
std::string GetClientVersion() { return Get("version"); }

int GetFilterDeep() {
    const auto deep = typeParser::Parse<int>(Get("deep"));
    // The text is parsed on each call, so this flag limits the warning to one for the whole run.
    static bool isTold = false;
    if (!deep && !std::exchange(isTold, true)) engine::log::Warning("conf.txt has no number for \"deep\"; 0 is taken");
    return deep.value_or(0);
}

int CheckVersion() { return CheckVersion(GetRemote("version")); }

int CheckVersion(const std::string& newest) {
    const auto local = VersionValue(GetClientVersion()), remote = VersionValue(newest);
    // Covers a remote text that hasn't been fetched yet, whose version is empty.
    if (!local || !remote) return 2;
    // A client that is newer than the remote version counts as up to date.
    return *local < *remote ? 1 : 0;
}

// With DEV, version 1.2.3, Harbor, fixed channel 7 and game 1, the address of the content server
// is followed by dev/android/v1.2.3/harbor/7/1/. It uses the fixed channel, not GetChannel, and
// changes when InitRemote brings another game id.
std::string GetCDNPath() {
    // In the order of Deployment; LOCAL downloads from "test".
    constexpr const char* folders[] = {"test", "dev", "prd"};
    std::string partner = GetPartnerName(partnerID);
    // Takes an unsigned char because std::tolower is undefined for negative values, which a plain
    // char may hold.
    std::transform(partner.begin(), partner.end(), partner.begin(), [](unsigned char c) { return std::tolower(c); });
    return fmt::format("{}{}{}/android/v{}/{}/{}/{}/", cdnUrl, cdnUrl.ends_with('/') ? "" : "/",
                       folders[int(deployment)], GetClientVersion(), partner, fixedChannel, gameId);
}

}  // namespace GameConfig
