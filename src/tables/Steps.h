// One function for each kind of table: it reads its files into a new set of data.
#pragma once

#include "data/DataSet.h"

using LoadStep = void(DataSet& data);

LoadStep LoadLocalText, LoadLoadingtips, LoadTask, LoadLevelA, LoadLevelB, LoadLevelC, LoadLevelD, LoadMonster, LoadNpc,
    LoadItem, LoadDiamond, LoadEquip, LoadStrength, LoadSculpture, LoadPlayerMusic, LoadMusic, LoadLevelMap,
    LoadSkillStrengthen, LoadSkills, LoadRandomShop, LoadStrengthQualityTransfer, LoadSkillQuality, LoadEffect,
    LoadAllNpcs, LoadComposite, LoadSuit, LoadAI, LoadAIPlane, LoadRandName, LoadDailyTask, LoadMonsterSkill,
    LoadBullet, LoadAstral, LoadAstralLevel, LoadMonsterTalk, LoadActivity, LoadMainLevel, LoadBossBuff, LoadLevelCube,
    LoadNotItem, LoadBagCellPrice, LoadMountInfo, LoadDailyTaskRate, LoadDailyCheck, LoadOneDayGift, LoadNewGuide,
    LoadBulletFall, LoadBulletFace, LoadBulletCall, LoadBulletNormal, LoadQuestions, LoadEmocheng, LoadNormalShop,
    LoadBuff, LoadActivePoint, LoadActivePointReward, LoadTitle, LoadHelp, LoadUpdate, LoadGodEquip, LoadJunxian,
    LoadAstralCreate, LoadVip, LoadVipReward, LoadKingAward, LoadPayCoupon, LoadPayPlusReward, LoadPayment,
    LoadMonsterParam, LoadAstralShop, LoadPayFirstReward, LoadSuitRandomParamCost, LoadSuitRandomParam, LoadGamesParams;

/// All of them, in the order of the load. What others show comes first: texts, and the name of the edition. A player's
/// skill comes before a monster's, a main mission before a daily one.
// clang-format off
inline constexpr LoadStep* loadSteps[] = {
    LoadLocalText, LoadGamesParams, LoadLoadingtips, LoadTask, LoadLevelA, LoadLevelB, LoadLevelC, LoadLevelD,
    LoadMonster, LoadNpc, LoadItem, LoadDiamond, LoadEquip, LoadStrength, LoadSculpture, LoadPlayerMusic, LoadMusic,
    LoadLevelMap, LoadSkillStrengthen, LoadSkills, LoadRandomShop, LoadStrengthQualityTransfer, LoadSkillQuality,
    LoadEffect, LoadAllNpcs, LoadComposite, LoadSuit, LoadAI, LoadAIPlane, LoadRandName, LoadDailyTask,
    LoadMonsterSkill, LoadBullet, LoadAstral, LoadAstralLevel, LoadMonsterTalk, LoadActivity, LoadMainLevel, LoadBossBuff,
    LoadLevelCube, LoadNotItem, LoadBagCellPrice, LoadMountInfo, LoadDailyTaskRate, LoadDailyCheck, LoadOneDayGift,
    LoadNewGuide, LoadBulletFall, LoadBulletFace, LoadBulletCall, LoadBulletNormal, LoadQuestions, LoadEmocheng,
    LoadNormalShop, LoadBuff, LoadActivePoint, LoadActivePointReward, LoadTitle, LoadHelp, LoadUpdate, LoadGodEquip,
    LoadJunxian, LoadAstralCreate, LoadVip, LoadVipReward, LoadKingAward, LoadPayCoupon, LoadPayPlusReward,
    LoadPayment, LoadMonsterParam, LoadAstralShop, LoadPayFirstReward, LoadSuitRandomParamCost, LoadSuitRandomParam};
// clang-format on
