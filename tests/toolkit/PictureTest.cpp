// What is drawn of the screens, and where.
#include <gtest/gtest.h>

#include "engine/Application.h"
#include "engine/Content.h"
#include "engine/World.h"
#include "startup/Startup.h"
#include "toolkit/Display.h"
#include "toolkit/Drawings.h"
#include "toolkit/Theme.h"
#include "toolkit/UICamera.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;
using engine::Vector2;

namespace {

class Picture : public testing::Test {
protected:
    static void SetUpTestSuite() {
        engine::SetContentFolder(CONTENT);
        RegisterGame();
    }
    ~Picture() override { engine::SetScreenSize({1280, 720}); }

    /// The bytes of the picture that is saved there.
    template <class Save>
    static std::string Saved(const Save& save) {
        const auto file = std::filesystem::path(testing::TempDir()) / "look.png";
        save(file);
        const std::string bytes = engine::ReadFile(file).value_or("");
        std::filesystem::remove(file);
        return bytes;
    }

    engine::World world;
    Ref<UICamera> camera = engine::CreateNode("eye")->Add<UICamera>();
};

TEST_F(Picture, ANarrowWindowShowsTheWholeWidthOfTheScreens) {
    struct Case {
        Vector2 window;
        float height;  // in units
    };
    for (const auto& [window, height] : {Case{{1280, 720}, 720},
                                         {{2400, 1080}, 720},
                                         {{3840, 2160}, 720},
                                         {{800, 600}, 960},
                                         {{1024, 769}, 961},
                                         {{600, 800}, 1706}}) {
        engine::SetScreenSize(window);
        EXPECT_FLOAT_EQ(UICamera::UnitsPerPixel() * window.y, height) << window.x << " x " << window.y;
    }
}

TEST_F(Picture, EveryScreenCanBeClosedInEveryWindow) {
    const auto any = engine::ContentFile("Prefabs/UI/06Bag", {".xml"});
    ASSERT_TRUE(any);
    int closers = 0;
    for (const auto& file : std::filesystem::directory_iterator(any->parent_path())) {
        if (file.path().extension() != ".xml") continue;
        const std::string name = file.path().stem();
        const Ref<Node> screen = engine::Instantiate(engine::LoadTemplate("Prefabs/UI/" + name));
        for (const Vector2 window : {Vector2{640, 480}, {800, 600}, {1280, 720}, {2400, 1080}}) {
            engine::SetScreenSize(window);
            PlaceAll();
            for (const Ref<Node>& closer : engine::FindTagged("close")) {
                const Vector2 place = camera->PlaceOf(*closer);
                const float half = closer->Get<UIWidget>()->width / 2 / UICamera::UnitsPerPixel();
                EXPECT_TRUE(place.x >= half && place.x <= window.x - half && place.y >= half &&
                            place.y <= window.y - half)
                    << name << " in a window of " << window.x << " x " << window.y;
                ++closers;
            }
        }
        engine::Destroy(screen);
    }
    EXPECT_GT(closers, 0);
}

class Counted : public UIWidget {
public:
    int drawn = 0;
    void Draw(engine::Canvas&, engine::Rect) override { ++drawn; }
};

TEST_F(Picture, WhatLiesOutsideOfTheWindowOrItsClipIsNotDrawn) {
    engine::Canvas canvas(1280, 720);
    const Ref<Node> panel = engine::CreateNode("panel"), list = engine::CreateNode("list", panel);
    panel->Add<UIPanel>();
    list->Add<UIPanel>()->clip = {200, 200};
    const auto add = [](const Ref<Node>& parent, Vector2 place, float turn = 0) {
        const Ref<Node> node = engine::CreateNode("widget", parent);
        node->localPosition = {place.x, place.y, 0};
        node->localRotation = engine::Quaternion::Euler({0, 0, turn});
        return node->Add<Counted>();
    };
    struct Case {
        Ref<Counted> widget;
        int drawn;
    };
    const Case cases[] = {{add(panel, {0, 0}), 1},    {add(panel, {680, 0}), 1},    {add(panel, {900, 0}), 0},
                          {add(panel, {0, -500}), 0}, {add(list, {0, 100}), 1},     {add(list, {0, 200}), 0},
                          {add(list, {300, 0}), 0},   {add(panel, {680, 0}, 90), 1}};
    world.Frame(0.02);
    canvas.Clear({});
    UICamera::DrawAll(canvas);
    for (const Case& one : cases) {
        const engine::Vector3 place = one.widget->node.localPosition;
        EXPECT_EQ(one.widget->drawn, one.drawn)
            << place.x << " " << place.y << " in " << one.widget->node.Parent()->name;
    }
}

TEST_F(Picture, WhatALargeWindowHidesIsNotDrawn) {
    engine::Canvas canvas(1280, 720);
    const Ref<Node> panel = engine::CreateNode("panel");
    panel->Add<UIPanel>();
    const auto add = [&](float x, int depth) {
        const Ref<Counted> widget = engine::CreateNode("widget", panel)->Add<Counted>();
        widget->node.localPosition.x = x;
        widget->depth = depth;
        return widget;
    };
    const Ref<Counted> behind = add(0, 0), atTheEdge = add(500, 0), inFront = add(0, 2);
    const Ref<UISprite> window = engine::CreateNode("window", panel)->Add<UISprite>();
    window->width = 1000, window->height = 600, window->depth = 1;
    struct Case {
        const char* sprite;
        float alpha;
        int drawn;  // of what lies behind
    };
    for (const auto& [sprite, alpha, drawn] : {Case{"window", 1, 0}, {"window", 0.9f, 1}, {"shade", 1, 1}}) {
        window->spriteName = sprite;
        window->color.a = alpha;
        behind->drawn = atTheEdge->drawn = inFront->drawn = 0;
        world.Frame(0.02);
        canvas.Clear({});
        UICamera::DrawAll(canvas);
        EXPECT_EQ(behind->drawn, drawn) << sprite << " " << alpha;
        EXPECT_EQ(atTheEdge->drawn + inFront->drawn, 2) << sprite << " " << alpha;
    }
}

TEST_F(Picture, OfAScreenThatHasJustOpenedShowsEverythingInItsPlace) {
    Display display(nullptr, 640, 360);
    world.At(engine::Phase::Drawing, PlaceAll);
    world.At(engine::Phase::Drawing, [&] { display.Draw(); });
    world.At(engine::Phase::Present, [&] { display.Present(); });
    const auto look = [&] {
        return Saved([&](const auto& file) {
            display.SavePicture(file);
            world.Frame(0.02);
        });
    };
    const std::string before = look();
    const Ref<Node> screen = engine::CreateNode("screen");
    screen->Add<UIPanel>();
    screen->Add<UIGrid>();
    for (const char* name : {"left", "right"}) engine::CreateNode(name, screen)->Add<UISprite>()->spriteName = "line";
    const std::string opening = look();
    EXPECT_NE(opening, before);
    EXPECT_EQ(opening, look());
}

TEST_F(Picture, NamesAreDrawnAsWhatTheyMean) {
    engine::Canvas canvas(64, 64);
    const auto look = [&](const std::string& name) {
        canvas.Clear({0, 0, 0});
        Theme::DrawSprite(canvas, name, {0, 0, 64, 64}, {});
        return Saved([&](const auto& file) { EXPECT_TRUE(canvas.SavePicture(file)); });
    };
    const std::string nothing = look("");
    EXPECT_EQ(look("none"), nothing);
    // Common qualities go up to 7; those of holy equipment up to 22, in finer steps.
    EXPECT_EQ(look("quality022"), look("quality07"));
    EXPECT_EQ(look("quality011"), look("quality04"));
    for (int quality = 1; quality < 8; ++quality) {
        const std::string name = "quality0" + std::to_string(quality);
        EXPECT_NE(look(name), look("quality0" + std::to_string(quality - 1))) << name;
    }
    for (const char* icon : {"stop", "exp", "gold", "skillPoint", "Head01"}) {
        canvas.Clear({});
        EXPECT_TRUE(Theme::DrawIcon(canvas, icon, {0, 0, 64, 64}, {})) << icon;
    }
}

TEST_F(Picture, OfALevelIsOneOfItsPlaceAndLeavesTheRestAlone) {
    engine::Canvas canvas(96, 64);
    const auto look = [&](const std::string& scene) {
        canvas.Clear({0, 0, 0});
        canvas.Clip({0, 0, 64, 64});
        canvas.Fill({0, 0, 32, 64}, {1, 0, 0});
        Theme::DrawSprite(canvas, scene, {16, 16, 80, 32}, {});
        canvas.Fill({0, 56, 96, 8}, {0, 0, 1});
        canvas.EndClip();
        return Saved([&](const auto& file) { EXPECT_TRUE(canvas.SavePicture(file)); });
    };
    const std::string bridge = look("LV_Bandit_Bridge"), mill = look("LV_Old_Mill");
    EXPECT_NE(bridge, mill);
    EXPECT_EQ(bridge, look("LV_Bandit_Bridge")) << "it is painted only once";
    EXPECT_NE(bridge, look("none"));
}

}  // namespace
