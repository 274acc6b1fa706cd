// What a frame costs beside the bare virtual calls that it makes.
#include <benchmark/benchmark.h>

#include "engine/World.h"

namespace {

class Counter : public engine::Behaviour {
public:
    void PerFrame() override { ++count; }
    long count = 0;
};

struct CountingCrowd {
    CountingCrowd() {
        for (int i = 0; i < 10'000; ++i) {
            const engine::Ref<engine::Node> node = engine::CreateNode("node");
            for (int j = 0; j < 3; ++j) components.push_back(node->Add<Counter>().Get());
        }
        world.Frame(0.01);
    }
    engine::World world;
    std::vector<engine::Component*> components;
};

void PlainLoop(benchmark::State& state) {
    const CountingCrowd crowd;
    for (auto _ : state) {
        for (engine::Component* component : crowd.components) component->PerFrame();
    }
}
BENCHMARK(PlainLoop)
    ->Name("10,000 nodes with 3 components: plain loop of virtual calls")
    ->Unit(benchmark::kMicrosecond);

void WholeFrame(benchmark::State& state) {
    CountingCrowd crowd;
    for (auto _ : state) crowd.world.Frame(0.01);
}
BENCHMARK(WholeFrame)->Name("10,000 nodes with 3 components: whole frame")->Unit(benchmark::kMicrosecond);

}  // namespace
