#include "net/WebSocketClient.h"

#include <libwebsockets.h>

#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/Log.h"
#include "net/Traffic.h"

namespace net {
namespace {

constexpr std::uint16_t noCode = 0;
/// No server message is longer; what is would only fill the memory.
constexpr std::size_t longestMessage = 64u << 20;

struct OpenSocket {
    int number = 0;
    lws* wsi = nullptr;  // once it is open
    bool isOpen = false;
    std::deque<std::string> outgoing;
    std::string incoming;
    bool isClosing = false;
    std::uint16_t closeCode = noCode;
    std::string closeReason;  // the server's
};

struct Command {
    enum class Kind { Open, Send, Close } kind;
    int socket;
    std::string text;  // the address, or the bytes
    std::uint16_t closeCode = noCode;
};

/// As a request names the server: with the port, unless it is the usual one.
std::string HostAndPort(std::string_view host, int port, bool isSecure) {
    const std::string name = host.find(':') == host.npos ? std::string(host) : fmt::format("[{}]", host);
    return port == (isSecure ? 443 : 80) ? name : fmt::format("{}:{}", name, port);
}

/// What has happened until the main thread takes it. It outlives every thread that may still tell something.
class Inbox {
public:
    static Inbox& Instance() {
        static Inbox& inbox = *new Inbox;
        return inbox;
    }

    void Tell(Arrival arrival) {
        {
            std::lock_guard guard(lock);
            arrivals.push_back(std::move(arrival));
        }
        arrived.notify_one();
    }

    std::vector<Arrival> Take() {
        std::lock_guard guard(lock);
        return std::exchange(arrivals, {});
    }

    int Count() {
        std::lock_guard guard(lock);
        return int(arrivals.size());
    }

    void Wait(std::chrono::milliseconds longest) {
        std::unique_lock guard(lock);
        arrived.wait_for(guard, longest, [this] { return !arrivals.empty(); });
    }

private:
    std::mutex lock;
    std::vector<Arrival> arrivals;
    std::condition_variable arrived;
};

int OnEvent(lws* wsi, lws_callback_reasons reason, void*, void* in, std::size_t length);

/// Runs all WebSockets. Everything but the queue of commands belongs to its thread.
class SocketThread {
public:
    static SocketThread& Instance() {
        static SocketThread instance;
        return instance;
    }

    ~SocketThread() {
        isEnding = true;
        lws_cancel_service(context);
        thread.join();
        lws_context_destroy(context);
    }

    void Push(Command command) {
        {
            std::lock_guard guard(lock);
            commands.push_back(std::move(command));
        }
        lws_cancel_service(context);
    }

    void RunCommands() {
        std::vector<Command> due;
        {
            std::lock_guard guard(lock);
            due.swap(commands);
        }
        for (Command& command : due) {
            if (command.kind == Command::Kind::Open) {
                Open(command.socket, command.text);
                continue;
            }
            const auto found = sockets.find(command.socket);
            if (found == sockets.end()) continue;
            OpenSocket& socket = *found->second;
            if (command.kind == Command::Kind::Send) {
                if (socket.isOpen) socket.outgoing.push_back(std::move(command.text));
            } else if (!std::exchange(socket.isClosing, true)) {
                socket.closeCode = command.closeCode;
            }
            if (socket.isOpen) lws_callback_on_writable(socket.wsi);
        }
    }

    void End(OpenSocket& socket, std::uint16_t code, std::string reason) {
        // A close that the client asked for carries the client's own code.
        TellArrival(
            {socket.number, Arrival::Kind::Closed, std::move(reason), socket.isClosing ? socket.closeCode : code});
        sockets.erase(socket.number);
    }

private:
    SocketThread() {
        lws_set_log_level(LLL_ERR, [](int, const char* line) { engine::log::Warning("socket: {}", line); });
        lws_context_creation_info info{};
        static const lws_protocols protocols[] = {{"game", OnEvent, 0, 65536, 0, nullptr, 0}, {}};
        info.port = CONTEXT_PORT_NO_LISTEN;
        info.protocols = protocols;
        info.user = this;
        info.options = LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
        context = lws_create_context(&info);
        if (!context) throw std::runtime_error("no sockets on this machine");
        thread = std::thread([this] {
            while (!isEnding && lws_service(context, 0) >= 0) {
            }
        });
    }

    void Open(int number, std::string url) {
        auto& socket = *(sockets[number] = std::make_unique<OpenSocket>());
        socket.number = number;
        const char *scheme, *host, *path;
        int port = 80;
        if (lws_parse_uri(url.data(), &scheme, &host, &port, &path)) {
            End(socket, lostWithoutClose, "no address: " + url);
            return;
        }
        const bool isSecure = std::string_view(scheme) == "wss" || std::string_view(scheme) == "https";
        const std::string wholePath = *path == '/' ? path : "/" + std::string(path);
        const std::string hostAndPort = HostAndPort(host, port, isSecure);
        lws_client_connect_info info{};
        info.context = context;
        info.address = info.origin = host;
        info.host = hostAndPort.c_str();
        info.port = port;
        info.path = wholePath.c_str();
        info.ssl_connection = isSecure ? LCCSCF_USE_SSL : 0;
        info.local_protocol_name = "game";
        info.opaque_user_data = &socket;
        // A failure inside the call has been told through OnEvent already.
        if (!lws_client_connect_via_info(&info) && sockets.contains(number))
            End(socket, lostWithoutClose, "can't connect");
    }

    lws_context* context = nullptr;
    std::thread thread;
    std::atomic<bool> isEnding = false;
    std::map<int, std::unique_ptr<OpenSocket>> sockets;

    std::mutex lock;
    std::vector<Command> commands;
};

/// Sends the next message. False when the socket is to be closed.
bool Write(OpenSocket& socket) {
    if (socket.outgoing.empty()) {
        if (socket.isClosing && socket.closeCode != noCode) {
            lws_close_reason(socket.wsi, lws_close_status(socket.closeCode), nullptr, 0);
        }
        return !socket.isClosing;
    }
    std::string padded(LWS_PRE, '\0');
    padded += socket.outgoing.front();
    const std::size_t length = socket.outgoing.front().size();
    socket.outgoing.pop_front();
    const int written =
        lws_write(socket.wsi, reinterpret_cast<unsigned char*>(padded.data()) + LWS_PRE, length, LWS_WRITE_BINARY);
    if (written < int(length)) {
        engine::log::Error("WebSocketClient SendAsync failed!");
        return false;
    }
    if (!socket.outgoing.empty() || socket.isClosing) lws_callback_on_writable(socket.wsi);
    return true;
}

int OnEvent(lws* wsi, lws_callback_reasons reason, void*, void* in, std::size_t length) {
    SocketThread& thread = *static_cast<SocketThread*>(lws_context_user(lws_get_context(wsi)));
    if (reason == LWS_CALLBACK_EVENT_WAIT_CANCELLED) {
        thread.RunCommands();
        return 0;
    }
    auto* const socket = wsi ? static_cast<OpenSocket*>(lws_get_opaque_user_data(wsi)) : nullptr;
    if (!socket) return 0;
    switch (reason) {
        case LWS_CALLBACK_CLIENT_ESTABLISHED:
            socket->wsi = wsi;
            socket->isOpen = true;
            TellArrival({socket->number, Arrival::Kind::Opened, {}});
            if (socket->isClosing) lws_callback_on_writable(wsi);
            return 0;
        case LWS_CALLBACK_CLIENT_RECEIVE: {
            socket->incoming.append(static_cast<const char*>(in), length);
            if (socket->incoming.size() > longestMessage) return -1;
            if (!lws_is_final_fragment(wsi) || lws_remaining_packet_payload(wsi)) return 0;
            const auto kind = lws_frame_is_binary(wsi) ? Arrival::Kind::Binary : Arrival::Kind::Text;
            TellArrival({socket->number, kind, std::exchange(socket->incoming, {})});
            return 0;
        }
        case LWS_CALLBACK_CLIENT_WRITEABLE: return Write(*socket) ? 0 : -1;
        case LWS_CALLBACK_WS_PEER_INITIATED_CLOSE:
            if (length >= 2 && !socket->isClosing) {
                const auto* const code = static_cast<const unsigned char*>(in);
                socket->closeCode = std::uint16_t(code[0] << 8 | code[1]);
                socket->closeReason.assign(static_cast<const char*>(in) + 2, length - 2);
            }
            return 0;
        case LWS_CALLBACK_CLIENT_CONNECTION_ERROR:
            lws_set_opaque_user_data(wsi, nullptr);
            thread.End(*socket, lostWithoutClose,
                       in ? std::string(static_cast<const char*>(in), length) : "no connection");
            return 0;
        case LWS_CALLBACK_CLOSED_CLIENT_HTTP:  // the server took the connection and never answered
        case LWS_CALLBACK_CLIENT_CLOSED:
            lws_set_opaque_user_data(wsi, nullptr);
            thread.End(*socket, socket->closeCode != noCode ? socket->closeCode : lostWithoutClose,
                       socket->closeReason);
            return 0;
        default: return 0;
    }
}

}  // namespace

std::vector<Arrival> TakeArrivals() { return Inbox::Instance().Take(); }
void WaitForArrivals(std::chrono::milliseconds longest) { Inbox::Instance().Wait(longest); }
void TellArrival(Arrival arrival) { Inbox::Instance().Tell(std::move(arrival)); }

Socket::Socket() {
    static int lastNumber = 0;
    number = ++lastNumber;
}

WebSocketClient::WebSocketClient(const std::string& url) {
    SocketThread::Instance().Push({Command::Kind::Open, Number(), url});
}

WebSocketClient::~WebSocketClient() { Close(noCode); }

void WebSocketClient::Send(std::string bytes) {
    SocketThread::Instance().Push({Command::Kind::Send, Number(), std::move(bytes)});
}

void WebSocketClient::Close(std::uint16_t code) {
    SocketThread::Instance().Push({Command::Kind::Close, Number(), {}, code});
}

}  // namespace net

int ClientConnection::processPktNum() { return net::Inbox::Instance().Count(); }
