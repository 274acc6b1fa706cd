// The login server: any account is welcome, and there is one server to play on.
#pragma once

#include "Session.h"
#include "protocol/login.h"

class LoginService : public Session {
public:
    explicit LoginService(std::string gameAddress);

private:
    void OnOpen() override;

    LCLoginResultData Login(const CLLoginRequestData& request);
    LCLogoutResultData Logout(const CLLogoutRequestData&) { return {}; }
    LCGameServerListResultData GameServerList(const CLGameServerListRequestData& request);
    LCEnterGameResultData EnterGame(const CLEnterGameRequestData& request);
    LCHeartBeatResultData HeartBeat(const CLHeartBeatRequestData&) { return {}; }

    std::string gameAddress;
};
