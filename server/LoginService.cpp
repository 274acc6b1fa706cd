#include "LoginService.h"

#include "Trouble.h"

LoginService::LoginService(std::string gameAddress) : gameAddress(std::move(gameAddress)) {
    Answer(&LoginService::Login);
    Answer(&LoginService::Logout);
    Answer(&LoginService::GameServerList);
    Answer(&LoginService::EnterGame);
    Answer(&LoginService::HeartBeat);
}

void LoginService::OnOpen() { SendText("[login]sid:local"); }

LCLoginResultData LoginService::Login(const CLLoginRequestData& request) {
    return {.iPartnerID = int(unsigned(request.iPartnerID) * 10000u + unsigned(request.iChannelID)),
            .sAccount = request.sAccount,
            .bOK = !request.sAccount.empty() && !Trouble::Is("login"),
            .iUserID = 1};
}

LCGameServerListResultData LoginService::GameServerList(const CLGameServerListRequestData&) {
    // All lead to the same place; the list looks like one of a real day.
    return {{{1, 312, "Old Mill", 400}, {2, 95, "Silver Harbour", 400}, {3, 12, "Northern Gate", 400}}};
}

LCEnterGameResultData LoginService::EnterGame(const CLEnterGameRequestData& request) {
    return {request.iGameServerID, gameAddress, 0, "local", 0};
}
