#include "net/TcpClient.h"

#include <fmt/ranges.h>
#include <netdb.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <cstring>
#include <system_error>

#include "engine/Log.h"
#include "net/IPConverter.h"

namespace net {
namespace {

constexpr int patience = 10'000;  // milliseconds
constexpr std::chrono::seconds farewell{1};
constexpr int addressNotAvailable = 10049;

using Address = std::unique_ptr<addrinfo, decltype(&freeaddrinfo)>;

Address Read(const std::string& text, int port) {
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_flags = AI_NUMERICHOST;
    wanted.ai_socktype = SOCK_STREAM;
    const int error = getaddrinfo(text.c_str(), std::to_string(port).c_str(), &wanted, &found);
    if (error) throw std::runtime_error(gai_strerror(error));
    return {found, freeaddrinfo};
}

/// The address of any machine, which is none to connect to.
bool IsAny(const addrinfo& address) {
    if (address.ai_family == AF_INET)
        return reinterpret_cast<const sockaddr_in*>(address.ai_addr)->sin_addr.s_addr == INADDR_ANY;
    return IN6_IS_ADDR_UNSPECIFIED(&reinterpret_cast<const sockaddr_in6*>(address.ai_addr)->sin6_addr);
}

void Require(bool isDone) {
    if (!isDone) throw std::system_error(errno, std::generic_category());
}

}  // namespace

TcpClient::TcpClient(std::string sIP, int iPort, bool convertIP) : waker(eventfd(0, EFD_NONBLOCK)) {
    thread = std::thread([=, this, host = std::move(sIP)] { Run(host, iPort, convertIP); });
}

TcpClient::~TcpClient() {
    Close(lostWithoutClose);
    thread.join();
    close(waker);
}

void TcpClient::Send(std::string bytes) {
    {
        const std::lock_guard guard(lock);
        if (!isOpen) return;
        outgoing += bytes;
    }
    Wake();
}

void TcpClient::Close(std::uint16_t code) {
    {
        const std::lock_guard guard(lock);
        if (!closeCode) closeCode = code;
    }
    Wake();
}

void TcpClient::Wake() { eventfd_write(waker, 1); }

bool TcpClient::IsEnding() {
    const std::lock_guard guard(lock);
    return closeCode.has_value();
}

void TcpClient::Run(const std::string& host, int port, bool convertIP) {
    std::string reason;
    try {
        const std::vector<std::string> addresses =
            convertIP ? IPConverter::GetAddressList(host, std::to_string(port)) : std::vector{host};
        if (addresses.empty()) throw std::runtime_error("DNS resolve failed!");
        engine::log::Debug("RPCClient addressList:{},", fmt::join(addresses, ","));
        for (std::size_t i = 0; !isOpen; ++i) {
            try {
                Reach(addresses[i], port);
            } catch (const std::exception&) {
                if (i + 1 == addresses.size() || IsEnding()) throw;
            }
        }
        MoveBytes();
    } catch (const std::exception& error) {
        reason = error.what();
        if (!IsEnding()) engine::log::Error("RPCClient Exception:{}", reason);
    }
    if (peer >= 0) close(peer);
    const std::lock_guard guard(lock);
    isOpen = false;
    TellArrival({Number(), Arrival::Kind::Closed, reason, closeCode.value_or(lostWithoutClose)});
}

void TcpClient::Reach(const std::string& text, int port) {
    const Address address = Read(text, port);
    const int family = address->ai_family == AF_INET ? IPConverter::IPv4 : IPConverter::IPv6;
    if (IsAny(*address)) throw std::runtime_error(fmt::format("socket error {}", addressNotAvailable));
    if (peer >= 0) close(peer);
    peer = socket(address->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    Require(peer >= 0);
    if (connect(peer, address->ai_addr, address->ai_addrlen) != 0) {
        Require(errno == EINPROGRESS);
        if (!WaitFor(POLLOUT, patience))
            throw std::runtime_error(fmt::format("Connection timed out! {},{},af:{}", text, port, family));
        int error = 0;
        socklen_t size = sizeof error;
        getsockopt(peer, SOL_SOCKET, SO_ERROR, &error, &size);
        if (error) throw std::system_error(error, std::generic_category());
    }
    const int isOn = 1;
    setsockopt(peer, SOL_SOCKET, SO_KEEPALIVE, &isOn, sizeof isOn);
    engine::log::Debug("RPCClient connect ip:{}port:{}af:{}Connected:True", text, port, family);
    const std::lock_guard guard(lock);
    isOpen = true;
    TellArrival({Number(), Arrival::Kind::Opened, {}});
}

void TcpClient::MoveBytes() {
    using Clock = std::chrono::steady_clock;
    char incoming[4096];
    std::string leaving;
    std::optional<Clock::time_point> end;  // of the farewell, however much the server still has to say
    while (true) {
        {
            const std::lock_guard guard(lock);
            leaving += std::exchange(outgoing, {});
            if (closeCode && leaving.empty()) return;
        }
        const Clock::time_point now = Clock::now();
        if (!end && IsEnding()) end = now + farewell;
        if (end && now >= *end) return;  // the server takes nothing any more
        const short wanted = leaving.empty() ? POLLIN : POLLIN | POLLOUT;
        const auto left = end ? std::chrono::ceil<std::chrono::milliseconds>(*end - now).count() : -1;
        const short events = WaitFor(wanted, int(left), !end);
        if (events & POLLOUT) {
            const ssize_t sent = send(peer, leaving.data(), leaving.size(), MSG_NOSIGNAL);
            Require(sent >= 0 || errno == EAGAIN);
            leaving.erase(0, std::size_t(std::max(sent, ssize_t(0))));
        }
        if (events & ~POLLOUT) {
            const ssize_t length = recv(peer, incoming, sizeof incoming, 0);
            Require(length >= 0);
            if (length == 0) return;
            TellArrival({Number(), Arrival::Kind::Binary, std::string(incoming, std::size_t(length))});
        }
    }
}

short TcpClient::WaitFor(short events, int milliseconds, bool canBeWoken) {
    pollfd both[] = {{peer, events, 0}, {waker, POLLIN, 0}};
    poll(both, canBeWoken ? 2 : 1, milliseconds);
    eventfd_t woken;
    eventfd_read(waker, &woken);
    return both[0].revents;
}

}  // namespace net
