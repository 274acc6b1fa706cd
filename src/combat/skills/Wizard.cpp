/*
 * Runs the wizard's magic from the announcement to the end of the animation. FirstFrame tells the
 * others, stops his steps, plays the sounds and starts the routine Use, which calls Cast at its
 * moment and finally removes the skill. Subclasses give their timing as a row and override Cast to
 * send out bullets; Fire also replaces the announcement, and FlashBlast the routine itself. For
 * recorded fights, TellRecord reports a fixed number of blows from the row.
 */
#include "combat/skills/Wizard.h"

#include "actors/Action_Base.h"
#include "actors/PvPReal.h"
#include "combat/effects/WizardBullets.h"
#include "core/ApiRandom.h"
#include "engine/Collider.h"
#include "engine/Navigation.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr std::size_t volley = 3;
constexpr Vector3 onItsBack{-90, 0, 0};  // as these files lie

}  // namespace

void Skill_Wizard::FirstFrame() {
    Tell();
    node.Get<Action_Base>()->StopMove();
    PlaySounds();
    StartRoutine(&Skill_Wizard::Use);
}

void Skill_Wizard::Tell() { StaticFuns::NetUseSkill(node, Id); }

void Skill_Wizard::PlaySounds() {
    const PlayerMusicStruct* const music = node.Get<Data_People>()->Music();
    if (!music) return;
    const std::vector<int>& sounds = row.sounds(*music);
    // Without a second sound the whole list is handed over in one call. Otherwise the first two
    // entries are played apart, for ice the second one 0.5 seconds later, and a list that is too
    // short just leaves out what it lacks.
    if (row.secondSound == 0) return sound.Play(sounds);
    if (!sounds.empty()) sound.Play({sounds[0]});
    if (sounds.size() > 1) sound.Play({sounds[1]}, row.secondSound);
}

engine::Routine Skill_Wizard::Use() {
    node.Get<Ani_Base>()->PlayAnimaton("attack4");
    co_await engine::Seconds{row.castAt};
    Cast();
    TellRecord();
    // The two waits add up to the clip's length, so castAt moves the cast without changing how
    // long the skill lasts. It must not exceed that length.
    co_await engine::Seconds{Length("attack4") - row.castAt};
    End();
}

float Skill_Wizard::Length(const char* clip) const { return node.Get<Ani_Base>()->AnimationPlay()->Length(clip); }

void Skill_Wizard::TellRecord() const {
    for (int i = 0; i < row.recorded; ++i) node.Send("StepCallBack");
}

void Skill_Wizard::End() {
    node.Get<Ani_Base>()->IdleAnimaPlay();
    DestroyThis();
}

void Skill_Wizard_Ball::Cast() {
    Wizard_Bullet::Shoot(Wizard_Bullet_Ball, node, node.Position() + Vector3{0, 1, 0}, node.EulerAngles());
}

void Skill_Wizard_Ice::Cast() {
    const auto cage = Wizard_Bullet::Shoot(Wizard_Bullet_Ice, node, node.ToWorld({0, 0, 6}), onItsBack);
    if (cage) cage->node.localScale = {1.5f, 1.5f, 1};
}

void Skill_Wizard_Fire::Cast() {
    constexpr float between = 0.5f;  // seconds, in a recorded fight
    const bool isRecorded = bool(node.Get<Ack_StepCall>());
    // With IsNet set nothing is drawn by lot here: Aim and bulletIds are public so that they can
    // be filled from outside.
    if (!IsNet) TakeAims();
    for (std::size_t i = 0; i < volley; ++i) {
        const auto fire = Wizard_Bullet::Shoot(isRecorded ? Wizard_Bullet_FireRecorded : Wizard_Bullet_Fire, node,
                                               node.Position(), node.EulerAngles());
        if (!fire) return;
        // In a recorded fight the three leave at 0, 0.5 and 1 second.
        if (isRecorded) fire->flight.delay = float(i) * between;
        // Both lists stay empty outside a PvPReal fight, and Aim also when there is no opponent,
        // hence the checks of their sizes.
        if (i < bulletIds.size()) fire->Id = bulletIds[i];
        if (i < Aim.size()) fire->Aim = Aim[i];
    }
}

// Gives each bullet of the volley a number and an opponent, then announces them all in one
// message, before any is shot. Each opponent is drawn independently, so one may be chosen twice or
// three times. Without opponents the numbers are still made and sent, with no aims.
void Skill_Wizard_Fire::TakeAims() {
    const Ref<PvPReal> fight = PvPReal::Instance();
    if (!fight) return;
    const Nodes others = StaticFuns::Opponents(node, false);
    std::vector<std::int64_t> aimIds;
    for (std::size_t i = 0; i < volley; ++i) {
        bulletIds.push_back(fight->GreateBulletId());
        if (others.empty()) continue;
        Aim.push_back(ApiRandom::AnyOf(others));
        aimIds.push_back(Aim.back()->Get<Data_Body>()->creatureInstance->instanceID());
    }
    StaticFuns::NetUseSkill_Bullet(node, bulletIds, aimIds);
}

engine::Routine Skill_Wizard_FlashBlast::Use() {
    constexpr float away = 0.45f;
    node.Get<Ani_Base>()->PlayAnimationHard("skill_b");
    co_await engine::Seconds{Length("skill_b")};
    // The node is inactive for the next 0.45 seconds, so the code relies on this routine going on
    // meanwhile. He is back before Cast, which moves his body.
    SetAway(true);
    co_await engine::Seconds{away};
    SetAway(false);
    Cast();
    node.Get<Ani_Base>()->PlayAnimationHard("skill_b0");
    co_await engine::Seconds{Length("skill_b0")};
    End();
}

void Skill_Wizard_FlashBlast::Cast() {
    // Shot before he moves, so the blast stays where he vanished.
    Wizard_Bullet::Shoot(Wizard_Bullet_FlashBlast, node, node.Position(), onItsBack);
    // In a recorded fight he reports his blow and stays where he is.
    if (node.Get<Ack_StepCall>()) return TellRecord();
    const Ref<engine::CharacterController> body = node.Get<engine::CharacterController>();
    for (const Vector3 corner : engine::FindPath(node.Position(), node.ToWorld({0, 0, 5}))) {
        // Jump takes an offset, so the position is read again for each corner: after the first
        // jump the next offset starts from where he really got to.
        body->Jump(corner - node.Position());  // only a closed gate stops him
    }
}

void Skill_Wizard_FlashBlast::SetAway(bool value) {
    isAway = value;
    node.SetActive(!isAway);
}

void Skill_Wizard_FlashBlast::PutOut() {
    Skill_Wizard::PutOut();
    // Without this, a skill that ends during the 0.45 seconds would leave him inactive.
    if (isAway) SetAway(false);  // it was cut short
}
