// The game server's end of the connection, for tests that look at what the client sends. It answers nothing.
#pragma once

#include <vector>

#include "../server/WebSocketServer.h"
#include "net/Connection.h"
#include "protocol/levels.h"

class ListeningServer {
protected:
    ListeningServer() {
        net::GameServer().Connect(server.Address());
        while (!net::Call(Marker{})) {
            server.Serve();
            net::HandleArrivals();
        }
        Told();
    }
    ~ListeningServer() { net::GameServer().Close(); }

    /// Everything since the last question.
    std::vector<net::Frame> Told() {
        net::Call(Marker{++asked});
        while (!IsAnswered()) server.Serve();
        heard.pop_back();
        return std::exchange(heard, {});
    }
    /// All of that kind since the last question, whatever its kind was.
    template <class Request>
    std::vector<Request> Told() {
        std::vector<Request> told;
        for (const net::Frame& frame : Told()) {
            if (frame.service == Request::service) told.push_back(protocol::Decode<Request>(frame.record));
        }
        return told;
    }

private:
    using Marker = CGPickPropRequest;  // no test looks at it

    struct Listener : Peer {
        explicit Listener(std::vector<net::Frame>& heard) : heard(heard) {}
        void OnOpen() override { SendText("hello"); }
        void OnBytes(std::string_view bytes) override { reader.Add(bytes, heard); }

        net::FrameReader reader;
        std::vector<net::Frame>& heard;
    };

    /// An earlier marker may still be on its way.
    bool IsAnswered() const {
        return !heard.empty() && heard.back().service == Marker::service &&
               protocol::Decode<Marker>(heard.back().record).iDropResultID == asked;
    }

    int asked = 0;
    std::vector<net::Frame> heard;
    WebSocketServer server{"127.0.0.1", 0, [this](auto&, auto&) { return std::make_unique<Listener>(heard); },
                           [](auto&, auto&) { return std::nullopt; }};
};
