#include "actors/Ani_Base.h"

#include <fmt/format.h>

#include "actors/Wing.h"
#include "engine/Node.h"

using engine::ClipPlayer;
using engine::Ref;

void Ani_Base::TakeOccupation(Occupation occupation) {
    WalkAniName = "slowrun";
    RunAniName = "fastrun";
    fastRunSpeed = occupation == Occupation::Soldier ? 0.666f : 0.8f;
    if (occupation == Occupation::Wizard) DodgeToIdleAniName = "attack_to_idle";
}

void Ani_Base::FirstFrame() { AnimationPlay()->SetSpeed("fastrun", fastRunSpeed); }

Ref<ClipPlayer> Ani_Base::AnimationPlay() {
    if (!mAni) mAni = node.GetBelow<ClipPlayer>();
    return mAni;
}

/// A wizard comes out of his dodge without a stop.
void Ani_Base::DodgeToIdleAnimaPlay() {
    if (DodgeToIdleAniName == "attack_to_idle") {
        PlayAnimaton(DodgeToIdleAniName);
    } else {
        StopAndFade(DodgeToIdleAniName);
    }
}

void Ani_Base::StopAndFade(const std::string& clip) {
    if (!AnimationPlay()->Has(clip)) return;
    AnimationPlay()->Stop();
    PlayAnimaton(clip);
}

void Ani_Base::WingAnimStop() {
    const Ref<Data_Wing> wing = node.Get<Data_Wing>();
    if (wing && wing->WingAnim) wing->WingAnim->Stop();
}

void Ani_Base::PlayOnWing(const char* clip) {
    const Ref<Data_Wing> wing = node.Get<Data_Wing>();
    if (wing && wing->WingAnim)
        wing->WingAnim->CrossFade(fmt::format("CB_{}_{}", wing->Level == 2 ? "high" : "001", clip));
}
