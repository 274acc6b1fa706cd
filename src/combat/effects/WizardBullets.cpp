/*
 * Flies a wizard's magic and lets its victims burn on. Shoot takes an object from the pool of the
 * kind, copies the kind's flight into it and activates it; FirstFrame starts bursts, lasting burns
 * and walking, and Projectile then calls Strike when one is due. A hit may leave a
 * Wizard_Bullet_Effect on the victim, which hurts by its own timer. Kinds and burns are shared
 * constants held by pointer, so they must outlive whatever uses them.
 */
#include "combat/effects/WizardBullets.h"

#include "combat/FightPool.h"
#include "combat/effects/EffectPlay.h"
#include "combat/skills/Skill_Steps.h"
#include "core/ApiRandom.h"
#include "engine/Navigation.h"
#include "engine/Renderer.h"

using engine::Node;
using engine::Ref;
using Way = Flight::Way;

// ---- what goes on burning

void Wizard_Bullet_Effect::Put(Node& target, const Burn& burn, const Shot& shot) {
    for (const Ref<Wizard_Bullet_Effect>& earlier : target.GetAll<Wizard_Bullet_Effect>()) {
        // Burns are told apart by address, not by their values, so a second one of the same kind
        // starts the count again while other kinds go on.
        if (earlier->burn == &burn) engine::Destroy(Ref<Component>(earlier));
    }
    const Ref<Wizard_Bullet_Effect> effect = target.Add<Wizard_Bullet_Effect>();
    effect->burn = &burn;
    effect->shot = shot;
}

void Wizard_Bullet_Effect::FirstFrame() { Every(burn->first, burn->every, &Wizard_Bullet_Effect::DoHurt); }

void Wizard_Bullet_Effect::DoHurt() {
    // The last round still hurts: the count is checked first, and the code below goes on after
    // Destroy is called. A holder who is dead ends the burn without being hurt.
    if (++done == burn->times || !StaticFuns::IsAlive(node)) engine::Destroy(Ref<Component>(*this));
    if (!StaticFuns::IsAlive(node)) return;
    shot.Hurt(node);
    if (ApiRandom::Instance().Next(100) < burn->manaChance && shot.sender) StaticFuns::EndBlow(*shot.sender, true);
}

// ---- what flies

namespace {

constexpr engine::Vector3 narrow{1.6f, 1.6f, 1.6f}, wide{5, 5, 5};
// Heat hurts at 0.8 and 2 seconds; cold does so six times, the last at 6.8.
constexpr Burn heat{0.8f, 1.2f, 2, 30}, cold{0.8f, 1.2f, 6, 5};

}  // namespace

const Burn Wizard_Bullet_Fire_Effect{0.01f, 0.3f, 4, 20};

const Wizard_Bullet_Kind Wizard_Bullet_Normal = {
    .skillID = 100003,
    .pool = Factory_WizardBulletNormal,
    .flight = {Way::Ahead, 6, 2, 0.1f, 0.1f, narrow, true},
    .hitType = HitTpye::InterruptNone,
    .beating = "beating2",
};
const Wizard_Bullet_Kind Wizard_Bullet_Ball = {
    .skillID = 11,
    .pool = Factory_WizardBulletBall,
    .flight = {Way::Ahead, 6, 8, 0.1f, 0.5f, narrow},
    .burn = &heat,
};
const Wizard_Bullet_Kind Wizard_Bullet_Fire = {
    .skillID = 12,
    .pool = Factory_WizardBulletFire,
    .flight = {Way::Walks, 0, 8, 0.1f, 0.5f, narrow},
};
// Has no strike times and no burn, so it flies without hurting anybody.
const Wizard_Bullet_Kind Wizard_Bullet_FireRecorded = {
    .skillID = 12,
    .pool = Factory_WizardBulletFire,
    .flight = {Way::Ahead, 2, 8},
};
// Never strikes, as it has no rhythm; instead FirstFrame puts the cold once on all within reach.
const Wizard_Bullet_Kind Wizard_Bullet_Ice = {
    .skillID = 13,
    .pool = Factory_WizardBulletIce,
    .flight = {.life = 10, .reach = wide},
    .burn = &cold,
};
// Strikes at 3.7, 4.2, 4.7 and 5.2 seconds; the next would be at 5.7, after its life of 5.6.
const Wizard_Bullet_Kind Wizard_Bullet_FlashBlast = {
    .skillID = 14,
    .pool = Factory_WizardBulletFlashBlast,
    .flight = {Way::Rests, 0, 5.6f, 3.7f, 0.5f, wide},
    .burst = &Factory_WizardBulletFlashBlastEffect,
};

Ref<Wizard_Bullet> Wizard_Bullet::Shoot(const Wizard_Bullet_Kind& kind, Node& wizard, engine::Vector3 place,
                                        engine::Vector3 angles, int strike) {
    const Ref<Node> object = kind.pool.Create();
    if (!object) return {};
    object->SetPosition(place);
    object->SetEulerAngles(angles);
    const Ref<Wizard_Bullet> bullet = object->Add<Wizard_Bullet>();
    bullet->kind = &kind;
    // A copy, so a caller may change this one flight without touching the kind.
    bullet->flight = kind.flight;
    bullet->shot = {wizard, kind.skillID, {kind.skillID, strike}};
    bullet->Party = wizard.Get<Data_Body>()->Party;
    object->SetActive(true);
    return bullet;
}

bool Wizard_Bullet::IsOf(std::int64_t avatarID) const {
    const Ref<Data_Body> wizard = shot.sender ? shot.sender->Get<Data_Body>() : nullptr;
    return wizard && wizard->creatureInstance->AvatarID == avatarID;
}

void Wizard_Bullet::FirstFrame() {
    constexpr float toBurst = 0.1f;
    // Sets the start from which age is counted; without it the age would be the whole engine time
    // and the flight could end at once.
    Projectile::FirstFrame();
    if (kind->burst) After(toBurst, &Wizard_Bullet::Burst);
    if (kind->burn && flight.every == 0) {
        for (const Ref<Node>& target : InReach()) Wizard_Bullet_Effect::Put(*target, *kind->burn, shot);
    }
    if (flight.way == Way::Walks) node.GetOrAdd<engine::NavigationAgent>()->angularSpeed = 400;
    // Wizard_Bullet_FireRecorded shares its pool with the walking fire, so an object that doesn't
    // walk may have an agent too.
    const Ref<engine::NavigationAgent> agent = node.Get<engine::NavigationAgent>();
    if (agent) agent->SetDestination(node.Position());  // it still has the way of its last flight
    if (flight.way != Way::Walks) return;
    Every(1, 1, &Wizard_Bullet::Trace);
    if (Id) {
        shot.attackPara = {Id};
    } else {
        Aim = ApiRandom::AnyOf(Others());
        Trace();
    }
}

void Wizard_Bullet::Trace() {
    // Among players all must see the same, so it never changes its aim.
    const Nodes others = Others();
    // With an Id the aim is kept as it was given, and without one a bullet whose aim has left
    // Others picks another at random. An empty target leaves the agent on its way.
    const bool isThere = Aim && (Id || std::ranges::count(others, Aim) > 0);
    const Ref<Node> target = isThere || Id ? Aim : ApiRandom::AnyOf(others);
    if (target) node.Get<engine::NavigationAgent>()->SetDestination(target->Position());
}

void Wizard_Bullet::Burst() {
    // Begun at 0.1 seconds, the flash lasts until 5.6, as long as the bullet, which stays and
    // strikes beneath it.
    constexpr float seconds = 5.5f;
    for (const auto& particles : node.GetAllBelow<engine::ParticleSystem>()) particles->Stop();
    const Ref<Node> flash = kind->burst->Create();
    if (!flash) return;
    flash->SetPosition(node.Position());
    flash->Add<EffectPlay_Split>()->seconds = seconds;
    flash->SetActive(true);
}

void Wizard_Bullet::Strike(int) {
    bool hasHit = false;
    for (const Ref<Node>& target : InReach()) {
        if (!StaticFuns::IsAlive(target)) return;  // who is down shields those behind, and takes the mana
        hasHit = true;
        StaticFuns::HitEach({target}, [&](Node& victim) {
            StaticFuns::TakeHit(victim, {shot, kind->hitType, kind->beating, DistanceBack, node.Position()});
            if (kind->burn) Wizard_Bullet_Effect::Put(victim, *kind->burn, shot);
        });
    }
    if (!hasHit) return;
    if (flight.endsWithHit) End();
    // Once for a strike, however many were hit, and not for bullets with an Id.
    if (!Id && shot.sender) StaticFuns::EndBlow(*shot.sender, true);
}
