#include "actors/Action_Base.h"

#include "engine/Navigation.h"
#include "engine/World.h"

using engine::Vector3;

namespace {

constexpr float fall = 2;  // units a second; keeps the feet on the ground

Vector3 Level(Vector3 point, float height) { return {point.x, height, point.z}; }

}  // namespace

bool Action_Base::IsFlying() { return Cached(mFly) && mFly->IsFlying(); }

void Action_Base::ToMove(Vector3 point) {
    path = engine::FindPath(node.Position(), point);
    StopMove();
    if (path.size() < 2) return;
    // The stick asks for a new way in every frame: a corner that is reached already would hold the character for ever.
    for (index = 1; index + 1 < path.size() && IsThere(path[index]); ++index) {
    }
    CurPos = path[index];
}

bool Action_Base::IsThere(Vector3 point) {
    return Distance(node.Position(), Level(point, node.Position().y)) <= OnGetThreshold();
}

void Action_Base::StopMove() {
    MovingEnd();
    CurPos.reset();
}

void Action_Base::ToIdle() {
    if (Ani()) Ani()->IdleAnimaPlay();
}

void Action_Base::PerFrame() {
    if (!CurPos || (IsFlying() && mFly->IsDowning())) return;
    if (!IsThere(*CurPos)) {
        OnRotation(*CurPos);
        OnMove(*CurPos, MoveSpeed);
        Moving();
        node.Send("MovingCallBack");
    } else if (++index < path.size()) {
        CurPos = path[index];
    } else {
        StopMove();
        if (!IsFlying() || !Ani()) return;
        Ani()->FlyIdleAnimPlay();
        Ani()->WingIdleAnimPlay();
    }
}

void Action_Base::OnRotation(Vector3 point) { node.LookAt(Level(point, node.Position().y)); }

void Action_Base::OnMove(Vector3 point, float speed) {
    const float seconds = engine::Time().delta;
    const engine::Ref<engine::CharacterController>& controller = Cached(mController);
    controller->Move((point - node.Position()).Normalized() * speed * seconds);
    controller->Move({0, -fall * seconds, 0});
}

void Action_Base::Moving() {
    if (!IsFlying() && Ani()) Ani()->WalkAnimaPlay();
}

void Action_Base::MovingEnd() {
    if (!IsFlying() && !(DP() && DP()->IsTouchJoystick)) ToIdle();
}

float Action_Base::OnGetThreshold() { return DP() && DP()->IsTouchJoystick ? Threshold : ThresholdPoint; }
