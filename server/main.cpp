// The local server: sign-in, game and content for a client that is played or tested from a fresh checkout. Its first
// line of output is the address at which it listens.
#include <getopt.h>

#include <csignal>
#include <cstdio>

#include "ContentSite.h"
#include "GameService.h"
#include "LoginService.h"
#include "Trouble.h"
#include "core/GameConfig.h"
#include "engine/Application.h"
#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "tables/TemplateManager.h"

namespace {

WebSocketServer* running = nullptr;

struct Options {
    int port = 0;  // any that is free
    std::string listen = "127.0.0.1", content = "content", data = engine::Preferences::UsualFolder();
};

bool Read(int argc, char** argv, Options& options) {
    constexpr option known[] = {{"port", required_argument, nullptr, 'p'},
                                {"listen", required_argument, nullptr, 'l'},
                                {"content", required_argument, nullptr, 'c'},
                                {"data", required_argument, nullptr, 'd'},
                                {}};
    for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
        switch (found) {
            case 'p': options.port = std::atoi(optarg); break;
            case 'l': options.listen = optarg; break;
            case 'c': options.content = optarg; break;
            case 'd': options.data = optarg; break;
            default: return false;
        }
    }
    return true;
}

void Run(const Options& options) {
    engine::SetContentFolder(options.content);
    GameConfig::Init();
    TemplateManager::LoadAtOnce();
    Accounts accounts(std::filesystem::path(options.data) / "server.json");
    Trouble::LookIn(options.data);
    ContentSite site;
    City city;

    std::string address;
    const auto makePeer = [&](const std::string& path) -> std::unique_ptr<Peer> {
        if (path == "/game") return std::make_unique<GameService>(accounts, city);
        return std::make_unique<LoginService>(address + "/game");
    };
    const auto getFile = [&](const std::string& path) {
        return Trouble::Is("content") ? std::nullopt : site.Get(path);
    };
    WebSocketServer server(options.listen, options.port, makePeer, getFile);
    running = &server;
    for (const int signal : {SIGTERM, SIGINT}) {
        std::signal(signal, [](int) {
            engine::Quit();
            running->Wake();
        });
    }
    address = fmt::format("ws://{}:{}", options.listen, server.Port());
    site.Open(address);
    std::puts(address.c_str());
    std::fflush(stdout);
    while (!engine::IsQuitting()) {
        server.Serve();
        city.Tick();
    }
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
