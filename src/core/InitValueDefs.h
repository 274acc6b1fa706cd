// The rule constants of the game: ids, cell counts, cool-downs in seconds, prices and weights.
#pragma once

#include <cstdint>

namespace InitValueDefs {

// These ids run from 1001 to 1008 without a gap; curhp and curmp have a range of their own from
// 3001.
inline constexpr int id_gold = 1001;
inline constexpr int id_exp = 1002;
inline constexpr int id_energy = 1003;
inline constexpr int id_skill_point = 1004;
inline constexpr int id_money = 1005;
inline constexpr int id_prestige = 1006;
inline constexpr int id_honor = 1007;
inline constexpr int id_astralPoint = 1008;
inline constexpr int id_curhp = 3001;
inline constexpr int id_curmp = 3002;
// Between the initial and the largest number lie 100 further cells.
inline constexpr int BagInitCellNum = 25;
inline constexpr int BagMaxCellNum = 125;
// Lies above the six-digit item ids in this list, such as 300501, so the two don't meet as long as
// those keep six digits.
inline constexpr int EquipInitID = 1000000;
inline constexpr int BagSortColdTime = 10;
inline constexpr int GWQestionNum = 30;
inline constexpr int GWWrongColdTime = 5;
// One hour. TopUpdatePeriod has the same value but is independent of it.
inline constexpr int cRefreshSecond = 3600;
inline constexpr int DropItemDuration = 60;
// The three astral containers have separate ranges of cell numbers: from their starts and largest
// sizes, 1 to 12 here, 25 to 88 for the temporary bag and 100 to 227 for the bag. A larger size
// must not reach the next start.
inline constexpr int AstralEquipStartCellNo = 1;
inline constexpr int AstralEquipMaxCellNum = 12;
// Leaves room for 75 cells before the bag begins at 100; the largest size of 64 ends at 88. The
// initial 16 cells are 25 to 40.
inline constexpr int AstralTempBagStartCellNo = 25;
inline constexpr int AstralTempBagInitCellNum = 16;
inline constexpr int AstralTempBagMaxCellNum = 64;
// The last of the three ranges, so it can grow without meeting another. The initial 16 cells are
// 100 to 115.
inline constexpr int AstralBagStartCellNo = 100;
inline constexpr int AstralBagInitCellNum = 16;
inline constexpr int AstralBagMaxCellNum = 128;
inline constexpr int AstralDiamondLevel = 5;
inline constexpr int AstralEquipInitLevel = 10;
inline constexpr int AstralEquipCellAddLevelSpace = 10;
inline constexpr int AstralMaxLevel = 10;
inline constexpr int MaxDailyMissionCompletedTime = 10;
inline constexpr int DailyMissionRefreshCost = 100;
inline constexpr int WorldBossMinLevel = 1;
inline constexpr int TopUpdatePeriod = 3600;
inline constexpr int TopDataNum = 100;
// Three minutes. Its 64-bit type makes sums and comparisons with it 64 bits wide, while the
// neighbouring constants are plain ints.
inline constexpr std::int64_t ARENA_CHALLENGE_COOLDOWN_TIME = 180;
inline constexpr int ARENA_VALID_CHALLENGE_NUM = 10;
inline constexpr int ARENA_BUY_ARENACOOLDOWN_COST = 10;
inline constexpr int BUY_CHALLENGE_TIMES = 2;
inline constexpr int cWorldBossReviveColdTime = 20;
// The price that goes with reviving, cReviveCost, is no constant, because it depends on the
// edition; see Init.
inline constexpr int cReviveItemID = 160003;
inline constexpr int cTowerResetItemID = 160001;
inline constexpr int cTowerResetPrice = 100;
inline constexpr int cTowerDoubleRewardItemID = 160002;
inline constexpr int cTowerDoubleRewardPrice = 50;
inline constexpr int cTowerRushSecondsPerCount = 30;
inline constexpr int cTowerRushAccPrice = 2;
inline constexpr int cFriendMaxNum = 40;
inline constexpr int cFriendChatMaxLength = 120;
// The same in both editions, while cBuyEnergyCost is 40 or 1000.
inline constexpr int cBuyEnergyValue = 40;
inline constexpr int cRestoreInBattleItemID = 160006;
inline constexpr int cRestoreInBattleCold = 90;
// A float, unlike the 90 above: kept in an int it would shrink to 1.
inline constexpr float cRestoreInBattleColdWBoss = 1.3f;
inline constexpr int cMaxExchangeGoldCount = 0;
inline constexpr int GodEquipProbabilityPropID = 300205;
inline constexpr double GodEquipProbabilityPropValue = 0.2;
inline constexpr int cRestoreEnergyValue = 5;
inline constexpr int PVPHistoryItemCount = 5;
inline constexpr int PVPMatchLevelRange = 10;
// A win brings twice what a defeat does, in honor (200 to 100) as in prestige (50 to 25).
inline constexpr int PVPWinRewardHonor = 200;
inline constexpr int PVPLoseRewardHonor = 100;
inline constexpr int PVPWinRewardPrestige = 50;
inline constexpr int PVPLoseRewardPrestige = 25;
inline constexpr int PVPFreeHonorFightNum = 15;
inline constexpr int PVPHonorFightBuyNum = 30;
inline constexpr int PVPDefaultHonorFightNumPerTime = 5;
inline constexpr int PVPDiamondPerHonorFightNum = 4;
inline constexpr int DiamondsForOneRMB = 10;
inline constexpr int cExternalActivationItemID = 160033;
inline constexpr int cRobberRewardGiveTime = 30;
inline constexpr int cRushLevelCost = 5;
inline constexpr int cKingGameMinLevel = 1;
inline constexpr int cKingGameBetrayVipLevel = 0;
inline constexpr int cKingGameBetrayCost = 1000;
inline constexpr int cPayLotteryCardID = 100160;
inline constexpr int cEvilTreasureColdTime = 1;
inline constexpr int cEvilTreasureMaxCount = 3;
// Twenty minutes.
inline constexpr int cPvpTowerMaxSecond = 1200;
inline constexpr int cAvatarDeathReviveDelaySec = 10;
inline constexpr int cAvatarReviveColdSec = 3;
inline constexpr int cMissionDirectlyCompCost = 10;
inline constexpr int cPvpTowerDailyCount = 3;
inline constexpr int cPvpTowerDailyCountDoubleReward = 3;
inline constexpr int cRestoreEnergyBottleValue = 40;
inline constexpr int cRandomSuitParamItemID = 100150;
inline constexpr int cGodStrengthenStoneID = 300501;
inline constexpr int cRobberGoldBase = 40;
inline constexpr int cTitleConfigKingID = 22;
inline constexpr int cGoldMineValue = 999999;
// Cost and value with the same final digit belong together and should change together. The first
// pair comes to 100000 / 100 = 1000 for each point; the other two both come to 25 for 1, as 500 /
// 20 = 5000 / 200 = 25.
inline constexpr int cExchangePrestigeCost0 = 100000;
inline constexpr int cExchangePrestigeValue0 = 100;
inline constexpr int cExchangePrestigeCost1 = 20;
inline constexpr int cExchangePrestigeValue1 = 500;
inline constexpr int cExchangePrestigeCost2 = 200;
inline constexpr int cExchangePrestigeValue2 = 5000;
// Weights relative to each other: ten of Hp, 10 * 0.1, weigh as much as one of Phyatt. Changing
// one shifts the balance with all the others.
inline constexpr float cFightPower_Hp = 0.1f;
inline constexpr float cFightPower_Phyatt = 1.0f;
inline constexpr float cFightPower_Skillatt = 4.0f;
inline constexpr float cFightPower_Phydef = 2.0f;
inline constexpr float cFightPower_SkillDef = 2.0f;
inline constexpr float cFightPower_Trudam = 4.0f;
inline constexpr float cFightPower_Reddam = 20.0f;
inline constexpr float cFightPower_Crit = 1.0f;
inline constexpr float cFightPower_Critres = 3.0f;
// By far the largest weight: a step of 0.01 here weighs 2, as much as a whole point of Phydef.
inline constexpr float cFightPower_Cridam = 200.0f;
inline constexpr float cFightPower_Phystr = 4.0f;
inline constexpr float cFightPower_Intelli = 6.0f;
inline constexpr float cFightPower_SkillTime = 10.0f;
inline constexpr float cFightPower_SkillTime2 = 0.5f;

// 160053 is not among them, so a check has to look through the list; a comparison with the first
// and last id would let that one in.
inline constexpr int cChoujiangItemID[] = {160052, 160054, 160055, 160056, 160057, 160058, 160059};  // of the lottery
// Equal to cFriendChatMaxLength but separate from it, so changing one leaves the other as it is.
inline constexpr int s_chatLengthLimit = 120;
inline constexpr int s_worldChatColdTime = 20;

// Prices that depend on the edition.
extern int RandomShopRefreshPrice;
// Like the other prices here it is 0 until Init has run, and can't be used where the language asks
// for a constant. Init sets 60, or 1000 for game id 201.
extern int cReviveCost;
extern int cBuyEnergyCost;
extern int cRestoreInBattleCost;
extern int cPayLotteryRefreshCost;
// Init sets 100 or 2000; cGoldMineValue above stays the same in both editions.
extern int cGoldMineCost;
extern int cDiamondAstralCost;

/// Sets the prices of the configured edition.
void Init();

/// What an arena fight brings.
void ArenaChallangeReward(int avatarLevel, bool win, int& gold, int& prestige);

}  // namespace InitValueDefs

/// Of letters between players.
namespace MailDef {

// Unsigned, so a comparison with the size() of a string mixes no signs. MAX_MAIL_NUM is a plain
// int.
inline constexpr unsigned SUBJECT_MAX_LENGTH = 40, CONTENT_MAX_LENGTH = 400;
inline constexpr int MAX_MAIL_NUM = 40;
inline constexpr char SYSTEM_MAIL_TABLE[] = "tSystemMail", PERSONAL_MAIL_TABLE[] = "tPersonalMail";

}  // namespace MailDef
