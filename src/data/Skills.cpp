#include "data/Skills.h"

float ASkillData::GetPropValue(const std::string& name) const { return ValueIn(vProps, name); }

bool ASkillDataLoader::AddSkillData(const std::shared_ptr<const ASkillData>& skill) {
    return m_vSkills.Add(skill->iSkillID, {skill->iSkillID, skill});
}
bool ASkillDataLoader::AddSkillQualityData(const ASkillQualityData& quality) {
    return m_vQuality.try_emplace(quality.eQuality, quality).second;
}
bool ASkillDataLoader::AddSkillStrengthenData(ASkillStrengthenData strengthen) {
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

const MonsterSkillStruct* TemplateMonsterSkill::GetMonsterSkillByID(int id) const {
    return ValueIn(mMonsterSkillDic, id).get();
}
