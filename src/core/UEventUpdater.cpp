#include "core/UEventUpdater.h"

#include "core/ApiDateTime.h"
#include "core/CApplicationQuit.h"
#include "core/EventListener.h"
#include "engine/World.h"

void UEventUpdater::Created() {
    engine::TheWorld().At(engine::Phase::Events, [updater = engine::Ref<UEventUpdater>(this)] {
        if (updater && !CApplicationQuit::bQuited) EventListener::Instance().OnTick();
    });
}

void UEventUpdater::FirstFrame() {
    if (receivedServerTime == 0) OnReceiveServerTime(std::int64_t(ApiDateTime::SecondsFromBegin()));
}

void UEventUpdater::OnReceiveServerTime(std::int64_t seconds) {
    receivedServerTime = seconds;
    receivedAt = engine::Time().realTime;
}

std::int64_t UEventUpdater::curServerTime() const {
    return receivedServerTime + std::int64_t(engine::Time().realTime - receivedAt);
}
