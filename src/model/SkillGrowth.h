// How a player's skill grows, for its screen, for the city's tips and for the server. A step raises its level; from the
// last level of a quality it leads to the next quality. Each costs more than the one before.
#pragma once

#include <cstdint>
#include <limits>

#include "model/ASkillComponent.h"

struct SkillSteps {
    ASkill skill;   // as it is afterwards
    int count = 0;  // none: it has grown all it can
    std::int64_t gold = 0, skillPoints = 0;
};

namespace StaticFuns {

/// Whatever isn't on one of the four buttons for skills stays off the lists, such as the usual blow.
bool UseForGuideTemp(int templateId);
/// What a step takes after `level` others.
int CalCost(float iCost, int level, float ifactor);

/// A skill can take so many steps less one as its owner has levels.
inline bool AllowsStep(const ASkill& skill, int avatarLevel) { return skill.strenSuccessTimes + 1 < avatarLevel; }
/// The next step, at the price of the quality that it leads to.
SkillSteps NextStep(const ASkill& skill);
/// All that the avatar's level allows, each at the price of the quality that it starts from. A single one costs what
/// NextStep says, since the server is asked for the same.
SkillSteps CalUtmostCost(const ASkill& skill, int avatarLevel, int most = std::numeric_limits<int>::max());

}  // namespace StaticFuns
