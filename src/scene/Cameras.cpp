/*
 * Creates the level camera and moves cameras after their targets. Camera_SmoothFollow stays behind
 * its target, and Camera_Finger on the same node zooms it, switching it off while two fingers
 * move. Camera_City circles its target by the yaw of a helper node that dragging turns. Input is
 * read per frame and changes the wanted values; the late frame then moves the camera towards them,
 * mostly through the shared Follow.
 */
#include "scene/Cameras.h"

#include "core/Settings.h"
#include "data/Maps.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/Layers.h"
#include "engine/World.h"

using engine::Lerp;
using engine::Quaternion;
using engine::Vector3;

namespace {

float Delta() { return engine::Time().delta; }

/// Behind the target as that yaw says, at that height.
void Follow(engine::Node& camera, Vector3 target, float yaw, float distance, float height) {
    // With yaw 0, distance 5, height 3 and the target at the origin, the camera lands at (0, 3,
    // -5). The height is a world height, so callers add the target's own. LookAt depends on the
    // position and must come after it.
    Vector3 place = target - Quaternion::Euler({0, yaw, 0}) * Vector3{0, 0, distance};
    place.y = height;
    camera.SetPosition(place);
    camera.LookAt(target);
}

constexpr float nearest = 2.5f;

}  // namespace

engine::Ref<engine::Node> MakeLevelCamera(const std::string& path) {
    const engine::Ref<engine::Node> original = engine::LoadTemplate(path);
    if (!original) return {};
    const engine::Ref<engine::Node> made = Instantiate(original);
    const engine::Ref<engine::Camera> camera = made->Get<engine::Camera>();
    // A mask of 0 counts as not set; one that the template brings is kept.
    if (camera->outlinedMask == 0) camera->outlinedMask = engine::LayerMask("Player");
    const std::string& scene = engine::TheWorld().SceneName();
    if (const LevelMapStruct* const map = TemplateLevelMap::Instance().GetLevelMapByName(scene)) {
        camera->shadowAngle = float(map->ShadowAngle);
    }
    return made;
}

void Camera_SmoothFollow::Declare(engine::Declaration& declare) {
    declare.Field("distance", &Camera_SmoothFollow::distance);
    declare.Field("height", &Camera_SmoothFollow::height);
    declare.Field("heightDamping", &Camera_SmoothFollow::heightDamping);
    declare.Field("rotationDamping", &Camera_SmoothFollow::rotationDamping);
}

void Camera_SmoothFollow::FirstFrame() {
    const engine::Ref<engine::Camera> camera = engine::MainCamera();
    // Clears the one layer bit and leaves the others. The setting is read once, at the first
    // frame.
    if (camera && Settings::HideOthers()) camera->cullingMask &= ~engine::LayerMask("OtherPlayer");
}

// Jumps into place without damping and keeps the camera's present yaw. The target must not be
// null, as it is used at once.
void Camera_SmoothFollow::StartBehind(const engine::Ref<engine::Node>& newTarget) {
    target = newTarget;
    const Vector3 aim = target->Position();
    Follow(node, aim, node.EulerAngles().y, distance, aim.y + height);
}

void Camera_SmoothFollow::LateFrame() {
    if (!target) return;
    const Vector3 aim = target->Position();
    // Closes a share of the gap each frame: a damping of 3 and a frame of 0.02 seconds give 6
    // percent of what is left.
    const float yaw = engine::LerpAngle(node.EulerAngles().y, target->EulerAngles().y, rotationDamping * Delta());
    Follow(node, aim, yaw, distance, Lerp(node.Position().y, aim.y + height, heightDamping * Delta()));
}

void Camera_Finger::PerFrame() {
    const engine::Ref<Camera_SmoothFollow> follow = node.Get<Camera_SmoothFollow>();
    const auto& touches = engine::TheInput().Touches();
    if (!follow) return;
    // With fewer than two fingers the follower takes over again. Its own distance wasn't touched
    // by the pinch, so the camera returns to it.
    if (touches.size() < 2) {
        follow->SetEnabled(true);
        return Roll(*follow);
    }
    const engine::Touch &first = touches[0], &second = touches[1];
    if (first.phase != engine::TouchPhase::Moved && second.phase != engine::TouchPhase::Moved) return;
    // Copied while the follower is still enabled, which is the first moving frame of a pinch.
    // Later frames go on from the pinched value, so this must stand before the follower is
    // disabled.
    if (follow->IsEnabled()) distance = follow->distance;
    follow->SetEnabled(false);
    const bool isEnlarge = (first.position - second.position).Length() > (oldPosition1 - oldPosition2).Length();
    // Spreading the fingers brings the camera 7 units closer per second, or 0.14 in a frame of
    // 0.02 seconds.
    if (isEnlarge && distance > nearest) distance -= 7 * Delta();
    oldPosition1 = first.position;
    oldPosition2 = second.position;
}

void Camera_Finger::Roll(Camera_SmoothFollow& follow) {
    // Zero means not taken yet. The distance and height found first become the far limit of the
    // zoom.
    if (farthest == 0) farthest = follow.distance, highest = follow.height;
    // One step of scroll multiplies by 0.85. With farthest 10 the lower bound is 2.5 / 10 = 0.25.
    // The bounds hold as long as farthest is no less than nearest.
    nearness = std::clamp(nearness * std::pow(0.85f, engine::TheInput().Scrolled()), nearest / farthest, 1.f);
    engine::TheInput().EndScroll();
    follow.distance = Lerp(follow.distance, farthest * nearness, 8 * Delta());
    // Height shrinks with distance, which keeps the viewing angle: from 10 and 6, a distance of 5
    // gives a height of 3.
    follow.height = highest * follow.distance / farthest;
}

void Camera_Finger::LateFrame() {
    const engine::Ref<Camera_SmoothFollow> follow = node.Get<Camera_SmoothFollow>();
    // Moves along the present line of sight, so the pinch changes the distance but not the
    // direction.
    if (target && follow && !follow->IsEnabled()) node.SetPosition(target->Position() - node.Forward() * distance);
}

void Camera_City::Declare(engine::Declaration& declare) {
    declare.Field("target", &Camera_City::target);
    declare.Field("rotateTarget", &Camera_City::rotateTarget);
    declare.Field("distance", &Camera_City::distance);
    declare.Field("height", &Camera_City::height);
    declare.Field("minScale", &Camera_City::minScale);
    declare.Field("maxScale", &Camera_City::maxScale);
    declare.Field("rotateRatio", &Camera_City::rotateRatio);
    declare.Field("heightRatio", &Camera_City::heightRatio);
    declare.Field("horizontalReverse", &Camera_City::horizontalReverse);
    declare.Field("verticalReverse", &Camera_City::verticalReverse);
    declare.Field("heightDamping", &Camera_City::heightDamping);
    declare.Field("rotationDamping", &Camera_City::rotationDamping);
    declare.Field("distanceDamping", &Camera_City::distanceDamping);
}

void Camera_City::FirstFrame() {
    if (!rotateTarget) rotateTarget = engine::CreateNode("rotateTarget");
    if (target) node.LookAt(target->Position());
    // The originals stay fixed as the base for minScale and maxScale, while distance and height
    // change with input. LateFrame below already needs currentDistance.
    currentDistance = originalDis = distance;
    originalHeight = height;
    heightDisRate = height / distance;
    LateFrame();
}

void Camera_City::PerFrame() {
    const engine::Input& input = engine::TheInput();
    const auto& touches = input.Touches();
    const engine::Vector2 middle = engine::ScreenSize() / 2;
    if (touches.size() == 1) {
        // A finger that has just come down isn't Moved yet. It first sets last, so the drag
        // doesn't start with a leap from where an earlier touch ended.
        if (touches[0].phase == engine::TouchPhase::Moved) Drag(touches[0].position - last);
        last = touches[0].position;
    } else if (touches.size() >= 2) {
        Pinch((touches[0].position - touches[1].position).Length(), touches[1].phase == engine::TouchPhase::Began);
    } else if (input.IsHeld("Right Button")) {
        Pinch((input.Pointer() - middle).Length(), input.WasPressed("Right Button"));
    }
}

void Camera_City::Drag(engine::Vector2 way) {
    const engine::Vector2 screen = engine::ScreenSize();
    const float least = originalHeight * minScale, most = originalHeight * maxScale;
    // With an original height of 10, scales 0.5 and 1.5 and ratios of 1, a drag over half the
    // screen height changes the height by 5, and one over half the width turns by 360 degrees.
    const float up = heightRatio * (most - least) * way.y / screen.y, turn = rotateRatio * way.x / screen.x * 720;
    height = std::clamp(height + (horizontalReverse ? -up : up), least, most);
    // Renewed so that the next pinch keeps the slope chosen by this drag.
    heightDisRate = height / distance;
    rotateTarget->SetEulerAngles({0, rotateTarget->EulerAngles().y + (verticalReverse ? -turn : turn), 0});
}

void Camera_City::Pinch(float fingers, bool begins) {
    if (begins || lastDis <= 0) lastDis = fingers;
    if (lastDis <= 0) return;
    // With distance and originalDis at 10, a spread from 200 to 250 gives 10 - 50 / 200 * 10 =
    // 7.5. The guard above keeps the divisor positive.
    const float wanted = distance - (fingers - lastDis) / lastDis * originalDis, wantedHeight = wanted * heightDisRate;
    const auto isAllowed = [this](float value, float original) {
        return value > original * minScale && value < original * maxScale;
    };
    // Distance and height are taken together or not at all. After a refusal lastDis stays, so the
    // next spread is measured from the last accepted one.
    if (!isAllowed(wanted, originalDis) || !isAllowed(wantedHeight, originalHeight)) return;
    distance = wanted;
    height = wantedHeight;
    lastDis = fingers;
}

void Camera_City::LateFrame() {
    if (!target || !rotateTarget) return;
    const Vector3 aim = target->Position();
    const float wanted = rotateTarget->EulerAngles().y;
    const float yaw = engine::LerpAngle(node.EulerAngles().y, wanted, rotationDamping * Delta());
    currentDistance = Lerp(currentDistance, distance, distanceDamping * Delta());
    Follow(node, aim, yaw, currentDistance, Lerp(node.Position().y, aim.y + height, heightDamping * Delta()));
}

void CameraFollow::Declare(engine::Declaration& declare) {
    declare.Field("followStyle", &CameraFollow::followStyle);
    declare.Field("distance", &CameraFollow::distance);
    declare.Field("height", &CameraFollow::height);
    declare.Field("heightDamping", &CameraFollow::heightDamping);
    declare.Field("damping", &CameraFollow::damping);
    declare.Field("allDamping", &CameraFollow::allDamping);
    declare.Field("smooth", &CameraFollow::smooth);
    declare.Field("shakeRange", &CameraFollow::shakeRange);
}

void CameraFollow::Step() {
    if (!target) return;
    const Vector3 aim = target->Position(), place = node.Position();
    // "smooth" keeps a fixed offset along the world's z axis and doesn't turn, "smoothOri" also
    // looks at the target, and any other style stays in place and just turns towards it.
    if (followStyle == "smooth") {
        node.SetPosition(Lerp(place, aim + Vector3{0, height, -distance}, allDamping * Delta()));
    } else if (followStyle == "smoothOri") {
        Follow(node, aim, node.EulerAngles().y, distance, Lerp(place.y, aim.y + height, heightDamping * Delta()));
    } else {
        const Quaternion wanted = Quaternion::Look(aim - place);
        node.SetRotation(smooth ? Slerp(node.Rotation(), wanted, damping * Delta()) : wanted);
    }
    // Added after the placement above, as an offset on top of it; "smooth" goes without it unless
    // shakesAlways is set.
    if (followStyle != "smooth" || shakesAlways) node.SetPosition(node.Position() + shakeRange);
}
