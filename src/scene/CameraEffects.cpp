/*
 * Takes over the main camera briefly when a skill is used. A static call puts the effect on the
 * camera's node, its first frame disables Camera_Duplicate and sets its own end, and its late
 * frames blend the position towards Rest. On removal the usual camera is enabled again.
 */
#include "scene/CameraEffects.h"

#include "engine/World.h"
#include "scene/Cameras.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

/// Nothing without a main camera.
template <class Effect>
Ref<Effect> Begin(Node& attacker) {
    const Ref<engine::Camera> camera = engine::MainCamera();
    if (!camera) return {};
    engine::Destroy(Ref<engine::Component>(camera->node.Get<Effect>()));
    const Ref<Effect> effect = camera->node.Add<Effect>();
    effect->target = attacker;
    return effect;
}

}  // namespace

void CameraEffect::FirstFrame() {
    if (const auto usual = node.Get<Camera_Duplicate>()) usual->SetEnabled(false);
}

void CameraEffect::Removed() {
    const auto usual = node.Get<Camera_Duplicate>();
    // A pull that outlasts a shake keeps the usual camera off until it ends too.
    if (usual && !node.Get<CameraEffect>()) usual->SetEnabled(true);
}

Vector3 CameraEffect::Rest(float lower, float nearer) const {
    const auto usual = node.Get<Camera_Duplicate>();
    if (!target || !usual) return node.Position();
    return target->Position() + Vector3{0, usual->height - lower, nearer - usual->distance};
}

void CameraShake::Shake(Node& attacker) { Begin<CameraShake>(attacker); }

void CameraShake::FirstFrame() {
    constexpr float seconds = 0.2f, period = 0.04f;
    CameraEffect::FirstFrame();
    place = node.Position();
    SetShake();
    Every(period, period, &CameraShake::SetShake);
    engine::Destroy(Ref<Component>(*this), seconds);
}

void CameraShake::SetShake() {
    // The sign alternates and the strength fades: 0.16 forward, 0.144 back, 0.128 forward,
    // reaching zero at the tenth step.
    const float strength = 0.16f * std::max(1 - 0.1f * float(times), 0.f);
    if (target) shakeRange = target->Forward() * (times % 2 == 0 ? strength : -strength);
    ++times;
}

void CameraShake::LateFrame() {
    // The blend runs on place, which excludes the shake, so the offsets don't add up from frame to
    // frame.
    place = Lerp(place, Rest(), 6 * engine::Time().delta);
    node.SetPosition(place + shakeRange);
}

void CameraPull::Pull(Node& attacker, float seconds) {
    if (const Ref<CameraPull> pull = Begin<CameraPull>(attacker)) pull->backTime = seconds;
}

void CameraPull::FirstFrame() {
    CameraEffect::FirstFrame();
    engine::Destroy(Ref<Component>(*this), backTime);
}

void CameraPull::LateFrame() { node.SetPosition(Lerp(node.Position(), Rest(2.142f, 3), 10 * engine::Time().delta)); }
