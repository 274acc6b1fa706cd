#include "model/SkillGrowth.h"

#include <algorithm>
#include <span>

namespace {

const ASkillQualityData* RuleOf(EPropQuality quality) {
    return ASkillDataLoader::Instance().LookupSkillQualityByQuality(quality);
}

/// Without a price.
SkillSteps OneStep(const ASkill& skill) {
    const ASkillQualityData* const rule = RuleOf(skill.quality);
    const bool isLastLevel = rule && skill.level >= rule->iMaxLevel;
    SkillSteps step{skill};
    if (!rule || !skill.data || (isLastLevel && rule->eTransformQuality == EPropQuality::Num)) return step;
    ++step.count;
    ++step.skill.strenSuccessTimes;
    ++step.skill.level;
    if (isLastLevel) {
        step.skill.level = rule->iTransformLevel;
        step.skill.quality = rule->eTransformQuality;
    }
    const auto* const gains =
        ASkillDataLoader::Instance().LookupSkillStrengthenByQuality(skill.contentID, step.skill.quality);
    if (gains) {
        for (const auto& [name, value] : gains->m_vAddtion) step.skill.AddValue(name, value);
    }
    return step;
}

void AddPrice(SkillSteps& steps, const ASkill& before, const ASkillQualityData& rule) {
    const auto cost = [&](int base, float factor) {
        return StaticFuns::CalCost(float(base), before.strenSuccessTimes, factor);
    };
    steps.gold += cost(before.data->iGoldConsumeBase, rule.fGoldConsumeIncrementFactor);
    steps.skillPoints += cost(before.data->iSkillPointConsumeBase, rule.fSPConsumeIncrementFactor);
}

}  // namespace

bool StaticFuns::UseForGuideTemp(int templateId) {
    const ASkillData* const skill = ASkillDataLoader::Instance().LookupSkillByID(templateId);
    const std::span listed = std::span(skillButtons).first(4);
    return !skill || std::ranges::find(listed, skill->sButtonName) == listed.end();
}

int StaticFuns::CalCost(float iCost, int level, float ifactor) {
    const float steps = float(level) + 2;
    const float cost = iCost * steps * steps * ifactor;
    constexpr float most = 2'147'483'520;  // the last one before what an int can't hold
    return cost > 0 ? int(std::min(cost, most)) : 0;
}

SkillSteps StaticFuns::NextStep(const ASkill& skill) {
    SkillSteps step = OneStep(skill);
    if (step.count == 0) return step;
    const ASkillQualityData* const rule = RuleOf(step.skill.quality);
    AddPrice(step, skill, rule ? *rule : *RuleOf(skill.quality));
    return step;
}

SkillSteps StaticFuns::CalUtmostCost(const ASkill& skill, int avatarLevel, int most) {
    SkillSteps all{skill};
    while (all.count < most && AllowsStep(all.skill, avatarLevel)) {
        SkillSteps step = OneStep(all.skill);
        if (step.count == 0) break;
        AddPrice(all, all.skill, *RuleOf(all.skill.quality));
        all.skill = std::move(step.skill);
        ++all.count;
    }
    return all.count == 1 ? NextStep(skill) : all;
}
