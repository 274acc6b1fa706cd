#include "actors/States.h"

#include "actors/Action_Base.h"
#include "actors/Skill_Base.h"
#include "actors/Wing.h"
#include "engine/World.h"

using engine::Ref;

namespace {

void Move(const engine::Node& body, void (Action_Base::*what)()) {
    if (const Ref<Action_Base> action = body.Get<Action_Base>()) ((*action).*what)();
}

}  // namespace

void State_AckToIdle::FirstFrame() { Move(node, &Action_Base::AttackToIdle); }
void State_AckToIdle::Removed() { Move(node, &Action_Base::StopAttackToIdle); }
void State_RunToIdle::FirstFrame() { Move(node, &Action_Base::RunToIdle); }
void State_RunToIdle::Removed() { Move(node, &Action_Base::StopRunToIdle); }
void State_DodgeToIdle::FirstFrame() { Move(node, &Action_Base::DodgeToIdle); }
void State_DodgeToIdle::Removed() { Move(node, &Action_Base::StopDodgeToIdle); }

void State_ClickFloor::PerFrame() {
    if (Distance(node.Position(), TarPos) >= 0.5f || node.Get<Skill_Base>() || State_Fly::IsFlying(node)) return;
    node.Add<State_RunToIdle>();
    engine::Destroy(Ref<Component>(*this));
}

void State_DoubleClickFloor::FirstFrame() {
    engine::Destroy(Ref<Component>(node.Get<State_ClickFloor>()));
    engine::Destroy(Ref<Component>(node.Get<State_Base>()));
    const Ref<Skill_Base> skill = node.Get<Skill_Base>();
    if (skill && !skill->IsNormalAttack()) return engine::Destroy(Ref<Component>(*this));
    node.LookAt(TarPos);
    Move(node, &Action_Base::Dodge);
}

void State_DoubleClickFloor::Removed() { Move(node, &Action_Base::StopDodge); }
