#include "net/AClientApis.h"

#include <limits>

#include "core/Unicode.h"
#include "data/ParamNameDefs.h"
#include "net/Connection.h"
#include "protocol/game.h"
#include "protocol/login.h"

using net::Call, net::CallOnce, net::CallOrEnd, net::Pay;

namespace AClientApis {
namespace {

/// Two letters or more that are capitals, question marks or nothing that ASCII knows. One partner refuses such names.
bool isHasChzn_C(std::string_view text) {
    return std::ranges::count_if(ToUnicode(text),
                                 [](char32_t letter) { return letter > 127 || (letter >= '?' && letter <= 'Z'); }) > 1;
}

// What only answers tell is asked for when one of them can't be read.

void AskForFriends() { net::CallInTurn(CGFriendListRequest{}); }

/// Of these, several may be under way.
template <class Request>
bool PayForOneMore(const Request& request) {
    if (!Call(request)) return RefuseTap(), false;
    net::GameServer().MustSettle();
    return true;
}

}  // namespace

UserInfo& myUserInfo() {
    static UserInfo info;
    return info;
}

bool LoginServerConnect(const std::string& address) {
    std::string& selected = myUserInfo().sSelectedLoginServerIP;
    if (address.empty()) {
        bAutoConnectingGameServer = true;
    } else {
        selected = address;
    }
    return ALoginClient::OnConnect(selected);
}
bool GameServerConnect(const std::string& address) {
    if (address.empty()) bAutoConnectingGameServer = true;
    return AGameClient::OnConnect(address.empty() ? myUserInfo().sSelectedGameServerIP : address);
}
void LoginServerDisconnect() { net::LoginServer().Leave(); }
void GameServerDisconnect() { AGameClient::Disconnect(); }

bool LoginRequest(const std::string& sUserName, const std::string& sPassword, int parterID, int channelID) {
    const bool isRefused = parterID == 1 && (sUserName.empty() || isHasChzn_C(sUserName) || sPassword.empty());
    if (isRefused) {
        net::Answer(LCLoginResultData{});
        return false;
    }
    return CallOrEnd(CLLoginRequestData{parterID, sUserName, sPassword, channelID});
}
bool LoginOutRequest() { return Call(CLLogoutRequestData{}); }
bool RegistRequest(const std::string& sAccount, const std::string& sPassword, int iChannelID) {
    return Call(CLRegistRequestData{sAccount, sPassword, std::max(iChannelID, 0)});
}
bool SystemRegistRequest(int iChannelID) { return Call(CLSystemRegistRequestData{std::max(iChannelID, 0)}); }
bool GameServerListRequest() {
    return CallOrEnd(CLGameServerListRequestData{myUserInfo().iPartnerID, myUserInfo().sUsername});
}
bool SelectServerRequest(int iGameServerID) { return CallOrEnd(CLEnterGameRequestData{iGameServerID}); }
bool LoginHeartBeatRequest() { return Call(CLHeartBeatRequestData{}); }

bool EnterGameServerRequest(int partnerID, const std::string& userName, const std::string& sSession,
                            const std::string& sParams) {
    UserInfo& info = myUserInfo();
    info.sUsername = userName;
    info.sSession = sSession;
    info.iPartnerID = partnerID;
    info.sParams = sParams;
    return CallOrEnd(CGEnterGameRequestData{sSession, partnerID, userName, 0, sParams});
}
bool EnterGameServerRequest() {
    const UserInfo& info = myUserInfo();
    return CallOrEnd(
        CGEnterGameRequestData{info.sSession, info.iPartnerID, info.sUsername, info.iSessionArg, info.sParams});
}

bool BagUnlockRequest(int iCount) {
    return Pay(CGBagUnlockCellRequestData{iCount}, [] { BagSortRequest(); });
}
bool ValidateSuitRequest(int iContentID) {
    return Pay(CGValidateSuitRequest{iContentID}, [] { SuitListRequest(); });
}
bool RandomSuitParamRequest(int suitID, bool bUseStone, const std::vector<int>& lLockedIndex) {
    return Pay(CGRandomSuitParamRequest{suitID, lLockedIndex, bUseStone});
}

bool MoveRequest(int mapID, float x, float y, float z, bool bMoving, float rotationX, float rotationY,
                 float rotationZ) {
    // Seven digits: what differs only beyond them is the same place.
    static std::string last;
    std::string place =
        fmt::format("{} {} {:.7g} {:.7g} {:.7g} {:.7g} {:.7g} {:.7g} {}", net::GameServer().SocketNumber(), mapID, x, y,
                    z, rotationX, rotationY, rotationZ, bMoving);
    if (place == last) return false;
    if (!Call(CGMoveRequestData{mapID, x, y, z, false, rotationX, rotationY, rotationZ, bMoving})) return false;
    last = std::move(place);
    return true;
}
bool EnterLevelRequest(int iLevelID, bool bReturnLevel) {
    if (iLevelID == curLevelID) {
        engine::log::Info("Duplicate enter level request!");
        return false;
    }
    const int timeStamp = curLevelTimeStamp + (bReturnLevel ? 0 : 1);
    if (!Pay(CGEnterLevelRequest{iLevelID, timeStamp}, [] { curLevelID = 0; })) return false;
    curLevelID = iLevelID;
    curLevelTimeStamp = timeStamp;
    return true;
}
bool LevelEndRequest(int levelID, int starNum) {
    if (curLevelID == 0) {
        engine::log::Info("level end, but you are not in level {}", levelID);
        return false;
    }
    return CallOnce(CGLevelEndRequest{levelID, starNum});
}
bool CombatWithMonsterRequest(std::int64_t attackerID, std::int64_t targetID, int skillID,
                              const std::vector<int>& intArgs) {
    return Call(CGCombatWithMonsterRequest{attackerID, targetID, skillID, intArgs});
}
bool QueryParamRequest(const std::string& paramName) {
    return Call(CGQueryParamRequest{ParamIndex::getParamIndex(paramName)});
}
bool RushLevelRequest(int levelID) { return PayForOneMore(CGRushLevelRequest{levelID}); }
bool RushLevelAccRequest(int levelID, int num) { return PayForOneMore(CGRushLevelAccRequest{levelID, num}); }
bool MultiPKRequest(int type) { return CallOnce(CGMultiPKRequest{std::max(type, 0)}); }
bool CombatWithWorldBossRequest(bool bAvatarCombatBoss, int skillID, int skillArg) {
    return Call(CGCombatWithWorldBossRequest{skillID, skillArg, bAvatarCombatBoss});
}

bool ChatRequest(CGChatRequestData::EChannel eChannel, const std::string& sContent, std::int64_t targetID) {
    return Call(CGChatRequestData{eChannel, sContent, std::max<std::int64_t>(targetID, 0)});
}
bool AddFriendRequest(FriendCell::EType eType, std::int64_t targetID) {
    return CallOnce(CGAddFriendRequest{.eType = eType, .avatarID = targetID}, AskForFriends);
}
bool AddFriendRequest(FriendCell::EType eType, const std::string& targetName) {
    return CallOnce(CGAddFriendRequest{.eType = eType, .avatarName = targetName}, AskForFriends);
}
bool AddFriendRequestByDisplayID(FriendCell::EType eType, std::int64_t targetDisplayID) {
    return CallOnce(CGAddFriendRequest{.eType = eType, .avatarDisplayID = targetDisplayID}, AskForFriends);
}
bool DeleteFriendRequest(FriendCell::EType eType, std::int64_t targetID) {
    return CallOnce(CGDeleteFriendRequest{targetID, eType});
}
bool PKRequest(std::int64_t targetID) { return CommonInviteRequest(CGCommonInviteRequest::EType::pvp, targetID); }
bool SelectMailListRequest(MailConstDefine::EMailType eType) { return Call(CGSelectMailListRequest{int(eType)}); }
void AllMailListsRequest() {
    using enum MailConstDefine::EMailType;
    for (const auto type : {System, Personal}) net::CallInTurn(CGSelectMailListRequest{int(type)});
}
bool SelectMailRequest(MailConstDefine::EMailType eType, std::int64_t iMailID) {
    return Call(CGSelectMailRequest{int(eType), iMailID});
}
bool DeleteMailRequest(MailConstDefine::EMailType eType, std::int64_t iMailID) {
    return Call(CGDeleteMailRequest{int(eType), iMailID}, AllMailListsRequest);
}
bool ExtractMailAttachmentRequest(std::int64_t iMailID) {
    return CallOnce(CGExtractMailAttachmentRequest{iMailID}, AllMailListsRequest);
}
bool CreateTeamRequest(int levelID, const std::string& password) {
    return CallOnce(CGCreateTeamRequest{password, levelID});
}
bool TeamListRequest(int sublevelType, int targetLevelID) {
    return Call(CGTeamListRequest{std::max(sublevelType, 0), std::max(targetLevelID, 0)});
}

bool AdsRewardedRequest(const std::string& name, double amount) {
    constexpr double most = std::numeric_limits<int>::max();
    return Call(CGAdsRewardedRequest{name, int(std::clamp(amount, -most, most))});
}
bool CreateOrderRequest(int iProductID, const std::string& sParams, int iProductNum) {
    return Call(CGCreateOrderRequest{iProductID, iProductNum, sParams});
}
bool PayLotteryRefreshRequest() {
    return Pay(CGPayLotteryRefreshRequest{}, [] { PayLotteryListRequest(); });
}

#include "protocol/game.calls"

}  // namespace AClientApis

void AGameClient::OnReconnectGameServer() {
    if (!isConnected()) AClientApis::LoginServerConnect();
}
