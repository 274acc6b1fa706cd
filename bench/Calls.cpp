// Pushes from the socket into the avatar, and calls there and back, each beside the same bytes without the game.
#include <benchmark/benchmark.h>

#include <atomic>
#include <thread>

#include "WebSocketServer.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/Connection.h"
#include "protocol/levels.h"

namespace {

constexpr int pushesOfRequest = 1000;

std::string OnePush() {
    const ParamUpdateList list{{{ParamNameDefs::Gold.index, "12345"}, {ParamNameDefs::CurHp.index, "678"}}};
    return net::ToBytes({net::Frame::Type::Push, 259, {}, protocol::Encode(list)});
}

/// Answers each death of a monster, and any other message with many pushes.
class Peer : public ::Peer {
    void OnOpen() override { SendText("[logic]sid:1"); }
    void OnBytes(std::string_view bytes) override {
        std::vector<net::Frame> frames;
        reader.Add(bytes, frames);
        for (const net::Frame& frame : frames) {
            if (frame.service == CGMonsterDeathRequest::service) {
                SendBytes(net::ToBytes({net::Frame::Type::Result, frame.index, {}, {}}));
            } else {
                for (int i = 0; i < pushesOfRequest; ++i) SendBytes(OnePush());
            }
        }
    }
    net::FrameReader reader;
};

/// On a thread of its own.
class Server {
public:
    Server()
        : thread([this] {
              while (!isEnding) server.Serve();
          }) {}
    ~Server() {
        isEnding = true;
        server.Wake();
        thread.join();
    }
    const std::string& Address() const { return server.Address(); }

private:
    WebSocketServer server{"127.0.0.1", 0, [](auto&, auto&) { return std::make_unique<Peer>(); },
                           [](auto&, auto&) { return std::nullopt; }};
    std::atomic<bool> isEnding = false;
    std::thread thread;
};

void WaitForGreeting(const net::WebSocketClient& client) {
    for (;;) {
        net::WaitForArrivals(std::chrono::milliseconds(10));
        for (const net::Arrival& arrival : net::TakeArrivals()) {
            if (arrival.socket == client.Number() && arrival.kind == net::Arrival::Kind::Text) return;
        }
    }
}

void Pushes(benchmark::State& state) {
    Server server;
    engine::World world;
    int received = 0;
    net::pushHandlers<ParamUpdateList>.clear();  // of the last run
    net::HandlePush<ParamUpdateList>([&](const ParamUpdateList& list) {
        for (const ParamUpdate& update : list.lParams) AGameClient::myAvatar().SetParamValue(update);
        ++received;
    });
    net::GameServer().Connect(server.Address());
    while (!net::Call(CGPickPropRequest{1})) net::HandleArrivals();
    const auto take = [&] {
        while (received < pushesOfRequest) {
            net::WaitForArrivals(std::chrono::milliseconds(10));
            net::HandleArrivals();
        }
        received = 0;
    };
    take();
    for (auto _ : state) {
        net::Call(CGPickPropRequest{1});
        take();
    }
    state.SetItemsProcessed(state.iterations() * pushesOfRequest);
    net::GameServer().Close();
}
BENCHMARK(Pushes)->UseRealTime()->Unit(benchmark::kMillisecond);

void PushesBare(benchmark::State& state) {
    Server server;
    const std::string request = net::ToBytes(
        {net::Frame::Type::Request, 1, CGPickPropRequest::service, protocol::Encode(CGPickPropRequest{1})});
    net::WebSocketClient client(server.Address());
    WaitForGreeting(client);
    for (auto _ : state) {
        client.Send(request);
        for (int received = 0; received < pushesOfRequest;) {
            net::WaitForArrivals(std::chrono::milliseconds(10));
            received += int(net::TakeArrivals().size());
        }
    }
    state.SetItemsProcessed(state.iterations() * pushesOfRequest);
}
BENCHMARK(PushesBare)->UseRealTime()->Unit(benchmark::kMillisecond);

void Calls(benchmark::State& state) {
    Server server;
    engine::World world;
    bool isAnswered = false;
    net::replyHandlers<GCMonsterDeathResult>.clear();
    net::HandleReply<GCMonsterDeathResult>([&](const GCMonsterDeathResult&) { isAnswered = true; });
    net::GameServer().Connect(server.Address());
    while (!net::Call(CGMonsterDeathRequest{1})) net::HandleArrivals();
    for (auto _ : state) {
        while (!std::exchange(isAnswered, false)) {
            net::WaitForArrivals(std::chrono::milliseconds(10));
            net::HandleArrivals();
        }
        net::Call(CGMonsterDeathRequest{1});
    }
    state.SetItemsProcessed(state.iterations());
    net::GameServer().Close();
}
BENCHMARK(Calls)->UseRealTime()->Unit(benchmark::kMicrosecond);

void CallsBare(benchmark::State& state) {
    Server server;
    const std::string request = net::ToBytes(
        {net::Frame::Type::Request, 1, CGMonsterDeathRequest::service, protocol::Encode(CGMonsterDeathRequest{1})});
    net::WebSocketClient client(server.Address());
    WaitForGreeting(client);
    for (auto _ : state) {
        client.Send(request);
        while (net::TakeArrivals().empty()) net::WaitForArrivals(std::chrono::milliseconds(10));
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(CallsBare)->UseRealTime()->Unit(benchmark::kMicrosecond);

}  // namespace
