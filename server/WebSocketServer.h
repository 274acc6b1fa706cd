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
struct lws_sorted_usec_list;

class Peer {
public:
    virtual ~Peer() = default;
    virtual void OnOpen() {}
    virtual void OnBytes(std::string_view bytes) = 0;

    void SendText(std::string text) { Send({std::move(text), true}); }
    void SendBytes(std::string bytes) { Send({std::move(bytes), false}); }
    /// After what was sent; at once when the client's bytes are being handled. The code tells the client why.
    void Close(std::uint16_t code = 0);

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
    std::uint16_t closeCode = 0;
};

class WebSocketServer {
public:
    /// Gets the path that the client has asked for, such as "/game", and the address by which it has found this server,
    /// such as "ws://192.168.0.7:7000".
    using MakePeer = std::function<std::unique_ptr<Peer>(const std::string& path, const std::string& address)>;

    /// The file at a path, with the same address; nothing when there is none.
    using GetFile = std::function<std::optional<std::string>(const std::string& path, const std::string& address)>;

    /// Port 0 takes a free one. Throws std::runtime_error when there is none.
    WebSocketServer(const std::string& address, int port, MakePeer makePeer, GetFile getFile);
    ~WebSocketServer();
    WebSocketServer(const WebSocketServer&) = delete;

    /// For clients on this machine.
    const std::string& Address() const { return address; }
    /// Waits for what comes next and handles it, for a tenth of a second at most.
    void Serve();
    /// Ends the wait; from any thread or signal handler.
    void Wake();

private:
    static int OnEvent(lws* socket, int reason, void* session, void* in, std::size_t length);
    std::string AddressFor(lws* socket) const;

    MakePeer makePeer;
    GetFile getFile;
    lws_context* context = nullptr;
    std::unique_ptr<lws_sorted_usec_list> pause;  // the longest
    std::string address;
};
