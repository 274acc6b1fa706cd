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

TEST_F(Cameras, AnOrbitTurnsTwiceWithADragOverTheWindowAndComesNearerWithTheRightButton) {
    const Node orbit = engine::CreateNode("orbit");
    const engine::Ref<Camera_City> city = orbit->Add<Camera_City>();
    city->target = player;
    city->verticalReverse = true;
    Run(0.1f);
    input.Press(0, {0, 300});
    Run(0.02f);
    input.Move(0, {160, 300});  // an eighth
    Run(0.02f);
    input.Release(0);
    Run(4);
    EXPECT_LT(std::abs(std::remainder(orbit->EulerAngles().y + 90, 360.f)), 0.5f);
    input.Point({740, 360});
    input.PressKey("Right Button");
    Run(0.02f);
    input.Point({790, 360});
    Run(4);
    EXPECT_NEAR(city->distance, 5, 0.01f) << "half as far from the middle again";
    input.ReleaseKey("Right Button");
}

TEST_F(Cameras, TwoOfAFightDifferInWhatShakesThem) {
    const Node late = engine::CreateNode("late"), early = engine::CreateNode("early");
    for (const engine::Ref<CameraFollow>& each : {engine::Ref<CameraFollow>(late->Add<Camera_Duplicate>()),
                                                  engine::Ref<CameraFollow>(early->Add<CameraFollowNew>())}) {
        each->target = player;
        each->allDamping = 1000;
        each->shakeRange = {0, 1, 0};
    }
    Run(0.1f);
    EXPECT_NEAR(late->Position().y, 2 + 15, 0.01f);
    EXPECT_NEAR(early->Position().y, 2 + 15 + 1, 0.01f);
}

}  // namespace
