/*
 * Pins down the conventions of rotations by comparing turned vectors and angles in degrees with
 * known results. Vectors are compared by their distance, so rounding below a thousandth passes.
 */
#include <gtest/gtest.h>

#include "engine/Math.h"

using namespace engine;

namespace {

void ExpectNear(Vector3 a, Vector3 b) { EXPECT_LT(Distance(a, b), 1e-3f) << a.x << " " << a.y << " " << a.z; }

TEST(Math, AnglesTurnAboutZThenXThenYWithYUpAndZForward) {
    ExpectNear(Quaternion::Euler({30, 0, 0}) * Vector3{0, 0, 1}, {0, -0.5f, 0.866f});  // positive x tips down
    ExpectNear(Quaternion::Euler({0, 90, 0}) * Vector3{0, 0, 1}, {1, 0, 0});           // positive y turns right
    // X comes before y: up tips to forward, then the turn about y takes forward to the right.
    ExpectNear(Quaternion::Euler({90, 90, 0}) * Vector3{0, 1, 0}, {1, 0, 0});
    ExpectNear(Quaternion::Euler({0, 0, 90}) * Vector3{1, 0, 0}, {0, 1, 0});
}

TEST(Math, EulerAnglesComeBackWithinAFullTurn) {
    for (const Vector3 angles : {Vector3{10, 200, 350}, {350, 0, 0}, {80, 270, 90}, {0, 359, 0}}) {
        ExpectNear(Quaternion::Euler(angles).EulerAngles(), angles);
    }
    // Straight down, the turn is all about y.
    ExpectNear(Quaternion::Euler({90, 40, 0}).EulerAngles(), {90, 40, 0});
    // Angles come back from 0 up to 360, so -90 reads as 270.
    ExpectNear(Quaternion::Euler({-90, 40, 0}).EulerAngles(), {270, 40, 0});
}

TEST(Math, LookingTurnsForwardToTheDirection) {
    for (const Vector3 direction : {Vector3{1, 0, 0}, {0, 0, -1}, {-1, 2, 3}, {0, 1, 0}, {0, -1, 0}, {0.1f, -3, 0}}) {
        ExpectNear(Quaternion::Look(direction) * Vector3{0, 0, 1}, direction.Normalized());
    }
    EXPECT_EQ(Quaternion::Look({}), Quaternion());
}

TEST(Math, BlendsTakeTheShortWayAndStopAtTheirEnds) {
    // From 350 to 10 it is 20 degrees across zero; half of that ends at 360, which is not wrapped
    // to 0.
    EXPECT_FLOAT_EQ(LerpAngle(350, 10, 0.5f), 360);
    EXPECT_FLOAT_EQ(Lerp(1.f, 3.f, 2), 3);
    // 30 degrees apart across zero, so half is 15: 350 + 15 = 365, read back as 5.
    ExpectNear(Slerp(Quaternion::Euler({0, 350, 0}), Quaternion::Euler({0, 20, 0}), 0.5f).EulerAngles(), {0, 5, 0});
    EXPECT_EQ(Angle({}, {1, 0, 0}), 0);
}

}  // namespace
