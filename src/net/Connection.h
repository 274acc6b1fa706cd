// The connections to the login server and the game server, and the calls over them.
//
//     net::Call(CGRushLevelRequest{levelID});      // false when it didn't go out
//     net::HandleReply<GCRushLevelResult>(...);    // void (const GCRushLevelResult&)
//
// A request's record names its service, its reply and its server; everything runs on the main thread.
//
// What changes something is asked once at a time (CallOnce), so that no second tap does it again. A server that owes an
// answer and says nothing at all for twenty seconds is given up. Within that time must come the answer to whatever has
// a price (Pay), and on the way into the game, where the player can only wait, each one, and readable (CallOrEnd).
#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/Log.h"
#include "net/Frame.h"
#include "net/WebSocketClient.h"
#include "protocol/Codec.h"
#include "toolkit/UIEvents.h"

struct NoReply;

namespace net {

/// How a connection ended.
enum class End {
    Asked,       // by the client
    Lost,        // by the server, or the network
    Elsewhere,   // by the server, since the avatar is played in another game now
    Unanswered,  // so, too, or given up, while the player waited for a greeting or an answer
};

class Connection {
public:
    /// False when there is a connection, even one that hasn't opened yet.
    bool Connect(const std::string& address);
    /// Over plain TCP, where no greeting comes; see TcpClient.
    bool Connect(const std::string& sIP, int iPort, bool convertIP);
    void Close();
    /// Without a code: the login server has done its part.
    void Leave();

    bool IsConnected() const { return state.socket != nullptr; }
    /// Whether the server has yet to greet the client, or to answer something.
    bool IsWaiting() const;

    /// False when the request didn't go out: without an open connection, or right after another of that service.
    /// Without `onReply` nobody answers it.
    bool Send(const char* service, bool isThrottled, std::string record, std::function<void(std::string_view)> onReply);

    /// Asks again each frame until it goes out. Of several under one key, one does.
    void SendLater(std::string key, std::function<bool()> send);
    void SendWaiting();

    /// The player can't go on without the answer to what was sent last.
    void MustAnswer();
    /// What was sent last has a price, which the server may have taken.
    void MustSettle();
    /// Whether the answer to a request of that service may still come.
    bool IsOwed(std::string_view service) const;
    /// The server has put the player off: what was asked so far may stay unanswered, and may be asked again at once.
    void ExcuseAnswers();
    /// For a server that is there and of no use.
    void GiveUp();

    int SocketNumber() const { return state.socket ? state.socket->Number() : 0; }
    void Handle(const Arrival& arrival);
    /// Gives the server up when it has owed an answer for too long.
    void CheckSilence();

    std::function<void(End)> onEnd;

private:
    void HandleGreeting(std::string_view text);
    void HandleFrame(const Frame& frame);
    bool IsPlayerWaiting() const { return state.socket && (!state.isGreeted || state.needed); }

    struct Request {
        std::string_view service;
        std::function<void(std::string_view)> onReply;
        double since;  // in real time
        bool isPaid = false;
    };
    struct State {
        std::unique_ptr<Socket> socket;
        std::string address;
        PolicyRequest policy;
        FrameReader reader;
        std::map<std::uint32_t, Request> pending;               // by index
        std::unordered_map<std::string_view, double> lastSent;  // by service, in real time
        std::map<std::string, std::function<bool()>> waiting;
        std::uint32_t nextIndex = 0;
        std::uint32_t firstOwed = 0;          // what was asked before may stay unanswered
        std::optional<std::uint32_t> needed;  // without the answer to this one, the player can't go on
        double neededSince = 0;               // in real time
        double lastHeard = 0;                 // or, while nothing was owed, asked; in real time
        bool isOpen = false;
        bool isGreeted = false;
    };
    bool Begin(const std::string& address);
    void Finish(End end);

    State state;
};

Connection& LoginServer();
Connection& GameServer();

/// Once a frame: decodes what has come, and runs its handlers.
void HandleArrivals();
/// Lets a headless run keep pace with the servers: returns soon when they owe no answer.
void WaitForArrival(std::chrono::milliseconds longest);

/// Closes both at the end of the game, and gives the servers a moment to hear of it.
void SayGoodbye();

/// What is done about a record. Only templates know of which kind: so all else here and in results/ is compiled once,
/// not for each of two hundred.
using Handler = std::function<void(const void* record)>;
using Handlers = std::vector<Handler>;  // in order of registration
template <class Record>
inline Handlers replyHandlers;
template <class Record>
inline Handlers pushHandlers;

/// Made of a function that takes such a record.
template <class Record>
struct HandlerOf : Handler {
    template <std::invocable<const Record&> Function>
    HandlerOf(Function function)
        : Handler([function = std::move(function)](const void* record) {
              function(*static_cast<const Record*>(record));
          }) {}
    HandlerOf(Handler handler) : Handler(std::move(handler)) {}
};

/// An exception ends the handler that threw it and nothing else.
void Run(const Handlers& handlers, const void* record, const char* name);

using PushTable = std::unordered_map<std::uint32_t, void (*)(std::string_view)>;
PushTable& Pushes();

/// For testers, without its secrets.
template <class Record>
void Show(const char* title, const Record& record) {
    if (!engine::log::IsHeard(engine::log::Level::Debug)) return;
    engine::log::Debug("{} {}", title, protocol::ToJson(record));
}

template <class Record>
void Receive(std::string_view bytes, const Handlers& handlers) {
    const auto record = protocol::Decode<Record>(bytes);
    Show(Record::name, record);
    Run(handlers, &record, Record::name);
}

template <class Record>
void HandleReply(HandlerOf<Record> handler) {
    replyHandlers<Record>.push_back(std::move(handler));
}
template <class Record>
void HandlePush(HandlerOf<Record> handler) {
    pushHandlers<Record>.push_back(std::move(handler));
    for (const std::uint32_t id : Record::pushIds) {
        Pushes()[id] = [](std::string_view bytes) { Receive<Record>(bytes, pushHandlers<Record>); };
    }
}

/// What the client knows without asking: runs the handlers as if the server had said so.
template <class Record>
void Answer(const Record& reply) {
    Run(replyHandlers<Record>, &reply, Record::name);
}

template <class Request>
Connection& ServerOf() {
    constexpr bool isForGame = std::string_view(Request::service).starts_with("GameServerEnter.");
    return isForGame ? GameServer() : LoginServer();
}

/// What is the same for all requests. Nothing receives an answer where nobody gives one.
bool Call(Connection& server, const char* service, bool isThrottled, const std::function<std::string()>& encode,
          void (*receive)(std::string_view reply), void (*onUnreadable)());

/// False when the request didn't go out, or when a code in it was never set. `onUnreadable` takes back what the caller
/// has noted, when nobody can tell what the answer says.
template <class Request>
bool Call(const Request& request, void (*onUnreadable)() = nullptr) {
    using Reply = typename Request::Reply;
    void (*receive)(std::string_view) = nullptr;
    if constexpr (!std::is_same_v<Reply, NoReply>) {
        receive = [](std::string_view reply) { Receive<Reply>(reply, replyHandlers<Reply>); };
    }
    const auto encode = [&request] { return protocol::Encode(request); };
    const bool isSent =
        Call(ServerOf<Request>(), Request::service, Request::isThrottled, encode, receive, onUnreadable);
    if (isSent) Show(Request::service, request);
    return isSent;
}

/// For what follows from an answer, which nobody would ask for again: it goes out as soon as the service can be asked.
template <class Request>
void CallInTurn(const Request& request) {
    if (Call(request)) return;
    ServerOf<Request>().SendLater(Request::service + protocol::Encode(request), [request] { return Call(request); });
}

template <class Request>
bool IsOwed() {
    return ServerOf<Request>().IsOwed(Request::service);
}

/// For what changes something: false, too, while the last answer of that kind is still to come. The button that was
/// tapped for it rests until then.
template <class Request>
bool CallOnce(const Request& request, void (*onUnreadable)() = nullptr) {
    const bool isSent = !IsOwed<Request>() && Call(request, onUnreadable);
    if (!isSent) RefuseTap();
    RestTapped(IsOwed<Request>);
    return isSent;
}

/// The same for what has a price: the connection ends when the answer doesn't come, since the server may have taken it.
template <class Request>
bool Pay(const Request& request, void (*onUnreadable)() = nullptr) {
    static_assert(!std::is_same_v<typename Request::Reply, NoReply>);
    if (!CallOnce(request, onUnreadable)) return false;
    ServerOf<Request>().MustSettle();
    return true;
}

/// For what the player can't go on without: the connection ends when the answer doesn't come, or is unreadable.
template <class Request>
bool CallOrEnd(const Request& request) {
    if (!Call(request, [] { ServerOf<Request>().GiveUp(); })) return false;
    ServerOf<Request>().MustAnswer();
    return true;
}

}  // namespace net

namespace ALoginClient {

inline bool isConnected() { return net::LoginServer().IsConnected(); }
inline bool OnConnect(const std::string& url) { return net::LoginServer().Connect(url); }
inline void Disconnect() { net::LoginServer().Close(); }

}  // namespace ALoginClient

namespace AGameClient {

inline bool isConnected() { return net::GameServer().IsConnected(); }
inline bool OnConnect(const std::string& url) { return net::GameServer().Connect(url); }
inline void Disconnect() { net::GameServer().Close(); }

}  // namespace AGameClient
