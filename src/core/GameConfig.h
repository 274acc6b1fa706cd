// The client's configuration: content/conf.txt, read at start-up, and the "conf.txt" of the content server, which may
// replace some of it. Both hold lines of `key = value`.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace GameConfig {

inline constexpr char LANG_ENUS[] = "enus";
inline constexpr char LANG_ZHCN[] = "zhcn";

enum class Deployment { LOCAL = 0, DEV = 1, PRD = 2 };

/// Who signs the player in and takes payments: nobody, the aggregator of many channels, or one of two publishers.
enum class ESdk { NULL_ = 0, QUICK = 1, PONDRA = 2, KORVU = 3 };

/// Who distributes the client. Each has a folder of its own on the content server, with its name in lower case.
enum class EPartnerID {
    Test,
    Direct,
    Harbor,
    Lantern,
    Meadow,
    Orchard,
    Pine,
    Quarry,
    River,
    Summit,
    Tower,
    AppStore,
    Valley,
    Willow
};
std::string GetPartnerName(EPartnerID partner);

/// Display name and address of each login server, in order.
using ServerList = std::vector<std::pair<std::string, std::string>>;

/// Wins over what conf.txt says, for this run. To be called before Init.
void Set(const std::string& key, std::string value);
/// The same for "key=value", as on a command line; false when it is none.
bool SetPair(std::string_view pair);

/// Reads conf.txt. Throws std::runtime_error, with the reason, when it doesn't hold what the game needs.
void Init();
/// Takes a fetched "conf.txt"; an empty text changes nothing.
void InitRemote(std::string_view text);

/// The value of a key, or the empty text.
std::string Get(std::string_view key);
std::string GetRemote(std::string_view key);

/// False when the line holds no pair.
bool GetEquationKV(std::string_view line, std::string& key, std::string& value);
void ParseServerList(std::string_view text);
const ServerList& GetServerList();

int GetLanguage();  // 0 English, 1 Chinese
Deployment GetDeployment();
ESdk GetSdk();
EPartnerID GetPartner();
int GetFixedChannel();
/// What the aggregator says, when it signs the player in; otherwise the fixed one.
int GetChannel();
int GetGameId();
int GetChatLimit();
int GetUIWaitDur();
std::string GetClientVersion();
/// How far apart the letters of a filtered word may stand.
int GetFilterDeep();

/// 0 up to date, 1 older than the remote version, or than that one, 2 when one of them is no version.
int CheckVersion();
int CheckVersion(const std::string& newest);
/// Where everything that this client downloads lies.
std::string GetCDNPath();

}  // namespace GameConfig
