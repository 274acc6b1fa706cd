// The road to a server over plain TCP, by host and port. It carries the same frames as a WebSocket, and what happens on
// it waits in the same inbox.
#pragma once

#include <mutex>
#include <optional>
#include <string>
#include <thread>

#include "net/WebSocketClient.h"

namespace net {

class TcpClient : public Socket {
public:
    /// Tries one address after the other, 10 s each: all that `sIP` stands for with `convertIP`, else that one. When
    /// none can be reached, it is told as a close with code 1006.
    TcpClient(std::string sIP, int iPort, bool convertIP);
    /// Waits while a name is being looked up.
    ~TcpClient() override;

    void Send(std::string bytes) override;
    void Close(std::uint16_t code) override;

private:
    void Run(const std::string& host, int port, bool convertIP);
    void Reach(const std::string& address, int port);
    void MoveBytes();
    /// Gives which of the events have come, or 0 when the game wants something or the time is over.
    short WaitFor(short events, int milliseconds, bool canBeWoken = true);
    bool IsEnding();
    void Wake();

    int peer = -1;
    int waker;  // can be read when the game wants something
    std::mutex lock;
    std::string outgoing;
    bool isOpen = false;
    std::optional<std::uint16_t> closeCode;  // once the game has ended it
    std::thread thread;
};

}  // namespace net
