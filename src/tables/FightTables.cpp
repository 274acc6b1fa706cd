/*
 * Reads the tables for skills, monsters, AI rules, buffs, bullets and effects into the templates
 * and loaders of a DataSet. As a rule a constant format maps columns to fields and a Load function
 * hands it to ReadInto with the member that serves as key. Where a row has an open-ended tail,
 * words to check or a value that depends on another column, the Load function uses Read and
 * finishes the record from the row before storing it. Monster skills go to two places,
 * TemplateMonsterSkill and ASkillDataLoader, which share one object.
 */
#include "data/Effects.h"
#include "data/Monsters.h"
#include "data/Skills.h"
#include "tables/Steps.h"
#include "tables/Table.h"

namespace {

/// Properties behind the other columns: name and value in turn.
void ReadProperties(std::map<std::string, float>& properties, const Row& row, int column) {
    // Needs both cells of a pair, so a name in the last column without a value behind it is
    // ignored. For a skill the pairs start at column 22: a row that ends with column 24 gives the
    // pair 22/23 and leaves 24 alone.
    for (; row.Has(column + 1); column += 2) {
        // try_emplace never overwrites, so a name that occurs twice is noticed here instead of the
        // later value silently winning. The error carries the column of the name, not that of the
        // value.
        if (!properties.try_emplace(std::string(row[column]), row.Get<float>(column + 1)).second) {
            throw BadCell(column, fmt::format("\"{}\" is there already", row[column]));
        }
    }
}

// Columns 5, 11 and 15 are not read, and 2 and 4 belong to the texts before them. From column 22
// on the row has a varying number of properties, which LoadSkills adds; a new fixed column has to
// stay in front of them.
const TableFormat<ASkillData> skills{"SkillsConfig",
                                     {{0, &ASkillData::iSkillID},
                                      {1, &ASkillData::sSkillName, English{2}},
                                      {3, &ASkillData::sDescription1, English{4}},
                                      {6, &ASkillData::iLearnLevel},
                                      {7, &ASkillData::iOccupation},
                                      {8, &ASkillData::sNameColor},
                                      {9, &ASkillData::sSkillIcon},
                                      {10, &ASkillData::fCD},
                                      {12, &ASkillData::iTime},
                                      {13, &ASkillData::iConsume},
                                      {14, &ASkillData::iBuffID},
                                      {16, &ASkillData::dEffectRadius},
                                      {17, &ASkillData::iShape},
                                      {18, &ASkillData::sDescription2},
                                      {19, &ASkillData::iGoldConsumeBase},
                                      {20, &ASkillData::iSkillPointConsumeBase},
                                      {21, &ASkillData::sButtonName}},
                                     Repeated::IsDropped};

/// Whatever is no quality stands for none.
EPropQuality QualityOrNone(std::string_view cell) {
    // The cell is read as an int so that its range can be checked before it becomes an enum value.
    // Values from 0 up to Num - 1 are kept; -1 and Num itself both come out as Num.
    int quality = 0;
    ReadCell(quality, cell);
    return quality >= 0 && quality < int(EPropQuality::Num) ? EPropQuality(quality) : EPropQuality::Num;
}

// Both quality columns go through QualityOrNone, so code that uses eQuality or eTransformQuality
// has to expect Num and must not take it for an index into the qualities.
const TableFormat<ASkillQualityData> skillQualities{"SkillQualityConfig",
                                                    {{0, &ASkillQualityData::eQuality, QualityOrNone},
                                                     {1, &ASkillQualityData::iMaxLevel},
                                                     {2, &ASkillQualityData::eTransformQuality, QualityOrNone},
                                                     {3, &ASkillQualityData::iTransformLevel},
                                                     {4, &ASkillQualityData::fGoldConsumeIncrementFactor},
                                                     {5, &ASkillQualityData::fSPConsumeIncrementFactor}},
                                                    Repeated::IsDropped};

// Has just the two leading columns, skill and quality; the properties from column 2 on are added
// by LoadSkillStrengthen.
const TableFormat<ASkillStrengthenData> skillStrengthenings{
    "SkillStrengthenConfig",
    {{0, &ASkillStrengthenData::iSkillID}, {1, &ASkillStrengthenData::eQuality}},
    Repeated::IsDropped};

using Skill = MonsterSkillStruct;
// Columns 13 and 18 are single cells that PartLists spreads over several lists, three for the
// first and four for the second. The order of the members in the call is therefore part of the
// format. Column 24 is stored here as text, and LoadMonsterSkill looks at it once more as a
// number.
const TableFormat<Skill> monsterSkills{
    "MonsterSkillConfig",
    {{0, &Skill::iSkillID},
     {1, &Skill::sName},
     {2, &Skill::iType},
     {3, &Skill::sParameter},
     {4, &Skill::sRelationParamName},
     {5, &Skill::fRelationPercentage},
     {6, &Skill::fCD},
     {7, &Skill::fTime},
     {8, &Skill::iBuffID},
     {9, &Skill::iActionName},
     {10, &Skill::iSkillEffectID},
     {11, &Skill::liSkillMusic},
     {12, &Skill::iMoveSpeed},
     {13, PartLists(&Skill::liPlayerBackType, &Skill::lfPlayerBackDis, &Skill::lsPlayerBackAction)},
     {14, &Skill::iShakeCamera},
     {15, &Skill::iAttackCount},
     {16, &Skill::fAttackDealy},
     {17, &Skill::iShape},
     {18, PartLists(&Skill::lfAttackLength, &Skill::lfAttackAngle, &Skill::lfAttackOffsetForward,
                    &Skill::lfAttackOffsetLeft)},
     {19, &Skill::iBulletID},
     {20, &Skill::iSkillType},
     {21, &Skill::iIsWarn},
     {22, &Skill::fAttackRange},
     {23, &Skill::iPriority},
     {24, &Skill::AttackBeforeEffect}},
    Repeated::IsLogged};

/// A single number stands for no offset.
engine::Vector3 Offset(std::string_view cell) {
    engine::Vector3 offset;
    // The comma decides: "0,1.5,0" is read as a vector, while "0" skips ReadCell and leaves the
    // vector as it was constructed.
    if (cell.find(',') != cell.npos) ReadCell(offset, cell);
    return offset;
}

using Monster = AMonsterDataClient;
// Columns 19 and 21 are not read, and column 4 is the companion of the shown name. The two offsets
// in columns 35 and 37 need the Offset converter because their cells may hold a single number
// instead of a vector.
const TableFormat<Monster> monsters{"MonsterConfig",
                                    {{0, &Monster::contentID},
                                     {1, &Monster::MonsterName},
                                     {2, &Monster::MonsterType},
                                     {3, &Monster::MonsterShowName, English{4}},
                                     {5, &Monster::MonsterLevel},
                                     {6, &Monster::MonsterModel},
                                     {7, &Monster::MonsterMoveSpeed},
                                     {8, &Monster::IfAttack},
                                     {9, &Monster::IfTurnRound},
                                     {10, &Monster::MonsterAttackDelay},
                                     {11, &Monster::HurtDuartion},
                                     {12, &Monster::AttackSpeed},
                                     {13, &Monster::TraceType},
                                     {14, &Monster::ViewRange},
                                     {15, &Monster::AttackRange},
                                     {16, &Monster::HurtType},
                                     {17, &Monster::BulletModelID},
                                     {18, &Monster::playerBeating},
                                     {20, &Monster::liDeathMusic},
                                     {22, &Monster::liSufferAttackMusic},
                                     {23, &Monster::paramType},
                                     {24, &Monster::SkillA},
                                     {25, &Monster::SkillB},
                                     {26, &Monster::SkillC},
                                     {27, &Monster::SkillD},
                                     {28, &Monster::SkillE},
                                     {29, &Monster::Drop},
                                     {30, &Monster::TraceRange},
                                     {31, &Monster::PatrolRange},
                                     {32, &Monster::walkActionSpeed},
                                     {33, &Monster::DeathEffect},
                                     {34, &Monster::BeatingEffect},
                                     {35, &Monster::HeadBloodOffset, Offset},
                                     {36, &Monster::Volume},
                                     {37, &Monster::HeadEffectOffset, Offset}},
                                    Repeated::IsLogged};

using Param = AMonsterParamData;
// The condition asks for row.Id(), the counterpart of the rowId used for paramType, so both look
// at the same id. It matches 0 and negative ids; the first id it lets through is 1.
const TableFormat<Param> monsterParams{"MonsterParamConfig",
                                       {{rowId, &Param::paramType},
                                        {1, &Param::level, Tolerant},
                                        {2, &Param::phyAtt, Tolerant},
                                        {3, &Param::phyDef, Tolerant},
                                        {4, &Param::skillAtt, Tolerant},
                                        {5, &Param::skillDef, Tolerant},
                                        {6, &Param::hp, Tolerant},
                                        {7, &Param::truDam, Tolerant},
                                        {8, &Param::redDam, Tolerant},
                                        {9, &Param::crit, Tolerant},
                                        {10, &Param::critDam, Tolerant},
                                        {11, &Param::criRes, Tolerant},
                                        {12, &Param::phyStrength, Tolerant},
                                        {13, &Param::intelli, Tolerant},
                                        {14, &Param::perDamage, Tolerant}},
                                       Repeated::Ends,
                                       [](const Row& row) { return row.Id() <= 0; }};

// Columns 1 and 3 hold words, not numbers. The format takes them as they are, and LoadAI compares
// them with the known conditions and events.
const TableFormat<struct_ai> conditions{"AIIdConfig",
                                        {{0, &struct_ai::id},
                                         {1, &struct_ai::condition},
                                         {2, &struct_ai::condition_num},
                                         {3, &struct_ai::to_event},
                                         {4, &struct_ai::event_num}}};
const TableFormat<struct_aiplane> plans{"AIPlanConfig",
                                        {{0, &struct_aiplane::id}, {1, &struct_aiplane::conditions, Unquoted}}};
const TableFormat<MonsterTalkStruct> talks{
    "MonsterTalkConfig",
    {{0, &MonsterTalkStruct::iID}, {1, &MonsterTalkStruct::iContent, English{2}}},
    Repeated::IsLogged};

// A template, so that the whole number in column 15 of the buffs and the fraction in column 17
// follow the same rule: -5 becomes 0, and 7 stays 7. Both arguments of std::max must have the same
// type, hence Number() and not a plain 0.
template <class Number>
Number NotNegative(std::string_view cell) {
    Number number{};
    ReadCell(number, cell);
    return std::max(number, Number());
}

const TableFormat<ABuffData> buffs{"BuffConfig",
                                   {{0, &ABuffData::buffID},
                                    {1, &ABuffData::sBuffName},
                                    {2, &ABuffData::sBuffIcon},
                                    {3, &ABuffData::iLastTime},
                                    {4, &ABuffData::iEffectTime},
                                    {5, &ABuffData::iParamBackup},
                                    {6, &ABuffData::iInternalColdTime},
                                    {7, &ABuffData::sBuffAction},
                                    {8, &ABuffData::sBuffEffect},
                                    {9, &ABuffData::sBuffSound},
                                    {10, &ABuffData::iTargetType},
                                    {11, &ABuffData::iBuffType},
                                    {12, &ABuffData::iBuffLevel},
                                    {13, &ABuffData::iBuffPriority},
                                    {14, &ABuffData::sEffectedParamName},
                                    {15, &ABuffData::iValue, NotNegative<int>},
                                    {16, &ABuffData::sRelatedParamName},
                                    {17, &ABuffData::fRelatedPercentage, NotNegative<float>}}};

// Describes the fixed part of the row. The buff ids start at column 4, behind the companion column
// 3, and are collected in LoadBossBuff.
const TableFormat<AWorldBossBuffData> bossBuffs{
    "WorldBossBuffConfig",
    {{0, &AWorldBossBuffData::iBuyTime}, {1, &AWorldBossBuffData::iPrice}, {2, &AWorldBossBuffData::sDes, English{3}}}};

// Parts spreads the one cell in column 5 over three single fields. Its relative PartLists, used
// for bullet calls and faces, fills lists instead, so the two can't be exchanged without changing
// the members.
const TableFormat<BulletStruct> bullets{
    "BulletConfig",
    {{0, &BulletStruct::iID},
     {1, &BulletStruct::iPathName},
     {2, &BulletStruct::iCanTrace},
     {3, &BulletStruct::iFlySpeed},
     {4, &BulletStruct::iFlyTime},
     {5, Parts(&BulletStruct::iPlayerBackType, &BulletStruct::iPlayerBackDis, &BulletStruct::iPlayerBackAction)},
     {6, &BulletStruct::iExplosion},
     {7, &BulletStruct::fOffsetAngle}},
    Repeated::IsLogged};

// The monster ids and their counts come out of the same cell, column 2, and end up in two separate
// lists.
const TableFormat<BulletCallStruct> calls{
    "BulletCallConfig",
    {{0, &BulletCallStruct::iID},
     {1, &BulletCallStruct::iTypeCount},
     {2, PartLists(&BulletCallStruct::liMonsterID, &BulletCallStruct::liMonsterCount)}},
    Repeated::IsLogged};

using Face = BulletFaceStruct;
const TableFormat<Face> faces{
    "BulletFaceConfig",
    {{0, &Face::iID},
     {1, &Face::sFaceSource},
     {2, &Face::lfAttackDelay},
     {3, &Face::fTotalTime},
     {4, PartLists(&Face::liPlayerBackType, &Face::lfPlayerBackDis, &Face::lsPlayerBackAction)},
     {5, &Face::iBornType},
     {6, &Face::v3Offset},
     {7, &Face::v3HurtRange}},
    Repeated::IsLogged};

using Fall = BulletFallStruct;
// The knock-back cell has single fields here, as for bullets, while the faces above keep lists for
// the same three parts.
const TableFormat<Fall> falls{"BulletFallConfig",
                              {{0, &Fall::iID},
                               {1, &Fall::sFallSource},
                               {2, Parts(&Fall::iPlayerBackType, &Fall::iPlayerBackDis, &Fall::iPlayerBackAction)},
                               {3, &Fall::iBronType},
                               {4, &Fall::v3Offset},
                               {5, &Fall::preTime},
                               {6, &Fall::fFallSpeed}},
                              Repeated::IsLogged};

const TableFormat<BulletNormalStruct> strides{"BulletNormalConfig",
                                              {{0, &BulletNormalStruct::iID},
                                               {1, &BulletNormalStruct::fSpeedScale},
                                               {2, &BulletNormalStruct::lfDuration},
                                               {3, &BulletNormalStruct::lfDistance}},
                                              Repeated::IsLogged};

// Turns a number into a flag: 1 and 2 give true, 0 and -1 give false. The cell is read as an int,
// not as a word such as "true".
bool IsAbove0(std::string_view cell) { return NotNegative<int>(cell) > 0; }

const TableFormat<EffectStruct> effects{"EffectConfig",
                                        {{0, &EffectStruct::EffectID},
                                         {1, &EffectStruct::EffectFileName},
                                         {2, &EffectStruct::Detail},
                                         {3, &EffectStruct::Duration},
                                         {4, &EffectStruct::IsTrace, IsAbove0},
                                         {5, &EffectStruct::TracePara}},
                                        Repeated::IsLogged};

}  // namespace

void LoadSkills(DataSet& data) {
    Read(skills, [&](ASkillData& skill, const Row& row) {
        // Has to run before the skill is moved into the shared pointer in the next step. A
        // property named twice throws here, so such a skill never reaches the loader.
        ReadProperties(skill.vProps, row, 22);
        return data.Of<ASkillDataLoader>().AddSkillData(std::make_shared<ASkillData>(std::move(skill)));
    });
}

void LoadSkillQuality(DataSet& data) {
    Read(skillQualities,
         [&](const ASkillQualityData& quality) { return data.Of<ASkillDataLoader>().AddSkillQualityData(quality); });
}

void LoadSkillStrengthen(DataSet& data) {
    Read(skillStrengthenings, [&](ASkillStrengthenData& strengthen, const Row& row) {
        // The tail starts at column 2 because the format above uses 0 and 1. As with the skills,
        // it is read before the record is moved away.
        ReadProperties(strengthen.m_vAddtion, row, 2);
        return data.Of<ASkillDataLoader>().AddSkillStrengthenData(std::move(strengthen));
    });
}

void LoadMonsterSkill(DataSet& data) {
    Read(monsterSkills, [&](Skill& read, const Row& row) {
        // Joins the effect of column 24 to the list in iSkillEffectID: "12" with a 30 in column 24
        // becomes "12|30", and with a 0 it stays "12". It must happen now, because the skill is
        // const once it is in the shared pointer.
        if (row.Int(24) > 0) read.iSkillEffectID += "|" + read.AttackBeforeEffect;
        const auto skill = std::make_shared<const Skill>(std::move(read));
        // The key is taken from the new object, as read has been moved from. When the id is taken,
        // the function leaves before AddSkillData, so a repeated row changes neither of the two
        // stores.
        if (!data.Of<TemplateMonsterSkill>().mMonsterSkillDic.try_emplace(skill->iSkillID, skill).second) return false;
        // Passes the same pointer that the dictionary holds, so there is one object for both and
        // no second copy to keep in step. The result is not looked at; the dictionary has already
        // decided whether the id is new.
        data.Of<ASkillDataLoader>().AddSkillData(skill);
        return true;
    });
}

void LoadMonster(DataSet& data) { ReadInto(data.Of<TemplateMonster>(), monsters, &Monster::contentID); }

void LoadMonsterParam(DataSet& data) {
    Read(monsterParams, [&](const Param& param) { return data.Of<AMonsterParamLoader>().OnAddData(param); });
}

void LoadAI(DataSet& data) {
    Read(conditions, [&](const struct_ai& rule, const Row& row) {
        using namespace CONDITON_TYPE;
        using namespace EVENT_TYPE;
        // Both words are checked before the rule is added. A new kind of condition or event has to
        // be entered in these lists as well as in the code that acts on it.
        CheckWord(row, 1, {HP, HPDROP, HURT, ATTACK});
        CheckWord(row, 3, {SKILL, TALK, BUFF});
        return data.Of<TemplateAI>().Add(rule.id, rule);
    });
}
void LoadAIPlane(DataSet& data) { ReadInto(data.Of<TemplateAIPlane>(), plans, &struct_aiplane::id); }
void LoadMonsterTalk(DataSet& data) { ReadInto(data.Of<TemplateMonsterTalk>(), talks, &MonsterTalkStruct::iID); }

void LoadBuff(DataSet& data) { ReadInto(data.Of<ABuffDataLoader>(), buffs, &ABuffData::buffID); }

void LoadBossBuff(DataSet& data) {
    Read(bossBuffs, [&](AWorldBossBuffData& buff, const Row& row) {
        // The ids end at the first cell below 1 or at the end of the row, whichever comes first:
        // 11, 12, 0, 13 gives {11, 12}. Has is asked first, so the cell is read only when the row
        // reaches that far.
        for (int column = 4; row.Has(column) && row.Tolerant(column) >= 1; ++column) {
            buff.lBuffID.push_back(row.Tolerant(column));
        }
        // The number of the purchase, iBuyTime, is the key. The buff is added after the loop, so
        // the stored record has its full list of ids.
        return data.Of<AWorldBossBuffDataLoader>().Add(buff.iBuyTime, buff);
    });
}

// The bullet tables from here on each have a template of their own in the DataSet, so the same id
// may stand in several of them without a clash.
void LoadBullet(DataSet& data) { ReadInto(data.Of<TemplateBullet>(), bullets, &BulletStruct::iID); }
void LoadBulletCall(DataSet& data) { ReadInto(data.Of<TemplateBulletCall>(), calls, &BulletCallStruct::iID); }
void LoadBulletFace(DataSet& data) { ReadInto(data.Of<TemplateBulletFace>(), faces, &Face::iID); }
void LoadBulletFall(DataSet& data) { ReadInto(data.Of<TemplateBulletFall>(), falls, &Fall::iID); }
void LoadBulletNormal(DataSet& data) { ReadInto(data.Of<TemplateBulletNormal>(), strides, &BulletNormalStruct::iID); }
void LoadEffect(DataSet& data) { ReadInto(data.Of<TemplateEffect>(), effects, &EffectStruct::EffectID); }
