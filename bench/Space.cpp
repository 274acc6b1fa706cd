// A crowd on its way, beside the path queries alone that it asks for.
#include <benchmark/benchmark.h>

#include "engine/Layers.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/World.h"

using namespace engine;

namespace {

constexpr int count = 200;

/// A square with rows of walls, on which 200 agents walk and 200 bodies with triggers stand.
struct Square {
    Square() {
        Box({0, -0.5f, 0}, {100, 1, 100}, "Floor");
        for (int i = 0; i < 8; ++i) Box({float(i * 12 - 42), 1, i % 2 ? 8.f : -8.f}, {1, 2, 80}, "Wall");
        for (int i = 0; i < count; ++i) {
            const Ref<Node> walker = CreateNode("walker");
            walker->localPosition = Place(i);
            walker->Add<CapsuleCollider>();
            agents.push_back(walker->Add<NavigationAgent>());
            Box(Place(i + 7), {1, 2, 1}, "Default")->isTrigger = true;
        }
        world.Frame(0.02);
    }

    static Vector3 Place(int i) { return {float(i * 37 % 94 - 47), 0, float(i * 61 % 94 - 47)}; }

    static Ref<BoxCollider> Box(Vector3 position, Vector3 size, const char* layer) {
        const Ref<Node> node = CreateNode("box");
        node->localPosition = position;
        node->layer = Layer(layer);
        const Ref<BoxCollider> box = node->Add<BoxCollider>();
        box->size = size;
        return box;
    }

    World world;
    std::vector<Ref<NavigationAgent>> agents;
};

void Frame(benchmark::State& state) {
    Square square;
    for (auto _ : state) {
        for (int i = 0; i < count; ++i) square.agents[std::size_t(i)]->SetDestination(Square::Place(i * 3 + 50));
        square.world.Frame(0.02);
    }
}
void QueriesAlone(benchmark::State& state) {
    Square square;
    for (auto _ : state) {
        for (int i = 0; i < count; ++i) {
            benchmark::DoNotOptimize(
                FindPath(square.agents[std::size_t(i)]->node.Position(), Square::Place(i * 3 + 50)));
        }
    }
}
BENCHMARK(Frame)->Name("200 agents and 200 triggers: frame")->Unit(benchmark::kMicrosecond);
BENCHMARK(QueriesAlone)->Name("200 agents and 200 triggers: path queries alone")->Unit(benchmark::kMicrosecond);

}  // namespace
