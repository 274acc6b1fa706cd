// What fights throw about: buffs, bullets and visual effects.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "data/DataSet.h"
#include "engine/Math.h"

/// Changes a parameter of its owner for a while: by a fixed amount and a share of another parameter.
struct ABuffData {
    int buffID = 0;
    std::string sBuffName, sBuffIcon;
    int iLastTime = 0;     // seconds
    int iEffectTime = 0;   // in how many equal steps; 1: all at once, and held
    int iParamBackup = 0;  // above 0: taken back at the end
    int iInternalColdTime = 0;
    std::string sBuffAction, sBuffEffect, sBuffSound;
    int iTargetType = 0;
    int iBuffType = 0, iBuffLevel = 0;  // of each type the highest level holds
    int iBuffPriority = 0;
    std::string sEffectedParamName;
    int iValue = 0;
    std::string sRelatedParamName;
    float fRelatedPercentage = 0;
};
struct ABuffDataLoader : Rows<ABuffData>, Registry<ABuffDataLoader> {
    const ABuffData* OnGetData(int buffID) const { return Find(buffID); }
};

/// What can be bought during the fight against the world boss, by the number of the purchase.
struct AWorldBossBuffData {
    int iBuyTime = 0, iPrice = 0;
    std::string sDes;
    std::vector<int> lBuffID;
};
struct AWorldBossBuffDataLoader : Rows<AWorldBossBuffData>, Registry<AWorldBossBuffDataLoader> {
    const AWorldBossBuffData* GetData(int buyTime) const { return Find(buyTime); }
};

/// Flies, straight or after its aim.
struct BulletStruct {
    int iID = 0;
    std::string iPathName;
    int iCanTrace = 0;  // 0 straight, 1 after its aim, 2 another straight one
    float iFlySpeed = 0, iFlyTime = 0;
    int iPlayerBackType = 0;  // how a player who is hit reacts
    float iPlayerBackDis = 0;
    std::string iPlayerBackAction, iExplosion;
    float fOffsetAngle = 0;
};
struct TemplateBullet : Rows<BulletStruct>, Registry<TemplateBullet> {
    const BulletStruct* GetBulletStructByID(int id) const { return Find(id); }
};

/// Calls monsters.
struct BulletCallStruct {
    int iID = 0, iTypeCount = 0;
    std::vector<int> liMonsterID, liMonsterCount;
};
struct TemplateBulletCall : Rows<BulletCallStruct>, Registry<TemplateBulletCall> {
    const BulletCallStruct* GetBulletCallStructByID(int id) const { return Find(id); }
};

/// An area that hurts at set times.
struct BulletFaceStruct {
    int iID = 0;
    std::string sFaceSource;
    std::vector<float> lfAttackDelay;
    float fTotalTime = 0;
    std::vector<int> liPlayerBackType;
    std::vector<float> lfPlayerBackDis;
    std::vector<std::string> lsPlayerBackAction;
    int iBornType = 0;  // 0 at the player, otherwise at the monster
    engine::Vector3 v3Offset, v3HurtRange;
};
struct TemplateBulletFace : Rows<BulletFaceStruct>, Registry<TemplateBulletFace> {
    const BulletFaceStruct* GetBulletFaceStructByID(int id) const { return Find(id); }
};

/// Falls from above.
struct BulletFallStruct {
    int iID = 0;
    std::string sFallSource;
    int iPlayerBackType = 0;
    float iPlayerBackDis = 0;
    std::string iPlayerBackAction;
    int iBronType = 0;
    engine::Vector3 v3Offset;
    float preTime = 0, fFallSpeed = 0;
};
struct TemplateBulletFall : Rows<BulletFallStruct>, Registry<TemplateBulletFall> {
    const BulletFallStruct* GetBulletStructByID(int id) const { return Find(id); }
};

/// The steps of a monster while it strikes.
struct BulletNormalStruct {
    int iID = 0;
    float fSpeedScale = 0;
    std::vector<float> lfDuration, lfDistance;
};
struct TemplateBulletNormal : Rows<BulletNormalStruct>, Registry<TemplateBulletNormal> {
    const BulletNormalStruct* GetBulletNormalStructByID(int id) const { return Find(id); }
};

struct EffectStruct {
    int EffectID = 0;
    std::string EffectFileName, Detail;
    float Duration = 0;
    bool IsTrace = false;   // goes along with its target
    std::string TracePara;  // the part of the target that it hangs on, or "null"
};
struct TemplateEffect : Rows<EffectStruct>, Registry<TemplateEffect> {
    const EffectStruct* GetEffectByID(int id) const { return Find(id); }
};
