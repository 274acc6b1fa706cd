#include <gtest/gtest.h>

#include <thread>

#include "core/ApiDateTime.h"
#include "core/MonoInstancePool.h"
#include "core/UEventUpdater.h"

namespace {

TEST(ServerClock, GoesOnFromTheLastTimeThatTheServerToldAlsoWhileNoFrameRuns) {
    engine::World world;
    const auto clock = MonoInstancePool::getInstance<UEventUpdater>(true);
    world.Frame(0);
    EXPECT_GT(clock->curServerTime(), 1'700'000'000);
    clock->OnReceiveServerTime(100);
    clock->OnReceiveServerTime(500);
    EXPECT_LT(clock->curServerTime(), 1'000'000);
    std::this_thread::sleep_for(std::chrono::milliseconds(1100));
    EXPECT_GE(clock->curServerTime(), 501);
    EXPECT_TRUE(ApiDateTime::IsSameDay(499)) << "days are those of the server";
    EXPECT_EQ(MonoInstancePool::getInstance<UEventUpdater>(true), clock);
    ApiDateTime::serverIsAhead = ApiDateTime::LocalZone();
}

}  // namespace
