// Into a level and out of it again, and a frame of one with as many monsters as there may be at once.
// bench/instructions counts what they take in instructions.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "RunningGame.h"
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

/// Twice a second in fights through the levels of the story; "most" is the longest, also in milliseconds.
void LevelPicture(benchmark::State& state) {
    Level::LoadContent();
    Level level;
    engine::Canvas canvas(1280, 720);
    engine::SetScreenSize(canvas.Size());
    DrawGame(canvas);  // the first picture also prepares what draws them all
    double sum = 0, most = 0;
    int pictures = 0;
    for (auto _ : state) {
        for (const auto& [chapter, levels] : TemplateLevelA::Instance().GetNormalLvDic()) {
            for (const auto& [number, each] : levels) {
                level.Leave();
                level.Enter(each->levelAID, each->levelAID % 3 + 1);
                for (; level.Fight(0.5f) == Level::End::TimeUp; ++pictures) {
                    const auto start = std::chrono::steady_clock::now();
                    DrawGame(canvas);
                    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
                    sum += taken.count();
                    most = std::max(most, taken.count());
                }
            }
        }
        state.SetIterationTime(sum / pictures);
    }
    state.counters["most"] = most * 1000;
}
BENCHMARK(LevelPicture)
    ->Name("The game: a picture of a level")
    ->Iterations(1)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

/// What is in use, in MB: `first` after one level and each of the daily screens, `last` after ten times as much.
void Memory(benchmark::State& state) {
    Level::LoadContent();
    Level level;
    level.Leave();
    const auto inUse = [] { return double(mallinfo2().uordblks + mallinfo2().hblkhd) / (1 << 20); };
    const auto run = [&](int frames) {
        for (int i = 0; i < frames; ++i) level.world.Frame(0.04);
    };
    int day = 0;
    for (auto _ : state) {
        level.Enter(forest, 1);
        if (level.Fight(300) != Level::End::Won) state.SkipWithError("the level was lost");
        level.Leave();
        run(50);
        for (const ENUM_UI kind : dailyScreens) {
            if (!Factory_UI::CreateUI(kind)) state.SkipWithError("a screen didn't open");
            run(10);
            Factory_UI::CloseUI(kind);
            run(2);
        }
        state.counters[day++ == 0 ? "first" : "last"] = inUse();
    }
}
BENCHMARK(Memory)
    ->Name("The game: memory after ten levels and a hundred screens")
    ->Iterations(10)
    ->Unit(benchmark::kMillisecond);

}  // namespace
