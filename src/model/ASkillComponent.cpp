#include "model/ASkillComponent.h"

#include <fmt/format.h>

#include "core/typeParser.h"
#include "engine/Log.h"
#include "protocol/common.h"

namespace {

constexpr char skillHurt[] = "SkillHurt";

}  // namespace

ASkill::ASkill(int contentID)
    : contentID(contentID), data(DataSet::Keep(ASkillDataLoader::Instance().LookupSkillByID(contentID))) {}

float ASkill::GetHurtPercentage() const { return (data ? data->GetPropValue(skillHurt) : 0) + hurtAddition; }

void ASkill::AddValue(std::string_view sName, float fAdd) {
    if (sName == skillHurt) hurtAddition += fAdd;
}

std::string ASkill::ToDBString() const {
    return fmt::format("{}-{}-{}-{}-{}", contentID, int(quality), level, strenSuccessTimes, hurtAddition);
}

bool ASkill::InitFromDBString(std::string_view dbString) {
    const auto parts = typeParser::Split(dbString, '-');
    if (parts.size() < 5) return false;
    *this = ASkill(typeParser::intParse(parts[0], -1));
    quality = EPropQuality(typeParser::intParse(parts[1], -1));
    level = typeParser::intParse(parts[2], -1);
    strenSuccessTimes = typeParser::intParse(parts[3], -1);
    // All that is left: a tiny number is written as "1e-05".
    hurtAddition = typeParser::floatParse(dbString.substr(std::size_t(parts[4].data() - dbString.data())), -1);
    return true;
}

const ASkill* ASkillComponent::LookSkillByID(int iSkillID) const {
    const auto found = std::ranges::find(skills, iSkillID, &ASkill::contentID);
    return found == skills.end() ? nullptr : &*found;
}

void ASkillComponent::OnReceiveSkillUpdate(const GCSkillUpdateData& su) {
    for (const auto& [id, quality, level, successTimes, hurt, unknownFields] : su.skills) {
        const auto held = std::ranges::find(skills, id, &ASkill::contentID);
        ASkill& skill = held == skills.end() ? skills.emplace_back(id) : *held;
        skill.quality = EPropQuality(quality);
        skill.level = level;
        skill.strenSuccessTimes = successTimes;
        skill.hurtAddition = hurt;
    }
}

void ASkillComponent::PrintStatus() const {
    engine::log::Info("SkillCount:{}", skills.size());
    for (const ASkill& skill : skills) engine::log::Info("{}", skill.ToDBString());
}
