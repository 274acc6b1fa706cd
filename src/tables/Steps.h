// One function for each kind of table: it reads its files into a new set of data.
#pragma once

#include "data/DataSet.h"

void LoadLocalText(DataSet& data);
void LoadLoadingtips(DataSet& data);
void LoadTask(DataSet& data);
void LoadLevelA(DataSet& data);
void LoadLevelB(DataSet& data);
void LoadLevelC(DataSet& data);
void LoadLevelD(DataSet& data);
void LoadMonster(DataSet& data);
void LoadNpc(DataSet& data);
void LoadItem(DataSet& data);
void LoadDiamond(DataSet& data);
void LoadEquip(DataSet& data);
void LoadStrength(DataSet& data);
void LoadSculpture(DataSet& data);
void LoadPlayerMusic(DataSet& data);
void LoadMusic(DataSet& data);
void LoadLevelMap(DataSet& data);
void LoadSkillStrengthen(DataSet& data);
void LoadSkills(DataSet& data);
void LoadRandomShop(DataSet& data);
void LoadStrengthQualityTransfer(DataSet& data);
void LoadSkillQuality(DataSet& data);
void LoadEffect(DataSet& data);
void LoadAllNpcs(DataSet& data);
void LoadComposite(DataSet& data);
void LoadSuit(DataSet& data);
void LoadAI(DataSet& data);
void LoadAIPlane(DataSet& data);
void LoadRandName(DataSet& data);
void LoadDailyTask(DataSet& data);
void LoadMonsterSkill(DataSet& data);
void LoadBullet(DataSet& data);
void LoadAstral(DataSet& data);
void LoadAstralLevel(DataSet& data);
void LoadMonsterTalk(DataSet& data);
void LoadActivity(DataSet& data);
void LoadMainLevel(DataSet& data);
void LoadBossBuff(DataSet& data);
void LoadLevelCube(DataSet& data);
void LoadNotItem(DataSet& data);
void LoadBagCellPrice(DataSet& data);
void LoadMountInfo(DataSet& data);
void LoadDailyTaskRate(DataSet& data);
void LoadDailyCheck(DataSet& data);
void LoadOneDayGift(DataSet& data);
void LoadNewGuide(DataSet& data);
void LoadBulletFall(DataSet& data);
void LoadBulletFace(DataSet& data);
void LoadBulletCall(DataSet& data);
void LoadBulletNormal(DataSet& data);
void LoadQuestions(DataSet& data);
void LoadEmocheng(DataSet& data);
void LoadNormalShop(DataSet& data);
void LoadBuff(DataSet& data);
void LoadActivePoint(DataSet& data);
void LoadActivePointReward(DataSet& data);
void LoadTitle(DataSet& data);
void LoadHelp(DataSet& data);
void LoadUpdate(DataSet& data);
void LoadGodEquip(DataSet& data);
void LoadJunxian(DataSet& data);
void LoadAstralCreate(DataSet& data);
void LoadVip(DataSet& data);
void LoadVipReward(DataSet& data);
void LoadKingAward(DataSet& data);
void LoadPayCoupon(DataSet& data);
void LoadPayPlusReward(DataSet& data);
void LoadPayment(DataSet& data);
void LoadMonsterParam(DataSet& data);
void LoadAstralShop(DataSet& data);
void LoadPayFirstReward(DataSet& data);
void LoadSuitRandomParamCost(DataSet& data);
void LoadSuitRandomParam(DataSet& data);
void LoadGamesParams(DataSet& data);

using LoadStep = void (*)(DataSet& data);

/// All of them, in the order of the load. A player's skill comes before a monster's, a main mission before a daily one.
inline constexpr LoadStep loadSteps[] = {
    LoadLocalText,
    LoadLoadingtips,
    LoadTask,
    LoadLevelA,
    LoadLevelB,
    LoadLevelC,
    LoadLevelD,
    LoadMonster,
    LoadNpc,
    LoadItem,
    LoadDiamond,
    LoadEquip,
    LoadStrength,
    LoadSculpture,
    LoadPlayerMusic,
    LoadMusic,
    LoadLevelMap,
    LoadSkillStrengthen,
    LoadSkills,
    LoadRandomShop,
    LoadStrengthQualityTransfer,
    LoadSkillQuality,
    LoadEffect,
    LoadAllNpcs,
    LoadComposite,
    LoadSuit,
    LoadAI,
    LoadAIPlane,
    LoadRandName,
    LoadDailyTask,
    LoadMonsterSkill,
    LoadBullet,
    LoadAstral,
    LoadAstralLevel,
    LoadMonsterTalk,
    LoadActivity,
    LoadMainLevel,
    LoadBossBuff,
    LoadLevelCube,
    LoadNotItem,
    LoadBagCellPrice,
    LoadMountInfo,
    LoadDailyTaskRate,
    LoadDailyCheck,
    LoadOneDayGift,
    LoadNewGuide,
    LoadBulletFall,
    LoadBulletFace,
    LoadBulletCall,
    LoadBulletNormal,
    LoadQuestions,
    LoadEmocheng,
    LoadNormalShop,
    LoadBuff,
    LoadActivePoint,
    LoadActivePointReward,
    LoadTitle,
    LoadHelp,
    LoadUpdate,
    LoadGodEquip,
    LoadJunxian,
    LoadAstralCreate,
    LoadVip,
    LoadVipReward,
    LoadKingAward,
    LoadPayCoupon,
    LoadPayPlusReward,
    LoadPayment,
    LoadMonsterParam,
    LoadAstralShop,
    LoadPayFirstReward,
    LoadSuitRandomParamCost,
    LoadSuitRandomParam,
    LoadGamesParams,
};
