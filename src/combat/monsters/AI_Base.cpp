/*
 * Ten times a second AI_Manager goes over the scene's monsters twice: first to count them by party
 * and kind and to list each party's opponents once, then to let each enabled mind act on the
 * finished numbers. A mind runs its AI_Condition rules first, since they may change its next skill
 * and its reach, and then chases or patrols by its TargetPlayer. It strikes at any opponent in
 * reach, not only at that target. Tags on the node are the state that all of this shares: they
 * tell what the monster is busy with and hold back the next step.
 */
#include "combat/monsters/AI_Base.h"

#include <map>

#include "combat/Queries.h"
#include "combat/effects/BuffView.h"
#include "combat/monsters/MonsterTags.h"
#include "combat/monsters/Monster_Base.h"
#include "core/ApiRandom.h"
#include "data/Monsters.h"
#include "data/Skills.h"
#include "engine/Physics.h"
#include "scene/Data_SceneObjs.h"

using engine::Collider;
using engine::Node;
using engine::Ref;

namespace {

/// Of all other sides, in the order in which they became active. Whoever looked around by himself would meet his whole
/// crowd each time.
std::vector<Ref<Collider>> OpponentsOf(PARTY party) {
    std::vector<Ref<Collider>> opponents;
    for (const Ref<Collider>& collider : engine::ActiveColliders()) {
        const Ref<Data_Body> body = collider ? collider->node.Get<Data_Body>() : nullptr;
        if (body && body->Party != party) opponents.push_back(collider);
    }
    return opponents;
}

}  // namespace

void AI_Manager::FirstFrame() { Every(0.1f, 0.1f, &AI_Manager::AIUpdate); }

void AI_Manager::AIUpdate() {
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    if (!scene) return;
    const Nodes all = scene->GetUseMonsterAI();
    struct Side {
        std::vector<Ref<Collider>> opponents;
        std::map<int, int> kinds;  // how many of each
    };
    std::map<PARTY, Side> sides;
    for (const Ref<Node>& one : all) {
        const Ref<Data_Monster> data = one->Get<Data_Monster>();
        const auto [side, isNew] = sides.try_emplace(data->Party);
        if (isNew) side->second.opponents = OpponentsOf(data->Party);
        // The count must be complete before the first mind runs, as CalActive makes its odds from
        // it. Monsters whose mind is switched off are counted too.
        ++side->second.kinds[data->Id];
    }
    for (const Ref<Node>& one : all) {
        const Ref<AI_Base> mind = one && one->IsActiveInScene() ? one->Get<AI_Base>() : nullptr;
        if (!mind || !mind->IsEnabled()) continue;
        const Ref<Data_Monster> data = one->Get<Data_Monster>();
        Side& side = sides[data->Party];
        engine::Guard(*mind, "AIUpdate", [&] { mind->AIUpdate(side.opponents, side.kinds[data->Id]); });
    }
}

// Needs a Monster_Base on the node already, which is why the factory adds Monster_Near before
// AI_Base.
void AI_Base::Created() { node.Get<Monster_Base>()->GoIdle(); }

void AI_Base::AIUpdate(const std::vector<Ref<Collider>>& opponents, int alike) {
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    if (!data->IfAttack || node.Get<Tag_Hit>() || node.Get<Tag_Birthday>()) return;
    // Rules come before the next check, so they also fire while Tag_Buff_xuanyun keeps the monster
    // from moving and striking.
    for (const Ref<AI_Condition>& rule : node.GetAll<AI_Condition>()) rule->Run();
    if (node.Get<Tag_Buff_xuanyun>()) return;
    if (!StaticFuns::IsAlive(TargetPlayer)) return GotoPatrol();
    if (data->HP() <= 0 || node.Get<Tag_AttackPatrol>()) return;
    if (Distance(node.Position(), TargetPlayer->Position()) < data->TraceRange) {
        node.Get<Monster_Base>()->GoChase(*TargetPlayer);
    } else {
        GotoPatrol();
    }
    // Reach is tested against the other's collider, so a wide body is hit at its edge. AttackRange
    // may have been changed by a rule a moment ago.
    const engine::Shape around{node.Position(), {}, {}, data->AttackRange};
    for (const Ref<Collider>& other : opponents) {
        // The list was made before any mind of this tick ran, so a collider in it may have been
        // switched off since.
        if (!other || !other->IsActive() || !Overlap(around, other->WorldShape())) continue;
        // Tag_Skill is looked up anew for each opponent: once a skill has begun, the rest of the
        // list is passed over.
        if (!StaticFuns::IsAlive(Ref<Node>(other->node)) || node.Get<Tag_Skill>()) continue;
        if (!CalActive(alike)) {
            GotoAttackPatrol();
        } else {
            StaticFuns::TurnTo(node, other->node.Position());
            node.Get<Monster_Base>()->GoAttack();
        }
    }
}

/// Of a crowd of one kind only some strike at a time.
bool AI_Base::CalActive(int alike) const {
    if (node.Get<Data_Monster>()->MonsterType == TYPE_MONSTER::Pet) return true;
    if (node.Get<Tag_AttackPatrol>()) return false;
    // Up to six of a kind strike freely; beyond that the chance falls. With 12 alike it is 6 / 12
    // * 100 = 50 in a hundred, with 8 it is 75. A count of 0 is taken as 1, against a division by
    // zero.
    return ApiRandom::Instance().Next(100) < int(6.f / float(std::max(alike, 1)) * 100);
}

void AI_Base::GotoPatrol() {
    if (!node.Get<Tag_Hit>() && !node.Get<Tag_Patrol>() && !node.Get<Tag_AttackPatrol>()) {
        node.Get<Monster_Base>()->GoPatrol();
    }
}

// Unlike GotoPatrol it does not mind Tag_Patrol, so a common patrol can turn into this one.
void AI_Base::GotoAttackPatrol() {
    if (!node.Get<Tag_Hit>() && !node.Get<Tag_AttackPatrol>()) node.Get<Monster_Base>()->GoAttackPatrol();
}

// ---- rules

void AI_Condition::Run() {
    // When Act returns false, nothing is noted down and the rule stays due for the next tick.
    if (node.Get<Tag_Hit>() || !IsDue() || !Act()) return;
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    switch (when) {
        case When::Hp: return engine::Destroy(Ref<Component>(*this));  // once in its life
        // Counting starts again from the present amount, not from the threshold. With 1000 life
        // and a value of 0.2, a first drop of 250 makes the rule come true, and the next time is
        // at 450, not at 400.
        case When::HPDrop: before = data->BloodReduceAmount; break;
        case When::Hurt: before = float(data->SufferAttackCount); break;
        case When::Attack: before = float(data->DoAttackCount); break;
    }
}

bool AI_Condition::IsDue() {
    const Ref<Data_Monster> data = node.Get<Data_Monster>();
    switch (when) {
        // With 1000 life and a value of 0.3 it is due below 300, not at 300 itself.
        case When::Hp: return data->HP() < data->HPMax() * ConditionValue;
        case When::HPDrop: return data->BloodReduceAmount - before >= data->HPMax() * ConditionValue;
        case When::Hurt: return float(data->SufferAttackCount) - before >= ConditionValue;
        case When::Attack: return float(data->DoAttackCount) - before >= ConditionValue;
    }
    return false;
}

/// False for an event that nobody knows.
bool AI_Condition::Act() {
    if (ToEvent == EVENT_TYPE::SKILL) {
        const Ref<Data_Monster> data = node.Get<Data_Monster>();
        const MonsterSkillStruct* const skill = TemplateMonsterSkill::Instance().GetMonsterSkillByID(EventId);
        // An unknown skill, or one that does not outrank the pending one, still counts as done. So
        // an Hp rule is used up by it.
        if (!skill || skill->iPriority <= data->NextSkillPriority) return true;
        data->NextSkillID = EventId;
        // The reach goes with the skill, so that the monster walks up close enough for what it
        // will use next.
        data->AttackRange = skill->fAttackRange;
    } else if (ToEvent == EVENT_TYPE::TALK) {
        node.Get<Monster_Base>()->Talk(EventId);
    } else if (ToEvent == EVENT_TYPE::BUFF) {
        node.Get<Buff_Base>()->AddBuff(EventId);
    } else {
        return false;
    }
    return true;
}

// ---- targets

void AI_EnsureAim::FirstFrame() { Every(1, 10, &AI_EnsureAim::GetAim); }

void AI_EnsureAim::GetAim() {
    // Needs an AI_Base on the same node. The choice is random, not the nearest.
    node.Get<AI_Base>()->TargetPlayer = ApiRandom::AnyOf(StaticFuns::Opponents(node, false));
}

void AI_WalkStraightly::FirstFrame() {
    SetAwake(false);
    // The goal is 2.8 ahead in the monster's own direction, so it must already be turned the right
    // way when this runs.
    node.GetOrAdd<engine::NavigationAgent>()->SetDestination(node.ToWorld({0, 0, 2.8f}));
    After(2.6f, &AI_WalkStraightly::SetAiTrue);
}

void AI_WalkStraightly::SetAwake(bool isAwake) {
    // AI_Manager passes over a mind that is switched off, so nothing disturbs the walk.
    if (const Ref<AI_Base> mind = node.Get<AI_Base>()) mind->SetEnabled(isAwake);
    if (const Ref<engine::BoxCollider> box = node.Get<engine::BoxCollider>()) box->SetEnabled(isAwake);
}

void AI_WalkStraightly::SetAiTrue() {
    SetAwake(true);
    engine::Destroy(Ref<Component>(*this));
}
