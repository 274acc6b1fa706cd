// A frame of the city and its main screen, with and without 50 other players in sight, and its picture.
// bench/instructions counts what it takes in instructions, which are the same from day to day.
#include <benchmark/benchmark.h>

#include "RunningGame.h"
#include "actors/Action_Base.h"
#include "actors/ScenePlayer.h"
#include "core/Factory_UI.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "model/AAvatarClient.h"
#include "scene/Cameras.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

class City : public RunningGame {
public:
    explicit City(int players, int height = 720) : RunningGame("LV_City_03", height) {
        AGameClient::myAvatar().reinit(1, "Gwen", 1);
        Factory_UI::CreateUI(E_UIMAINUI);
        const Ref<Node> middle = engine::CreateNode("middle");
        middle->SetPosition({0, 2.8f, -3});
        MakeLevelCamera("Prefabs/Camera/Camera_City")->Get<Camera_SmoothFollow>()->StartBehind(middle);
        const int others = engine::Layer("OtherPlayer");
        engine::IgnoreLayers(others, others, true);
        engine::FindPath({}, {1, 0, 1});  // the map of the ways is made at the first question
        for (int i = 0; i < players; ++i) AddPlayer(i);
        for (int i = 0; i < 30; ++i) Step();
    }

    /// Not inlined: the counter looks for it by name.
    __attribute__((noinline)) void Step() {
        for (const Ref<Action_Base>& one : walkers) {
            if (!one->IsMoving()) one->ToMove(Anywhere());
        }
        world.Frame(1.0 / 45);
    }

    /// Of the daily screens, the one that shows the most. Gives its name.
    std::string OpenFullest() {
        FillBag();
        const auto size = [this](ENUM_UI kind) {
            Factory_UI::CreateUI(kind);
            Step();
            Step();
            const std::size_t widgets = ActiveWidgets().size();
            Factory_UI::CloseUI(kind);
            Step();
            return widgets;
        };
        const ENUM_UI fullest = *std::ranges::max_element(dailyScreens, {}, size);
        const Ref<Node> screen = Factory_UI::CreateUI(fullest);
        Step();
        Step();
        return screen->name;
    }

private:
    static void FillBag() {
        constexpr int places = 100;
        GCBagCellUpdateData bag{places};
        for (const auto& item : APropDataLoader::Instance().All()) {
            const int place = int(bag.cells.size()) + 1, id = int(item->m_iContentID);
            if (place <= places) bag.cells.push_back({place, id, id, 1});
        }
        AGameClient::myAvatar().inventoryComponentClient.OnReceiveInventoryUpdate(bag);
    }
    static engine::Vector3 Anywhere() {
        const auto draw = [] { return ApiRandom::Instance().Range(-12, 12); };
        return {draw(), 1.5f, draw()};
    }
    void AddPlayer(int i) {
        AAvatarClient avatar;
        avatar.reinit(100 + i, "Player " + std::to_string(i), i % 3 + 1);
        CreatePara p(avatar);
        p.pos = Anywhere();
        walkers.push_back(StaticFuns::CreateScenePlayer(p)->Get<Action_Base>());
    }

    std::vector<Ref<Action_Base>> walkers;
};

void CityFrame(benchmark::State& state) {
    City city(int(state.range(0)));
    for (auto _ : state) city.Step();
}
BENCHMARK(CityFrame)->Arg(0)->Arg(50)->Iterations(450)->Unit(benchmark::kMicrosecond);

void CityPicture(benchmark::State& state) {
    City city(int(state.range(0)), int(state.range(1)));
    city.Draw();  // the first picture also prepares what draws them all
    for (auto _ : state) city.Draw();
}
BENCHMARK(CityPicture)->ArgsProduct({{0, 50}, {720, 1080}})->Iterations(45)->Unit(benchmark::kMicrosecond);

void WholeCity(benchmark::State& state, int players) {
    City city(players);
    MeasureFrames(state, city);
}
BENCHMARK_CAPTURE(WholeCity, empty, 0)->Name("The game: a frame of the city")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(WholeCity, full, 50)
    ->Name("The game: a frame of the city with 50 players")
    ->Unit(benchmark::kMillisecond);

void WholeScreen(benchmark::State& state) {
    City city(0);
    state.SetLabel(city.OpenFullest());
    MeasureFrames(state, city);
}
BENCHMARK(WholeScreen)->Name("The game: a frame of the fullest screen")->Unit(benchmark::kMillisecond);

}  // namespace
