/*
 * Walks a character by the reports that come in about it. Take turns a report into a course:
 * running, stopping or standing. PerFrame then works it off: Check ends a course that is over, and
 * Steer picks the speed and the next point for Action_Base. Between reports a runner keeps to his
 * last way, while one who is stopping aims anew at the reported place in each frame.
 */
#include "actors/PvPReal_Move.h"

#include "actors/Action_Base.h"
#include "actors/Input_Ctr.h"
#include "actors/Joystick.h"
#include "actors/Skill_Base.h"
#include "actors/Tags.h"

using engine::Ref;
using engine::Vector3;

namespace {

constexpr float speed = 5, gliding = 7.5f, catchingUp = 12.5f;
constexpr float farBehind = 3, nearAgain = 2;
constexpr double patience = 0.4;  // seconds that he runs on without a word

}  // namespace

bool PvPReal_Move::IsAlive() const { return node.Get<Data_People>()->HP() > 0; }

void PvPReal_Move::Take(const ComeInCityEvent& report) {
    if (report.rotation.x == Input_Ctr::noRotation.x || !IsAlive()) return;
    if (!Input_Ctr::IsPlace(report.position) || !Input_Ctr::IsPlace(report.rotation)) return;
    const Vector3 here = node.Position();
    forward = engine::Quaternion::Euler({0, report.rotation.y, 0}) * Vector3{0, 0, 1};
    StaticFuns::TurnTo(node, here + forward);
    if (report.position.x == Input_Ctr::nowhere) return;

    place = report.position;
    // Taken at his own height, so a difference in height alone never makes him run.
    const Vector3 back = Vector3{place.x, here.y, place.z} - here;
    if (report.isMoving) {
        course = Course::Running;
        toldAt = engine::Time().realTime;
        isFarBehind = back.Length() > farBehind;
        // At 4 units from the reported place he heads straight for it, at 12.5; at 2 he runs the
        // reported way at 5.
        way = isFarBehind ? back.Normalized() : forward;
    } else if (back.Length() > 1) {
        course = Course::Stopping;
        // From 5 units away this allows 5 / 5 + 1 = 2 seconds.
        giveUpAt = engine::Time().time + back.Length() / speed + 1;  // when something is in the way
    } else {
        course = Course::Standing;
    }
}

void PvPReal_Move::PerFrame() {
    if (node.Get<Tag_Hit>()) return;
    if (node.Get<State_DoubleClickFloor>()) {  // he went on from where he had stopped
        if (course == Course::Stopping) course = Course::Standing;
        return;
    }
    const Vector3 here = node.Position();
    const float left = Distance({place.x, here.y, place.z}, here);
    Check(left);
    node.Get<Data_People>()->IsTouchJoystick = course != Course::Standing;
    if (course != Course::Standing) {
        Steer(left);
    } else if (!node.Get<Skill_Base>() && std::exchange(wasSteered, false) && !node.Get<State_Base>()) {
        node.Add<State_RunToIdle>();
    }
}

void PvPReal_Move::Check(float left) {
    constexpr float there = 0.1f;
    if (course == Course::Running && engine::Time().realTime - toldAt > patience) course = Course::Standing;
    if (course != Course::Stopping || (left > there && engine::Time().time < giveUpAt)) return;
    course = Course::Standing;
    // On the way to the place he was turned towards it; now he takes the heading that was
    // reported.
    StaticFuns::TurnTo(node, node.Position() + forward);
}

void PvPReal_Move::Steer(float left) {
    constexpr float tooNear = 0.2f;  // he has only begun to run
    const bool isStopping = course == Course::Stopping;
    if (!isStopping && left < tooNear) return;
    // Catching up begins at a report from more than 3 units away and lasts until less than 2 are
    // left, or a later report finds him within 3.
    if (left < nearAgain) isFarBehind = false;
    const Ref<Action_Base> action = node.Get<Action_Base>();
    action->MoveSpeed = isStopping ? (left > farBehind ? gliding : speed) : isFarBehind ? catchingUp : speed;

    const Vector3 here = node.Position();
    // Shortened over the last unit so that the point doesn't lie beyond the place: with 0.4 left,
    // it is 0.4 ahead.
    if (isStopping) way = (Vector3{place.x, here.y, place.z} - here).Normalized() * std::min(left, 1.f);
    node.Get<Data_People>()->JoyStickPos = here + way;
    wasSteered = true;
    if (StaticFuns::Steer(node, here + way)) action->ToMove(here + way);
}

/// The dead forget where they were going.
void PvPReal_Move::Disabled() {
    if (IsAlive()) return;
    course = Course::Standing;
    wasSteered = false;
}
