/*
 * Reckons what one hit takes, makes monsters out of table records or avatars, and runs the buffs
 * that change a creature's parameters over time. A hit goes from the attacker's HitTarget to the
 * target's HitBy, which gathers both sides' parameters into a Hit for GetHurt; the result is only
 * returned here, and no life is taken off. Buffs start in AddBuff, move on with OnTick and write
 * through the owner's BuffAddParamValue. Monsters do change by that call, so a buffed parameter
 * counts in the next hit.
 */
#include "model/ACreatureBase.h"

#include <limits>

#include "model/AAvatarCommon.h"

namespace {

constexpr int worldBossPerDamage = 5;

/// As the rules cut numbers: towards zero, and at the ends of what an integer holds.
int Truncate(float value) {
    // 2 to the power of 31, which a float holds exactly while the greatest int it can't. Casting a
    // float outside the range of int, or one that is no number, is undefined, so those cases are
    // settled before the cast.
    constexpr float limit = 2147483648.0f;
    if (std::isnan(value)) return 0;
    if (value >= limit) return std::numeric_limits<int>::max();
    return value <= -limit ? std::numeric_limits<int>::min() : int(value);
}

using namespace ParamNameDefs;
constexpr ParamDef monsterParams[] = {{BaTi}, {XuanYun}, {PhyAtt}, {PhyDef}, {SkillAtt},   {SkillDef}, {CurHp},
                                      {Hp},   {TruDam},  {Crit},   {CriRes}, {CritDamage}, {RedDam},   {PerDamage}};

}  // namespace

ACreatureBase::ACreatureBase(const ParamTable& table) : AGameObj(table) {}
ABuffComponent::ABuffComponent(ACreatureBase& owner) : owner(owner) {}

// A creature without a living master falls back to itself, and the cast then gives null unless it
// is an avatar. The avatar must be owned by a shared_ptr, or the lock finds nothing.
std::shared_ptr<AAvatarCommon> ACreatureBase::masterAvatar() {
    const auto master = mMasterAvatar.lock();
    return std::dynamic_pointer_cast<AAvatarCommon>(master ? master : weak_from_this().lock());
}

int ACreatureBase::GetHurt(const Hit& hit, bool& bCrit) {
    float hurt;
    if (hit.perDamage != 0) {
        // A share of life passes over attack, defense and true damage alike; only a critical hit
        // still changes it. With 20000 life and 5 per cent it is 1000.
        hurt = float(hit.targetHp) * hit.perDamage * 0.01f;
    } else {
        const float times = hit.percent != 0 ? hit.percent : 1;
        // Defense of 3300 halves the damage, and more of it never quite stops it. Damage 1000
        // against that gives 500; with damred 50, trudam 20 and rdm 5 the hit is 1 + 470 - 2 =
        // 469.
        const float damage = times * hit.damage * (1 - hit.defense / (hit.defense + 3300));
        hurt = float(hit.rdm % 4) + (damage - hit.damred + hit.trudam) + -2.0f;
    }
    // Chance in ten thousandths, to compare with rdm: cri 10000 against crires 0 gives 5000. With
    // critdam 50 the hit of 469 then counts 2.5 times and is cut to 1172.
    const float chance = (1 - hit.crires / (hit.crires + 10000)) * (hit.cri / (hit.cri + 10000)) * 10000;
    bCrit = float(hit.rdm) < chance;
    if (bCrit) hurt *= hit.critdam / 100 + 2;
    return hurt >= 1 ? Truncate(hurt) : 1;
}

int ACreatureBase::HitTarget(ACreatureBase* target, bool& bCrit, int skillID, const std::vector<int>& skillArgs) {
    bCrit = false;
    // Results below 0 tell why there was no fight. They can't be mistaken for damage, as GetHurt
    // gives at least 1.
    return target ? target->HitBy(*this, bCrit, skillID, skillArgs) : -1;
}

int ACreatureBase::HitBy(ACreatureBase& attacker, bool& bCrit, int, const std::vector<int>&) {
    bCrit = false;
    // Creatures without a monster record, such as avatars, get no further here; AAvatarCommon has
    // its own HitBy.
    if (!creatureData) return -2;
    if (!attacker.creatureData) return -3;
    if (creatureData->isRealAvatar) return -4;
    const auto of = [](const ACreatureBase& creature, ParamName name) {
        return float(creature.GetIntParamValue(name));
    };
    return GetHurt({.damage = of(attacker, PhyAtt),
                    .trudam = of(attacker, TruDam),
                    .cri = of(attacker, Crit),
                    .critdam = of(attacker, CritDamage),
                    .defense = of(*this, PhyDef),
                    .damred = of(*this, RedDam),
                    .crires = of(*this, CriRes),
                    .perDamage = of(*this, PerDamage),
                    .targetHp = GetIntParamValue(Hp)},
                   bCrit);
}

AMonster::AMonster()
    : ACreatureBase([]() -> const ParamTable& {
          // Static, so that the table is built once, for the first monster, and the reference
          // stays valid after the lambda returns.
          static const ParamTable table(monsterParams);
          return table;
      }()) {}

std::shared_ptr<AMonster> AMonster::Born(std::shared_ptr<const AMonsterDataClient> d, int level,
                                         std::int64_t instanceID) {
    static std::int64_t startID = 10000;
    const AMonsterParamData* const stats = d ? AMonsterParamLoader::Instance().OnGetData(d->paramType, level) : nullptr;
    if (!stats) return nullptr;
    // The constructor is private, out of reach of make_shared.
    const std::shared_ptr<AMonster> monster(new AMonster);
    monster->mInstanceID = instanceID ? instanceID : startID++;
    const std::pair<ParamName, int> values[] = {{Hp, stats->hp},
                                                {ParamNameDefs::CurHp, stats->hp},
                                                {PhyAtt, stats->phyAtt},
                                                {PhyDef, stats->phyDef},
                                                {SkillAtt, stats->skillAtt},
                                                {SkillDef, stats->skillDef},
                                                {TruDam, stats->truDam},
                                                {Crit, stats->crit},
                                                {CriRes, stats->criRes},
                                                {RedDam, stats->redDam},
                                                {CritDamage, stats->critDam},
                                                {PerDamage, stats->perDamage}};
    for (const auto& [name, value] : values) monster->SetParamValue(name, value);
    // Has to follow the loop, which would otherwise put the table's value back. Each hit on a
    // world boss then takes 5 per cent of its full life before any critical factor.
    if (d->MonsterType == TYPE_MONSTER::WorldBoss) monster->SetParamValue(PerDamage, worldBossPerDamage);
    monster->creatureData = std::move(d);
    return monster;
}

std::shared_ptr<AMonster> AMonster::Born(AAvatarCommon& avatar) {
    const std::shared_ptr<AMonster> monster(new AMonster);
    monster->mInstanceID = avatar.AvatarID;
    monster->mMasterAvatar = avatar.weak_from_this();
    // An empty record, needed because HitBy turns away either side that has none.
    monster->creatureData = std::make_shared<AMonsterDataClient>();
    monster->SetParamValue(Hp, avatar.GetHp());
    for (const ParamName stat : {PhyAtt, PhyDef, SkillAtt, SkillDef, TruDam, Crit, CriRes, RedDam, CritDamage}) {
        monster->SetParamValue(stat, avatar.GetIntParamValue(stat));
    }
    return monster;
}

ABuff::ABuff(std::shared_ptr<const ABuffData> data, ACreatureBase& owner) : data(std::move(data)), owner(owner) {
    const ABuffData& buff = *this->data;
    if (buff.iEffectTime == 1) {
        Apply(GetTotalValue());
        fSepTime = float(buff.iLastTime);
        // Counts steps here, while the record's iLastTime is in seconds: 10 seconds and an
        // iEffectTime of 5 make 5 steps, 2 seconds apart.
        iLastTime = 1;
    } else {
        iLastTime = buff.iEffectTime;
        fSepTime = float(buff.iLastTime) / float(buff.iEffectTime);
    }
}

float ABuff::GetTotalValue() const {
    // Read anew at every step, so a change of the related parameter alters the steps that follow.
    // A value of 1000 at 0.25 plus 50 gives 300.
    const float related = float(owner.GetIntParamValue(data->sRelatedParamName));
    return std::trunc(related * data->fRelatedPercentage + float(data->iValue));
}

void ABuff::Apply(float value) {
    owner.BuffAddParamValue(data->sEffectedParamName, Truncate(value));
    // Sums the cut amounts, so that OnDestroy takes back exactly what was asked for.
    iEffectedValue += Truncate(value);
}

bool ABuff::OnTick(float fDeltaSecond) {
    // Tested before the time moves on, so a buff ends on the tick after its last step.
    if (iLastTime <= 0) {
        OnDestroy();
        return false;
    }
    pastTime += fDeltaSecond;
    if (pastTime <= fSepTime) return true;
    // What went beyond the interval is dropped, and one tick makes one step at most, however long
    // it was.
    pastTime = 0;
    --iLastTime;
    // Each step is cut by itself: 100 in 3 steps adds 33 three times, 99 in all.
    Apply(GetTotalValue() / float(data->iEffectTime));
    return true;
}

void ABuff::OnDestroy() {
    // The sum is set to 0 as it is taken back, so a second call changes nothing.
    if (data->iParamBackup >= 1) owner.BuffAddParamValue(data->sEffectedParamName, -std::exchange(iEffectedValue, 0));
}

bool ABuffComponent::AddBuff(int buffID) {
    const std::shared_ptr<const ABuffData> data = DataSet::Keep(ABuffDataLoader::Instance().OnGetData(buffID));
    if (!data) return false;
    const auto held = dBuffs.find(data->iBuffType);
    // True when the new buff takes hold: its type is free, or the one there has a lower level. An
    // equal level doesn't replace it, nor start its time again.
    const bool isHeld = held == dBuffs.end() || held->second.buffData().iBuffLevel < data->iBuffLevel;
    if (isHeld) {
        ABuff buff(data, owner);  // reckons with what the old one has added
        if (held != dBuffs.end()) {
            held->second.OnDestroy();
            if (delRemoveBuff) delRemoveBuff.Call("remove buff", held->second.buffData().buffID);
            // The old entry must go first, as emplace leaves an existing key alone. Its id is read
            // before that.
            dBuffs.erase(held);
        }
        dBuffs.emplace(data->iBuffType, std::move(buff));
    }
    if (delAddBuff) delAddBuff.Call("add buff", buffID);
    return isHeld;
}

void ABuffComponent::OnTick(float fDeltaSecond) {
    // Ended buffs are gathered first, because erasing within the loop would invalidate its
    // iterator. They have already taken back their values in their own OnTick.
    std::vector<int> ended;
    for (auto& [type, buff] : dBuffs) {
        if (!buff.OnTick(fDeltaSecond)) ended.push_back(type);
    }
    for (const int type : ended) {
        const int buffID = dBuffs.at(type).buffData().buffID;
        if (delRemoveBuff) delRemoveBuff.Call("remove buff", buffID);
        dBuffs.erase(type);
    }
}

void ABuffComponent::ClearBuff() {
    // Dropping the entries alone would leave their values in the owner, as no destructor of ABuff
    // takes them back.
    for (auto& [type, buff] : dBuffs) buff.OnDestroy();
    dBuffs.clear();
}
