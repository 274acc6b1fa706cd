// How bodies take a hit: monsters turn to the blow and slide back, anybody is pulled to a gunner or swirled up by a
// soldier. One of a kind at a time; a new hit begins it anew.
#pragma once

#include "actors/Tags.h"
#include "scene/Data_Body.h"

class Hit_Base : public engine::Behaviour {
protected:
    /// Nothing shows on one who is stunned, or whom nothing moves.
    void ShowBeating(bool beginsAnew);
    double Since() const { return engine::Time().realTime - startedAt; }

    double startedAt = engine::Time().realTime;
};

class Hit_Normal : public Hit_Base {
public:
    void FirstFrame() override;
    void PerFrame() override;
};

class Hit_Pull : public Hit_Base {
public:
    float PullStartTime = 0, PullEndTime = 0;  // seconds after its beginning

    void SetAttacker(const engine::Ref<engine::Node>& attacker);
    /// At each blow of the pull.
    void AttackPoint();

    void FirstFrame() override;
    void PerFrame() override;

private:
    engine::Ref<engine::Node> player;
};

class Hit_Swirl : public Hit_Base {
public:
    engine::Vector3 SwirlLocation;

    void StartSwirl();
    void EndSwirl();
    /// At each blow of the swirl.
    void AttackPoint() { ShowBeating(false); }

    void FirstFrame() override;
    void PerFrame() override;

private:
    bool swirling = false;
};

template <class Hit>
void BeginHit(engine::Node& body) {
    RemoveTags<Hit>(body);
    body.Add<Hit>();
}

namespace StaticFuns {

/// Where a monster stands that goes so far back, or ahead below 0: never where there is no way.
engine::Vector3 HitDistance(const engine::Node& monster, float distance);

}  // namespace StaticFuns
