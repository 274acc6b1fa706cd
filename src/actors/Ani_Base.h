// Plays the clips of a character by what it does: each profession has clips and speeds of its own.
#pragma once

#include "engine/ClipPlayer.h"
#include "engine/Component.h"

enum class Occupation { Soldier = 1, Gunner = 2, Wizard = 3 };

class Ani_Base : public engine::Behaviour {
public:
    // Of monsters and townsmen; a profession changes them.
    std::string IdleAniName = "idle", WalkAniName = "walk", RunAniName = "walk", DodgeToIdleAniName = "run_to_idle";

    void TakeOccupation(Occupation occupation);

    void FirstFrame() override;

    void WalkAnimaPlay() { PlayAnimaton(WalkAniName); }
    void RunAnimaPlay() { PlayAnimaton(RunAniName); }
    void IdleAnimaPlay() { PlayAnimaton(IdleAniName); }
    void DeadAnimaPlay() { PlayAnimaton("death"); }
    void DodgeAnimaPlay() { PlayAnimationHard("dodge"); }
    void AttackToIdleAnimaPlay() { StopAndFade("attack_to_idle"); }
    void RunToIdleAnimaPlay() { StopAndFade("run_to_idle"); }
    void DodgeToIdleAnimaPlay();

    /// Fades to the clip, or begins it at once.
    void PlayAnimaton(const std::string& clip) { AnimationPlay()->CrossFade(clip); }
    void PlayAnimationHard(const std::string& clip) { AnimationPlay()->Play(clip); }

    /// With the wing.
    void FlyIdleAnimPlay() {
        PlayAnimaton("idle_CB_idle");
        WingIdleAnimPlay();
    }
    void FlyUpAnimPlay() { StopAndFade("idle_CB_zhankai"); }
    void FlyDownAnimPlay() { StopAndFade("idle_CB_shouqi"); }

    // Of the wing, if there is one.

    void WingSpreadAnimPlay() { PlayOnWing("zhankai"); }
    void WingIdleAnimPlay() { PlayOnWing("idle"); }
    void WingFoldAnimPlay() { PlayOnWing("shouqi"); }
    void WingAnimStop();

    engine::Ref<engine::ClipPlayer> AnimationPlay();

private:
    void StopAndFade(const std::string& clip);
    void PlayOnWing(const char* clip);

    engine::Ref<engine::ClipPlayer> mAni;
    float fastRunSpeed = 1;
};
