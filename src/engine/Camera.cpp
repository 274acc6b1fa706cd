#include "engine/Camera.h"

#include "engine/ActiveList.h"
#include "engine/Application.h"
#include "engine/World.h"

namespace engine {
namespace {

ActiveList<Camera> activeCameras;

}  // namespace

void Camera::Enabled() { activeCameras.Add(*this); }
void Camera::Disabled() { activeCameras.Remove(*this); }

void Camera::Declare(Declaration& declare) {
    declare.Field("fieldOfView", &Camera::fieldOfView);
    declare.Field("nearest", &Camera::nearest);
    declare.Field("farthest", &Camera::farthest);
    declare.Field("cullingMask", &Camera::cullingMask);
    declare.Field("outlinedMask", &Camera::outlinedMask);
    declare.Field("outline", &Camera::outline);
    declare.Field("shadowAngle", &Camera::shadowAngle);
    declare.Field("background", &Camera::background);
}

float Camera::Aspect() const { return ScreenSize().x / ScreenSize().y; }

Vector3 Camera::WorldToViewport(Vector3 point) const {
    const Vector3 seen = node.Rotation().Inverse() * (point - node.Position());
    // Half of what is seen from bottom to top, at that distance. Beside or behind the camera it keeps its sign.
    const float distance = std::copysign(std::max(std::abs(seen.z), 1e-4f), seen.z);
    const float half = std::tan(fieldOfView / degreesPerRadian / 2) * distance;
    return {seen.x / (half * Aspect()) / 2 + 0.5f, seen.y / half / 2 + 0.5f, seen.z};
}

Vector3 Camera::WorldToScreen(Vector3 point) const {
    const Vector3 seen = WorldToViewport(point);
    return {seen.x * ScreenSize().x, seen.y * ScreenSize().y, seen.z};
}

Vector3 Camera::ScreenToWorld(Vector3 point) const {
    const float half = std::tan(fieldOfView / degreesPerRadian / 2) * point.z;
    const Vector3 seen{(point.x / ScreenSize().x * 2 - 1) * half * Aspect(), (point.y / ScreenSize().y * 2 - 1) * half,
                       point.z};
    return node.Position() + node.Rotation() * seen;
}

Ray Camera::ScreenToRay(Vector2 point) const {
    const Vector3 origin = ScreenToWorld({point.x, point.y, nearest});
    return {origin, (ScreenToWorld({point.x, point.y, nearest + 1}) - origin).Normalized()};
}

Ref<Camera> MainCamera() {
    for (const Ref<Camera>& camera : activeCameras.All()) {
        if (camera && camera->node.tag == "MainCamera") return camera;
    }
    return {};
}

}  // namespace engine
