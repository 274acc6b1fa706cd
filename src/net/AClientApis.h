// What the client can ask of the servers: one operation a request. Each tells whether the request went out; it doesn't
// without a connection, within half a second of another one of the same service, and, if it changes something, before
// the last one is answered. The answer comes to whoever handles the reply, in results/.
//
// Here stands what fills in something itself, or looks before it asks. All others are made of the contract, and stand
// with their records in protocol/SUBJECT.h; what needs the avatar to ask is in results/AvatarRequests.h.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "protocol/common.h"

namespace AClientApis {

/// What the servers have told about this sign-in.
struct UserInfo {
    int iPartnerID = 0, iChannelID = 0;
    std::int64_t iUserID = 0;
    std::string sUsername;
    std::string sSession, sParams;
    int iSessionArg = 0;
    std::string sSelectedLoginServerIP;
    int iSelectedGameServerID = 0, iSelectedGameServerPort = 0;
    std::string sSelectedGameServerIP, sSelectedGameServerName;
};
UserInfo& myUserInfo();

/// The level that the player is entering or in, or 0; and the number of the last entry.
inline int curLevelID = 0, curLevelTimeStamp = 1;

/// A new sign-in is under way that ends with the avatar of the last one.
inline bool bAutoConnectingGameServer = false;

// Without an address they go to the server of the last time and, once signed in, on to the avatar of that time.

bool LoginServerConnect(const std::string& address = {});
bool GameServerConnect(const std::string& address = {});
void LoginServerDisconnect();
void GameServerDisconnect();

// Sign-in.

bool LoginRequest(const std::string& sUserName, const std::string& sPassword, int parterID, int channelID);
bool LoginOutRequest();
bool RegistRequest(const std::string& sAccount, const std::string& sPassword, int iChannelID = -1);
bool SystemRegistRequest(int iChannelID = 0);
bool GameServerListRequest();
bool SelectServerRequest(int iGameServerID);
bool LoginHeartBeatRequest();

bool EnterGameServerRequest(int partnerID, const std::string& userName, const std::string& sSession,
                            const std::string& sParams);
bool EnterGameServerRequest();  // once more

// Bag and equipment.

bool BagUnlockRequest(int iCount);
bool ValidateSuitRequest(int iContentID);
bool RandomSuitParamRequest(int suitID, bool bUseStone, const std::vector<int>& lLockedIndex);

// City and levels.

/// Sends nothing while the player stands as he was last told to stand.
bool MoveRequest(int mapID, float x, float y, float z, bool bMoving, float rotationX, float rotationY, float rotationZ);
/// Sends nothing for the level that the player is in. `bReturnLevel`: he was there before.
bool EnterLevelRequest(int iLevelID, bool bReturnLevel);
/// Only from within a level; no star means that it was lost.
bool LevelEndRequest(int levelID, int starNum);
bool CombatWithMonsterRequest(std::int64_t attackerID, std::int64_t targetID, int skillID,
                              const std::vector<int>& intArgs);
bool QueryParamRequest(const std::string& paramName);
bool RushLevelRequest(int levelID);
bool RushLevelAccRequest(int levelID, int num);
bool MultiPKRequest(int type);
bool CombatWithWorldBossRequest(bool bAvatarCombatBoss, int skillID, int skillArg);

// Chat, friends, mail and teams.

bool ChatRequest(CGChatRequestData::EChannel eChannel, const std::string& sContent, std::int64_t targetID);
bool AddFriendRequest(FriendCell::EType eType, std::int64_t targetID);
bool AddFriendRequest(FriendCell::EType eType, const std::string& targetName);
bool AddFriendRequestByDisplayID(FriendCell::EType eType, std::int64_t targetDisplayID);
bool DeleteFriendRequest(FriendCell::EType eType, std::int64_t targetID);
bool PKRequest(std::int64_t targetID);
bool SelectMailListRequest(MailConstDefine::EMailType eType);
void AllMailListsRequest();
bool SelectMailRequest(MailConstDefine::EMailType eType, std::int64_t iMailID);
bool DeleteMailRequest(MailConstDefine::EMailType eType, std::int64_t iMailID);
bool ExtractMailAttachmentRequest(std::int64_t iMailID);
bool CreateTeamRequest(int levelID, const std::string& password);
bool TeamListRequest(int sublevelType, int targetLevelID);  // by one of the two, the other being 0

// Gifts and payments.

bool AdsRewardedRequest(const std::string& name, double amount);
bool CreateOrderRequest(int iProductID, const std::string& sParams, int iProductNum);
bool PayLotteryRefreshRequest();

}  // namespace AClientApis

namespace AGameClient {

/// When the game server is lost: begins a sign-in that ends with the avatar of the last one.
void OnReconnectGameServer();

}  // namespace AGameClient
