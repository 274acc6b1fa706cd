// Skills of players and monsters, and how players' skills grow.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/Items.h"

struct ASkillData {
    virtual ~ASkillData() = default;

    int iSkillID = 0;
    std::string sSkillName;
    std::string sDescription1;  // a property's name in braces stands for its value
    std::string sDescription2, sNameColor, sSkillIcon;
    int iLearnLevel = 0, iOccupation = 0;
    float fCD = 0;  // seconds
    int iTime = 0, iConsume = 0, iBuffID = 0;
    float dEffectRadius = 0;
    int iShape = 0;
    int iGoldConsumeBase = 0, iSkillPointConsumeBase = 0;
    std::string sButtonName;         // of the fight screen
    std::string sRelationParamName;  // what a monster's hit scales with, and how much
    float fRelationPercentage = 0;
    std::map<std::string, float> vProps;

    float GetPropValue(const std::string& name) const;
};

/// Where a skill can stand on the fight's screen. The lists of skills show what stands on the first four.
inline constexpr const char* skillButtons[] = {"Skill02", "Skill03", "Skill04", "Skill05", "Skill06"};

/// How far a skill of that quality can grow, and what comes after.
struct ASkillQualityData {
    EPropQuality eQuality = EPropQuality::White;
    int iMaxLevel = 0;
    EPropQuality eTransformQuality = EPropQuality::White;
    int iTransformLevel = 0;
    float fGoldConsumeIncrementFactor = 0, fSPConsumeIncrementFactor = 0;
};

/// What a quality adds to the properties of a skill.
struct ASkillStrengthenData {
    int iSkillID = 0;
    EPropQuality eQuality = EPropQuality::White;
    std::map<std::string, float> m_vAddtion;
};

class ASkillDataLoader : public Registry<ASkillDataLoader> {
public:
    // The first of each wins: a player's skill stays when a monster's has the same id.

    bool AddSkillData(const std::shared_ptr<const ASkillData>& skill);
    bool AddSkillQualityData(const ASkillQualityData& quality);
    bool AddSkillStrengthenData(ASkillStrengthenData strengthen);

    const ASkillData* LookupSkillByID(int id) const;
    const ASkillQualityData* LookupSkillQualityByQuality(EPropQuality quality) const;
    const ASkillStrengthenData* LookupSkillStrengthenByQuality(int skillId, EPropQuality quality) const;
    /// Id and skill, in the order of the tables: the skill screen lists them so.
    const auto& AllSkillData() const { return m_vSkills; }
    const auto& AllSkillQualityData() const { return m_vQuality; }
    const auto& AllSkillStrengthenData() const { return m_vStrengthen; }

    /// Into the log.
    void PrintStatus() const;

private:
    Rows<std::pair<int, std::shared_ptr<const ASkillData>>> m_vSkills;
    std::map<EPropQuality, ASkillQualityData> m_vQuality;
    std::map<std::pair<int, EPropQuality>, ASkillStrengthenData> m_vStrengthen;
};

/// How a monster's skill strikes, and which table its bullet stands in.
enum class SkillType { NORMAL, BULLET, CALL, FACE, FALL };

/// A skill of a monster. Lists have one entry for each hit of the animation. Its time to cool down and its shapes are
/// its own: whoever sees it as a plain skill finds none.
struct MonsterSkillStruct : ASkillData {
    std::string sName;
    int iType = 0;  // 0: the usual behaviour
    std::string sParameter;
    float fCD = 0, fTime = 0;
    std::string iActionName;
    std::string iSkillEffectID;  // effects, with "|" between them
    std::vector<int> liSkillMusic;
    float iMoveSpeed = 0;
    int iShakeCamera = 0, iAttackCount = 0;
    std::vector<float> fAttackDealy;
    std::vector<int> iShape;  // 1 round, 2 square
    std::vector<float> lfAttackLength, lfAttackAngle, lfAttackOffsetForward, lfAttackOffsetLeft;
    std::vector<int> liPlayerBackType;
    std::vector<float> lfPlayerBackDis;
    std::vector<std::string> lsPlayerBackAction;
    int iBulletID = 0;
    SkillType iSkillType = SkillType::NORMAL;
    int iIsWarn = 0;
    float fAttackRange = 0;
    int iPriority = 0;
    std::string AttackBeforeEffect;
};
struct TemplateMonsterSkill : Registry<TemplateMonsterSkill> {
    std::map<int, std::shared_ptr<const MonsterSkillStruct>> mMonsterSkillDic;
    const MonsterSkillStruct* GetMonsterSkillByID(int id) const;
};
