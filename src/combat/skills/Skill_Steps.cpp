/*
 * Runs a skill from its plan: Use goes through the rows, Run through the steps of a row, and
 * Strike lands the blow that a step may carry. The running sum until sets the pace for all of
 * them, so FirstFrame must set it before the routine starts. Subclasses replace Use or Strike and
 * keep the timing. PutOut takes back what a row has switched on, wherever the skill stops.
 */
#include "combat/skills/Skill_Steps.h"

#include "actors/Action_Base.h"
#include "actors/Profession_Base.h"
#include "actors/PvPReal.h"
#include "combat/effects/EffectPlay.h"
#include "core/ApiRandom.h"
#include "core/FightView.h"
#include "core/SoundPlayer.h"
#include "model/AAvatarClient.h"
#include "scene/CameraEffects.h"

using engine::Node;
using engine::Ref;

// ---- the sound

void SkillSound::Play(const std::vector<int>& sounds, float delay) {
    const MusicStruct* const sound = TemplateMusic::Instance().GetMusicByID(ApiRandom::AnyOf(sounds));
    // The file name is kept because Stop finds the sound by it. A number without an entry plays
    // nothing.
    if (sound) SoundPlayer::PlayAudio(name = sound->MusicFileName, false, SndTag::EFX, delay);
}

void SkillSound::Stop() {
    if (!name.empty()) SoundPlayer::StopAudio(name);
}

// ---- the runner

void Skill_Steps::FirstFrame() {
    until = engine::Time().time;
    StartRoutine(&Skill_Steps::Use);
}

engine::Routine Skill_Steps::Use() {
    StaticFuns::NetUseSkill(node, Id);
    if (plan->pullsCamera && node.Get<Data_People>()->IsOperateCamera) CameraPull::Pull(node, 0.5f);
    node.Get<Action_Base>()->StopMove();
    for (const SkillRow& row : plan->rows) {
        co_await StartRoutine(&Skill_Steps::Run, row);
        Light(row, false);
    }
    if (!plan->canMove) node.Get<Action_Base>()->StopMove();  // he may still run into a gate
    node.Get<Ani_Base>()->IdleAnimaPlay();
    DestroyThis();
}

engine::Routine Skill_Steps::Run(const SkillRow& row) {
    const Ref<Ani_Base> clips = node.Get<Ani_Base>();
    const Ref<Profession_Base> weapons = node.Get<Profession_Base>();
    const PlayerMusicStruct* const music = node.Get<Data_People>()->Music();
    // Clip, weapons, sound and effect are all set before the first step, so a blow in that step
    // already finds them in place.
    plan->beginsHard ? clips->PlayAnimationHard(row.clip) : clips->PlayAnimaton(row.clip);
    row.hasGuns ? weapons->ShowGunInHandOnly() : weapons->DuplicateShow();
    if (music && row.sounds) sound.Play(row.sounds(*music), row.soundDelay);
    Light(row, true);
    for (const SkillStep& step : row.steps) {
        if (step.speed != 0) {
            // The distance keeps its sign and the pace doesn't: 0.1457 s at -4 is a slide of about
            // -0.58 units at 4 a second.
            node.Get<Action_Base>()->Slide(step.seconds * step.speed, std::abs(step.speed));
        } else {
            node.Get<Action_Base>()->EndSlide();
        }
        if (step.blow) Strike(*step.blow);
        // Adding to the planned time, not to the present one, keeps late frames from piling up. If
        // a step due to end at 0.10 s ends at 0.12 s, a next step of 0.05 s waits just 0.03 s.
        // When nothing is left, the next step follows in the same frame, and its blow still lands.
        until += step.seconds;
        const double left = until - engine::Time().time;
        if (left > 0) co_await engine::Seconds{float(left)};
    }
}

void Skill_Steps::Strike(const Blow& blow) {
    const Nodes enemies = StaticFuns::Opponents(node);
    const Nodes met = StaticFuns::GetMonstersInRangeBeforeAttack(aimMonster, blow.reach, enemies, node);
    if (blow.shake == Shake::Always || (blow.shake == Shake::WhenItHits && !met.empty())) ShakeCamera();
    StaticFuns::HitEach(met, [&](Node& target) {
        if (blow.hold > 0) {
            // Replaced rather than added to, so a second hit starts the hold afresh.
            RemoveTags<Skill_Soldier_FiveAtk_Effect>(target);
            AddTag<Skill_Soldier_FiveAtk_Effect>(target, blow.hold);
        }
        // A replayed player's blow shakes and holds but deals no damage here.
        if (IsNet) return;
        StaticFuns::TakeHit(target, {.shot = StaticFuns::ShotOf(node, Id, strike),
                                     .distanceBack = blow.pushBack,
                                     .from = node.Position(),
                                     .reaction = blow.reaction});
    });
    // With missGivesMana it is enough that an opponent exists, in reach or not.
    StaticFuns::EndBlow(node, plan->missGivesMana ? !enemies.empty() : !met.empty());
}

void Skill_Steps::ShakeCamera() {
    if (node.Get<Data_People>()->IsOperateCamera) CameraShake::Shake(node);
}

void Skill_Steps::Light(const SkillRow& row, bool isOn) {
    const Ref<EffectPlay_Base> effects = node.Get<EffectPlay_Base>();
    // Effect 0 means that the row has none. With effectGoesOn, switching off is ignored.
    if (effects && row.effect && (isOn || !plan->effectGoesOn)) effects->EffectPlay(row.effect, isOn);
}

void Skill_Steps::PutOut() {
    sound.Stop();
    // The skill may be broken off in any row, so the effects of all rows are switched off.
    for (const SkillRow& row : plan->rows) Light(row, false);
    node.Get<Profession_Base>()->DuplicateShow();
}

// ---- what its blows do

void Skill_Soldier_FiveAtk_Effect::PerFrame() {
    if (node.Get<Data_Body>()->HP() <= 0) return engine::Destroy(Ref<Component>(*this));
    // Repeated in each frame, so that a move begun during the hold is stopped too.
    if (const Ref<Action_Base> action = node.Get<Action_Base>()) action->StopMove();
}

Shot StaticFuns::ShotOf(Node& player, int skillID, int strike) {
    // Strike 2 of 100001 gives skill 0 but keeps the pair 100001 and 2, while skill 7 stays 7.
    const bool isNormalAttack = skillID > 100000;
    return {player, isNormalAttack ? 0 : skillID, {skillID, strike}, strike};
}

void StaticFuns::EndBlow(Node& player, bool hasHit) {
    if (!hasHit) return player.Send("StepCallBack");  // a recorded fight goes on by it
    if (const auto avatar = player.Get<Data_People>()->avatarInstance()) avatar->AddCurMp(1);
    GetFightUIView().SetMP();
}
