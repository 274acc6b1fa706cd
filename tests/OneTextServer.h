// Answers each connection on the loopback with one text, and counts them.
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <string>
#include <thread>

/// At a port that was free.
inline int ListenOnLoopback(int& port) {
    // Port 0 in the zeroed address lets the system pick a free one, which getsockname reads back
    // after the bind.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    const int listening = socket(AF_INET, SOCK_STREAM, 0);
    bind(listening, reinterpret_cast<sockaddr*>(&address), length);
    listen(listening, 5);
    getsockname(listening, reinterpret_cast<sockaddr*>(&address), &length);
    port = ntohs(address.sin_port);
    return listening;
}

class OneTextServer {
public:
    explicit OneTextServer(std::string answer) : answer(std::move(answer)) {
        thread = std::thread([this] {
            // The thread serves one client at a time. A connection counts as a request before it
            // is read, so one that closes without sending anything is counted too, but gets no
            // answer.
            for (int client; (client = accept(listening, nullptr, nullptr)) >= 0;) {
                ++requests;
                char request[4096];
                const ssize_t length = read(client, request, sizeof request);
                if (length > 0) {
                    lastRequest.assign(request, std::size_t(length));
                    (void)!write(client, this->answer.data(), this->answer.size());
                }
                close(client);
            }
        });
    }
    ~OneTextServer() {
        // The shutdown wakes the thread from its accept, which then fails and ends the loop.
        // Without it the join could wait forever.
        shutdown(listening, SHUT_RDWR);
        close(listening);
        thread.join();
    }
    std::string Host() const { return "127.0.0.1:" + std::to_string(port); }
    std::string Address() const { return "http://" + Host() + "/file"; }

    std::atomic<int> requests = 0;
    std::string lastRequest;  // to be read when its answer has come

private:
    std::string answer;
    int port = 0;
    // ListenOnLoopback writes into port, so port has to be declared, and thereby initialised,
    // before this member. The constructor's body starts the thread after both.
    int listening = ListenOnLoopback(port);
    std::thread thread;
};
