#include "actors/Action_Base.h"

#include "actors/Tags.h"
#include "engine/Navigation.h"
#include "engine/World.h"

using engine::Vector3;

bool Action_Base::IsFlying() { return Cached(mFly) && mFly->IsFlying(); }

void Action_Base::Slide(float distance, float speed) {
    const Vector3 from = CurPos && slideSpeed > 0 ? path.back() : node.Position();
    Go(from + node.Forward() * distance, speed);
}

void Action_Base::EndSlide() {
    if (!CurPos || slideSpeed == 0) return;
    Step(*CurPos);
    StopMove();
}

void Action_Base::Go(Vector3 point, float speed) {
    path = engine::FindPath(node.Position(), point);
    StopMove();
    slideSpeed = speed;
    if (path.size() < 2) return;
    // The stick asks for a new way in every frame: a corner that is reached already would hold the character for ever.
    for (index = 1; index + 1 < path.size() && IsThere(path[index]); ++index) {
    }
    CurPos = path[index];
}

bool Action_Base::IsThere(Vector3 point) {
    constexpr float exactly = 0.005f, fightingByItself = 0.3f;
    const engine::Ref<State_Auto> helper = node.Get<State_Auto>();
    const float near = slideSpeed > 0                   ? exactly
                       : helper && helper->IsFighting() ? fightingByItself
                       : DP() && DP()->IsTouchJoystick  ? Threshold
                                                        : ThresholdPoint;
    return Distance(node.Position(), {point.x, node.Position().y, point.z}) <= near;
}

void Action_Base::StopMove() {
    MovingEnd();
    CurPos.reset();
}

bool Action_Base::HasJustMoved() const {
    constexpr double moment = 0.1;
    return IsMoving() || engine::Time().time - lastStep < moment;
}

void Action_Base::PerFrame() {
    if (!CurPos || (IsFlying() && mFly->IsDowning())) return;
    if (!IsThere(*CurPos)) {
        if (slideSpeed == 0 && TurnsByItself()) StaticFuns::TurnTo(node, *CurPos);
        Step(*CurPos);
        Moving();
        node.Send("MovingCallBack");
    } else if (++index < path.size()) {
        CurPos = path[index];
    } else {
        StopMove();
        if (IsFlying() && Ani()) Ani()->FlyIdleAnimPlay();
    }
}

void Action_Base::Step(Vector3 point) {
    constexpr float fall = 2;  // units a second; keeps the feet on the ground
    const float seconds = engine::Time().delta;
    lastStep = engine::Time().time;
    const Vector3 way = point - node.Position();
    const float length = std::min((slideSpeed > 0 ? slideSpeed : MoveSpeed) * seconds, way.Length());
    const Vector3 step = way.Normalized() * length;
    const engine::Ref<engine::CharacterController>& controller = Cached(mController);
    if (slideSpeed == 0) {
        controller->Move(step);
    } else if (node.Get<Tag_Dodge>()) {  // that is how he gets out of a crowd
        controller->Jump(step);
    } else {
        controller->Dash(step);
    }
    controller->Move({0, -fall * seconds, 0});
}

void Action_Base::Moving() {
    if (!IsFlying() && Ani()) Ani()->WalkAnimaPlay();
}

void Action_Base::MovingEnd() {
    if (!IsFlying() && Ani() && !(DP() && DP()->IsTouchJoystick)) Ani()->IdleAnimaPlay();
}
