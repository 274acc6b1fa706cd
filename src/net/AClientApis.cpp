#include "net/AClientApis.h"

#include <limits>

#include "core/Unicode.h"
#include "data/ParamNameDefs.h"
#include "net/Connection.h"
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
bool ServerTimeRequest() { return Call(CGServerTimeRequestData{}); }
bool GameServerHeartBeat() { return Call(CGHeartBeatRequestData{}); }
bool CreateAvatarRequest(const std::string& sNickName, int iContentID) {
    return CallOrEnd(CGCreateAvatarRequestData{sNickName, iContentID});
}
bool ReturnToAvatarList() { return CallOrEnd(CGReturnAvatarPanelRequestData{}); }
bool DeleteAvatarRequest(std::int64_t avatarID) { return CallOnce(CGDeleteAvatarRequest{avatarID}); }
bool BindAccountRequest(const std::string& platform, const std::string& bindInfo) {
    return CallOnce(CGBindAccountRequest{platform, bindInfo});
}
bool UnbindAccountRequest(const std::string& platform) { return CallOnce(CGUnbindAccountRequest{platform}); }

bool BagSortRequest() { return Call(CGBagSortCellRequestData{}); }
bool BagUnlockRequest(int iCount) {
    return Pay(CGBagUnlockCellRequestData{iCount}, [] { BagSortRequest(); });
}
bool SellProp(int iPosition, int iCount) { return CallOnce(CGSellPropRequestData{iPosition, iCount}); }
bool UseProp(int iPosition, int iCount) { return CallOnce(CGUsePropRequestData{iPosition, iCount}); }
bool PickPropRequest(std::int64_t iDropResultID, bool bAddToBag) {
    return Call(CGPickPropRequest{iDropResultID, bAddToBag});
}
bool SkillStrengthen(int iSkillID, int count) { return count >= 1 && Pay(CGSkillStrengthenRequest{iSkillID, count}); }
bool EquipRequest(std::int64_t itemID) { return CallOnce(CGEquipRequest{itemID}); }
bool UnequipRequest(std::int64_t itemID) { return CallOnce(CGUnequipRequest{itemID}); }
bool StrenghthenRequest(std::int64_t itemID, int count) {
    return count >= 1 && Pay(CGStrenghthenRequest{itemID, count});
}
bool EmbedDiamondRequest(std::int64_t equipID, int slotIndex, int diamondID) {
    return Pay(CGEmbedDiamondRequest{equipID, slotIndex, diamondID});
}
bool SculptureRequest(CGSculptureRequest::ESculptureType eType, std::int64_t iEquipID, int iRuneNum) {
    return Pay(CGSculptureRequest{eType, iEquipID, iRuneNum});
}
bool CompositeRequest(int compositeID, int count) { return count >= 1 && Pay(CGCompositeRequest{compositeID, count}); }
bool GodEquipStrengthenRequest(std::int64_t iEquipID, bool bUseProtectProp, bool bUseProbabilityProp) {
    return Pay(CGGodEquipStrengthenRequest{iEquipID, bUseProtectProp, bUseProbabilityProp});
}
bool GodEquipUpgradeRequest(std::int64_t iEquipID) { return Pay(CGGodEquipUpgradeRequest{iEquipID}); }
bool SuitListRequest() { return Call(CGSuitListRequest{}); }
bool ValidateSuitRequest(int iContentID) {
    return Pay(CGValidateSuitRequest{iContentID}, [] { SuitListRequest(); });
}
bool RandomSuitParamRequest(int suitID, bool bUseStone, const std::vector<int>& lLockedIndex) {
    return Pay(CGRandomSuitParamRequest{suitID, lLockedIndex, bUseStone});
}
bool UnlockSuitParamRequest(int suitID) { return Pay(CGUnlockSuitParamRequest{suitID}); }
bool SaveSuitRandomParamRequest(int suitID) { return CallOnce(CGSaveSuitRandomParamRequest{suitID}); }

bool AstralCreateGoldRequest(int iLevel) { return Pay(CGAstralCreateGoldRequest{iLevel}); }
bool AstralCreateDiamondRequest() { return Pay(CGAstralCreateDiamondRequest{}); }
bool AstralOTCreateRequest() { return Pay(CGAstralOTCreateRequest{}); }
bool AstralUpgradeRequest(int iInitiativePosition, int iPassivePosition) {
    return CallOnce(CGAstralUpgradeRequest{iInitiativePosition, iPassivePosition});
}
bool AstralOTUpgradeRequest(EOTUpgradeType eType) { return CallOnce(CGAstralOTUpgradeRequest{eType}); }
bool AstralEquipRequest(int iFromPos, int iToPos) { return CallOnce(CGAstralEquipRequest{iFromPos, iToPos}); }
bool AstralUnequipRequest(int iFromPos, int iToPos) { return CallOnce(CGAstralUnequipRequest{iFromPos, iToPos}); }
bool AstralMoveRequest(int iFromPos, int iToPos) { return CallOnce(CGAstralMoveRequest{iFromPos, iToPos}); }
bool AstralPickupRequest(int iTempBagPos) { return CallOnce(CGAstralPickupRequest{iTempBagPos}); }
bool AstralSplitRequest(int iPos) { return CallOnce(CGAstralSplitRequest{iPos}); }
bool AstralExchangeRequest(CGAstralExchangeRequest::EExchangeType eType, int iProductID) {
    return Pay(CGAstralExchangeRequest{eType, iProductID});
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
bool NpcInteractionRequest(int npcID, int missionID) { return CallOnce(CGNpcInteractionRequest{npcID, missionID}); }
bool ChangeTitleRequest(int titleID) { return CallOnce(CGChangeTitleRequest{titleID}); }
bool AcceptMission(int iMissionID) { return CallOnce(CGAcceptMissionRequest{iMissionID}); }
bool SubmitMission(int missionID) { return CallOnce(CGSubmitMissionRequest{missionID}); }
bool AdaptMissionRequest(int missionID) { return CallOnce(CGAdaptMissionRequest{missionID}); }
bool RefreshDailyMissionRequest() { return Pay(CGRefreshDailyMissionRequest{}); }
bool CompleteMissionDirectlyRequest(int missionID) { return Pay(CGCompleteMissionDirectlyRequest{missionID}); }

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
bool MonsterDeathRequest(int monsterID, float monsterX, float monsterY, float monsterZ) {
    return Call(CGMonsterDeathRequest{monsterID, monsterX, monsterY, monsterZ});
}
bool CombatWithMonsterRequest(std::int64_t attackerID, std::int64_t targetID, int skillID,
                              const std::vector<int>& intArgs) {
    return Call(CGCombatWithMonsterRequest{attackerID, targetID, skillID, intArgs});
}
bool AvatarRevivedRequest(CGAvatarRevivedRequest::EType eType) { return Pay(CGAvatarRevivedRequest{eType}); }
bool RestorInBattleRequest() { return Pay(CGRestorInBattleRequest{}); }
bool ChallengeSelfRequest(CGChallengeSelfRequest::EType eType) { return CallOnce(CGChallengeSelfRequest{eType}); }
bool FetchOneLevelRewardRequest(bool bFetchAll) { return Call(CGFetchOneLevelRewardRequest{bFetchAll}); }
bool QueryParamRequest(const std::string& paramName) {
    return Call(CGQueryParamRequest{ParamIndex::getParamIndex(paramName)});
}
bool RushLevelRequest(int levelID) { return PayForOneMore(CGRushLevelRequest{levelID}); }
bool RushLevelAccRequest(int levelID, int num) { return PayForOneMore(CGRushLevelAccRequest{levelID, num}); }
bool BuySubLevelCountRequest(CGBuySubLevelCountRequest::EType eType, int count) {
    return count >= 1 && Pay(CGBuySubLevelCountRequest{eType, count});
}
bool BuyEnergyRequest() { return Pay(CGBuyEnergyRequest{}); }
bool GoldMineRequest(CGGoldMineRequest::EType eType) { return Pay(CGGoldMineRequest{eType}); }
bool EnterTowerRequest() { return CallOnce(CGEnterTowerRequest{}); }
bool ResetTowerRequest() { return Pay(CGResetTowerRequest{}); }
bool DoubleTowerRewardRequest() { return Pay(CGDoubleTowerRewardRequest{}); }
bool TowerRushRequest() { return CallOnce(CGTowerRushRequest{}); }
bool TowerStopRushRequest() { return CallOnce(CGTowerStopRushRequest{}); }
bool TowerAccRequest() { return Pay(CGTowerAccRequest{}); }

bool SelectArena(int iNum) { return Call(SelectArenaRequest{iNum}); }
bool FetchArenaRewardRequest(bool bFetch) { return CallOnce(CGFetchArenaRewardRequest{bFetch}); }
bool BuyArenaCoolDown() { return Pay(BuyArenaCoolDownRequest{}); }
bool BuyArenaNumRequest() { return Pay(::BuyArenaNumRequest{}); }
bool SelectArenaChallengeLogRequest() { return Call(::SelectArenaChallengeLogRequest{}); }
bool TopRequest(ETopType eType, int iPage, int iNumPerPage) { return Call(CGTopRequest{eType, iPage, iNumPerPage}); }
bool TopMyRankRequest(ETopType eType) { return Call(CGTopMyRankRequest{eType}); }
bool CheckAvatarParamRequest(std::int64_t avatarID) { return Call(CGCheckAvatarParamRequest{avatarID}); }
bool CheckEquipRequest(std::int64_t avatarID, std::int64_t equipID) {
    return Call(CGCheckEquipRequest{avatarID, equipID});
}
bool PlayerKillRequest(std::int64_t targetID) { return CallOnce(CGPlayerKillRequest{targetID}); }
bool RealPlayerKillRequest(std::int64_t targetID) { return CallOnce(CGRealPlayerKillRequest{targetID}); }
bool QuitRealPKRequest() { return CallOnce(CGQuitRealPKRequest{}); }
bool MultiPKRequest(int type) { return CallOnce(CGMultiPKRequest{std::max(type, 0)}); }
bool StartPVPMatchRequest() { return Call(CGPVPStartMatchRequest{}); }
bool StartPVPImmediatelyRequest() { return Call(CGPVPStartImmediatelyRequest{}); }
bool StopPVPMatchRequest() { return Call(CGPVPStopMatchRequest{}); }
bool PVPForceQuitRequest() { return CallOnce(CGPVPForceQuitRequest{}); }
bool PVPBuyHonorFightTimesRequest() { return Pay(CGPVPBuyHonorFightTimesRequest{}); }
bool KingGameRequest() { return Call(CGKingGameRequest{}); }
bool KingGamePrepareRequest() { return CallOnce(CGKingGamePrepareRequest{}); }
bool KingGameCheckRequest(CGKingGameCheckRequest::EType eType) { return CallOnce(CGKingGameCheckRequest{eType}); }
bool KingGameBetrayRequest() { return Pay(CGKingGameBetrayRequest{}); }
bool KingGameFetchRewardRequest() { return CallOnce(CGKingGameFetchRewardRequest{}); }
bool PvpTowerRequest() { return Call(CGPvpTowerRequest{}); }
bool QuitPvpTowerRequest() { return Call(CGQuitPvpTowerRequest{}); }
bool StartWorldBossRequest() { return CallOnce(CGStartWorldBossRequest{}); }
bool CombatWithWorldBossRequest(bool bAvatarCombatBoss, int skillID, int skillArg) {
    return Call(CGCombatWithWorldBossRequest{skillID, skillArg, bAvatarCombatBoss});
}
bool WorldBossBuyBuffRequest() { return Pay(CGWorldBossBuyBuffRequest{}); }

bool ChatRequest(CGChatRequestData::EChannel eChannel, const std::string& sContent, std::int64_t targetID) {
    return Call(CGChatRequestData{eChannel, sContent, std::max<std::int64_t>(targetID, 0)});
}
bool FriendListRequest() { return Call(CGFriendListRequest{}); }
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
bool FriendChatRequest(std::int64_t receiverID, const std::string& content) {
    return Call(CGFriendChatRequest{receiverID, content});
}
bool CommonInviteRequest(CGCommonInviteRequest::EType eType, std::int64_t targetID) {
    return CallOnce(CGCommonInviteRequest{eType, targetID});
}
bool PKRequest(std::int64_t targetID) { return CommonInviteRequest(CGCommonInviteRequest::EType::pvp, targetID); }
bool ResponseInviteRequest(CGCommonInviteRequest::EType eRequest, CGResponseInviteRequest::EType eType,
                           std::int64_t targetID) {
    return Call(CGResponseInviteRequest{eRequest, eType, targetID});
}
bool SelectMailListRequest(MailConstDefine::EMailType eType) { return Call(CGSelectMailListRequest{int(eType)}); }
void AllMailListsRequest() {
    using enum MailConstDefine::EMailType;
    for (const auto type : {System, Personal}) net::CallInTurn(CGSelectMailListRequest{int(type)});
}
bool SelectMailRequest(MailConstDefine::EMailType eType, std::int64_t iMailID) {
    return Call(CGSelectMailRequest{int(eType), iMailID});
}
bool SendMailRequest(std::int64_t iReceiverID, const std::string& sSubject, const std::string& sContent) {
    return CallOnce(CGSendMailRequest{iReceiverID, sSubject, sContent});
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
bool JoinTeamRequest(int iTeamID, const std::string& sPassword) {
    return CallOnce(CGJoinTeamRequest{iTeamID, sPassword});
}
bool TeamListRequest(int sublevelType, int targetLevelID) {
    return Call(CGTeamListRequest{std::max(sublevelType, 0), std::max(targetLevelID, 0)});
}
bool StartDungeonRequest() { return CallOnce(CGStartDungeonRequest{}); }
bool QuitTeamRequest() { return CallOnce(CGQuitTeamRequest{}); }
bool DisbandTeamRequest() { return CallOnce(CGDisbandTeamRequest{}); }
bool KickOutTeamRequest(std::int64_t avatarID) { return CallOnce(CGKickOutTeamRequest{avatarID}); }

bool RandomShopListRequest() { return Call(CGRandomShopListRequest{}); }
bool RandomShopBuyRequest(int goodsID) { return Pay(CGRandomShopBuyRequest{goodsID}); }
bool RandomShopRefreshListRequest() { return Pay(CGRandomShopRefreshListRequest{}); }
bool NormalShopBuyRequest(int goodsID, int count) { return count >= 1 && Pay(CGNormalShopBuyRequest{goodsID, count}); }
bool DailyCheckRequest() { return CallOnce(CGDailyCheckRequest{}); }
bool DailySigninRequest(int signinID, const std::string& extData) {
    return CallOnce(CGDailySigninRequest{signinID, extData});
}
bool FetchOneDayGiftRequest() { return CallOnce(CGFetchOneDayGiftRequest{}); }
bool ExchangeGoldRequest(CGExchangeGoldRequest::EType eType, int requestArg) {
    return Pay(CGExchangeGoldRequest{eType, requestArg});
}
bool FetchVipRewardRequest(int vipLevel) { return CallOnce(CGFetchVipRewardRequest{vipLevel}); }
bool ActivePointStatusRequest() { return Call(CGActivePointStatusRequest{}); }
bool ActivePointRewardRequest(int iRewardID) { return CallOnce(CGActivePointRewardRequest{iRewardID}); }
bool ActivityGuessWhatStatus() { return Call(CGGuessWhatStatusRequest{}); }
bool ActivityGuessWhatAnswer(int iQuestionID, bool bAnswer) {
    return CallOnce(CGGuessWhatAnswerRequest{iQuestionID, bAnswer});
}
bool ExternalActivationRequest(const std::string& skey) { return CallOnce(CGExternalActivationRequest{skey}); }
bool AdsRewardedRequest(const std::string& name, double amount) {
    constexpr double most = std::numeric_limits<int>::max();
    return Call(CGAdsRewardedRequest{name, int(std::clamp(amount, -most, most))});
}
bool CreateOrderRequest(int iProductID, const std::string& sParams, int iProductNum) {
    return Call(CGCreateOrderRequest{iProductID, iProductNum, sParams});
}
bool UpdateOrderRequest(const std::string& sOrderID, EOrderStatus eStatus, const std::string& sParams) {
    return Call(CGUpdateOrderRequest{sOrderID, eStatus, sParams});
}
bool VerifyReceiptRequest(const std::string& sOrderID, const std::string& sReceiptData) {
    return Call(CGVerifyReceiptRequest{sOrderID, sReceiptData});
}
bool PayFirstRewardRequest() { return CallOnce(CGPayFirstRewardRequest{}); }
bool PayPlusRewardsRequest() { return CallOnce(CGPayPlusRewardsRequest{}); }
bool PayLotteryListRequest() { return Call(CGPayLotteryListRequest{}); }
bool PayLotteryRequest() { return Pay(CGPayLotteryRequest{}); }
bool PayLotteryRefreshRequest() {
    return Pay(CGPayLotteryRefreshRequest{}, [] { PayLotteryListRequest(); });
}
bool PayLotteryLogRequest() { return Call(CGPayLotteryLogRequest{}); }
bool PayCouponRequest() { return CallOnce(CGPayCouponRequest{}); }
bool PayCouponBuyRequest(int couponID) { return Pay(CGPayCouponBuyRequest{couponID}); }

}  // namespace AClientApis

void AGameClient::OnReconnectGameServer() {
    if (!isConnected()) AClientApis::LoginServerConnect();
}
