#include "WebSocketServer.h"

#include <libwebsockets.h>
#include <netdb.h>
#include <unistd.h>

#include <cerrno>
#include <memory>
#include <stdexcept>

#include "Guarded.h"
#include "engine/Log.h"

namespace {

/// What the library keeps for each connection, in memory that it clears itself.
struct Session {
    Peer* peer;
    std::string* file;  // what is left of it
};

constexpr std::size_t largestPart = 65536;
constexpr lws_usec_t usecsOfPause = 100'000;

/// Where the machine lacks the address, or its user may not have the port, newer versions of the library try for ever.
bool MayListen(const std::string& host, int port) {
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_flags = AI_NUMERICHOST | AI_PASSIVE;
    const auto find = [&](const char* name) {
        return getaddrinfo(name, std::to_string(port).c_str(), &wanted, &found) == 0;
    };
    if (!find(host.c_str()) && !find(nullptr)) return false;  // for the name of a network card only the port is tried
    const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> address{found, freeaddrinfo};
    const int tried = socket(address->ai_family, SOCK_STREAM, 0);
    // Whether a port is taken the library knows better.
    const bool mayListen = bind(tried, address->ai_addr, address->ai_addrlen) == 0 || errno == EADDRINUSE;
    close(tried);
    return mayListen;
}

bool SendHeader(lws* socket, std::size_t length) {
    unsigned char header[LWS_PRE + 1024], *const start = header + LWS_PRE, *const end = header + sizeof header;
    unsigned char* at = start;
    return lws_add_http_common_headers(socket, HTTP_STATUS_OK, "application/octet-stream", length, &at, end) == 0 &&
           lws_finalize_write_http_header(socket, start, &at, end) == 0;
}

/// False when the file is through, or can't be sent.
bool SendPart(lws* socket, std::string& file) {
    const std::size_t length = std::min(file.size(), largestPart);
    const bool isLast = length == file.size();
    std::string padded = std::string(LWS_PRE, '\0') + file.substr(0, length);
    file.erase(0, length);
    const int sent = lws_write(socket, reinterpret_cast<unsigned char*>(padded.data()) + LWS_PRE, length,
                               isLast ? LWS_WRITE_HTTP_FINAL : LWS_WRITE_HTTP);
    return sent >= 0 && !isLast;
}

}  // namespace

void Peer::Send(Message message) {
    outgoing.push_back(std::move(message));
    lws_callback_on_writable(socket);
}

void Peer::Close(std::uint16_t code) {
    isClosing = true;
    closeCode = code;
    lws_callback_on_writable(socket);
}

WebSocketServer::WebSocketServer(const std::string& host, int wantedPort, MakePeer makePeer, GetFile getFile)
    : makePeer(std::move(makePeer)), getFile(std::move(getFile)), pause(new lws_sorted_usec_list()) {
    lws_set_log_level(LLL_ERR, [](int, const char* line) { engine::log::Warning("socket: {}", line); });
    static const lws_protocols protocols[] = {
        {"game",
         [](lws* socket, lws_callback_reasons reason, void* session, void* in, std::size_t length) {
             int result = -1;  // whoever has made something go wrong, goes
             Guarded([&] { result = OnEvent(socket, int(reason), session, in, length); });
             return result;
         },
         sizeof(Session), 65536, 0, nullptr, 0},
        {}};
    lws_context_creation_info info{};
    info.port = wantedPort;
    info.iface = host.c_str();
    info.protocols = protocols;
    info.user = this;
    info.vhost_name = "game";
    // With it, an address of IPv4 is taken for any address.
    const bool isIPv6 = host.find(':') != host.npos;
    info.options = LWS_SERVER_OPTION_FAIL_UPON_UNABLE_TO_BIND;
    if (!isIPv6) info.options |= LWS_SERVER_OPTION_DISABLE_IPV6;
    context = MayListen(host, wantedPort) ? lws_create_context(&info) : nullptr;
    if (!context) {
        const std::string port = wantedPort == 0 ? "" : fmt::format(", port {}", wantedPort);
        throw std::runtime_error(fmt::format("this machine can't listen at {}{}", host, port));
    }
    const std::string here = host == "0.0.0.0" || host == "::" ? "127.0.0.1" : isIPv6 ? "[" + host + "]" : host;
    address = fmt::format("ws://{}:{}", here, lws_get_vhost_listen_port(lws_get_vhost_by_name(context, "game")));
}

WebSocketServer::~WebSocketServer() { lws_context_destroy(context); }

void WebSocketServer::Serve() {
    lws_sul_schedule(
        context, 0, pause.get(), [](lws_sorted_usec_list*) {}, usecsOfPause);
    lws_service(context, 0);
}
void WebSocketServer::Wake() { lws_cancel_service(context); }

std::string WebSocketServer::AddressFor(lws* socket) const {
    char host[256] = "";
    return lws_hdr_copy(socket, host, sizeof host, WSI_TOKEN_HOST) > 0 ? std::string("ws://") + host : address;
}

int WebSocketServer::OnEvent(lws* socket, int reason, void* session, void* in, std::size_t length) {
    if (!session) return 0;
    auto* const server = static_cast<WebSocketServer*>(lws_context_user(lws_get_context(socket)));
    Peer*& peer = static_cast<Session*>(session)->peer;
    std::string*& file = static_cast<Session*>(session)->file;
    switch (reason) {
        case LWS_CALLBACK_HTTP: {
            auto found = server->getFile(static_cast<const char*>(in), server->AddressFor(socket));
            if (!found || found->empty() || !SendHeader(socket, found->size())) {
                lws_return_http_status(socket, HTTP_STATUS_NOT_FOUND, nullptr);
                return -1;
            }
            file = new std::string(std::move(*found));
            lws_callback_on_writable(socket);
            break;
        }
        case LWS_CALLBACK_HTTP_WRITEABLE:
            if (!file || !SendPart(socket, *file)) return -1;
            lws_callback_on_writable(socket);
            break;
        case LWS_CALLBACK_CLOSED_HTTP:
            delete file;
            file = nullptr;
            break;
        case LWS_CALLBACK_ESTABLISHED: {
            char path[256] = "";
            lws_hdr_copy(socket, path, sizeof path, WSI_TOKEN_GET_URI);
            peer = server->makePeer(path, server->AddressFor(socket)).release();
            peer->socket = socket;
            peer->OnOpen();
            break;
        }
        case LWS_CALLBACK_RECEIVE:
            peer->OnBytes({static_cast<const char*>(in), length});
            return peer->isClosing ? -1 : 0;
        case LWS_CALLBACK_SERVER_WRITEABLE:
            if (!peer->outgoing.empty()) {
                const Peer::Message message = std::move(peer->outgoing.front());
                peer->outgoing.pop_front();
                std::string padded = std::string(LWS_PRE, '\0') + message.bytes;
                lws_write(socket, reinterpret_cast<unsigned char*>(padded.data()) + LWS_PRE, message.bytes.size(),
                          message.isText ? LWS_WRITE_TEXT : LWS_WRITE_BINARY);
                lws_callback_on_writable(socket);
            } else if (peer->isClosing) {
                if (peer->closeCode != 0) lws_close_reason(socket, lws_close_status(peer->closeCode), nullptr, 0);
                return -1;
            }
            break;
        case LWS_CALLBACK_CLOSED:
            delete peer;
            peer = nullptr;
            break;
        default: break;
    }
    return 0;
}
