#include "core/UEventUpdater.h"

#include <ctime>

#include "core/CApplicationQuit.h"
#include "core/EventListener.h"
#include "engine/World.h"

namespace {

/// Seconds since 1970 on the clock on the player's wall, whatever the time zone.
std::int64_t LocalSeconds() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return timegm(&local);
}

}  // namespace

void UEventUpdater::Created() {
    engine::TheWorld().At(engine::Phase::Events, [updater = engine::Ref<UEventUpdater>(this)] {
        if (updater && !CApplicationQuit::bQuited) EventListener::Instance().OnTick();
    });
}

void UEventUpdater::FirstFrame() {
    if (receivedServerTime == 0) OnReceiveServerTime(LocalSeconds());
}

void UEventUpdater::OnReceiveServerTime(std::int64_t seconds) {
    receivedServerTime = seconds;
    receivedAt = engine::Time().realTime;
}

std::int64_t UEventUpdater::curServerTime() const {
    return receivedServerTime + std::int64_t(engine::Time().realTime - receivedAt);
}
