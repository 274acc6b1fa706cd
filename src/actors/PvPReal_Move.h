// Walks another player's character after him. His client tells three times a second where he runs, and where he stops;
// that may come late, and may be anything.
#pragma once

#include "core/Events.h"
#include "engine/Node.h"

class PvPReal_Move : public engine::Behaviour {
public:
    void Take(const ComeInCityEvent& report);

    void PerFrame() override;
    void Disabled() override;

private:
    bool IsAlive() const;
    /// Ends the course when it is through.
    void Check(float left);
    void Steer(float left);

    enum class Course { Standing, Running, Stopping };
    Course course = Course::Standing;
    engine::Vector3 place;    // the last one that was told
    engine::Vector3 way;      // of a run
    engine::Vector3 forward;  // how he stands when he has stopped
    bool isFarBehind = false;
    double toldAt = 0;  // in real time
    double giveUpAt = 0;
    bool wasSteered = false;
};
