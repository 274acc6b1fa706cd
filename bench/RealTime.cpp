// A frame of a fight between players in real time: 20 others run around, tell of it three times a second, and strike.
// bench/instructions counts it.
#include <benchmark/benchmark.h>

#include "levels/RealTimeRun.h"

namespace {

class RealTime : public RealTimeRun {
public:
    explicit RealTime(int others) : others(others) {
        for (int i = 0; i < others; ++i) Join(IdOf(i), PlaceOf(i));
        Begin();
        for (int i = 0; i < 30; ++i) Step();
    }

    /// Not inlined: the counter looks for it by name.
    __attribute__((noinline)) void Step() {
        constexpr int period = 19, strikes = 60;  // frames
        ++step;
        for (int i = 0; i < others; ++i) {
            if ((step + i) % period == 0) Show(IdOf(i), PlaceOf(i), -AngleOf(i) * engine::degreesPerRadian, true);
            if ((step + 3 * i) % strikes == 0) Use(IdOf(i), 100001 + i % 3, step / strikes % 4, PlaceOf(i));
            if ((step + 3 * i) % strikes == 10) Hit(IdOf(i), me, 10, life);
        }
        world.Frame(frame);
    }

private:
    static std::int64_t IdOf(int i) { return 101 + i; }
    float AngleOf(int i) const { return float(step) * frame * 0.7f + float(i); }
    Vector3 PlaceOf(int i) const {
        const float radius = 3 + float(i % 5) * 2;
        return {radius * std::cos(AngleOf(i)), 0, radius * std::sin(AngleOf(i))};
    }

    const int others;
    int step = 0;
};

void RealTimeFrame(benchmark::State& state) {
    RealTime::LoadContent();
    RealTime fight(int(state.range(0)));
    for (auto _ : state) fight.Step();
}
BENCHMARK(RealTimeFrame)->Arg(1)->Arg(20)->Iterations(450)->Unit(benchmark::kMicrosecond);

}  // namespace
