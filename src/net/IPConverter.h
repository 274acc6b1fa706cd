// The addresses behind a server's name, for connections over plain TCP.
#pragma once

#include <string>
#include <vector>

namespace IPConverter {

// As peers number the families of addresses.
inline constexpr int IPv4 = 2, IPv6 = 23;

/// The description of an address that had no family, or what failed last. Each connection asks on a thread of its own.
inline thread_local std::string lastAddrInfoError;

/// Which address to take for a server, and of which family it is.
void getIPType(const std::string& serverIp, const std::string& serverPorts, std::string& newServerIp, int& mIPType);
/// An address, "&&" and the name of its family.
std::string GetIPv6(const std::string& mHost, const std::string& mPort);
/// All that a name stands for; none when nobody knows it.
std::vector<std::string> GetAddressList(const std::string& mHost, const std::string& mPort);

}  // namespace IPConverter
