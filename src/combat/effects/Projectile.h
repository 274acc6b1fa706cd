// What flies, falls or lies about and strikes at set times: one runner for monsters' bullets and wizards' magic. Each
// kind of them is a row.
#pragma once

#include <vector>

#include "combat/Impact.h"

struct Flight {
    enum class Way { Rests, Ahead, ToAim, Down, Walks };  // the last one is moved by its agent
    Way way = Way::Rests;
    float speed = 0;             // units a second
    float life = 3;              // seconds
    float first = 0, every = 0;  // when it strikes all in reach; never, when both are 0
    engine::Vector3 reach;       // to each side, as the world lies
    bool endsWithHit = false;
    bool sparesProps = true;
    float delay = 0;  // before it moves
};

/// It sits on an object of the pool for one flight.
class Projectile : public Data_Base {
public:
    engine::Ref<engine::Node> Aim;
    Flight flight;  // may be changed before it begins

    /// Everybody of other sides who is in the scene and can be hit, and those whom it reaches.
    Nodes Others() const;
    Nodes InReach() const;
    /// Its object goes back to the pool.
    void End();

    void FirstFrame() override;
    void PerFrame() override;

protected:
    virtual void Strike(int index) = 0;

    Shot shot;
    PARTY Party = PARTY::Invalid;
    std::vector<float> times;  // of its strikes, where they aren't regular

private:
    bool IsDue(float age) const;
    void Move();

    double startedAt = 0;
    int strikes = 0;
};
