/*
 * Calls sendHeartBeats each time the fixed steps add up to the period, between StartDetect() and
 * StopDetect(), and notes how far the server's clock is ahead.
 */
#include "core/UEventUpdater.h"

#include "core/ApiDateTime.h"
#include "engine/World.h"

namespace {

constexpr float heartBeatPeriod = 10;

}  // namespace

void UEventUpdater::FixedStep() {
    if (!valid) return;
    elapsedTime += engine::Time().fixedDelta;
    if (elapsedTime < heartBeatPeriod) return;
    elapsedTime = 0;
    if (sendHeartBeats) sendHeartBeats();
}

void UEventUpdater::StartDetect() {
    elapsedTime = 0;
    valid = true;
}

void UEventUpdater::StopDetect() { valid = false; }

void UEventUpdater::OnReceiveServerTime(std::int64_t seconds) {
    // Server 1000 and local 990 give 10; a slower server gives a negative number.
    ApiDateTime::serverIsAhead = seconds - std::int64_t(ApiDateTime::SecondsFromBeginUTC());
}

std::int64_t UEventUpdater::curServerTime() const { return std::int64_t(ApiDateTime::SecondsFromBegin()); }
