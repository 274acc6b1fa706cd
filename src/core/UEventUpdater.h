// The server's clock, and the heartbeats that keep connections alive.
#pragma once

#include <cstdint>
#include <functional>

#include "engine/Component.h"

class UEventUpdater : public engine::Behaviour {
public:
    void FixedStep() override;

    /// Sets the clock, in whole seconds since 1970. Until the server tells its time, the local time is taken.
    void OnReceiveServerTime(std::int64_t seconds);
    std::int64_t curServerTime() const;
    bool knowsServerTime() const { return receivedServerTime > 0; }

    // Heartbeats go out every ten seconds while they are on.

    void StartDetect();
    void StopDetect();
    static inline std::function<void()> sendHeartBeats;

private:
    std::int64_t receivedServerTime = 0;
    double receivedAt = 0;  // real time
    float elapsedTime = 0;  // since the last heartbeat
    bool valid = false;
};
