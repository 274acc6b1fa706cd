#include "actors/Wing.h"

#include "actors/ModelManager.h"
#include "engine/World.h"

using engine::Ref;
using engine::Seconds;

namespace {

constexpr float spreads = 0.8f, folds = 1.133f;  // seconds

}  // namespace

void WingCtrl::HideWing(const Ref<engine::Node>& character) {
    wing = node.Child(0);
    player = character;
    if (isBusy || !wing || !player) return;
    isBusy = true;
    StartRoutine(wing->IsActive() ? &WingCtrl::FoldWing : &WingCtrl::SpreadWing);
}

engine::Routine WingCtrl::SpreadWing() {
    wing->SetActive(true);
    player->Get<Ani_Base>()->WingSpreadAnimPlay();
    co_await Seconds{spreads};
    isBusy = false;
    player->Get<Ani_Base>()->WingIdleAnimPlay();
    player->Send("AttachWing", true);
}

engine::Routine WingCtrl::FoldWing() {
    player->Get<Ani_Base>()->WingFoldAnimPlay();
    co_await Seconds{folds};
    isBusy = false;
    wing->SetActive(false);
    player->Send("AttachWing", false);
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
    co_await Seconds{spreads};
    clips->FlyIdleAnimPlay();
    clips->WingIdleAnimPlay();
}

engine::Routine State_Fly::FlyDown() {
    downing = true;
    const Ref<Ani_Base> clips = node.Get<Ani_Base>();
    clips->FlyDownAnimPlay();
    clips->WingFoldAnimPlay();
    co_await Seconds{folds};
    flying = downing = false;
    ModelManager::ClearWing(node);
    clips->IdleAnimaPlay();
    engine::Destroy(Ref<Component>(*this));
}
