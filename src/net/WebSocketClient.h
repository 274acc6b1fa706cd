// A WebSocket to a server. One thread of its own moves the bytes of all sockets; what happens on them waits in one
// inbox, which the main thread empties once a frame.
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

class WebSocketClient {
public:
    /// Starts to connect. An address that can't be reached is told as a close with code 1006.
    explicit WebSocketClient(const std::string& url);
    /// Closes without a code.
    ~WebSocketClient();
    WebSocketClient(const WebSocketClient&) = delete;

    int Number() const { return number; }

    /// One binary message. Dropped when the socket isn't open.
    void Send(std::string bytes);
    void Close(std::uint16_t code);

private:
    int number;
};

}  // namespace net
