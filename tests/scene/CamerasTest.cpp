// How the city's camera follows the player, and what fingers and wheel do to it.
#include "scene/Cameras.h"

#include "Stage.h"
#include "engine/Input.h"

namespace {

class Cameras : public Stage {
protected:
    Cameras() {
        player->SetPosition({3, 2, 4});
        camera->Add<Camera_Finger>()->target = player;
        camera->Get<Camera_SmoothFollow>()->StartBehind(player);
    }
    float DistanceAfter(float seconds) {
        Run(seconds);
        return Distance(camera->Position(), player->Position());
    }

    engine::Input& input = engine::TheInput();
    const Node player = engine::CreateNode("player"), camera = MakeLevelCamera("Prefabs/Camera/Camera_City");
};

TEST_F(Cameras, TheFirstPictureIsTakenFromTheRestingPlace) {
    const engine::Vector3 first = camera->Position();
    EXPECT_NEAR(first.y, 2 + 2.6f, 1e-4f);
    EXPECT_NEAR(first.z, 4 - 8.5f, 1e-4f);
    DistanceAfter(1);
    EXPECT_LT(Distance(camera->Position(), first), 1e-3f);
}

TEST_F(Cameras, TheWheelDrawsThePlayerNearerAndBackAgain) {
    const float usual = DistanceAfter(0.1f);
    input.Scroll(3);
    const float near = DistanceAfter(2);
    EXPECT_LT(near, usual * 0.7f);
    input.Scroll(100);
    EXPECT_NEAR(DistanceAfter(2), 2.5f, 0.3f);
    input.Scroll(-100);
    EXPECT_NEAR(DistanceAfter(2), usual, 0.01f);
}

TEST_F(Cameras, SpreadFingersDrawThePlayerNearerUntilTheyAreLifted) {
    const float usual = DistanceAfter(0.1f);
    input.Press(0, {600, 300});
    input.Press(1, {700, 300});
    DistanceAfter(0.02f);
    for (int step = 1; step <= 20; ++step) {
        input.Move(1, {700 + 10 * float(step), 300});
        DistanceAfter(0.02f);
    }
    EXPECT_NEAR(DistanceAfter(0.1f), 8.5f - 20 * 0.02f * 7, 0.01f);
    input.Release(0);
    input.Release(1);
    EXPECT_NEAR(DistanceAfter(1), usual, 0.01f);
}

}  // namespace
