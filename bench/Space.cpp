// Many bodies, each with as much room as among few: the time for one must not grow with their number. Beside them the
// ways: what a scene costs while it loads, and what a question does.
#include <benchmark/benchmark.h>

#include "engine/Layers.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/World.h"

using namespace engine;

namespace {

Ref<BoxCollider> AddBox(Vector3 position, Vector3 size, const char* layer) {
    const Ref<Node> node = CreateNode("box");
    node->localPosition = position;
    node->layer = Layer(layer);
    const Ref<BoxCollider> box = node->Add<BoxCollider>();
    box->size = size;
    return box;
}

/// In rows, so far apart.
Vector3 Place(int index, int count, float apart) {
    const int side = int(std::ceil(std::sqrt(count)));
    return {float(index % side) * apart, 0, float(index / side) * apart};
}

void PerBody(benchmark::State& state) {
    state.counters["each"] = benchmark::Counter(
        double(state.range(0)), benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}

class Zone : public Behaviour {
public:
    void TriggerStay(Collider&) override { ++stays; }
    int stays = 0;
};

/// Everybody is a zone that listens, and stands in those of his neighbours.
void Triggers(benchmark::State& state) {
    World world;
    for (int i = 0; i < state.range(0); ++i) {
        const Ref<BoxCollider> box = AddBox(Place(i, int(state.range(0)), 1), {1.5f, 2, 1.5f}, "Default");
        box->isTrigger = true;
        box->node.Add<Zone>();
    }
    world.Frame(0);
    for (auto _ : state) UpdateTriggers();
    PerBody(state);
}

/// All in one place, with one zone that listens.
void OnePlace(benchmark::State& state) {
    World world;
    AddBox({}, {2, 2, 2}, "Default")->node.Add<Zone>();
    for (int i = 0; i < state.range(0); ++i) AddBox({}, {1, 1, 1}, "Default")->isTrigger = true;
    world.Frame(0);
    for (auto _ : state) UpdateTriggers();
    PerBody(state);
}

void Walkers(benchmark::State& state) {
    World world;
    std::vector<Ref<CharacterController>> walkers;
    for (int i = 0; i < state.range(0); ++i) {
        const Ref<Node> node = CreateNode("walker");
        node->localPosition = Place(i, int(state.range(0)), 1.1f);
        walkers.push_back(node->Add<CharacterController>());
    }
    float way = 0.1f;
    for (auto _ : state) {
        world.Frame(0.001);
        for (const Ref<CharacterController>& walker : walkers) walker->Move({way, 0, 0});
        way = -way;
    }
    PerBody(state);
}

void Buttons(benchmark::State& state) {
    struct Picture : Component, OnScreen {};
    World world;
    AddBox({}, {2, 2, 2}, "Default")->node.Add<Zone>();
    for (int i = 0; i < state.range(0); ++i) AddBox({}, {100, 40, 1}, "Default")->node.Add<Picture>();
    world.Frame(0);
    for (auto _ : state) UpdateTriggers();
    PerBody(state);
}

constexpr auto inMilliseconds = benchmark::kMillisecond;
BENCHMARK(Triggers)->Name("a fixed step with triggers side by side")->Arg(1000)->Arg(10000)->Unit(inMilliseconds);
BENCHMARK(OnePlace)->Name("a fixed step with triggers in one place")->Arg(1000)->Arg(10000)->Unit(inMilliseconds);
BENCHMARK(Buttons)->Name("a fixed step with buttons")->Arg(1000)->Arg(10000)->Unit(inMilliseconds);
BENCHMARK(Walkers)->Name("a frame of a crowd that walks")->Arg(1000)->Arg(10000)->Unit(inMilliseconds);

/// A square with a house every 20 units.
void AddTown(int size) {
    const float half = float(size) / 2;
    AddBox({0, -0.5f, 0}, {float(size), 1, float(size)}, "Floor");
    for (float x = 10 - half; x < half; x += 20) {
        for (float z = 10 - half; z < half; z += 20)
            AddBox({x, 2, z}, {8, 4, 6}, "Wall")->node.SetEulerAngles({0, x, 0});
    }
}

void Mesh(benchmark::State& state) {
    for (auto _ : state) {
        World world;
        AddTown(int(state.range(0)));
        BuildWays();
    }
}
void Question(benchmark::State& state) {
    World world;
    AddTown(int(state.range(0)));
    const float half = float(state.range(0)) / 2;
    FindPath({}, {1, 0, 1});
    for (auto _ : state) benchmark::DoNotOptimize(FindPath({-half + 1, 0, -half + 1}, {half - 1, 0, half - 2}));
}
BENCHMARK(Mesh)
    ->Name("the ways of a town, by its length")
    ->Arg(100)
    ->Arg(200)
    ->Arg(400)
    ->Arg(800)
    ->Unit(inMilliseconds);
BENCHMARK(Question)->Name("the way across that town")->Arg(100)->Arg(800)->Unit(benchmark::kMicrosecond);

}  // namespace
