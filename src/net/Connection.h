// The connections to the login server and the game server, and the calls over them.
//
//     net::HandleReply(&OnlineSubsystem::resultCmdRushLevel);      // once: void (const GCRushLevelResult&)
//     net::Call(CGRushLevelRequest{levelID});
//
// A request's record names its service, its reply and its server; everything runs on the main thread.
#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>

#include "engine/Log.h"
#include "net/Frame.h"
#include "net/WebSocketClient.h"
#include "protocol/Codec.h"

struct NoReply;

namespace net {

class Connection {
public:
    /// Replaces the connection that there may be.
    void Connect(const std::string& address);

    bool IsOpen() const { return isOpen; }
    /// Whether the server has yet to greet the client, or to answer something.
    bool IsWaiting() const { return socket && (!isGreeted || !pending.empty()); }

    /// False when the request didn't go out. Without `onReply` nobody answers it.
    bool Send(const char* service, std::string record, std::function<void(std::string_view)> onReply);

    int SocketNumber() const { return socket ? socket->Number() : 0; }
    void Handle(const Arrival& arrival);

private:
    void HandleGreeting(std::string_view text);

    std::unique_ptr<WebSocketClient> socket;
    FrameReader reader;
    std::map<std::uint32_t, std::function<void(std::string_view)>> pending;  // by index of the request
    std::uint32_t lastIndex = 0;
    bool isOpen = false;
    bool isGreeted = false;
};

Connection& LoginServer();
Connection& GameServer();

/// Once a frame: decodes what has come, and runs its handlers.
void HandleArrivals();
/// Lets a headless run keep pace with the servers: returns at once when they owe no answer.
void WaitForArrival(std::chrono::milliseconds longest);

using ReplyHandlers = std::unordered_map<std::type_index, std::function<void(const void*)>>;
ReplyHandlers& TheReplyHandlers();

/// One handler for each kind of reply.
template <class Reply>
void HandleReply(void (*handler)(const Reply&)) {
    TheReplyHandlers()[typeid(Reply)] = [handler](const void* reply) { handler(*static_cast<const Reply*>(reply)); };
}

/// False when the request didn't go out: without a connection, or when a code in it was never set.
template <class Request>
bool Call(const Request& request) {
    constexpr bool isForGame = std::string_view(Request::service).starts_with("GameServerEnter.");
    std::string record;
    try {
        record = protocol::Encode(request);
    } catch (const protocol::ProtocolError& error) {
        engine::log::Error("{} wasn't sent: {}", Request::service, error.what());
        return false;
    }
    std::function<void(std::string_view)> onReply;
    if constexpr (!std::is_same_v<typename Request::Reply, NoReply>) {
        onReply = [](std::string_view bytes) {
            const auto reply = protocol::Decode<typename Request::Reply>(bytes);
            const auto handler = TheReplyHandlers().find(typeid(reply));
            if (handler != TheReplyHandlers().end()) handler->second(&reply);
        };
    }
    return (isForGame ? GameServer() : LoginServer()).Send(Request::service, std::move(record), std::move(onReply));
}

}  // namespace net
