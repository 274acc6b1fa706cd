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
};
constexpr Row skills[] = {
    {1, Plan<Skill_Steps, jumpHack>},
    {2, Plan<Skill_Steps, fiveStrikes>},
    {3, Plan<Skill_Soldier_Swirl, swirl>},
    {4, Plan<Skill_Steps, tornado>},
    {6, Plan<Skill_Steps, wave>},
    {7, Plan<Skill_Steps, crazyRose>},
    {8, Plan<Skill_Steps, shadowCut>},
    {9, Plan<Skill_Gunner_Pull, pull>},
    {11, Add<Skill_Wizard_Ball>},
    {12, Add<Skill_Wizard_Fire>},
    {13, Add<Skill_Wizard_Ice>},
    {14, Add<Skill_Wizard_FlashBlast>},
    {100001, Plan<Skill_Normal, soldierAttack>},
    {100002, Plan<Skill_Normal, gunnerAttack>},
    {100003, Plan<Skill_Wizard_Normal, wizardAttack>},
};

}  // namespace

Ref<Skill_Base> Factory_Skill::CreateSkill(int id, Node& player) {
    const auto found = std::ranges::find(skills, id, &Row::id);
    const std::vector<Ref<Skill_Base>> running = player.GetAll<Skill_Base>();
    const bool isRunning = std::ranges::any_of(running, [id](const Ref<Skill_Base>& skill) { return skill->Id == id; });
    if (found == std::end(skills) || isRunning) return {};
    const Ref<Skill_Base> skill = found->create(player);
    skill->Id = id;
    State_Auto::BreakAutoGo(player);
    return skill;
}

bool Factory_Skill::IsSkillOf(int id, Occupation occupation) {
    const ASkillData* const skill = ASkillDataLoader::Instance().LookupSkillByID(id);
    const int profession = skill ? skill->iOccupation : id - normalAttack;
    return profession == int(occupation) && std::ranges::find(skills, id, &Row::id) != std::end(skills);
}
