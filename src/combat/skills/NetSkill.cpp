/*
 * Queues the actions reported for another player and replays them on his character. SaveData
 * checks an action before it gets into the queue, and the later code relies on that when it
 * indexes the arguments. PerFrame takes the front action, starts the skill or dodge, and corrects
 * direction and place. An action whose skill can't start yet stays in front and holds back those
 * behind it, which keeps their order.
 */
#include "combat/skills/NetSkill.h"

#include "actors/Input_Ctr.h"
#include "actors/Profession_Base.h"
#include "actors/PvPReal.h"
#include "actors/States.h"
#include "combat/FightPool.h"
#include "combat/effects/WizardBullets.h"
#include "combat/skills/Factory_Skill.h"
#include "combat/skills/NormalAttack.h"
#include "combat/skills/Wizard.h"
#include "scene/Data_SceneObjs.h"
#include "scene/Floor.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;
using EType = CGCombatActionRequest::EType;

namespace {

constexpr std::size_t strikes = 4, volleySize = 3;

// The six floats are a place followed by a direction; IsPossible has made sure that there are
// exactly six.
Vector3 PlaceOf(const CGCombatActionRequest& action) { return {action.fargs[0], action.fargs[1], action.fargs[2]}; }
Vector3 WayOf(const CGCombatActionRequest& action) { return {action.fargs[3], action.fargs[4], action.fargs[5]}; }

/// A player, or else a tower.
Ref<Node> FindFighter(std::int64_t id) {
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    if (const Ref<Node> player = scene->GetPeopleObject(id)) return player;
    for (const Ref<Node>& one : scene->GetPartyOtherAll({})) {
        const Ref<Data_Base> data = one->Get<Data_Base>();
        if (data && data->instanceId == id) return one;
    }
    return {};
}

}  // namespace

bool NetSkill::SaveData(const CGCombatActionRequest& action) {
    constexpr std::size_t most = 16;  // nobody is that far behind
    if (SkillNormal.size() >= most || !StaticFuns::IsAlive(node) || !IsPossible(action)) return false;
    SkillNormal.push_back(action);
    return true;
}

// A volley must be the fire skill with exactly three bullet numbers and at most three targets.
// Anything else must be a start with at least two integers, as the second one names the strike.
bool NetSkill::IsPossible(const CGCombatActionRequest& action) const {
    if (action.fargs.size() != 6) return false;
    if (!Input_Ctr::IsPlace(PlaceOf(action)) || !Input_Ctr::IsPlace(WayOf(action))) return false;
    const bool isKnown = Factory_Skill::IsSkillOf(action.skillID, node.Get<Profession_Base>()->occupation);
    if (action.eType == EType::Bullet) {
        return isKnown && action.skillID == Skill_Wizard_Fire::id && action.iargs.size() == volleySize &&
               action.i64args.size() <= volleySize;
    }
    if (action.eType != EType::EStart || action.iargs.size() < 2) return false;
    // The cast also rejects negative strikes: -1 becomes a huge number, so just 0 to 3 pass.
    return action.skillID == StaticFuns::DodgeIdForRealtimePvp || (isKnown && std::size_t(action.iargs[1]) < strikes);
}

void NetSkill::PerFrame() {
    constexpr float tooFar = 5;
    if (!StaticFuns::IsAlive(node)) return ClearSkill();
    if (SkillNormal.empty()) return;
    // A reference into the queue, so the action may be popped only after its last use.
    const CGCombatActionRequest& action = SkillNormal.front();
    const Vector3 place = PlaceOf(action), way = WayOf(action);
    if (action.skillID == StaticFuns::DodgeIdForRealtimePvp) {
        RealtimePvpDodge(place + way * 2);
    } else if (NetPlayerAttack(action)) {
        StaticFuns::TurnTo(node, node.Position() + way);
        // Small differences are left alone: 4 units off he stays, 6 units off he is moved,
        // provided there is floor at that place.
        const auto floor = Distance(node.Position(), place) > tooFar ? StaticFuns::GetFloorPoint(place) : std::nullopt;
        if (floor) node.SetPosition(*floor);
    } else {
        return;  // he still uses that skill
    }
    SkillNormal.pop_front();
}

/// A wizard who is away for a moment comes back to what is left; the dead don't.
void NetSkill::Disabled() {
    if (!StaticFuns::IsAlive(node)) ClearSkill();
}

bool NetSkill::NetPlayerAttack(const CGCombatActionRequest& action) {
    // Fetched before CreateSkill, so that it means the strike already under way and not the one
    // about to be added.
    const Ref<Skill_Normal> attack = node.Get<Skill_Normal>();
    const Ref<Skill_Base> skill = Factory_Skill::CreateSkill(action.skillID, node);
    if (!skill) return false;
    RemoveTags<State_Base>(node);
    RemoveTags<State_DoubleClickFloor>(node);
    skill->IsNet = true;
    if (skill->IsNormalAttack()) {
        // The new skill begins in the next frame, so there is still time to set its first strike
        // here, and the bullets and targets below.
        node.Get<Skill_Normal>()->AttackBegin = action.iargs[1];
    } else if (attack) {
        attack->DestroyThis();
    }
    if (action.eType != EType::Bullet) return true;
    const Ref<Skill_Wizard_Fire> fire = node.Get<Skill_Wizard_Fire>();
    fire->bulletIds = action.iargs;
    // An unknown fighter gives an empty entry instead of being left out, so the targets keep their
    // positions in the list.
    std::ranges::transform(action.i64args, std::back_inserter(fire->Aim), FindFighter);
    return true;
}

void NetSkill::RealtimePvpDodge(Vector3 point) {
    // When the normal attack can't be ended, the dodge is dropped: PerFrame removes the action
    // either way.
    if (!StaticFuns::EndNormalAttack(node)) return;
    RemoveTags<Tag_Dodge>(node);
    const Ref<State_DoubleClickFloor> running = node.Get<State_DoubleClickFloor>();
    (running ? running : node.Add<State_DoubleClickFloor>())->TarPos = point;
    if (running) running->Dodge();
}

void StaticFuns::NetPlayerDestroyBullet(std::int64_t attackerID, int bulletId) {
    for (const Ref<Node>& object : Factory_WizardBulletFire.GetAll()) {
        const Ref<Wizard_Bullet> fire = object->Get<Wizard_Bullet>();
        // Every client counts its own from 1 on.
        if (fire && fire->Id == bulletId && fire->IsOf(attackerID)) return fire->End();
    }
}
