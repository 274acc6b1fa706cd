// Delayed calls, repeats and routines.
#include <gtest/gtest.h>

#include "LogCapture.h"
#include "engine/World.h"

using namespace engine;

namespace {

class Timer : public Behaviour {
public:
    void Tick() { ticks.push_back(Time().time); }
    void Add(int number) { sum += number; }
    void TickOnce() {
        Tick();
        Cancel(&Timer::TickOnce);
    }
    void Again() {
        Tick();
        if (ticks.size() < 3) After(0.1f, &Timer::Again);
    }
    void Fail() {
        Tick();
        throw std::runtime_error("broken");
    }
    void End() { Destroy(node); }

    Routine Walk() {
        story += "a";
        co_await NextFrame{};
        story += "b";
        co_await Seconds{0.25f};
        story += "c";
        co_await StartRoutine(&Timer::Rest);
        story += "d";
    }
    Routine Rest() {
        story += "(";
        co_await NextFrame{};
        story += ")";
    }
    Routine Suicide() {
        co_await NextFrame{};
        Destroy(node);
        StopRoutines();
        story += "last words";
        co_await NextFrame{};
        story += "ghost";
    }
    Routine Trip() {
        co_await NextFrame{};
        throw std::runtime_error("stone");
    }
    Routine Climb() {
        try {
            co_await StartRoutine(&Timer::Trip);
        } catch (const std::exception& error) {
            story += error.what();
        }
        co_await StartRoutine(&Timer::Trip);
        story += "never";
    }

    Routine WaitForOther() {
        co_await other->StartRoutine(&Timer::Walk);
        story += "on";
    }

    Ref<Timer> other;
    std::vector<double> ticks;
    int sum = 0;
    std::string story;
};

class Timing : public testing::Test {
protected:
    void Run(double seconds, double step = 0.05) {
        for (double time = 0; time < seconds - step / 2; time += step) world.Frame(step);
    }

    World world;
    Ref<Timer> timer = CreateNode("timer")->Add<Timer>();
};

TEST_F(Timing, DelayedCallsRunOnInactiveNodesAndDisabledComponentsButNeverAtOnce) {
    timer->node.SetActive(false);
    timer->SetEnabled(false);
    timer->After(0, &Timer::Add, 5);
    timer->After(0.1f, &Timer::Add, 7);
    EXPECT_EQ(timer->sum, 0);
    Run(0.05);
    EXPECT_EQ(timer->sum, 5);
    Run(0.1);
    EXPECT_EQ(timer->sum, 12);
}

TEST_F(Timing, RepeatsKeepTheirDueTimesWhateverTheFramesAre) {
    timer->Every(0.1f, 0.2f, &Timer::Tick);
    Run(1, 0.07);
    EXPECT_EQ(timer->ticks.size(), 5u);  // at 0.1, 0.3, 0.5, 0.7 and 0.9
    timer->Cancel(&Timer::Tick);
    EXPECT_FALSE(timer->IsPending(&Timer::Tick));
    Run(1);
    EXPECT_EQ(timer->ticks.size(), 5u);
}

TEST_F(Timing, ACallMayCancelRescheduleAndDestroyAndGoesOnAfterAnException) {
    const LogCapture log;
    timer->Every(0, 0.05f, &Timer::TickOnce);
    Run(1);
    EXPECT_EQ(timer->ticks.size(), 1u);
    timer->ticks.clear();
    timer->After(0.1f, &Timer::Again);
    Run(1);
    EXPECT_EQ(timer->ticks.size(), 3u);
    timer->ticks.clear();
    timer->Every(0, 0.5f, &Timer::Fail);
    Run(1);
    EXPECT_GE(timer->ticks.size(), 2u);
    EXPECT_TRUE(log.Has("broken"));
    timer->Every(0, 0.01f, &Timer::End);
    Run(0.1);
    EXPECT_FALSE(timer);
}

TEST_F(Timing, WhatWasCancelledStaysSoWhenItIsScheduledAnew) {
    timer->After(0.1f, &Timer::Add, 1);
    timer->Every(0.1f, 0.1f, &Timer::Add, 10);
    timer->After(0.1f, &Timer::Tick);
    timer->Cancel(&Timer::Add);
    EXPECT_FALSE(timer->IsPending(&Timer::Add));
    timer->After(0.2f, &Timer::Add, 100);
    Run(0.15);
    EXPECT_EQ(timer->sum, 0);
    EXPECT_EQ(timer->ticks.size(), 1u);
    EXPECT_TRUE(timer->IsPending(&Timer::Add));
    Run(0.3);
    EXPECT_EQ(timer->sum, 100);
    EXPECT_FALSE(timer->IsPending(&Timer::Add));
}

class Screen : public Timer {
    bool CallsOnRealTime() const override { return true; }
};

TEST_F(Timing, SlowedTimeHoldsUpFightsButNoScreens) {
    const Ref<Screen> screen = CreateNode("screen")->Add<Screen>();
    Time().timeScale = 0.1f;
    timer->After(0.5f, &Timer::Add, 1);
    screen->After(0.5f, &Timer::Add, 1);
    Run(0.7);
    EXPECT_EQ(timer->sum, 0);
    EXPECT_EQ(screen->sum, 1);
}

TEST_F(Timing, ARoutineStartsAtOnceAndWaitsForFramesSecondsAndOthers) {
    timer->StartRoutine(&Timer::Walk);
    EXPECT_EQ(timer->story, "a");
    timer->node.SetActive(false);
    for (const char* told : {"ab", "ab", "abc(", "abc()d"}) {
        world.Frame(0.125);
        EXPECT_EQ(timer->story, told);
    }
}

TEST_F(Timing, ARoutineThatEndsItsOwnerRunsToItsNextWaitAndNoFurther) {
    timer->StartRoutine(&Timer::Suicide);
    world.Frame(0.05);
    EXPECT_FALSE(timer);

    timer = CreateNode("timer")->Add<Timer>();
    timer->StartRoutine(&Timer::Walk);
    timer->StopRoutine(&Timer::Walk);
    Run(1);
    EXPECT_EQ(timer->story, "a");
}

TEST_F(Timing, WhoeverWaitsForARoutineGoesOnWhenItIsStoppedOrItsComponentIsGone) {
    const std::function<void(const Ref<Timer>&)> ends[]{
        [](const Ref<Timer>& other) { other->StopRoutine(&Timer::Walk); },
        [](const Ref<Timer>& other) { other->StopRoutines(); },
        [](const Ref<Timer>& other) { Destroy(other); },
        [](const Ref<Timer>& other) { Destroy(other->node); },
    };
    for (const auto& end : ends) {
        const Ref<Timer> other = CreateNode("other")->Add<Timer>();
        timer->other = other;
        timer->story.clear();
        timer->StartRoutine(&Timer::WaitForOther);
        Run(0.1);
        EXPECT_EQ(timer->story, "");
        end(other);
        EXPECT_EQ(other->story, "ab");
        Run(0.1);
        EXPECT_EQ(timer->story, "on");
    }
}

TEST_F(Timing, AnExceptionInARoutineReachesTheOneThatWaitsForItAndThenTheLog) {
    const LogCapture log;
    timer->StartRoutine(&Timer::Climb);
    Run(1);
    EXPECT_EQ(timer->story, "stone");
    EXPECT_TRUE(log.Has("Timer.routine on \"timer\" failed: stone"));
}

}  // namespace
