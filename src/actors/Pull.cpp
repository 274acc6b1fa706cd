/*
 * Draws the rope by turning it to its target and stretching it along its z axis, and removes rope
 * and ring when their time is over.
 */
#include "actors/Pull.h"

#include "engine/World.h"

namespace {

constexpr float growth = 30;           // units a second
constexpr float scaleOfUnit = 0.125f;  // the model is eight units long
constexpr engine::Vector3 hight{0, 1.25f, 0};

}  // namespace

void PullLine::Created() { node.localScale = {1, 1, 0}; }

void PullLine::FirstFrame() {
    engine::Destroy(engine::Ref<engine::Node>(node), outTime + backTime);
    timeCount = engine::Time().realTime;
}

void PullLine::PerFrame() {
    if (!target || !target->IsActiveInScene()) return engine::Destroy(engine::Ref<engine::Node>(node));
    if (!startPoint) return;
    node.LookAt(target->Position() + hight);
    // The rope ends one unit short: at 9 units apart it is 8 long, which gives a scale of 8 *
    // 0.125 = 1.
    const float whole = std::max(Distance(startPoint->Position(), target->Position()) - 1, 0.f);
    const bool isGrowing = engine::Time().realTime - timeCount < outTime;
    pd = isGrowing ? std::min(pd + engine::Time().delta * growth, whole) : whole;
    node.localScale = {1, 1, pd * scaleOfUnit};
}

void PullCircle::FirstFrame() { engine::Destroy(engine::Ref<engine::Node>(node), 2); }
