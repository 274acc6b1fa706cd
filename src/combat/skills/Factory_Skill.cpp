/*
 * Maps a skill number to the component that performs it and, where the skill runs as data, to its
 * plan. CreateSkill, PlanOf and IsSkillOf search the same constant table, so a number without a
 * row can't be created, has no plan and belongs to no profession.
 */
#include "combat/skills/Factory_Skill.h"

#include "actors/States.h"
#include "combat/skills/Gunner.h"
#include "combat/skills/NormalAttack.h"
#include "combat/skills/Soldier.h"
#include "combat/skills/Wizard.h"
#include "data/Skills.h"

using engine::Node;
using engine::Ref;

namespace {

// The plan is a template argument, so each row gets a plain function pointer of its own. It is
// stored right after Add, because Skill_Steps reads plan without a null check.
template <class Skill, const SkillPlan& plan>
Ref<Skill_Base> Plan(Node& player) {
    const Ref<Skill> skill = player.Add<Skill>();
    skill->plan = &plan;
    return skill;
}
template <class Skill>
Ref<Skill_Base> Add(Node& player) {
    return player.Add<Skill>();
}

struct Row {
    int id;
    Ref<Skill_Base> (*create)(Node& player);
    const SkillPlan* plan = nullptr;
};
template <class Skill, const SkillPlan& plan>
constexpr Row Planned(int id) {
    return {id, Plan<Skill, plan>, &plan};
}
constexpr Row skills[] = {
    Planned<Skill_Steps, jumpHack>(1),
    Planned<Skill_Steps, fiveStrikes>(2),
    Planned<Skill_Soldier_Swirl, swirl>(3),
    Planned<Skill_Steps, tornado>(4),
    Planned<Skill_Steps, wave>(6),
    Planned<Skill_Steps, crazyRose>(7),
    Planned<Skill_Steps, shadowCut>(8),
    Planned<Skill_Gunner_Pull, pull>(9),
    {11, Add<Skill_Wizard_Ball>},
    {12, Add<Skill_Wizard_Fire>},
    {13, Add<Skill_Wizard_Ice>},
    {14, Add<Skill_Wizard_FlashBlast>},
    Planned<Skill_Normal, soldierAttack>(100001),
    Planned<Skill_Normal, gunnerAttack>(100002),
    Planned<Skill_Wizard_Normal, wizardAttack>(100003),
};

}  // namespace

Ref<Skill_Base> Factory_Skill::CreateSkill(int id, Node& player) {
    const auto found = std::ranges::find(skills, id, &Row::id);
    // Skills are compared by number: a different skill on the player doesn't stop this one from
    // being created.
    const std::vector<Ref<Skill_Base>> running = player.GetAll<Skill_Base>();
    const bool isRunning = std::ranges::any_of(running, [id](const Ref<Skill_Base>& skill) { return skill->Id == id; });
    if (found == std::end(skills) || isRunning) return {};
    const Ref<Skill_Base> skill = found->create(player);
    skill->Id = id;
    State_Auto::BreakAutoGo(player);
    return skill;
}

const SkillPlan* Factory_Skill::PlanOf(int id) {
    const auto found = std::ranges::find(skills, id, &Row::id);
    return found == std::end(skills) ? nullptr : found->plan;
}

bool Factory_Skill::IsSkillOf(int id, Occupation occupation) {
    const ASkillData* const skill = ASkillDataLoader::Instance().LookupSkillByID(id);
    // The loaded entry decides when there is one. Otherwise the number itself does: 100002 -
    // 100000 gives profession 2.
    const int profession = skill ? skill->iOccupation : id - normalAttack;
    return profession == int(occupation) && std::ranges::find(skills, id, &Row::id) != std::end(skills);
}
