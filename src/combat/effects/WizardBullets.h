// A wizard's magic on its way: his shots and skills hurt through it. What it hits may go on burning.
#pragma once

#include "actors/Tags.h"
#include "combat/effects/Projectile.h"

class Factory_Single;

/// Hurts its holder again and again.
struct Burn {
    float first, every;  // seconds
    int times;
    int manaChance;  // in a hundred, each time
};
extern const Burn Wizard_Bullet_Fire_Effect;  // of none of the skills: for whoever wants to set somebody alight
class Wizard_Bullet_Effect : public Tag_Base {
public:
    /// Instead of one of that kind that is there.
    static void Put(engine::Node& target, const Burn& burn, const Shot& shot);

    void FirstFrame() override;

private:
    void DoHurt();

    const Burn* burn = nullptr;
    Shot shot;
    int done = 0;
};

struct Wizard_Bullet_Kind {
    int skillID;
    const Factory_Single& pool;
    Flight flight;
    const Burn* burn = nullptr;             // on whom it hits; if it never strikes, on all who are in reach at first
    const Factory_Single* burst = nullptr;  // it turns into that
    HitTpye hitType = HitTpye::InterruptRunNormalAttackWithoutProtect;
    const char* beating = "beating";
};
extern const Wizard_Bullet_Kind Wizard_Bullet_Normal, Wizard_Bullet_Ball, Wizard_Bullet_Fire,
    Wizard_Bullet_FireRecorded, Wizard_Bullet_FlashBlast, Wizard_Bullet_Ice;

class Wizard_Bullet : public Projectile {
public:
    float DistanceBack = 2;  // of those who are hit
    bool IsOf(std::int64_t avatarID) const;

    /// It begins in the next frame, and may be told more until then. Nothing without its template.
    static engine::Ref<Wizard_Bullet> Shoot(const Wizard_Bullet_Kind& kind, engine::Node& wizard, engine::Vector3 place,
                                            engine::Vector3 angles, int strike = 0);

    void FirstFrame() override;

private:
    void Strike(int index) override;
    void Trace();
    void Burst();

    const Wizard_Bullet_Kind* kind = nullptr;
};
