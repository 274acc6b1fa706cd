// What the picture of a scene shows, by the colours of a few pixels.
#include <SDL2/SDL_image.h>
#include <gtest/gtest.h>

#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Layers.h"
#include "engine/Renderer.h"
#include "engine/ScenePainter.h"
#include "engine/World.h"

using namespace engine;

namespace {

constexpr Color red{0.8f, 0.1f, 0.1f}, green{0.1f, 0.8f, 0.1f}, grey{0.5f, 0.5f, 0.5f};
constexpr int side = 100;

class Scene : public testing::Test {
protected:
    Scene() { camera->node.SetPosition({0, 0, -10}); }

    /// The eye looks from 10 units before the middle of the world to the north, and sees 5.8 units to each side there.
    Ref<Renderer> Add(Vector3 place, Vector3 size, Color color, const char* layer = "Default") {
        const Ref<Renderer> body = CreateNode("body")->Add<Renderer>();
        body->node.SetPosition(place);
        body->node.layer = Layer(layer);
        body->size = size;
        body->color = color;
        return body;
    }

    void Draw(Rect hidden = {}) {
        canvas.Clear({});
        PaintScene(canvas, *camera, hidden);
        const auto file = std::filesystem::path(testing::TempDir()) / "scene.png";
        ASSERT_TRUE(canvas.SavePicture(file));
        SDL_Surface* const read = IMG_Load(file.c_str());
        std::filesystem::remove(file);
        ASSERT_TRUE(read);
        SDL_Surface* const converted = SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0);
        const auto* const bytes = static_cast<const std::uint8_t*>(converted->pixels);
        pixels.assign(bytes, bytes + side * side * 4);
        SDL_FreeSurface(converted);
        SDL_FreeSurface(read);
    }
    /// Of the last picture, from the left bottom.
    Color At(int x, int y) const {
        const std::uint8_t* const pixel = &pixels.at(std::size_t((side - 1 - y) * side + x) * 4);
        return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255};
    }
    Color Middle() const { return At(side / 2, side / 2); }

    World world;
    Canvas canvas{side, side};
    Ref<Camera> camera = CreateNode("eye")->Add<Camera>();
    std::vector<std::uint8_t> pixels;
};

float Light(Color color) { return color.r + color.g + color.b; }
bool IsLike(Color a, Color b) {
    return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) < 0.02f;
}

TEST_F(Scene, TheNearerBodyIsInFrontWhicheverCameFirst) {
    Add({0, 0, 0}, {2, 2, 2}, red);
    Add({0, 0, 4}, {6, 6, 2}, green);
    Add({0, 0, -3}, {0.5f, 0.5f, 0.5f}, green);
    Draw();
    EXPECT_GT(Middle().g, Middle().r);
    EXPECT_GT(At(55, 50).r, At(55, 50).g);
    EXPECT_GT(At(65, 50).g, At(65, 50).r);
}

TEST_F(Scene, WhoIsOutlinedShowsThroughAWallAndLooksAsEverWithoutOne) {
    const Ref<Renderer> body = Add({0, 0, 0}, {4, 4, 1}, red, "Player");
    Add({0.8f, 0, 1}, {1, 1, 1}, red, "Player");  // a limb behind it
    Draw();
    const Color free = Middle();
    camera->outlinedMask = LayerMask("Player");
    Draw();
    EXPECT_TRUE(IsLike(Middle(), free));
    EXPECT_TRUE(IsLike(At(57, 50), free));

    Add({0, 0, -3}, {8, 8, 1}, grey);
    Draw();
    const Color wall = At(15, 50);
    EXPECT_FALSE(IsLike(Middle(), wall));
    EXPECT_TRUE(IsLike(Middle(), Lerp(wall, camera->outline, 0.5f)));
    EXPECT_TRUE(IsLike(Middle(), At(57, 50)));  // two limbs are no denser than one
    body->node.SetActive(false);
    Draw();
    EXPECT_TRUE(IsLike(Middle(), wall));
}

TEST_F(Scene, ShadowsFallWhereTheAngleSaysAndStayThereWhenTheEyeTurns) {
    const Ref<Renderer> ground = Add({0, -2, 0}, {60, 1, 60}, grey);
    ground->shape = "plane";
    Add({0, 0, 0}, {1, 1, 1}, red);
    struct Case {
        float shadowAngle, yaw;
        bool isLeft;
    };
    for (const auto& [angle, yaw, isLeft] : {Case{90, 0, false}, {270, 0, true}, {90, 180, true}, {270, 180, false}}) {
        camera->shadowAngle = angle;
        const Quaternion turn = Quaternion::Euler({0, yaw, 0});
        camera->node.SetPosition(turn * Vector3{0, 3, -10});
        camera->node.LookAt({0, -2, 0});
        Draw();
        const float left = Light(At(36, 50)), right = Light(At(64, 50));
        EXPECT_LT((isLeft ? left : right) * 1.3f, isLeft ? right : left) << angle << " seen at " << yaw;
    }
}

TEST_F(Scene, ABodyOutOfSightThrowsItsShadowIntoThePicture) {
    Add({0, -2, 0}, {60, 1, 60}, grey)->shape = "plane";
    camera->shadowAngle = 0;
    camera->node.SetPosition({0, 3, -10});
    camera->node.LookAt({0, -2, 0});
    Draw();
    const float before = Light(Middle());
    Add({0, 6, -6.5f}, {1, 1, 1}, red);
    Draw();
    EXPECT_LT(Light(Middle()) * 1.3f, before);
}

TEST_F(Scene, AFadingBodyLetsThroughWhatLiesBehindItButNotItself) {
    Add({0, 0, 4}, {20, 20, 1}, green);
    Draw();
    const Color behind = Middle();
    const std::vector<Ref<Renderer>> limbs{Add({0, 0, 0}, {4, 4, 1}, red), Add({1, 0, 1}, {1, 1, 0.5f}, red)};
    Draw();
    const Color whole = Middle();
    for (const Ref<Renderer>& limb : limbs) limb->OwnMaterial().SetColor({1, 1, 1, 0.25f});
    Draw();
    EXPECT_TRUE(IsLike(Middle(), Lerp(behind, whole, 0.25f)));
    EXPECT_TRUE(IsLike(Middle(), At(58, 50)));
}

TEST_F(Scene, WhatAWindowWillHideIsLeftOut) {
    Add({0, 0, 0}, {20, 20, 1}, red);
    Draw({20, 20, 60, 60});
    EXPECT_TRUE(IsLike(Middle(), Color()));
    EXPECT_TRUE(IsLike(At(21, 78), Color()));
    EXPECT_FALSE(IsLike(At(18, 50), Color()));
    EXPECT_FALSE(IsLike(At(50, 82), Color()));
    Draw();
    EXPECT_FALSE(IsLike(Middle(), Color()));
}

TEST_F(Scene, AGreyScreenHasNoColours) {
    Add({0, 0, 0}, {2, 2, 2}, red);
    camera->isGray = true;
    Draw();
    for (const Color seen : {Middle(), At(5, 95), At(5, 5)}) {
        EXPECT_TRUE(IsLike(seen, {seen.g, seen.g, seen.g}));
        EXPECT_GT(seen.g, 0);
    }
}

TEST_F(Scene, ALampLightsTheLayersInItsMaskAsFarAsItReaches) {
    Add({-2, 0, 0}, {1, 1, 1}, grey);
    Add({2, 0, 0}, {1, 1, 1}, grey, "Player");
    Draw();
    const float before = Light(At(33, 50));
    const Ref<engine::Light> lamp = CreateNode("lamp")->Add<engine::Light>();
    lamp->node.SetPosition({0, 0, -3});
    lamp->mask = LayerMask("Player");
    Draw();
    EXPECT_FLOAT_EQ(Light(At(33, 50)), before);
    const float lit = Light(At(67, 50));
    EXPECT_GT(lit, before * 1.1f);

    // It shines on as the last that there is room for.
    for (int i = 1; i < 32; ++i) CreateNode("dark")->Add<engine::Light>()->color = {0, 0, 0};
    lamp->node.SetActive(false);
    lamp->node.SetActive(true);
    Draw();
    EXPECT_FLOAT_EQ(Light(At(67, 50)), lit);

    lamp->range = 2;
    Draw();
    EXPECT_FLOAT_EQ(Light(At(67, 50)), before);
}

}  // namespace
