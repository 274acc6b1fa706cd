#include "actors/Wing.h"

#include "actors/Ani_Base.h"
#include "engine/World.h"

using engine::Ref;
using engine::Seconds;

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
    co_await Seconds{wingSpreads};
    isBusy = false;
    player->Get<Ani_Base>()->WingIdleAnimPlay();
    player->Send("AttachWing", true);
}

engine::Routine WingCtrl::FoldWing() {
    player->Get<Ani_Base>()->WingFoldAnimPlay();
    co_await Seconds{wingFolds};
    isBusy = false;
    wing->SetActive(false);
    player->Send("AttachWing", false);
}
