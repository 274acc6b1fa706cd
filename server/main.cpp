// The local server: sign-in, game and content for a client that is played or tested from a fresh checkout. Its first
// line of output is the address at which it listens.
//
// SIGTERM and SIGINT end it as soon as all games have ended that have joined it in their folder. SIGHUP tells it that
// whoever has started it has gone: then it goes on for friends, too, who have come by its address.
#include <getopt.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <optional>

#include "Accounts.h"
#include "Client.h"
#include "ContentSite.h"
#include "Guarded.h"
#include "SharedFolder.h"
#include "Tours.h"
#include "Trouble.h"
#include "core/GameConfig.h"
#include "core/InitValueDefs.h"
#include "core/typeParser.h"
#include "engine/Application.h"
#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "rules/Battles.h"
#include "rules/Chat.h"
#include "rules/City.h"
#include "rules/Duels.h"
#include "rules/EndlessTower.h"
#include "rules/Payments.h"
#include "rules/RandomShop.h"
#include "rules/Timetable.h"
#include "rules/Towers.h"
#include "rules/WorldBoss.h"
#include "tables/TemplateManager.h"

namespace {

constexpr char help[] =
    "build/play/server/server [OPTIONS]\n"
    "  --listen ADDRESS  of this machine where it listens: 0.0.0.0 lets in friends from others; 127.0.0.1 otherwise\n"
    "  --port PORT       that one, or none; otherwise that of the last time if it is free\n"
    "  --data FOLDER     keep accounts and avatars there; otherwise where ./play keeps them\n"
    "  --content FOLDER  take another content folder\n"
    "  --lang LANGUAGE   enus or zhcn\n"
    "  --set KEY=VALUE   replace a setting of content/conf.txt for this run\n";

std::atomic<WebSocketServer*> running;
std::atomic<bool> isAbandoned = false;  // by whoever has started it
int guests = 0;                         // connections, of players and of those who sign in

struct Guest : Client {
    Guest(std::string greeting, std::string address) : Client(std::move(greeting), std::move(address)) { ++guests; }
    ~Guest() override { --guests; }
};

struct Options {
    int port = 0;  // that of the last time, or any that is free
    std::string listen = "127.0.0.1", content = "content", data = engine::Preferences::UsualFolder();
    bool hasSettings = false;
};

/// Gives the exit code when there is nothing else to do.
std::optional<int> Read(int argc, char** argv, Options& options) {
    constexpr option known[] = {
        {"port", required_argument, nullptr, 'p'},    {"listen", required_argument, nullptr, 'l'},
        {"content", required_argument, nullptr, 'c'}, {"data", required_argument, nullptr, 'd'},
        {"lang", required_argument, nullptr, 's'},    {"set", required_argument, nullptr, 'k'},
        {"help", no_argument, nullptr, 'h'},          {}};
    bool isKnown = true;
    for (int found; isKnown && (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
        switch (found) {
            case 'p':
                options.port = typeParser::Parse<int>(optarg).value_or(-1);
                isKnown = options.port >= 0 && options.port <= 65535;
                break;
            case 'l': options.listen = optarg; break;
            case 'c': options.content = optarg; break;
            case 'd': options.data = optarg; break;
            case 's': GameConfig::Set("lang", optarg); break;
            case 'h': std::fputs(help, stdout); return 0;
            case 'k':
                options.hasSettings = true;
                isKnown = GameConfig::SetPair(optarg);
                break;
            default: isKnown = false; break;
        }
    }
    if (isKnown) return {};
    std::fputs(help, stderr);
    return 2;
}

void Tell(const std::string& address) {
    std::puts(address.c_str());
    std::fflush(stdout);
}

/// Friends who still play when its starter has gone, and his games have, too. One may be signing in anew, and hasn't
/// gone for some time.
bool HasFriends() {
    using std::chrono::steady_clock;
    constexpr std::chrono::milliseconds goodbyes{300};  // by then it has heard that those games have ended
    constexpr std::chrono::minutes patience{2};
    const auto now = steady_clock::now();
    static std::optional<steady_clock::time_point> begin, lastSeen;
    if (!isAbandoned || SharedFolder::IsJoined()) {
        begin.reset();
        lastSeen.reset();
        return false;
    }
    if (!begin) begin = now;
    if (guests > 0 && now > *begin + goodbyes) {
        if (!lastSeen) engine::log::Info("others still play here: the server goes on until they have ended");
        lastSeen = now;
    }
    return guests > 0 || (lastSeen && now < *lastSeen + patience);
}

/// Until it is told to end, and all who have joined have gone.
void Serve(WebSocketServer& server) {
    running = &server;
    for (const int signal : {SIGTERM, SIGINT, SIGHUP}) {
        std::signal(signal, [](int reason) {
            isAbandoned = reason == SIGHUP;
            engine::Quit();
            if (WebSocketServer* const server = running) server->Wake();
        });
    }
    SharedFolder::Invite(server.Address());
    Tell(server.Address());
    while (!engine::IsQuitting() || HasFriends() || !SharedFolder::Leave()) {
        server.Serve();
        for (void (*const tick)() : {Tours::Obey, City::Tick, Battle::Tick, Duels::Tick, Towers::Tick, Chat::Tick,
                                     Payments::Tick, RandomShop::Tick, Timetable::Tick, WorldBoss::Tick,
                                     EndlessTower::Tick, Player::KeepDate, Tours::EndDelays, Accounts::Tick}) {
            Guarded(tick);
        }
    }
    running = nullptr;  // a second signal mustn't disturb the last save
}

void Run(const Options& options) {
    if (const std::string address = SharedFolder::Join(options.data); !address.empty()) {
        engine::log::Info("another game uses the folder {}; this one joins its server", options.data);
        if (options.port != 0 || options.listen != Options().listen) {
            engine::log::Warning("that listens at {}, whatever was asked for now", address);
        }
        if (options.hasSettings) engine::log::Warning("that keeps the settings with which it was started");
        Tell(address);
        pause();
        return;
    }
    engine::SetContentFolder(options.content);
    GameConfig::Init();
    InitValueDefs::Init();
    TemplateManager::LoadAtOnce();
    Accounts::Open(SharedFolder::Path() / "server.json");
    Trouble::LookIn(SharedFolder::Path());
    const ContentSite site;

    const auto makeClient = [](const std::string& path, const std::string& address) {
        return std::make_unique<Guest>(path == "/game" ? "[logic]sid:local" : "[login]sid:local", address);
    };
    const auto getFile = [&](const std::string& path, const std::string& address) { return site.Get(path, address); };
    const struct SavingAtLast {
        ~SavingAtLast() { Guarded(Accounts::Save, 0); }
    } saving;  // when the server below has sent all players away
    const auto listen = [&](int port) { return WebSocketServer(options.listen, port, makeClient, getFile); };
    WebSocketServer server = [&] {
        const int last = options.port != 0 ? 0 : SharedFolder::LastPort();
        try {
            if (last != 0) return listen(last);  // those who were here before know no other
        } catch (const std::runtime_error&) {
            engine::log::Info("port {} can't be had any more", last);
        }
        return listen(options.port);
    }();
    Serve(server);
}

}  // namespace

int main(int argc, char** argv) {
    Options options;
    if (const std::optional<int> code = Read(argc, argv, options)) return *code;
    try {
        Run(options);
        return 0;
    } catch (const std::exception& error) {
        engine::log::Error("the server can't run: {}", error.what());
        return 1;
    }
}
