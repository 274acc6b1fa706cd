// The local server: what the client talks to when it is played or tested from a fresh checkout. Its first line of
// output is the address at which it listens.
#include <getopt.h>

#include <csignal>
#include <cstdio>

#include "WebSocketServer.h"
#include "engine/Application.h"
#include "engine/Log.h"
#include "net/Frame.h"
#include "protocol/login.h"

namespace {

LCGameServerListResultData GameServerList(const CLGameServerListRequestData&) {
    LCGameServerListResultData result;
    const struct {
        int id;
        const char* name;
        int players, limit;
    } servers[] = {{1, "Old Mill", 312, 400}, {2, "Silver Harbour", 95, 400}, {3, "Northern Gate", 12, 400}};
    for (const auto& [id, name, players, limit] : servers) result.gameServerList.push_back({id, players, name, limit});
    return result;
}

/// One client.
class Session : public Peer {
    void OnOpen() override { SendText("[login]sid:local"); }

    void OnBytes(std::string_view bytes) override {
        std::vector<net::Frame> frames;
        reader.Add(bytes, frames);
        for (const net::Frame& frame : frames) {
            if (!Answer(frame, GameServerList)) engine::log::Warning("nobody answers {}", frame.service);
        }
    }

    template <class Request, class Reply>
    bool Answer(const net::Frame& frame, Reply (*handler)(const Request&)) {
        if (frame.service != Request::service) return false;
        const Reply reply = handler(protocol::Decode<Request>(frame.record));
        SendBytes(net::ToBytes({net::Frame::Type::Result, frame.index, {}, protocol::Encode(reply)}));
        return true;
    }

    net::FrameReader reader;
};

WebSocketServer* running = nullptr;

}  // namespace

int main(int argc, char** argv) {
    int port = 0;
    std::string address = "127.0.0.1";
    constexpr option options[] = {
        {"port", required_argument, nullptr, 'p'}, {"listen", required_argument, nullptr, 'l'}, {}};
    for (int found; (found = getopt_long(argc, argv, "", options, nullptr)) != -1;) {
        if (found == 'p')
            port = std::atoi(optarg);
        else if (found == 'l')
            address = optarg;
        else
            return 2;
    }
    try {
        WebSocketServer server(address, port, [] { return std::make_unique<Session>(); });
        running = &server;
        for (const int signal : {SIGTERM, SIGINT}) {
            std::signal(signal, [](int) {
                engine::Quit();
                running->Wake();
            });
        }
        std::printf("ws://%s:%d\n", address.c_str(), server.Port());
        std::fflush(stdout);
        while (!engine::IsQuitting()) server.Serve();
        return 0;
    } catch (const std::exception& error) {
        engine::log::Error("the server can't run: {}", error.what());
        return 1;
    }
}
