// A screen of 500 widgets, and 1,000 labels measured, beside the bare calls for the same areas and letters; and the
// numbers of a fight.
#include <benchmark/benchmark.h>

#include "engine/Canvas.h"
#include "engine/Font.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr int cells = 250;  // each with a sprite and a label

struct Screen {
    engine::World world;
    engine::Canvas canvas{1280, 720};

    Screen() {
        engine::CreateNode("camera")->Add<UICamera>();
        const Ref<Node> root = engine::CreateNode("screen");
        root->Add<UIPanel>();
        const Ref<UIGrid> grid = root->Add<UIGrid>();
        grid->columns = 25;
        grid->cell = {50, 60};
        grid->isCentered = true;
        for (int i = 0; i < cells; ++i) {
            const Ref<Node> cell = engine::CreateNode("cell", root);
            const Ref<UISprite> sprite = cell->Add<UISprite>();
            sprite->spriteName = "line";  // one rectangle
            sprite->width = 44, sprite->height = 50;
            const Ref<UILabel> label = cell->Add<UILabel>();
            label->text = "Cell " + std::to_string(i);
            label->fontSize = 12;
            label->depth = 1;
        }
        world.Frame(0.02);
    }
};

void WidgetsDrawn(benchmark::State& state) {
    Screen screen;
    for (auto _ : state) {
        screen.canvas.Clear({});
        PlaceAll();
        UICamera::DrawAll(screen.canvas);
        screen.canvas.Present();
    }
}
BENCHMARK(WidgetsDrawn)->Unit(benchmark::kMicrosecond);

void WidgetsBare(benchmark::State& state) {
    Screen screen;
    std::vector<std::string> texts;
    for (int i = 0; i < cells; ++i) texts.push_back("Cell " + std::to_string(i));
    for (auto _ : state) {
        screen.canvas.Clear({});
        for (int i = 0; i < cells; ++i) {
            const engine::Vector2 place{40.f + float(i % 25) * 50, 630 - float(i / 25) * 60};
            screen.canvas.Fill({place.x - 22, place.y - 25, 44, 50}, {0.3f, 0.34f, 0.43f});
            screen.canvas.Text({place.x - 18, place.y - 7}, texts[std::size_t(i)], 12, {});
        }
        screen.canvas.Present();
    }
}
BENCHMARK(WidgetsBare)->Unit(benchmark::kMicrosecond);

/// As damage flies up: each with a dark rim.
void NumbersDrawn(benchmark::State& state) {
    engine::World world;
    engine::Canvas canvas(1280, 720);
    engine::CreateNode("camera")->Add<UICamera>();
    const Ref<Node> root = engine::CreateNode("numbers");
    root->Add<UIPanel>();
    for (int i = 0; i < 300; ++i) {
        const Ref<UILabel> label = engine::CreateNode("number", root)->Add<UILabel>();
        label->node.localPosition = {float(i % 15) * 80 - 560, float(i / 15) * 34 - 320, 0};
        label->text = std::to_string(10000 + i * 37);
        label->fontSize = 36;
        label->isOutlined = state.range(0);
    }
    world.Frame(0.02);
    for (auto _ : state) {
        canvas.Clear({});
        UICamera::DrawAll(canvas);
        canvas.Present();
    }
}
BENCHMARK(NumbersDrawn)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void LabelsMeasured(benchmark::State& state) {
    engine::World world;
    const Ref<UILabel> label = engine::CreateNode("label")->Add<UILabel>();
    for (auto _ : state) {
        for (int i = 0; i < 1000; ++i) {
            label->text = "Label number " + std::to_string(i);
            benchmark::DoNotOptimize(label->PrintedSize());
        }
    }
}
BENCHMARK(LabelsMeasured)->Unit(benchmark::kMicrosecond);

void LabelsBare(benchmark::State& state) {
    for (auto _ : state) {
        for (int i = 0; i < 1000; ++i) {
            benchmark::DoNotOptimize(engine::MeasureText("Label number " + std::to_string(i), 24));
        }
    }
}
BENCHMARK(LabelsBare)->Unit(benchmark::kMicrosecond);

}  // namespace
