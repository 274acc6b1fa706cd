// How long a skill isn't ready again.
#pragma once

#include "engine/World.h"

/// On the cover of a skill's button, which shrinks meanwhile.
class SkillCD : public engine::Behaviour {
public:
    void StartCD(float seconds);
    void StopCD() { StartCD(0); }
    /// In seconds.
    float leftTime() const { return std::max(float(end - engine::Time().time), 0.f); }
    /// Not ready.
    bool run() const { return leftTime() > 0; }

    void Created() override;
    void PerFrame() override;

private:
    double end = 0;
    float whole = 1, size = 0;  // of the cover when nothing of the time has passed
};
