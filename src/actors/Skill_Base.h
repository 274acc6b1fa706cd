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

namespace StaticFuns {

/// Makes room for something else: false while he uses a skill that nothing ends.
inline bool EndNormalAttack(const engine::Node& player) {
    const engine::Ref<Skill_Base> skill = player.Get<Skill_Base>();
    if (skill && !skill->IsNormalAttack()) return false;
    if (skill) skill->DestroyThis();
    return true;
}

}  // namespace StaticFuns
