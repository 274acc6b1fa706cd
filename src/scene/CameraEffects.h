// What skills do to the main camera for a moment. Until the last of these is over, the one that follows the player
// rests.
#pragma once

#include "engine/Node.h"

class CameraEffect : public engine::Behaviour {
public:
    engine::Ref<engine::Node> target;  // who uses the skill

    void FirstFrame() override;
    void Removed() override;

protected:
    /// Where the following camera would come to rest, that much lower and nearer.
    engine::Vector3 Rest(float lower = 0, float nearer = 0) const;
};

/// To and fro along the blow.
class CameraShake : public CameraEffect {
public:
    /// In place of one that still runs.
    static void Shake(engine::Node& attacker);

    void FirstFrame() override;
    void LateFrame() override;

private:
    void SetShake();

    engine::Vector3 place, shakeRange;
    int times = 0;
};

/// Closer for so many seconds.
class CameraPull : public CameraEffect {
public:
    static void Pull(engine::Node& attacker, float seconds);

    float backTime = 1;

    void FirstFrame() override;
    void LateFrame() override;
};
