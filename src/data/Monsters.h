// Monsters: what they are, how strong at each level, what they do by themselves and say.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/DataSet.h"
#include "engine/Math.h"

enum class TYPE_MONSTER { Normal = 1, Boss, WorldBoss, Elite, Pet = 6, Box, Tower };

/// What every creature of a fight is known by.
struct ACreatureData {
    int contentID = 0;
    float AttackRange = 0;
    bool isRealAvatar = false, isTeammate = false, isWorldBoss = false, bCombatSync = false;
};

struct AMonsterDataClient : ACreatureData {
    std::string MonsterName;
    TYPE_MONSTER MonsterType = TYPE_MONSTER::Normal;
    std::string MonsterShowName;
    int MonsterLevel = 0;
    std::string MonsterModel;  // below Prefabs/Monster
    float MonsterMoveSpeed = 0;
    int IfAttack = 0;  // 0: it neither chases nor attacks
    int IfTurnRound = 0;
    std::string MonsterAttackDelay;  // "0", or the model whose clips tell when its skills hit
    int HurtDuartion = 0;
    float AttackSpeed = 0;
    int TraceType = 0, ViewRange = 0;
    std::string HurtType;
    int BulletModelID = 0;
    std::string playerBeating;
    std::vector<int> liDeathMusic, liSufferAttackMusic;  // one of them is played
    int paramType = 0;                                   // with its level, the key to its stats
    std::string SkillA;                                  // its AI plan
    std::string SkillB;                                  // its first skill
    std::string SkillC, SkillD, SkillE;
    int Drop = 0, TraceRange = 0, PatrolRange = 0;
    float walkActionSpeed = 0;
    int DeathEffect = 0, BeatingEffect = 0;
    engine::Vector3 HeadBloodOffset;
    float Volume = 0;  // the radius of its body
    engine::Vector3 HeadEffectOffset;
};

struct TemplateMonster : Rows<AMonsterDataClient>, Registry<TemplateMonster> {
    const AMonsterDataClient* GetMonsterByID(int id) const { return Find(id); }
};
struct AMonsterDataLoader {
    static const ACreatureData* GetMonsterByContentID(int id);
};

/// The stats of one kind of monster at one level.
struct AMonsterParamData {
    int paramType = 0, level = 0;
    int phyAtt = 0, phyDef = 0, skillAtt = 0, skillDef = 0, hp = 0;
    int truDam = 0, redDam = 0, crit = 0, criRes = 0, critDam = 0;
    int phyStrength = 0, intelli = 0, perDamage = 0;
};
class AMonsterParamLoader : public Registry<AMonsterParamLoader> {
public:
    bool OnAddData(const AMonsterParamData& data);
    const AMonsterParamData* OnGetData(int paramType, int level) const;

private:
    std::map<std::pair<int, int>, AMonsterParamData> dData;
};

/// When a monster does something beside striking: below that part of its life, at each loss of as much, after so many
/// hits taken, after so many strikes.
namespace CONDITON_TYPE {

inline constexpr char HP[] = "hp", HPDROP[] = "hpdrop", HURT[] = "hurt", ATTACK[] = "attack";

}  // namespace CONDITON_TYPE

/// And what it does then.
namespace EVENT_TYPE {

inline constexpr char SKILL[] = "skill", TALK[] = "talk", BUFF[] = "buff";

}  // namespace EVENT_TYPE

/// One such rule.
struct struct_ai {
    int id = 0;
    std::string condition;  // a CONDITON_TYPE
    float condition_num = 0;
    std::string to_event;  // an EVENT_TYPE
    int event_num = 0;     // the row of that
};
struct TemplateAI : Rows<struct_ai>, Registry<TemplateAI> {
    const struct_ai* GetAI(int id) const { return Find(id); }
};
struct struct_aiplane {
    int id = 0;
    std::string conditions;  // ids, with "," between them
};
struct TemplateAIPlane : Rows<struct_aiplane>, Registry<TemplateAIPlane> {
    const struct_aiplane* GetAIPlane(int id) const { return Find(id); }
};
struct MonsterTalkStruct {
    int iID = 0;
    std::string iContent;
};
struct TemplateMonsterTalk : Rows<MonsterTalkStruct>, Registry<TemplateMonsterTalk> {
    const MonsterTalkStruct* GetMonsterTalkStructByID(int id) const { return Find(id); }
};

// Two registries for the server, which no table of this client fills.

struct AWorldBossData {
    int id = 0, bossID = 0, level = 0, sceneID = 0;
};
struct AWorldBossDataLoader : Rows<AWorldBossData>, Registry<AWorldBossDataLoader> {
    /// One of those for that level and below; nothing when there is none.
    const AWorldBossData* OnGetRandomData(int level) const;
};

struct AMultiPkMonsterData {
    int id = 0, contentID = 0, priority = 0;
    std::string pos;
    int camp = 0;
    bool bEndWhenDead = false;
    int extraParamLevel = 0;
};
struct AMultiPkMonsterLoader : Rows<AMultiPkMonsterData>, Registry<AMultiPkMonsterLoader> {
    std::unordered_map<int, std::vector<engine::Vector3>> dCampBornPos;
    engine::Vector3 OnGetCampPos(int camp) const;  // one of them, or the origin
    std::vector<engine::Vector3> OnGetPosList(int camp) const;
};
