// Marks on a body. Most hold for a while: it reels, it dodges, nothing can hit it. As long as one of a kind is there,
// it does.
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

/// What a buff does to a monster, for as long as it lasts.
class Tag_Buff : public Tag_Base {
public:
    int buffID = 0;
};
class Tag_Buff_bati : public Tag_Buff {};      // hits neither turn it nor make it reel
class Tag_Buff_wudi : public Tag_Buff {};      // nothing hurts, pulls or swirls it
class Tag_Buff_xuanyun : public Tag_Buff {};   // it is stunned
class Tag_Buff_kuangbao : public Tag_Buff {};  // it strikes again at once

template <class Tag>
void AddTag(engine::Node& body, float desTime) {
    body.Add<Tag>()->DesTime = desTime;
}
/// All of that kind, also of states.
template <class Tag>
void RemoveTags(const engine::Node& body) {
    for (const engine::Ref<Tag>& tag : body.GetAll<Tag>()) engine::Destroy(engine::Ref<engine::Component>(tag));
}

/// On each mounted weapon: where it is.
class Tag_Weapon : public engine::Behaviour {
public:
    enum class Place { LeftMain, LeftSub, RightMain, RightSub, Back };
    Place place = Place::Back;
    bool IsSub() const { return place == Place::LeftSub || place == Place::RightSub; }
};
