// The server's clock, and the heartbeats that keep connections alive.
#pragma once

#include <cstdint>
#include <functional>

#include "engine/Component.h"

class UEventUpdater : public engine::Behaviour {
public:
    void FixedStep() override;

    /// Sets the clock of core/ApiDateTime.h, in whole seconds since 1970. It goes on also while no frame runs.
    void OnReceiveServerTime(std::int64_t seconds);
    std::int64_t curServerTime() const;

    // Heartbeats go out every ten seconds while they are on.

    void StartDetect();
    void StopDetect();
    static inline std::function<void()> sendHeartBeats;

private:
    float elapsedTime = 0;  // since the last heartbeat
    bool valid = false;
};
