// What a monster's mind asks of its body. What it is doing is told by the tags on it.
#pragma once

#include "engine/Navigation.h"
#include "scene/Data_Monster.h"

class Monster_Base : public Body_Base {
public:
    /// Nearer than that to somebody it would stand in him.
    static constexpr float apart = 1.5f;

    /// With the skill that is next.
    virtual void GoAttack() {}
    void GoChase(const engine::Node& target);
    void GoIdle();
    /// To somewhere around the place where it was born, or around its owner.
    void GoPatrol();
    /// A few steps aside in the middle of a fight.
    void GoAttackPatrol();
    void Talk(int talkID);
    /// Nothing can hit it for so many seconds, which is seen.
    void DoProtect(float seconds);

    /// It can do nothing for so many seconds.
    void GoHit(float seconds) override;

    void FirstFrame() override;

private:
    void WalkTo(engine::Vector3 point);
};

/// Something in the way that breaks at the first blow.
class Monster_Crush : public Body_Base {
public:
    void GoHitCallBack(int, int) override;
};
