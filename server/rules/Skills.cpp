// How skills grow, at the prices that their screen shows.
#include "protocol/skills.h"

#include "Rules.h"
#include "model/SkillGrowth.h"
#include "rules/Missions.h"

using namespace ParamNameDefs;

namespace {

/// As many as he can pay for, and at least the next one.
SkillSteps StepsFor(const Avatar& avatar, const ASkill& skill, int most) {
    SkillSteps steps = StaticFuns::NextStep(skill);
    for (int count = 2; count <= most; ++count) {
        SkillSteps more = StaticFuns::CalUtmostCost(skill, avatar.GetLevel(), count);
        const bool isPaid = more.gold <= avatar.GetGold() && more.skillPoints <= avatar.GetSkillPoint();
        if (more.count < count || !isPaid) break;
        steps = std::move(more);
    }
    return steps;
}

GCSkillStrengthenResult SkillStrengthen(Player& player, const CGSkillStrengthenRequest& request) {
    using enum GCSkillStrengthenResult::EResult;
    const Avatar& avatar = player.avatar;
    const ASkill* const skill = avatar.skillComponentClient.LookSkillByID(request.iSkillID);
    const bool isMany = request.iCount > 1;
    if (!skill || request.iCount < 1) return {Fail};
    const auto& vips = AVipDataLoader::Instance();
    if (isMany && vips.GetVipValue(avatar.GetVipLevel(), EVipWelfare::canSkillStrenth10) != 1) return {LowVip};
    if (!StaticFuns::AllowsStep(*skill, avatar.GetLevel())) return {MustLessThanAvatarLevel};
    const SkillSteps steps = StepsFor(avatar, *skill, request.iCount);
    if (steps.count == 0) return {BeMaxLevel};
    if (avatar.GetSkillPoint() < steps.skillPoints) return {NotEnoughSkillPoint};
    if (!player.Pay(Gold, steps.gold)) return {NotEnoughGold};
    player.Pay(SkillPoint, steps.skillPoints);
    player.Update(GCSkillUpdateData{{ToRecord(steps.skill)}});
    for (int i = 0; i < steps.count; ++i) Missions::Done(player, EMissionConditionType::DailyStrengthSkill);
    return {Success};
}

const Rules skillsRules{SkillStrengthen};

}  // namespace
