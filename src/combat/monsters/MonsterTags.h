// Marks on monsters: what they are in the middle of.
#pragma once

#include "actors/Tags.h"

/// On the way to somewhere around its home.
class Tag_Patrol : public Tag_Base {
public:
    void PerFrame() override;

private:
    bool hasArrived = false;
};

/// A few steps aside in a fight.
class Tag_AttackPatrol : public Tag_Base {};

/// It has just come, and does nothing yet.
class Tag_Birthday : public Tag_Base {
public:
    void FirstFrame() override;
};

/// It uses a skill, and rests until it is ready for the next one: it stands still for the clip, then faces its target
/// or goes around it.
class Tag_Skill : public Tag_Base {
public:
    float AniTime = 0;         // of the clip
    bool alwaysFaces = false;  // whoever shoots doesn't go around

    void FirstFrame() override;
    void PerFrame() override;
    void Removed() override;

private:
    enum class Way { Face, Left, Right, Front };
    void GoAround(const engine::Node& target);

    Way way = Way::Face;
    double startedAt = 0;  // in real time
    float radius = 0;      // of its agent, meanwhile small
    float swept = 0;       // 0 to 1
};
