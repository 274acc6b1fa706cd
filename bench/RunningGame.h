// The game without a server, as its benchmarks run it: tables, components, the root of all screens, and a canvas in
// memory, or in a window.
#pragma once

#include <benchmark/benchmark.h>

#include <chrono>
#include <optional>

#include "core/ApiRandom.h"
#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "engine/Application.h"
#include "engine/Canvas.h"
#include "engine/Content.h"
#include "engine/Layers.h"
#include "engine/Window.h"
#include "engine/World.h"
#include "scene/Data_SceneObjs.h"
#include "startup/Startup.h"
#include "tables/TemplateManager.h"
#include "toolkit/UICamera.h"
#include "ui/framework/UI_Base.h"

/// What a player opens every day.
constexpr ENUM_UI dailyScreens[] = {E_UIBAG,  E_UIRole, E_UISKILL,   E_UIREFINERY, E_UISHOP,
                                    E_UIMAIL, E_UIRANK, E_UIWELFARE, E_UIASTRAL,   E_UINORMALLEVEL};

/// The whole picture of what the last frame has left.
inline void DrawGame(engine::Canvas& canvas) {
    canvas.Clear({});
    UICamera::DrawAll(canvas);
    canvas.Present();
}

class RunningGame {
public:
    static inline bool isInWindow = false;

    void Draw() { DrawGame(canvas); }

protected:
    explicit RunningGame(const std::string& scene = {}, int height = 720)
        : canvas(MakeCanvas(height * 16 / 9, height)) {
        engine::SetScreenSize(canvas.Size());
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        TemplateManager::LoadAtOnce();
        RegisterGame();
        JoinFrames(world);
        ApiRandom::Seed(1);
        if (!scene.empty()) engine::LoadScene(scene);
        world.Frame(0);
        engine::CreateNode("Data_Scene")->Add<Data_SceneObjs>();
        const engine::Ref<engine::Node> root = engine::CreateNode("UIParent"), eye = engine::CreateNode("2DCamera");
        root->layer = engine::Layer("GUI");
        root->localPosition = eye->localPosition = {1000, 1000, 1000};
        root->Add<UI_ParentObj>();
        eye->Add<UICamera>()->cullingMask = engine::LayerMask("GUI");
    }

    engine::World world;

private:
    engine::Canvas MakeCanvas(int width, int height) {
        return isInWindow ? engine::Canvas(window.emplace("Benchmark", width, height)) : engine::Canvas(width, height);
    }

    std::optional<engine::Window> window;
    engine::Canvas canvas;
};

/// Whole frames, with their pictures; "game" is the part of the milliseconds that goes before the picture.
template <class Game>
void MeasureFrames(benchmark::State& state, Game& game) {
    std::chrono::duration<double, std::milli> stepping{0};
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        game.Step();
        stepping += std::chrono::steady_clock::now() - start;
        game.Draw();
    }
    state.counters["game"] = benchmark::Counter(stepping.count(), benchmark::Counter::kAvgIterations);
}
