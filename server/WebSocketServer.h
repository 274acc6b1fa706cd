// The server's end of the WebSockets, on one thread. Whoever derives from Peer is made for each connection. The same
// port hands out files over HTTP.
#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct lws;
struct lws_context;

class Peer {
public:
    virtual ~Peer() = default;
    virtual void OnOpen() {}
    virtual void OnBytes(std::string_view bytes) = 0;

    void SendText(std::string text) { Send({std::move(text), true}); }
    void SendBytes(std::string bytes) { Send({std::move(bytes), false}); }
    /// As soon as the call that is being handled returns.
    void Close() { isClosing = true; }

private:
    friend class WebSocketServer;
    struct Message {
        std::string bytes;
        bool isText;
    };
    void Send(Message message);

    lws* socket = nullptr;
    std::deque<Message> outgoing;
    bool isClosing = false;
};

class WebSocketServer {
public:
    /// Gets the path of the address that the client has asked for, such as "/game".
    using MakePeer = std::function<std::unique_ptr<Peer>(const std::string& path)>;

    /// The file at a path; nothing when there is none.
    using GetFile = std::function<std::optional<std::string>(const std::string& path)>;

    /// Port 0 takes a free one. Throws std::runtime_error when there is none.
    WebSocketServer(const std::string& address, int port, MakePeer makePeer, GetFile getFile);
    ~WebSocketServer();
    WebSocketServer(const WebSocketServer&) = delete;

    int Port() const { return port; }
    /// Waits for what comes next and handles it; with clients, for a tenth of a second at most.
    void Serve();
    /// Ends the wait; from any thread or signal handler.
    void Wake();

private:
    static int OnEvent(lws* socket, int reason, void* session, void* in, std::size_t length);

    MakePeer makePeer;
    GetFile getFile;
    lws_context* context = nullptr;
    int port = 0;
};
