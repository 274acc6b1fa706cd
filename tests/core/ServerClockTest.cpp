#include <gtest/gtest.h>

#include "core/MonoInstancePool.h"
#include "core/UEventUpdater.h"

namespace {

TEST(ServerClock, GoesOnFromTheLastTimeThatTheServerToldWhateverTheTimeScale) {
    engine::World world;
    const auto clock = MonoInstancePool::getInstance<UEventUpdater>(true);
    world.Frame(0);
    EXPECT_GT(clock->curServerTime(), 1'700'000'000);
    clock->OnReceiveServerTime(100);
    clock->OnReceiveServerTime(500);
    engine::Time().timeScale = 0.1f;
    for (int i = 0; i < 10; ++i) world.Frame(0.25);
    EXPECT_EQ(clock->curServerTime(), 502);
    EXPECT_EQ(MonoInstancePool::getInstance<UEventUpdater>(true), clock);
}

}  // namespace
