#include "net/AClientApis.h"

#include "net/Connection.h"
#include "protocol/login.h"

namespace AClientApis {

void LoginServerConnect(const std::string& address) { net::LoginServer().Connect(address); }

void GameServerListRequest() { net::Call(CLGameServerListRequestData{}); }

}  // namespace AClientApis
