// What the client can ask of the servers: one operation a request.
#pragma once

#include <string>

namespace AClientApis {

void LoginServerConnect(const std::string& address);
void GameServerListRequest();

}  // namespace AClientApis
