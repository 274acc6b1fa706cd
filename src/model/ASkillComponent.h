// The skills of an avatar and how far each has grown.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/Skills.h"

struct GCSkillUpdateData;

struct ASkill {
    explicit ASkill(int contentID = 0);

    /// Of the damage that the skill does.
    float GetHurtPercentage() const;
    /// For a trial: "SkillHurt" is the only value that grows by fractions.
    void AddValue(std::string_view sName, float fAdd);

    std::string ToDBString() const;
    /// False, with nothing changed, when the text holds fewer than five values.
    bool InitFromDBString(std::string_view dbString);

    int contentID = 0;
    std::shared_ptr<const ASkillData> data;  // nothing when no table has it
    EPropQuality quality = EPropQuality::White;
    int level = 0, strenSuccessTimes = 0;
    float hurtAddition = 0;
};

class ASkillComponent {
public:
    /// Nothing when the avatar doesn't have it.
    const ASkill* LookSkillByID(int iSkillID) const;
    /// In order of arrival.
    const std::vector<ASkill>& AllSkills() const { return skills; }

    void OnReceiveSkillUpdate(const GCSkillUpdateData& su);
    /// For testers, in the log: each skill as it is stored.
    void PrintStatus() const;

private:
    std::vector<ASkill> skills;
};
