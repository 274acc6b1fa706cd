#include "net/IPConverter.h"

#include <netdb.h>

#include "engine/Log.h"

void IPConverter::getIPType(const std::string& serverIp, const std::string& serverPorts, std::string& newServerIp,
                            int& mIPType) {
    newServerIp = serverIp;
    mIPType = IPv4;
    try {
        const std::string description = GetIPv6(serverIp, serverPorts);
        const std::size_t end = description.find("&&");
        if (description.empty()) return;
        if (end == description.npos) {
            lastAddrInfoError = description;
        } else if (description.substr(end + 2) == "ipv6") {
            newServerIp = description.substr(0, end);
            mIPType = IPv6;
        }
    } catch (const std::exception& error) {
        engine::log::Error("GetIPv6 error:{}", error.what());
        lastAddrInfoError = error.what();
    }
}

std::string IPConverter::GetIPv6(const std::string& mHost, const std::string& /*mPort*/) { return mHost + "&&ipv4"; }

std::vector<std::string> IPConverter::GetAddressList(const std::string& mHost, const std::string& /*mPort*/) {
    addrinfo wanted{};
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (const int error = getaddrinfo(mHost.c_str(), nullptr, &wanted, &found)) {
        lastAddrInfoError = gai_strerror(error);
        return {};
    }
    std::vector<std::string> addresses;
    for (const addrinfo* each = found; each; each = each->ai_next) {
        char text[NI_MAXHOST];
        if (getnameinfo(each->ai_addr, each->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST) == 0)
            addresses.emplace_back(text);
    }
    freeaddrinfo(found);
    return addresses;
}
