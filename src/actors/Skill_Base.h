// A skill that a character is using, a normal attack included. It sits on the body until it is through.
#pragma once

#include "engine/World.h"

class Skill_Base : public engine::Behaviour {
public:
    int Id = 0;
    /// It repeats what another player did: it tells and hurts nobody.
    bool IsNet = false;

    virtual bool IsNormalAttack() const { return false; }
    /// What the player may do meanwhile.
    virtual bool CanMove() const { return false; }
    virtual bool CanRotate() const { return false; }

    /// Ends it before its time.
    void DestroyThis() {
        if (!isOver) engine::Destroy(engine::Ref<engine::Component>(*this));
        End();
    }
    void Removed() override { End(); }

protected:
    /// Once, however it ends: puts out what it has lit.
    virtual void PutOut() {}

private:
    void End() {
        if (std::exchange(isOver, true)) return;
        StopRoutines();
        CancelAll();
        PutOut();
    }
    bool isOver = false;
};
