// The local server: sign-in, game and content for a client that is played or tested from a fresh checkout. Its first
// line of output is the address at which it listens.
#include <getopt.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <cstdio>

#include "Accounts.h"
#include "Client.h"
#include "ContentSite.h"
#include "Guarded.h"
#include "SharedFolder.h"
#include "Tours.h"
#include "Trouble.h"
#include "core/GameConfig.h"
#include "core/InitValueDefs.h"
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

std::atomic<WebSocketServer*> running;

struct Options {
    int port = 0;  // any that is free
    std::string listen = "127.0.0.1", content = "content", data = engine::Preferences::UsualFolder();
};

bool Read(int argc, char** argv, Options& options) {
    constexpr option known[] = {{"port", required_argument, nullptr, 'p'},
                                {"listen", required_argument, nullptr, 'l'},
                                {"content", required_argument, nullptr, 'c'},
                                {"data", required_argument, nullptr, 'd'},
                                {"lang", required_argument, nullptr, 's'},  // speaks
                                {}};
    for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
        switch (found) {
            case 'p': options.port = std::atoi(optarg); break;
            case 'l': options.listen = optarg; break;
            case 'c': options.content = optarg; break;
            case 'd': options.data = optarg; break;
            case 's': GameConfig::Set("lang", optarg); break;
            default: return false;
        }
    }
    return true;
}

void Tell(const std::string& address) {
    std::puts(address.c_str());
    std::fflush(stdout);
}

/// Until it is told to end, and all who have joined have gone.
void Serve(WebSocketServer& server) {
    running = &server;
    for (const int signal : {SIGTERM, SIGINT, SIGHUP}) {
        std::signal(signal, [](int) {
            engine::Quit();
            if (WebSocketServer* const server = running) server->Wake();
        });
    }
    SharedFolder::Invite(server.Address());
    Tell(server.Address());
    while (!engine::IsQuitting() || !SharedFolder::IsLeft()) {
        server.Serve();
        for (void (*const tick)() : {City::Tick, Battle::Tick, Duels::Tick, Towers::Tick, Chat::Tick, Payments::Tick,
                                     RandomShop::Tick, Timetable::Tick, WorldBoss::Tick, EndlessTower::Tick,
                                     Tours::Obey, Player::KeepDate, Tours::EndDelays, Accounts::Tick}) {
            Guarded(tick);
        }
    }
    running = nullptr;  // a second signal mustn't disturb the last save
}

void Run(const Options& options) {
    if (const std::string address = SharedFolder::Join(options.data); !address.empty()) {
        engine::log::Info("another game uses the folder {}; this one joins its server", options.data);
        Tell(address);
        pause();
        return;
    }
    engine::SetContentFolder(options.content);
    GameConfig::Init();
    InitValueDefs::Init();
    TemplateManager::LoadAtOnce();
    Accounts::Open(std::filesystem::path(options.data) / "server.json");
    Trouble::LookIn(options.data);
    const ContentSite site;

    const auto makeClient = [](const std::string& path, const std::string& address) {
        return std::make_unique<Client>(path == "/game" ? "[logic]sid:local" : "[login]sid:local", address);
    };
    const auto getFile = [&](const std::string& path, const std::string& address) { return site.Get(path, address); };
    const struct SavingAtLast {
        ~SavingAtLast() { Guarded(Accounts::Save, 0); }
    } saving;  // when the server below has sent all players away
    WebSocketServer server(options.listen, options.port, makeClient, getFile);
    Serve(server);
}

}  // namespace

int main(int argc, char** argv) {
    Options options;
    if (!Read(argc, argv, options)) return 2;
    try {
        Run(options);
        return 0;
    } catch (const std::exception& error) {
        engine::log::Error("the server can't run: {}", error.what());
        return 1;
    }
}
