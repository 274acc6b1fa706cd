#include "actors/States.h"

#include "actors/Action_Base.h"
#include "actors/ModelManager.h"
#include "actors/Skill_Base.h"
#include "actors/Wing.h"
#include "engine/World.h"

using engine::Ref;

namespace {

void Begin(Motion motion, engine::Component& state) {
    if (const Ref<Action_Base> action = state.node.Get<Action_Base>()) action->Begin(motion, state);
}

}  // namespace

void State_Base::FirstFrame() { Begin(motion, *this); }

/// Cut short by a tap: now he can go there.
void State_AckToIdle::Removed() {
    const Ref<State_ClickFloor> tapped = node.Get<State_ClickFloor>();
    const Ref<Action_Base> action = node.Get<Action_Base>();
    if (tapped && action) action->ToMove(tapped->TarPos);
}

void State_ClickFloor::PerFrame() {
    constexpr float near = 0.5f, step = 0.1f, patience = 0.3f;
    if (State_Fly::IsFlying(node)) return;
    const engine::Vector3 here = node.Position();
    const double now = engine::Time().time;
    const bool isBusy = bool(node.Get<Skill_Base>()), wasBusy = std::exchange(usesSkill, isBusy);
    if (isBusy || wasBusy || Distance(here, place) > step) {
        place = here;
        gotOnAt = now;
    }
    if (isBusy) return;
    if (wasBusy) node.Get<Action_Base>()->ToMove(TarPos);
    const bool isThere = Distance(here, TarPos) < near;
    if (!isThere && now - gotOnAt < patience) return;
    if (isThere) {
        node.Add<State_RunToIdle>();
    } else {  // a gate stops him, or no way leads there
        node.Get<Action_Base>()->StopMove();
        node.Get<Ani_Base>()->IdleAnimaPlay();
    }
    engine::Destroy(Ref<Component>(*this));
}

void State_DoubleClickFloor::FirstFrame() {
    engine::Destroy(Ref<Component>(node.Get<State_ClickFloor>()));
    engine::Destroy(Ref<Component>(node.Get<State_Base>()));
    const Ref<Skill_Base> skill = node.Get<Skill_Base>();
    if (skill && !skill->IsNormalAttack()) return engine::Destroy(Ref<Component>(*this));
    Dodge();
}

void State_DoubleClickFloor::Dodge() {
    StaticFuns::TurnTo(node, TarPos);
    Begin(Motion::Dodge, *this);
}

void State_Auto::BreakAutoGo(const engine::Node& player) {
    const Ref<State_Auto> helper = player.Get<State_Auto>();
    if (helper && !helper->IsFighting()) engine::Destroy(Ref<Component>(helper));
}

bool State_Fly::IsFlying(const engine::Node& character) {
    const Ref<State_Fly> fly = character.Get<State_Fly>();
    return fly && fly->flying;
}

void State_Fly::StartFly() { StartRoutine(&State_Fly::FlyUp); }

void State_Fly::StopFly() {
    StopRoutine(&State_Fly::FlyUp);
    if (flying && !downing) StartRoutine(&State_Fly::FlyDown);
}

engine::Routine State_Fly::FlyUp() {
    flying = true;
    const Ref<Ani_Base> clips = node.Get<Ani_Base>();
    clips->FlyUpAnimPlay();
    clips->WingSpreadAnimPlay();
    co_await engine::Seconds{wingSpreads};
    clips->FlyIdleAnimPlay();
}

engine::Routine State_Fly::FlyDown() {
    downing = true;
    const Ref<Ani_Base> clips = node.Get<Ani_Base>();
    clips->FlyDownAnimPlay();
    clips->WingFoldAnimPlay();
    co_await engine::Seconds{wingFolds};
    flying = downing = false;
    ModelManager::ClearWing(node);
    clips->IdleAnimaPlay();
    engine::Destroy(Ref<Component>(*this));
}
