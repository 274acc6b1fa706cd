// What the client can ask of the servers: one operation a request. Each tells whether the request went out; it doesn't
// without a connection, within half a second of another one of the same service, and, if it changes something, before
// the last one is answered. The answer comes to whoever handles the reply, in results/. What needs the avatar to ask
// stands there too, in results/AvatarRequests.h.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "protocol/game.h"

namespace AClientApis {

/// What the servers have told about this sign-in.
struct UserInfo {
    int iPartnerID = 0, iChannelID = 0;
    std::int64_t iUserID = 0;
    std::string sUsername;
    std::string sSession, sParams;
    int iSessionArg = 0;
    std::string sSelectedLoginServerIP;
    int iSelectedGameServerID = 0;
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
bool ServerTimeRequest();
bool GameServerHeartBeat();
bool CreateAvatarRequest(const std::string& sNickName, int iContentID);
bool ReturnToAvatarList();
bool DeleteAvatarRequest(std::int64_t avatarID);
bool BindAccountRequest(const std::string& platform, const std::string& bindInfo);
bool UnbindAccountRequest(const std::string& platform);

// Bag, skills and equipment. What takes a count sends nothing below 1.

bool BagSortRequest();  // nobody answers it
bool BagUnlockRequest(int iCount);
bool SellProp(int iPosition, int iCount);
bool UseProp(int iPosition, int iCount);
bool PickPropRequest(std::int64_t iDropResultID, bool bAddToBag);
bool SkillStrengthen(int iSkillID, int count);
bool EquipRequest(std::int64_t itemID);
bool UnequipRequest(std::int64_t itemID);
bool StrenghthenRequest(std::int64_t itemID, int count);
bool EmbedDiamondRequest(std::int64_t equipID, int slotIndex, int diamondID);
bool SculptureRequest(CGSculptureRequest::ESculptureType eType, std::int64_t iEquipID, int iRuneNum);
bool CompositeRequest(int compositeID, int count);
bool GodEquipStrengthenRequest(std::int64_t iEquipID, bool bUseProtectProp, bool bUseProbabilityProp);
bool GodEquipUpgradeRequest(std::int64_t iEquipID);
bool SuitListRequest();
bool ValidateSuitRequest(int iContentID);
bool RandomSuitParamRequest(int suitID, bool bUseStone, const std::vector<int>& lLockedIndex);
bool UnlockSuitParamRequest(int suitID);
bool SaveSuitRandomParamRequest(int suitID);

// Astral items, by position.

bool AstralCreateGoldRequest(int iLevel);
bool AstralCreateDiamondRequest();
bool AstralOTCreateRequest();
bool AstralUpgradeRequest(int iInitiativePosition, int iPassivePosition);  // the first takes in the second
bool AstralOTUpgradeRequest(EOTUpgradeType eType);
bool AstralEquipRequest(int iFromPos, int iToPos);
bool AstralUnequipRequest(int iFromPos, int iToPos);
bool AstralMoveRequest(int iFromPos, int iToPos);
bool AstralPickupRequest(int iTempBagPos);
bool AstralSplitRequest(int iPos);
bool AstralExchangeRequest(CGAstralExchangeRequest::EExchangeType eType, int iProductID);

// City and missions.

/// Sends nothing while the player stands as he was last told to stand.
bool MoveRequest(int mapID, float x, float y, float z, bool bMoving, float rotationX, float rotationY, float rotationZ);
bool NpcInteractionRequest(int npcID, int missionID);
bool ChangeTitleRequest(int titleID);
bool AcceptMission(int iMissionID);
bool SubmitMission(int missionID);
bool AdaptMissionRequest(int missionID);
bool RefreshDailyMissionRequest();
bool CompleteMissionDirectlyRequest(int missionID);

// Levels.

/// Sends nothing for the level that the player is in. `bReturnLevel`: he was there before.
bool EnterLevelRequest(int iLevelID, bool bReturnLevel);
/// Only from within a level; no star means that it was lost.
bool LevelEndRequest(int levelID, int starNum);
bool MonsterDeathRequest(int monsterID, float monsterX, float monsterY, float monsterZ);
bool CombatWithMonsterRequest(std::int64_t attackerID, std::int64_t targetID, int skillID,
                              const std::vector<int>& intArgs);
bool AvatarRevivedRequest(CGAvatarRevivedRequest::EType eType);
bool RestorInBattleRequest();
bool ChallengeSelfRequest(CGChallengeSelfRequest::EType eType);
bool FetchOneLevelRewardRequest(bool bFetchAll);
bool QueryParamRequest(const std::string& paramName);
bool RushLevelRequest(int levelID);
bool RushLevelAccRequest(int levelID, int num);
bool BuySubLevelCountRequest(CGBuySubLevelCountRequest::EType eType, int count);
bool BuyEnergyRequest();
bool GoldMineRequest(CGGoldMineRequest::EType eType);
bool EnterTowerRequest();
bool ResetTowerRequest();
bool DoubleTowerRewardRequest();
bool TowerRushRequest();
bool TowerStopRushRequest();
bool TowerAccRequest();

// Against other players, and against the world boss.

bool SelectArena(int iNum);
bool FetchArenaRewardRequest(bool bFetch);
bool BuyArenaCoolDown();
bool BuyArenaNumRequest();
bool SelectArenaChallengeLogRequest();
bool TopRequest(ETopType eType, int iPage, int iNumPerPage);
bool TopMyRankRequest(ETopType eType);
bool CheckAvatarParamRequest(std::int64_t avatarID);
bool CheckEquipRequest(std::int64_t avatarID, std::int64_t equipID);
bool PlayerKillRequest(std::int64_t targetID);
bool RealPlayerKillRequest(std::int64_t targetID);
bool QuitRealPKRequest();
bool MultiPKRequest(int type);
bool StartPVPMatchRequest();
bool StartPVPImmediatelyRequest();
bool StopPVPMatchRequest();
bool PVPForceQuitRequest();
bool PVPBuyHonorFightTimesRequest();
bool KingGameRequest();
bool KingGamePrepareRequest();
bool KingGameCheckRequest(CGKingGameCheckRequest::EType eType);
bool KingGameBetrayRequest();
bool KingGameFetchRewardRequest();
bool PvpTowerRequest();
bool QuitPvpTowerRequest();
bool StartWorldBossRequest();
bool CombatWithWorldBossRequest(bool bAvatarCombatBoss, int skillID, int skillArg);
bool WorldBossBuyBuffRequest();

// Chat, friends, mail and teams.

bool ChatRequest(CGChatRequestData::EChannel eChannel, const std::string& sContent, std::int64_t targetID);
bool FriendListRequest();
bool AddFriendRequest(FriendCell::EType eType, std::int64_t targetID);
bool AddFriendRequest(FriendCell::EType eType, const std::string& targetName);
bool AddFriendRequestByDisplayID(FriendCell::EType eType, std::int64_t targetDisplayID);
bool DeleteFriendRequest(FriendCell::EType eType, std::int64_t targetID);
bool FriendChatRequest(std::int64_t receiverID, const std::string& content);
bool CommonInviteRequest(CGCommonInviteRequest::EType eType, std::int64_t targetID);
bool PKRequest(std::int64_t targetID);
bool ResponseInviteRequest(CGCommonInviteRequest::EType eRequest, CGResponseInviteRequest::EType eType,
                           std::int64_t targetID);
bool SelectMailListRequest(MailConstDefine::EMailType eType);
void AllMailListsRequest();
bool SelectMailRequest(MailConstDefine::EMailType eType, std::int64_t iMailID);
bool SendMailRequest(std::int64_t iReceiverID, const std::string& sSubject, const std::string& sContent);
bool DeleteMailRequest(MailConstDefine::EMailType eType, std::int64_t iMailID);
bool ExtractMailAttachmentRequest(std::int64_t iMailID);
bool CreateTeamRequest(int levelID, const std::string& password);
bool JoinTeamRequest(int iTeamID, const std::string& sPassword);
bool TeamListRequest(int sublevelType, int targetLevelID);  // by one of the two, the other being 0
bool StartDungeonRequest();
bool QuitTeamRequest();
bool DisbandTeamRequest();
bool KickOutTeamRequest(std::int64_t avatarID);

// Shops, gifts and payments.

bool RandomShopListRequest();
bool RandomShopBuyRequest(int goodsID);
bool RandomShopRefreshListRequest();
bool NormalShopBuyRequest(int goodsID, int count);
bool DailyCheckRequest();
bool DailySigninRequest(int signinID, const std::string& extData);
bool FetchOneDayGiftRequest();
bool ExchangeGoldRequest(CGExchangeGoldRequest::EType eType, int requestArg);
bool FetchVipRewardRequest(int vipLevel);
bool ActivePointStatusRequest();
bool ActivePointRewardRequest(int iRewardID);
bool ActivityGuessWhatStatus();
bool ActivityGuessWhatAnswer(int iQuestionID, bool bAnswer);
bool ExternalActivationRequest(const std::string& skey);
bool AdsRewardedRequest(const std::string& name, double amount);
bool CreateOrderRequest(int iProductID, const std::string& sParams, int iProductNum);
bool UpdateOrderRequest(const std::string& sOrderID, EOrderStatus eStatus, const std::string& sParams);
bool VerifyReceiptRequest(const std::string& sOrderID, const std::string& sReceiptData);  // a push answers it
bool PayFirstRewardRequest();
bool PayPlusRewardsRequest();
bool PayLotteryListRequest();
bool PayLotteryRequest();
bool PayLotteryRefreshRequest();
bool PayLotteryLogRequest();
bool PayCouponRequest();
bool PayCouponBuyRequest(int couponID);

}  // namespace AClientApis

namespace AGameClient {

/// When the game server is lost: begins a sign-in that ends with the avatar of the last one.
void OnReconnectGameServer();

}  // namespace AGameClient
