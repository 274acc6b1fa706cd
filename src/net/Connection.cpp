#include "net/Connection.h"

#include "core/EventDefs.h"
#include "core/EventListener.h"
#include "core/GameConstants.h"
#include "engine/World.h"
#include "net/TcpClient.h"
#include "net/Traffic.h"

namespace net {
namespace {

/// Seconds between two requests of one service.
constexpr double throttle = 0.5;
/// Twice the seconds between two heartbeats.
constexpr double longestSilence = 20;
/// Bytes in front of what a frame's length counts.
constexpr std::size_t uncounted = 6;

/// In the log.
const char* TitleOf(const Connection& connection) { return &connection == &LoginServer() ? "ALoginClient " : ""; }

void ShowEnd(const Arrival& arrival) {
    if (arrival.closeCode == lostWithoutClose) {
        engine::log::Debug("WebSocket Error: {}", arrival.bytes);
    } else {
        engine::log::Debug("WebSocket Close ({}): {}", arrival.closeCode, arrival.bytes);
    }
}

}  // namespace

// They last to the end of the process; their sockets close with the thread that runs them.

Connection& LoginServer() {
    static Connection& connection = *new Connection;
    return connection;
}

Connection& GameServer() {
    static Connection& connection = *new Connection;
    return connection;
}

void Run(const Handlers& handlers, const void* record, const char* name) {
    for (const Handler& handler : handlers) {
        try {
            handler(record);
        } catch (const std::exception& error) {
            engine::log::Error("RPC Exception: {}: {}", name, error.what());
        } catch (...) {
            engine::log::Error("RPC Exception: {}", name);
        }
    }
}

bool Call(Connection& server, const char* service, bool isThrottled, const std::function<std::string()>& encode,
          void (*receive)(std::string_view reply), void (*onUnreadable)()) {
    std::string record;
    try {
        record = encode();
    } catch (const protocol::ProtocolError& error) {
        engine::log::Error("{} wasn't sent: {}", service, error.what());
        return false;
    }
    std::function<void(std::string_view)> onReply;
    if (receive) {
        onReply = [receive, onUnreadable](std::string_view reply) {
            try {
                receive(reply);
            } catch (const protocol::ProtocolError&) {
                if (onUnreadable) onUnreadable();
                throw;
            }
        };
    }
    return server.Send(service, isThrottled, std::move(record), std::move(onReply));
}

PushTable& Pushes() {
    static PushTable pushes;
    return pushes;
}

bool Connection::Begin(const std::string& address) {
    if (IsConnected()) {
        engine::log::Debug("already connected {}", address);
        return false;
    }
    state = {};
    state.address = address;
    state.lastHeard = engine::Time().realTime;
    return true;
}

bool Connection::Connect(const std::string& address) {
    if (!Begin(address)) return false;
    state.socket = std::make_unique<WebSocketClient>(address);
    return true;
}

bool Connection::Connect(const std::string& sIP, int iPort, bool convertIP) {
    if (!Begin(fmt::format("{}:{}", sIP, iPort))) return false;
    state.socket = std::make_unique<TcpClient>(sIP, iPort, convertIP);
    state.isGreeted = true;
    return true;
}

void Connection::Close() {
    if (state.socket) state.socket->Close(GameConstants::ClientSideClose);
    Finish(End::Asked);
}

void Connection::Leave() {
    engine::log::Debug("Login server disconnected!");
    Finish(End::Asked);  // a socket that just goes tells no code
}

void Connection::GiveUp() {
    if (!state.socket) return;
    state.socket->Close(GameConstants::ClientSideClose);
    Finish(IsPlayerWaiting() ? End::Unanswered : End::Lost);
}

void Connection::Finish(End end) {
    state = {};
    if (onEnd) onEnd(end);
}

bool Connection::IsWaiting() const {
    const bool isOwed = !state.pending.empty() && state.pending.rbegin()->first >= state.firstOwed;
    return state.socket && (!state.isGreeted || isOwed);
}

bool Connection::Send(const char* service, bool isThrottled, std::string record,
                      std::function<void(std::string_view)> onReply) {
    if (!state.isOpen) {
        if (this == &GameServer()) engine::log::Debug("AClient RemoteCall resultCmdDisconnectGameServer");
        return false;
    }
    if (isThrottled) {
        const double now = engine::Time().realTime;
        const auto [last, isFirst] = state.lastSent.try_emplace(service, now);
        if (!isFirst && now - last->second < throttle) return false;
        last->second = now;
    }
    const std::uint32_t index = state.nextIndex++;
    std::string bytes = ToBytes({Frame::Type::Request, index, service, std::move(record)});
    EngineClient::packetStatistic += std::int64_t(bytes.size() - uncounted);
    state.socket->Send(std::move(bytes));
    if (!IsWaiting()) state.lastHeard = engine::Time().realTime;
    if (onReply) state.pending[index] = {service, std::move(onReply), engine::Time().realTime};
    return true;
}

void Connection::SendLater(std::string key, std::function<bool()> send) {
    if (state.isOpen) state.waiting.try_emplace(std::move(key), std::move(send));
}

void Connection::SendWaiting() {
    std::erase_if(state.waiting, [](const auto& each) { return each.second(); });
}

void Connection::MustAnswer() {
    if (!state.needed) state.neededSince = engine::Time().realTime;  // asking again and again gains no time
    state.needed = state.nextIndex - 1;
}

void Connection::MustSettle() { state.pending.rbegin()->second.isPaid = true; }

bool Connection::IsOwed(std::string_view service) const {
    return std::ranges::any_of(state.pending, [&](const auto& each) {
        const auto& [index, request] = each;
        const bool mayCome = index >= state.firstOwed && engine::Time().realTime - request.since < longestSilence;
        return request.service == service && (request.isPaid || mayCome);
    });
}

void Connection::ExcuseAnswers() {
    state.firstOwed = state.nextIndex;
    for (auto& [index, request] : state.pending) request.isPaid = false;
    state.needed.reset();
    state.lastSent.clear();
}

void Connection::CheckSilence() {
    const double now = engine::Time().realTime;
    const bool isSilent = IsWaiting() && now - state.lastHeard >= longestSilence;
    const bool isStuck = state.needed && now - state.neededSince >= longestSilence;
    const bool isUnsettled = std::ranges::any_of(state.pending, [&](const auto& each) {
        return each.second.isPaid && now - each.second.since >= longestSilence;
    });
    if (!isSilent && !isStuck && !isUnsettled) return;
    engine::log::Warning("a server doesn't answer any more");
    GiveUp();
}

void Connection::Handle(const Arrival& arrival) {
    state.lastHeard = engine::Time().realTime;
    switch (arrival.kind) {
        case Arrival::Kind::Opened:
            engine::log::Debug("{}connected with {}", TitleOf(*this), state.address);
            state.isOpen = true;
            break;
        case Arrival::Kind::Text:
            state.isGreeted = true;
            HandleGreeting(arrival.bytes);
            break;
        case Arrival::Kind::Binary: {
            engine::log::Debug("WebSocket Message: Binary Message");
            std::string_view bytes = arrival.bytes;
            if (state.policy.Read(bytes)) state.socket->Send(PolicyRequest::Answer());
            std::vector<Frame> frames;
            state.reader.Add(bytes, frames);
            for (const Frame& frame : frames) {
                if (SocketNumber() != arrival.socket) break;  // a handler has closed it
                try {
                    HandleFrame(frame);
                } catch (const std::exception& error) {
                    engine::log::Error("RPC Exception: {}", error.what());
                }
            }
            break;
        }
        case Arrival::Kind::Closed:
            if (!state.isOpen) engine::log::Debug("{}Connect failed {}", TitleOf(*this), state.address);
            engine::log::Warning("a connection ended with code {} {}", arrival.closeCode, arrival.bytes);
            Finish(arrival.closeCode == GameConstants::PlayedElsewhere ? End::Elsewhere
                   : IsPlayerWaiting()                                 ? End::Unanswered
                                                                       : End::Lost);
            break;
    }
}

void Connection::HandleFrame(const Frame& frame) {
    EngineClient::packetStatistic += std::int64_t(frame.record.size());
    if (frame.type == Frame::Type::Push) {
        const auto push = Pushes().find(frame.index);
        if (push != Pushes().end()) push->second(frame.record);
    } else if (frame.type == Frame::Type::Result) {
        const auto call = state.pending.extract(frame.index);
        if (!call) return;
        // Servers answer in order: what this one has passed over, it leaves unanswered.
        state.firstOwed = std::max(state.firstOwed, frame.index + 1);
        call.mapped().onReply(frame.record);
        if (state.needed == frame.index) state.needed.reset();
    }
}

void Connection::HandleGreeting(std::string_view text) {
    constexpr struct {
        std::string_view mark;
        EventName<std::string> event;
    } greetings[] = {{"[login]", EventDefs::LoginConnected}, {"[logic]", EventDefs::GameServerConnected}};
    for (const auto& [mark, event] : greetings) {
        if (text.find(mark) == text.npos) continue;
        engine::log::Debug("WebSocket Message: {}", mark);  // the rest would let anybody in
        // The session's id is all but the label.
        const std::string label = std::string(mark) + "sid:";
        std::string session(text);
        for (auto at = session.find(label); at != session.npos; at = session.find(label, at)) {
            session.erase(at, label.size());
        }
        EventListener::Instance().DispatchEvent(event, session);
        return;
    }
    engine::log::Debug("WebSocket Message: {}", text);
}

void HandleArrivals() {
    for (const Arrival& arrival : TakeArrivals()) {
        if (arrival.kind == Arrival::Kind::Closed) ShowEnd(arrival);
        for (Connection* connection : {&LoginServer(), &GameServer()}) {
            if (connection->SocketNumber() == arrival.socket) connection->Handle(arrival);
        }
    }
    for (Connection* connection : {&LoginServer(), &GameServer()}) {
        connection->CheckSilence();
        connection->SendWaiting();
    }
}

void WaitForArrival(std::chrono::milliseconds longest) {
    if (LoginServer().IsWaiting() || GameServer().IsWaiting()) {
        WaitForArrivals(longest);
    } else if (GameServer().IsConnected()) {
        WaitForArrivals(std::chrono::milliseconds(1));  // for what it tells by itself
    }
}

void SayGoodbye() {
    for (Connection* connection : {&LoginServer(), &GameServer()}) {
        if (!connection->IsConnected()) continue;
        connection->Close();
        WaitForArrivals(std::chrono::milliseconds(100));
    }
}

}  // namespace net
