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
    camera->outlinedMask = engine::LayerMask("Player");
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
    if (camera && Settings::HideOthers()) camera->cullingMask &= ~engine::LayerMask("OtherPlayer");
}

void Camera_SmoothFollow::StartBehind(const engine::Ref<engine::Node>& newTarget) {
    target = newTarget;
    const Vector3 aim = target->Position();
    Follow(node, aim, node.EulerAngles().y, distance, aim.y + height);
}

void Camera_SmoothFollow::LateFrame() {
    if (!target) return;
    const Vector3 aim = target->Position();
    const float yaw = engine::LerpAngle(node.EulerAngles().y, target->EulerAngles().y, rotationDamping * Delta());
    Follow(node, aim, yaw, distance, Lerp(node.Position().y, aim.y + height, heightDamping * Delta()));
}

void Camera_Finger::PerFrame() {
    const engine::Ref<Camera_SmoothFollow> follow = node.Get<Camera_SmoothFollow>();
    const auto& touches = engine::TheInput().Touches();
    if (!follow) return;
    if (touches.size() < 2) {
        follow->SetEnabled(true);
        return Roll(*follow);
    }
    const engine::Touch &first = touches[0], &second = touches[1];
    if (first.phase != engine::TouchPhase::Moved && second.phase != engine::TouchPhase::Moved) return;
    if (follow->IsEnabled()) distance = follow->distance;
    follow->SetEnabled(false);
    const bool isEnlarge = (first.position - second.position).Length() > (oldPosition1 - oldPosition2).Length();
    if (isEnlarge && distance > nearest) distance -= 7 * Delta();
    oldPosition1 = first.position;
    oldPosition2 = second.position;
}

void Camera_Finger::Roll(Camera_SmoothFollow& follow) {
    if (farthest == 0) farthest = follow.distance, highest = follow.height;
    nearness = std::clamp(nearness * std::pow(0.85f, engine::TheInput().Scrolled()), nearest / farthest, 1.f);
    engine::TheInput().EndScroll();
    follow.distance = Lerp(follow.distance, farthest * nearness, 8 * Delta());
    follow.height = highest * follow.distance / farthest;
}

void Camera_Finger::LateFrame() {
    const engine::Ref<Camera_SmoothFollow> follow = node.Get<Camera_SmoothFollow>();
    if (target && follow && !follow->IsEnabled()) node.SetPosition(target->Position() - node.Forward() * distance);
}

void Camera_City::Declare(engine::Declaration& declare) {
    declare.Field("target", &Camera_City::target);
    declare.Field("distance", &Camera_City::distance);
    declare.Field("height", &Camera_City::height);
    declare.Field("minScale", &Camera_City::minScale);
    declare.Field("maxScale", &Camera_City::maxScale);
}

void Camera_City::FirstFrame() {
    if (target) node.LookAt(target->Position());
    currentDistance = originalDis = distance;
    heightDisRate = height / distance;
}

void Camera_City::PerFrame() {
    const auto& touches = engine::TheInput().Touches();
    if (touches.size() == 1) {
        const engine::Vector2 moved = touches[0].position - last, screen = engine::ScreenSize();
        last = touches[0].position;
        if (touches[0].phase != engine::TouchPhase::Moved) return;
        const float most = originalDis * maxScale * heightDisRate, least = originalDis * minScale * heightDisRate;
        height = std::clamp(height + heightRatio * (most - least) * moved.y / screen.y, least, most);
        wantedRotationAngle += rotateRatio * moved.x / screen.x * 360;
    } else if (touches.size() >= 2) {
        const float fingers = (touches[0].position - touches[1].position).Length();
        if (touches[1].phase == engine::TouchPhase::Began || lastDis <= 0) lastDis = fingers;
        if (touches[1].phase == engine::TouchPhase::Moved) Pinch(fingers);
    }
}

void Camera_City::Pinch(float fingers) {
    if (lastDis <= 0) return;
    const float wanted = distance - (fingers - lastDis) / lastDis * originalDis;
    if (wanted <= originalDis * minScale || wanted >= originalDis * maxScale) return;
    distance = wanted;
    height = wanted * heightDisRate;
    lastDis = fingers;
}

void Camera_City::LateFrame() {
    if (!target) return;
    const Vector3 aim = target->Position();
    const float yaw = engine::LerpAngle(node.EulerAngles().y, wantedRotationAngle, rotationDamping * Delta());
    currentDistance = Lerp(currentDistance, distance, distanceDamping * Delta());
    Follow(node, aim, yaw, currentDistance, Lerp(node.Position().y, aim.y + height, heightDamping * Delta()));
}

void Camera_Duplicate::Declare(engine::Declaration& declare) {
    declare.Field("followStyle", &Camera_Duplicate::followStyle);
    declare.Field("distance", &Camera_Duplicate::distance);
    declare.Field("height", &Camera_Duplicate::height);
    declare.Field("smooth", &Camera_Duplicate::smooth);
    declare.Field("shakeRange", &Camera_Duplicate::shakeRange);
}

void Camera_Duplicate::LateFrame() {
    if (!target) return;
    const Vector3 aim = target->Position(), place = node.Position();
    if (followStyle == "smooth") {
        node.SetPosition(Lerp(place, aim + Vector3{0, height, -distance}, allDamping * Delta()));
        return;
    }
    if (followStyle == "smoothOri") {
        Follow(node, aim, node.EulerAngles().y, distance, Lerp(place.y, aim.y + height, heightDamping * Delta()));
    } else {
        const Quaternion wanted = Quaternion::Look(aim - place);
        node.SetRotation(smooth ? Slerp(node.Rotation(), wanted, damping * Delta()) : wanted);
    }
    node.SetPosition(node.Position() + shakeRange);
}
