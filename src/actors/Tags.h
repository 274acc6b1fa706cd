// What holds for a body for a while: it reels, it dodges, nothing can hit it. As long as one of a kind is there, it
// does.
#pragma once

#include "engine/World.h"

class Tag_Base : public engine::Behaviour {
public:
    float DesTime = 0;  // seconds from its first frame on
    void FirstFrame() override { engine::Destroy(engine::Ref<engine::Component>(*this), DesTime); }
};

class Tag_Hit : public Tag_Base {};
class Tag_Dodge : public Tag_Base {};
class Tag_Protect : public Tag_Base {};

template <class Tag>
void AddTag(engine::Node& body, float desTime) {
    body.Add<Tag>()->DesTime = desTime;
}
