// What happens to many at once must take each of them as long among 10,000 as among 1,000: see "each".
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "core/EventListener.h"
#include "engine/World.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

class Body : public engine::Behaviour {
public:
    void Heal() {}
    void OnEvent() {}
    engine::Routine Wait() { co_await engine::Seconds{1000}; }
};

/// A world with that many nodes below one, each with a component.
template <class Kind>
struct Crowd {
    explicit Crowd(std::int64_t count) {
        for (std::int64_t i = 0; i < count; ++i) all.push_back(engine::CreateNode("one", above)->Add<Kind>());
        world.Frame(0.01);
    }
    engine::World world;
    Ref<Node> above = engine::CreateNode("above");
    std::vector<Ref<Kind>> all;
};

/// Measures the step alone, with a new crowd each time.
template <class Kind, class Step>
void Measure(const char* name, Step step) {
    const auto run = [step](benchmark::State& state) {
        for (auto _ : state) {
            Crowd<Kind> crowd(state.range(0));
            const auto start = std::chrono::steady_clock::now();
            step(crowd);
            state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        }
        state.counters["each"] = benchmark::Counter(
            double(state.range(0)), benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
    };
    benchmark::RegisterBenchmark(name, run)->Arg(1000)->Arg(10'000)->UseManualTime()->Unit(benchmark::kMicrosecond);
}

const int growth = [] {
    mallopt(M_TRIM_THRESHOLD, 1 << 30);  // or the system's pages are measured, not the step
    Measure<Body>("Growth: siblings destroyed one by one", [](Crowd<Body>& crowd) {
        for (const Ref<Body>& body : crowd.all) Destroy(body->node);
        crowd.world.Frame(0.01);
    });
    Measure<Body>("Growth: the first child destroyed until none is left", [](Crowd<Body>& crowd) {
        while (crowd.above->ChildCount() > 0) Destroy(crowd.above->Child(0));
        crowd.world.Frame(0.01);
    });
    Measure<Body>("Growth: calls scheduled and cancelled", [](Crowd<Body>& crowd) {
        for (const Ref<Body>& body : crowd.all) body->After(1, &Body::Heal);
        for (const Ref<Body>& body : crowd.all) {
            if (body->IsPending(&Body::Heal)) body->Cancel(&Body::Heal);
        }
        crowd.world.Frame(0.01);
    });
    Measure<Body>("Growth: routines started and stopped", [](Crowd<Body>& crowd) {
        for (const Ref<Body>& body : crowd.all) body->StartRoutine(&Body::Wait);
        for (const Ref<Body>& body : crowd.all) body->StopRoutine(&Body::Wait);
        crowd.world.Frame(0.01);
    });
    Measure<Body>("Growth: listeners registered and unregistered", [](Crowd<Body>& crowd) {
        EventListener bus;
        for (const Ref<Body>& body : crowd.all) bus.RegistEventListener("A", BindEvent(*body, &Body::OnEvent));
        for (const Ref<Body>& body : crowd.all) bus.UnregistEventListener("A", BindEvent(*body, &Body::OnEvent));
        bus.DispatchEvent(EventName<>{"A"});
        bus.OnTick();
    });
    Measure<TweenPosition>("Growth: tweens that end together", [](Crowd<TweenPosition>& crowd) {
        crowd.world.clock.realDelta = 2;
        RunTweens();
    });
    Measure<UISprite>("Growth: widgets hidden and shown with their panel", [](Crowd<UISprite>& crowd) {
        crowd.above->SetActive(false);
        crowd.above->SetActive(true);
    });
    Measure<UISprite>("Growth: widgets hidden one by one", [](Crowd<UISprite>& crowd) {
        for (const Ref<UISprite>& sprite : crowd.all) sprite->node.SetActive(false);
        crowd.world.Frame(0.01);
    });
    return 0;
}();

}  // namespace
