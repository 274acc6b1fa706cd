#include "net/Connection.h"

#include "core/EventDefs.h"
#include "core/EventListener.h"
#include "engine/Log.h"

namespace net {

// They last to the end of the process; their sockets close with the thread that runs them.

Connection& LoginServer() {
    static Connection& connection = *new Connection;
    return connection;
}

Connection& GameServer() {
    static Connection& connection = *new Connection;
    return connection;
}

ReplyHandlers& TheReplyHandlers() {
    static ReplyHandlers handlers;
    return handlers;
}

void Connection::Connect(const std::string& address) {
    *this = {};
    socket = std::make_unique<WebSocketClient>(address);
}

bool Connection::Send(const char* service, std::string record, std::function<void(std::string_view)> onReply) {
    if (!isOpen) return false;
    const std::uint32_t index = ++lastIndex;
    socket->Send(ToBytes({Frame::Type::Request, index, service, std::move(record)}));
    if (onReply) pending[index] = std::move(onReply);
    return true;
}

void Connection::Handle(const Arrival& arrival) {
    switch (arrival.kind) {
        case Arrival::Kind::Opened: isOpen = true; break;
        case Arrival::Kind::Text:
            isGreeted = true;
            HandleGreeting(arrival.bytes);
            break;
        case Arrival::Kind::Binary: {
            std::vector<Frame> frames;
            reader.Add(arrival.bytes, frames);
            for (const Frame& frame : frames) {
                if (frame.type != Frame::Type::Result) continue;  // the number of a push is none of a request
                const auto call = pending.extract(frame.index);
                if (!call) continue;
                try {
                    call.mapped()(frame.record);
                } catch (const std::exception& error) {
                    engine::log::Error("RPC Exception: {}", error.what());
                }
            }
            break;
        }
        case Arrival::Kind::Closed:
            engine::log::Warning("a connection ended with code {} {}", arrival.closeCode, arrival.bytes);
            *this = {};
            break;
    }
}

void Connection::HandleGreeting(std::string_view text) {
    constexpr struct {
        std::string_view mark;
        const char* event;
    } greetings[] = {{"[login]sid:", EventDefs::LoginConnected}, {"[logic]sid:", EventDefs::GameServerConnected}};
    for (const auto& [mark, event] : greetings) {
        if (!text.starts_with(mark)) continue;
        EventListener::Instance().DispatchEvent(event, std::string(text.substr(mark.size())));
        return;
    }
}

void HandleArrivals() {
    for (const Arrival& arrival : TakeArrivals()) {
        for (Connection* connection : {&LoginServer(), &GameServer()}) {
            if (connection->SocketNumber() == arrival.socket) connection->Handle(arrival);
        }
    }
}

void WaitForArrival(std::chrono::milliseconds longest) {
    if (LoginServer().IsWaiting() || GameServer().IsWaiting()) WaitForArrivals(longest);
}

}  // namespace net
