#include "WebSocketServer.h"

#include <libwebsockets.h>

#include <stdexcept>

#include "engine/Log.h"

namespace {

struct Session {
    Peer* peer;
};

}  // namespace

void Peer::Send(Message message) {
    outgoing.push_back(std::move(message));
    lws_callback_on_writable(socket);
}

WebSocketServer::WebSocketServer(const std::string& address, int wantedPort, MakePeer makePeer)
    : makePeer(std::move(makePeer)) {
    lws_set_log_level(LLL_ERR, [](int, const char* line) { engine::log::Warning("socket: {}", line); });
    static const lws_protocols protocols[] = {
        {"game",
         [](lws* socket, lws_callback_reasons reason, void* session, void* in, std::size_t length) {
             return OnEvent(socket, int(reason), session, in, length);
         },
         sizeof(Session), 65536, 0, nullptr, 0},
        {}};
    lws_context_creation_info info{};
    info.port = wantedPort;
    info.iface = address.c_str();
    info.protocols = protocols;
    info.user = this;
    info.vhost_name = "game";
    context = lws_create_context(&info);
    if (!context) throw std::runtime_error("can't listen on " + address + ":" + std::to_string(wantedPort));
    port = lws_get_vhost_listen_port(lws_get_vhost_by_name(context, "game"));
}

WebSocketServer::~WebSocketServer() { lws_context_destroy(context); }

void WebSocketServer::Serve() { lws_service(context, 0); }
void WebSocketServer::Wake() { lws_cancel_service(context); }

int WebSocketServer::OnEvent(lws* socket, int reason, void* session, void* in, std::size_t length) {
    if (!session) return 0;
    Peer*& peer = static_cast<Session*>(session)->peer;
    switch (reason) {
        case LWS_CALLBACK_ESTABLISHED: {
            auto* const server = static_cast<WebSocketServer*>(lws_context_user(lws_get_context(socket)));
            char path[256] = "";
            lws_hdr_copy(socket, path, sizeof path, WSI_TOKEN_GET_URI);
            peer = server->makePeer(path).release();
            peer->socket = socket;
            peer->OnOpen();
            break;
        }
        case LWS_CALLBACK_RECEIVE: peer->OnBytes({static_cast<const char*>(in), length}); break;
        case LWS_CALLBACK_SERVER_WRITEABLE:
            if (!peer->outgoing.empty()) {
                const Peer::Message message = std::move(peer->outgoing.front());
                peer->outgoing.pop_front();
                std::string padded = std::string(LWS_PRE, '\0') + message.bytes;
                lws_write(socket, reinterpret_cast<unsigned char*>(padded.data()) + LWS_PRE, message.bytes.size(),
                          message.isText ? LWS_WRITE_TEXT : LWS_WRITE_BINARY);
                if (!peer->outgoing.empty()) lws_callback_on_writable(socket);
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
