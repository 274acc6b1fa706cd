/*
 * Holds the table that ties each console word to a function. The caller looks up a line's first
 * word in ConsoleCommands and runs the entry with all the words, the name included, so arguments
 * count from 1. Handlers read them through Word, Number and ID, and many pass them straight on as
 * one request to the server. A missing argument throws, and the handlers leave that exception to
 * the caller, which has to catch it.
 */
#include "console/ConsoleCommands.h"

#include <fmt/format.h>

#include <stdexcept>

#include "combat/battle/SBattleControl.h"
#include "console/ConsoleDebug.h"
#include "core/Testers.h"
#include "core/TextFormat.h"
#include "core/typeParser.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "net/Traffic.h"
#include "protocol/duels.h"
#include "protocol/gifts.h"
#include "protocol/king.h"
#include "protocol/missions.h"
#include "protocol/people.h"
#include "protocol/suits.h"
#include "results/AvatarRequests.h"
#include "scene/Data_SceneObjs.h"

using engine::Ref;
using Words = ConsoleCommand::Words;
using EChannel = CGChatRequestData::EChannel;

namespace {

/// Nothing else goes by it.
bool s_needDNS = false;

// The place doubles as the number of arguments needed: "pk" typed alone asks for place 1 and gives
// "pk needs 1 words". The name must be there, since the message uses it. The result refers into
// the given list and is valid as long as that is.
const std::string& Word(const Words& words, std::size_t place) {
    if (place >= words.size()) throw std::invalid_argument(fmt::format("{} needs {} words", words[0], place));
    return words[place];
}
// A word that isn't a number gives the fallback -1, while a missing one throws. ID does the same
// for 64 bits.
int Number(const Words& words, std::size_t place) { return typeParser::intParse(Word(words, place), -1); }
std::int64_t ID(const Words& words, std::size_t place) { return typeParser::Int64Parse(Word(words, place), -1); }

void Help(ConsoleDebug& console, const Words&) {
    for (const ConsoleCommand& command : ConsoleCommands()) console.Log(command.name);
}

void OrderServer(ConsoleDebug&, const Words& words) {
    std::string order;
    // Each word gets a blank after it, the last one too. ConsoleDebug::Order replaces "id" only
    // between two blanks, so without the final blank an order that ends in "id" would keep it as
    // typed.
    for (std::size_t place = 1; place < words.size(); ++place) order += words[place] + ' ';
    ConsoleDebug::Order(order);
}

// Alone, "ul" flips the switch for all levels. "ul this" reports the current level as ended with a
// 3 and leaves it, but only if the request was accepted for sending; the && keeps the order. Other
// arguments do nothing.
void UnlockLevels(ConsoleDebug& console, const Words& words) {
    if (words.size() == 1) {
        Testers::bUnlockedAllLevel = !Testers::bUnlockedAllLevel;
        console.Log(fmt::format("unlock all level:{}", ToText(Testers::bUnlockedAllLevel)));
    } else if (words.size() == 2 && words[1] == "this" && AClientApis::LevelEndRequest(AClientApis::curLevelID, 3)) {
        SBattleControl::GetInstance().DoExitLevel();
    }
}

void ToStart(ConsoleDebug&, const Words&) {
    // There may be no player in the scene, and then nothing happens. The position set is the local
    // one, so it is the origin of the player's parent.
    if (const Ref<engine::Node> player = StaticFuns::GetSelfObject()) player->localPosition = {};
}

/// The server takes one line in half a second.
void TestChat(ConsoleDebug&, const Words& words) {
    // A count of 0, or the -1 of an unreadable number, sends nothing. The loop ends early at the
    // first line that ChatRequest turns down.
    for (int left = Number(words, 1); left > 0; --left) {
        if (!AClientApis::ChatRequest(EChannel::world, "123123123123123", 0)) return;
    }
}

using Console = ConsoleDebug;
// The lookup takes the first entry with a matching name, so names must differ, and "help" lists
// them in this order. The lambdas must not capture anything, or they wouldn't convert to the plain
// function pointer in ConsoleCommand.
constexpr ConsoleCommand commands[] = {
    {"help", Help},
    {"param",
     [](Console& console, const Words& words) {
         const std::string& name = Word(words, 1);
         console.Log(name + ":" + AGameClient::myAvatar().GetStringParamValue(name));
     }},
    {"close", [](Console& console, const Words&) { console.node.SetActive(false); }},
    {"dns",
     [](Console& console, const Words&) {
         // Flips at each call and prints the new state.
         s_needDNS = !s_needDNS;
         console.Log(fmt::format("dns:{}", ToText(s_needDNS)));
     }},
    {"@cmd", OrderServer},
    {"reconnect", [](Console&, const Words&) { AGameClient::OnReconnectGameServer(); }},
    {"pk", [](Console&, const Words& words) { AClientApis::PlayerKillRequest(ID(words, 1)); }},
    {"rpk", [](Console&, const Words& words) { AClientApis::RealPlayerKillRequest(ID(words, 1)); }},
    {"ma", [](Console&, const Words& words) { AClientApis::AcceptMission(Number(words, 1)); }},
    {"ms", [](Console&, const Words& words) { AClientApis::SubmitMission(Number(words, 1)); }},
    {"rpos", ToStart},
    {"ul", UnlockLevels},
    {"ca", [](Console&, const Words& words) { AClientApis::CheckAvatarParamRequest(ID(words, 1)); }},
    {"rg", [](Console&, const Words&) {}},
    {"pvs",
     [](Console&, const Words& words) {
         AClientApis::ChallengeSelfRequest(CGChallengeSelfRequest::EType(Number(words, 1)));
     }},
    {"ur", [](Console&, const Words& words) { AClientApis::UserResponseRequest({Word(words, 1)}); }},
    {"ea", [](Console&, const Words& words) { AClientApis::ExternalActivationRequest(Word(words, 1)); }},
    {"pns", [](Console&, const Words&) {}},
    {"pnp", [](Console& console,
               const Words&) { console.Log(fmt::format("pkt to Process {}", ClientConnection::processPktNum())); }},
    {"sr",
     [](Console& console, const Words&) {
         console.Log(fmt::format("cur random seed is {}", AGameClient::myAvatar().RandomCursor()));
     }},
    {"kg", [](Console&, const Words&) { AClientApis::KingGameRequest(); }},
    {"kgp", [](Console&, const Words&) { AClientApis::KingGamePrepareRequest(); }},
    {"kgc",
     [](Console&, const Words& words) {
         AClientApis::KingGameCheckRequest(CGKingGameCheckRequest::EType(Number(words, 1)));
     }},
    {"kgb", [](Console&, const Words&) { AClientApis::KingGameBetrayRequest(); }},
    {"bl",
     [](Console&, const Words& words) {
         AClientApis::BuySubLevelCountRequest(CGBuySubLevelCountRequest::EType(Number(words, 1)), 1);
     }},
    {"rs",
     [](Console&, const Words& words) {
         // Read first, so "rs" with too few words reports that it needs 3, and nothing is sent.
         // The list is one word, so it has commas but no blanks: "rs 5 1 2,3" asks for 5, true and
         // the numbers 2 and 3.
         const std::vector<int> locked = typeParser::StringToArray(Word(words, 3), ',');
         // Only a 1 counts as true; any other number, also the fallback, is false.
         AClientApis::RandomSuitParamRequest(Number(words, 1), Number(words, 2) == 1, locked);
     }},
    {"uls", [](Console&, const Words& words) { AClientApis::UnlockSuitParamRequest(Number(words, 1)); }},
    {"tb", [](Console& console, const Words&) { console.Switch(); }},
    {"test", TestChat},
};

}  // namespace

// The span refers to a constant array with static lifetime, so callers may keep it.
std::span<const ConsoleCommand> ConsoleCommands() { return commands; }
