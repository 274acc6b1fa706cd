// A frame of the city and its main screen, with and without 50 other players in sight, and its picture.
// bench/instructions counts what it takes in instructions, which are the same from day to day.
#include <benchmark/benchmark.h>

#include "actors/Action_Base.h"
#include "actors/ScenePlayer.h"
#include "core/ApiRandom.h"
#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "engine/Application.h"
#include "engine/Canvas.h"
#include "engine/Content.h"
#include "engine/Layers.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/ScenePainter.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "scene/Cameras.h"
#include "scene/Data_SceneObjs.h"
#include "startup/Startup.h"
#include "tables/TemplateManager.h"
#include "toolkit/UICamera.h"
#include "ui/framework/UI_Base.h"

using engine::Node;
using engine::Ref;

namespace {

class City {
public:
    explicit City(int players, int height = 720) : canvas(height * 16 / 9, height) {
        engine::SetScreenSize(canvas.Size());
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        TemplateManager::LoadAtOnce();
        RegisterGame();
        JoinFrames(world);
        ApiRandom::Seed(1);
        engine::LoadScene("LV_City_03");
        world.Frame(0);
        engine::CreateNode("Data_Scene")->Add<Data_SceneObjs>();
        const Ref<Node> root = engine::CreateNode("UIParent"), eye = engine::CreateNode("2DCamera");
        root->layer = engine::Layer("GUI");
        root->localPosition = eye->localPosition = {1000, 1000, 1000};
        root->Add<UI_ParentObj>();
        eye->Add<UICamera>()->cullingMask = 1u << root->layer;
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

    void Draw() {
        canvas.Clear({});
        engine::PaintScene(canvas, *engine::MainCamera());
        UICamera::ForLayer(engine::Layer("GUI"))->Draw(canvas);
        canvas.Present();
    }

private:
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

    engine::World world;
    engine::Canvas canvas;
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

}  // namespace
