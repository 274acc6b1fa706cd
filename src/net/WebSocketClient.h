// The road to a server, and the WebSocket that it commonly is. One thread of their own moves the bytes of all
// WebSockets; what happens on sockets waits in one inbox, which the main thread empties once a frame.
#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace net {

/// The code of a connection that ended by itself.
inline constexpr std::uint16_t lostWithoutClose = 1006;

struct Arrival {
    enum class Kind { Opened, Text, Binary, Closed };

    int socket;
    Kind kind;
    std::string bytes;  // of a message; the reason of a close
    int closeCode = 0;
};

/// What happened since the last call, in order of arrival.
std::vector<Arrival> TakeArrivals();
/// Until something has happened, or the time is over.
void WaitForArrivals(std::chrono::milliseconds longest);
/// For the threads of sockets.
void TellArrival(Arrival arrival);

class Socket {
public:
    Socket();
    virtual ~Socket() = default;
    Socket(const Socket&) = delete;

    int Number() const { return number; }

    /// Dropped when the socket isn't open.
    virtual void Send(std::string bytes) = 0;
    virtual void Close(std::uint16_t code) = 0;

private:
    int number;
};

class WebSocketClient : public Socket {
public:
    /// Starts to connect. An address that can't be reached is told as a close with code 1006.
    explicit WebSocketClient(const std::string& url);
    /// Closes without a code.
    ~WebSocketClient() override;

    /// One binary message.
    void Send(std::string bytes) override;
    void Close(std::uint16_t code) override;
};

}  // namespace net
