/*
 * Stores the rules for skills and looks them up: skills by id, growth rules by quality, additions
 * by skill and quality together. Adding does not overwrite; it returns whether the entry was new.
 * Lookups hand out plain pointers that own nothing, so they are good only while the loader keeps
 * the entry.
 */
#include "data/Skills.h"

#include "engine/Log.h"

namespace {

std::string NameOf(EPropQuality quality) {
    // Indexed by the enum's value, so the order must be the same as in EPropQuality.
    constexpr const char* names[] = {"White", "Green", "Blue", "Purple", "Orange", "Yellow", "Red"};
    if (quality == EPropQuality::Num) return "Num";
    // Past Red the names go on with a number: 7 gives 7 - 5, so "Red2".
    return quality <= EPropQuality::Red ? names[int(quality)] : fmt::format("Red{}", int(quality) - 5);
}

}  // namespace

float ASkillData::GetPropValue(const std::string& name) const { return ValueIn(vProps, name); }

bool ASkillDataLoader::AddSkillData(const std::shared_ptr<const ASkillData>& skill) {
    // The skill must not be null, as its id is read here. The row shares ownership with the
    // caller.
    return m_vSkills.Add(skill->iSkillID, {skill->iSkillID, skill});
}
bool ASkillDataLoader::AddSkillQualityData(const ASkillQualityData& quality) {
    return m_vQuality.try_emplace(quality.eQuality, quality).second;
}
bool ASkillDataLoader::AddSkillStrengthenData(ASkillStrengthenData strengthen) {
    // Copied out before strengthen is moved from in the next line.
    const std::pair key(strengthen.iSkillID, strengthen.eQuality);
    return m_vStrengthen.try_emplace(key, std::move(strengthen)).second;
}

const ASkillData* ASkillDataLoader::LookupSkillByID(int id) const {
    const auto* const skill = m_vSkills.Find(id);
    return skill ? skill->second.get() : nullptr;
}
const ASkillQualityData* ASkillDataLoader::LookupSkillQualityByQuality(EPropQuality quality) const {
    return FindIn(m_vQuality, quality);
}
const ASkillStrengthenData* ASkillDataLoader::LookupSkillStrengthenByQuality(int skillId, EPropQuality quality) const {
    return FindIn(m_vStrengthen, {skillId, quality});
}

void ASkillDataLoader::PrintStatus() const {
    using engine::log::Info;
    Info("All Skills:");
    for (const auto& [id, skill] : m_vSkills) {
        Info("SkillID:{}, LearnLevel:{}, Occupation:{}", id, skill->iLearnLevel, skill->iOccupation);
    }
    Info("All Skill Quality Rules:");
    for (const auto& [quality, rule] : m_vQuality) {
        Info("{},{},{},{}", NameOf(quality), rule.iMaxLevel, NameOf(rule.eTransformQuality), rule.iTransformLevel);
    }
    Info("All Skill Strengthen Rules:");
    for (const auto& [key, rule] : m_vStrengthen) Info("{}-{}", key.first, int(key.second));
}

const MonsterSkillStruct* TemplateMonsterSkill::GetMonsterSkillByID(int id) const {
    // The map keeps its own share, so the plain pointer outlives this call.
    return ValueIn(mMonsterSkillDic, id).get();
}
