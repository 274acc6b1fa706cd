#include "model/ATimeManagerClient.h"

#include "core/MonoInstancePool.h"
#include "core/UEventUpdater.h"

std::int64_t ATimeManagerClient::TotalSeconds() {
    return MonoInstancePool::getInstance<UEventUpdater>(true)->curServerTime();
}

void ATimeManagerClient::OnRememberTime(ETimeType eTimeType) { dTimes[eTimeType] = TotalSeconds(); }
void ATimeManagerClient::OnClear() { dTimes.clear(); }

int ATimeManagerClient::OnCheckTime(ETimeType eTimeType) const {
    const auto moment = dTimes.find(eTimeType);
    return moment == dTimes.end() ? 0 : int(TotalSeconds() - moment->second);
}
