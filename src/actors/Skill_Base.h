// A skill that a character is using, a normal attack included. It sits on the body until it is through.
#pragma once

#include "engine/Component.h"

class Skill_Base : public engine::Behaviour {
public:
    virtual bool IsNormalAttack() const { return false; }
    /// What the player may do meanwhile.
    virtual bool CanMove() const { return false; }
    virtual bool CanRotate() const { return false; }
    /// Something else has ended it.
    virtual void DestroyThis() {}
};
