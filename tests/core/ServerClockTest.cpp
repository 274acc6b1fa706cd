/*
 * Checks how server time and the change of days are worked out. One test hands UEventUpdater two
 * server times and lets real time pass without a frame, the other compares local seconds with UTC
 * and goes through pairs of day numbers. Both touch state of the whole process, serverIsAhead and
 * TZ, and clear it when they are through.
 */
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
    ApiDateTime::serverIsAhead.reset();
}

TEST(ServerClock, FollowsTheWallIntoWinterTimeAndBeginsNoDayTwice) {
    const auto zoneAt = [](const char* zone) {
        setenv("TZ", zone, true);
        tzset();
        return std::int64_t(ApiDateTime::SecondsFromBegin() - ApiDateTime::SecondsFromBeginUTC());
    };
    // A POSIX offset counts westwards, so SUMMER-2 is two hours ahead of UTC: 7200 - 3600 = 3600.
    EXPECT_EQ(zoneAt("SUMMER-2") - zoneAt("WINTER-1"), 3600);
    unsetenv("TZ");
    tzset();
    // A noted day just one ahead, 6 against 5, starts no new day, but one far ahead, 900, does.
    constexpr struct {
        std::uint64_t noted, today;
        bool isNew;
    } cases[] = {{0, 5, true}, {5, 6, true}, {5, 5, false}, {6, 5, false}, {900, 5, true}};
    for (const auto& [noted, today, isNew] : cases) {
        EXPECT_EQ(ApiDateTime::IsNewDay(today, noted), isNew) << noted << ", and then " << today;
    }
}

}  // namespace
