// Into a level and out of it again, and a frame of one with as many monsters as there may be at once.
// bench/instructions counts what they take in instructions.
#include <benchmark/benchmark.h>

#include "levels/LevelRun.h"

namespace {

constexpr int forest = 10069, wolf = 20002;

/// Not inlined: the counter looks for its steps by name.
class Level : public LevelRun {
public:
    explicit Level(int monsters = 0) {
        Enter(forest, 1);
        Fight(1);
        const engine::Ref<engine::Node> player = engine::FirstTagged("Player");
        for (int i = 0; i < monsters; ++i) {
            const engine::Vector3 around{float(i % 4) * 2 - 3, 0, float(i / 4) * 2 + 1};
            SBattleControl::GetInstance().CreateMonster(wolf, player->Position() + around);
        }
        for (int i = 0; i < 30; ++i) Step();
    }
    __attribute__((noinline)) void Step() {
        AGameClient::myAvatar().AddCurHp(1000);  // or he would fall
        world.Frame(1.0 / 45);
    }
    __attribute__((noinline)) void Visit() {
        Leave();
        Enter(forest, 1);
        world.Frame(1.0 / 45);  // the player and the battle's screen
    }
};

void LevelFrame(benchmark::State& state) {
    Level::LoadContent();
    Level level(int(state.range(0)));
    for (auto _ : state) level.Step();
}
BENCHMARK(LevelFrame)->Arg(12)->Iterations(450)->Unit(benchmark::kMicrosecond);

void LevelVisit(benchmark::State& state) {
    Level::LoadContent();
    Level level;
    for (auto _ : state) level.Visit();
}
BENCHMARK(LevelVisit)->Iterations(20)->Unit(benchmark::kMillisecond);

}  // namespace
