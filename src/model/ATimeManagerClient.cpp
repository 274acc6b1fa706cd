/*
 * Reads two clocks: ATimeManager takes the device's time and shifts it to the local zone, while
 * ATimeManagerClient asks the shared UEventUpdater for the server's and measures remembered
 * moments against it.
 */
#include "model/ATimeManagerClient.h"

#include "core/ApiDateTime.h"
#include "core/MonoInstancePool.h"
#include "core/UEventUpdater.h"

namespace {

engine::Ref<UEventUpdater> Clock() { return MonoInstancePool::getInstance<UEventUpdater>(true); }

}  // namespace

std::tm ATimeManager::Now() const {
    return ApiDateTime::TimeFromSeconds(std::int64_t(ApiDateTime::SecondsFromBeginUTC()) + ApiDateTime::LocalZone());
}

std::int64_t ATimeManagerClient::TotalSeconds() { return Clock()->curServerTime(); }

std::tm ATimeManagerClient::Now() { return ApiDateTime::TimeFromSeconds(TotalSeconds()); }

void ATimeManagerClient::OnRememberTime(ETimeType eTimeType) { dTimes[eTimeType] = TotalSeconds(); }
void ATimeManagerClient::OnClear() { dTimes.clear(); }

// Remembered at 1000 and asked at 1060, it gives 60. The result is negative if the clock has gone
// back since.
int ATimeManagerClient::OnCheckTime(ETimeType eTimeType) const {
    const auto moment = dTimes.find(eTimeType);
    return moment == dTimes.end() ? 0 : int(TotalSeconds() - moment->second);
}
