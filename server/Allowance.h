// How often somebody may do something: so many times at once, since what a client tells comes in bunches, and then once
// in each pause.
#pragma once

#include <algorithm>
#include <chrono>

class Allowance {
public:
    /// False when there is nothing left of it.
    bool Use(int atOnce, std::chrono::milliseconds pause) {
        const auto now = std::chrono::steady_clock::now();
        if (usedUntil > now + (atOnce - 1) * pause) return false;
        usedUntil = std::max(usedUntil, now) + pause;
        return true;
    }

private:
    std::chrono::steady_clock::time_point usedUntil;
};
