// What is seen when a gunner pulls others to him: a rope to each, and a ring around them.
#pragma once

#include "engine/Node.h"

/// Grows from its node to the target, and follows it until the pull is over, or the target is gone.
class PullLine : public engine::Behaviour {
public:
    engine::Ref<engine::Node> target, startPoint;
    float outTime = 0, backTime = 0;  // seconds in which it grows, and for which it stays

    void Created() override;
    void FirstFrame() override;
    void PerFrame() override;

private:
    double timeCount = 0;  // of its start
    float pd = 0;          // how long it is
};

class PullCircle : public engine::Behaviour {
public:
    void FirstFrame() override;
};
