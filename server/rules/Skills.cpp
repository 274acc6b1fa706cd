// How skills grow, at the prices that their screen shows.
#include "protocol/skills.h"

#include "Rules.h"
#include "model/SkillGrowth.h"
#include "rules/Missions.h"

using namespace ParamNameDefs;

namespace {

GCSkillStrengthenResult SkillStrengthen(Player& player, const CGSkillStrengthenRequest& request) {
    using enum GCSkillStrengthenResult::EResult;
    const Avatar& avatar = player.avatar;
    const ASkill* const skill = avatar.skillComponentClient.LookSkillByID(request.iSkillID);
    const bool isMany = request.iCount > 1;
    if (!skill || request.iCount < 1) return {Fail};
    const auto& vips = AVipDataLoader::Instance();
    if (isMany && vips.GetVipValue(avatar.GetVipLevel(), EVipWelfare::canSkillStrenth10) != 1) return {LowVip};
    if (!StaticFuns::AllowsStep(*skill, avatar.GetLevel())) return {MustLessThanAvatarLevel};
    const SkillSteps steps =
        isMany ? StaticFuns::CalUtmostCost(*skill, avatar.GetLevel(), request.iCount) : StaticFuns::NextStep(*skill);
    if (steps.count == 0) return {BeMaxLevel};
    if (avatar.GetSkillPoint() < steps.skillPoints) return {NotEnoughSkillPoint};
    if (!player.Pay(Gold, steps.gold)) return {NotEnoughGold};
    player.Pay(SkillPoint, steps.skillPoints);
    player.Update(GCSkillUpdateData{{ToRecord(steps.skill)}});
    Missions::Done(player, EMissionConditionType::DailyStrengthSkill);
    return {Success};
}

const Rules skillsRules{SkillStrengthen};

}  // namespace
