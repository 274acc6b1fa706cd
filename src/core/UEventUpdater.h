// The server's clock, and the step that hands out the events of each frame.
#pragma once

#include <cstdint>

#include "engine/Component.h"

class UEventUpdater : public engine::Behaviour {
public:
    void Created() override;
    void FirstFrame() override;

    /// Sets the clock, in whole seconds since 1970. Until the server tells its time, the local time is taken.
    void OnReceiveServerTime(std::int64_t seconds);
    std::int64_t curServerTime() const;

private:
    std::int64_t receivedServerTime = 0;
    double receivedAt = 0;  // real time
};
