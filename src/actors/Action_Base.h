// Walks a character along the ways of its scene. In the city that is all; the professions add what a fight needs.
#pragma once

#include <optional>
#include <vector>

#include "actors/Ani_Base.h"
#include "actors/States.h"
#include "engine/Collider.h"
#include "engine/Node.h"
#include "scene/Data_People.h"

class Action_Base : public engine::Behaviour {
public:
    float MoveSpeed = 6;                            // units a second
    float Threshold = 0.1f, ThresholdPoint = 0.5f;  // how near is there: with the stick, and otherwise

    /// Walks to the point as far as there is a way; ends any other walk first.
    virtual void ToMove(engine::Vector3 point);
    void StopMove();
    bool IsMoving() const { return CurPos.has_value(); }

    // The ways back to standing, and the dodge; each is begun and ended by its state.

    virtual void AttackToIdle() {}
    virtual void StopAttackToIdle() {}
    virtual void RunToIdle() {}
    virtual void StopRunToIdle() {}
    virtual void DodgeToIdle() {}
    virtual void StopDodgeToIdle() {}
    virtual void Dodge() {}
    virtual void StopDodge() {}

    void ToIdle();
    void OnRotation(engine::Vector3 point);
    /// One step towards the point.
    virtual void OnMove(engine::Vector3 point, float speed);

    void PerFrame() override;

protected:
    // What the clips show: at each step, and when a walk ends.

    virtual void Moving();
    virtual void MovingEnd();
    virtual float OnGetThreshold();

    const engine::Ref<Ani_Base>& Ani() { return Cached(mAni); }
    const engine::Ref<Data_People>& DP() { return Cached(mDP); }
    bool IsFlying();

private:
    bool IsThere(engine::Vector3 point);

    template <class T>
    const engine::Ref<T>& Cached(engine::Ref<T>& companion) {
        if (!companion) companion = node.Get<T>();
        return companion;
    }

    std::vector<engine::Vector3> path;
    std::size_t index = 0;                  // of the corner that it walks to
    std::optional<engine::Vector3> CurPos;  // that corner; nothing while it stands

    engine::Ref<Ani_Base> mAni;
    engine::Ref<Data_People> mDP;
    engine::Ref<engine::CharacterController> mController;
    engine::Ref<State_Fly> mFly;
};
