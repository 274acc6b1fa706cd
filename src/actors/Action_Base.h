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
    void ToMove(engine::Vector3 point) { Go(point, 0); }
    /// Straight ahead, or back below 0, without a turn. The next slide begins where this one ends, however far the body
    /// has come by then.
    void Slide(float distance, float speed);
    /// At the end of its time: what is left of it is done at once, as far as one frame goes.
    void EndSlide();
    void StopMove();
    bool IsMoving() const { return CurPos.has_value(); }
    /// Also when its walk has just ended: whom it has met with the last step is found out a moment later.
    bool HasJustMoved() const;

    /// For as long as its state is there.
    virtual void Begin(Motion, const engine::Ref<Component>& /*state*/) {}

    void PerFrame() override;

protected:
    // What the clips show: at each step, and when a walk ends.

    virtual void Moving();
    virtual void MovingEnd();
    /// To where it walks; else somebody else turns it.
    virtual bool TurnsByItself() { return true; }

    const engine::Ref<Ani_Base>& Ani() { return Cached(mAni); }
    const engine::Ref<Data_People>& DP() { return Cached(mDP); }
    bool IsFlying();

private:
    void Go(engine::Vector3 point, float slideSpeed);
    bool IsThere(engine::Vector3 point);
    void Step(engine::Vector3 point);

    template <class T>
    const engine::Ref<T>& Cached(engine::Ref<T>& companion) {
        if (!companion) companion = node.Get<T>();
        return companion;
    }

    std::vector<engine::Vector3> path;
    std::size_t index = 0;                  // of the corner that it moves to
    std::optional<engine::Vector3> CurPos;  // that corner; nothing while it stands
    float slideSpeed = 0;                   // 0: it walks
    double lastStep = -1;                   // in game time

    engine::Ref<Ani_Base> mAni;
    engine::Ref<Data_People> mDP;
    engine::Ref<engine::CharacterController> mController;
    engine::Ref<State_Fly> mFly;
};
