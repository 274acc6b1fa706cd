// A view of the scene. It looks along its node's forward direction.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"
#include "engine/Physics.h"

namespace engine {

class Camera : public Component {
public:
    static void Declare(Declaration& declare);

    float fieldOfView = 60;  // from bottom to top, in degrees
    float nearest = 0.3f, farthest = 1000;
    std::uint32_t cullingMask = ~0u;  // the layers that it shows
    std::uint32_t outlinedMask = 0;   // those whose bodies show through whatever hides them
    Color outline{0.45f, 0.8f, 1, 0.5f};
    float shadowAngle = 45;  // to where shadows fall: 0 to the north, 90 to the east
    Color background{0.19f, 0.3f, 0.47f};
    bool isGray = false;  // the picture loses its colours

    /// Width by height of the window.
    float Aspect() const;

    // A screen point is in pixels of the window from the left bottom, a viewport point in 0 to 1; z is the distance
    // before the camera, below 0 behind it.

    Vector3 WorldToScreen(Vector3 point) const;
    Vector3 WorldToViewport(Vector3 point) const;
    Vector3 ScreenToWorld(Vector3 point) const;
    Ray ScreenToRay(Vector2 point) const;

    void Enabled() override;
    void Disabled() override;
};

/// The first active camera on a node tagged "MainCamera"; there may be none.
Ref<Camera> MainCamera();

}  // namespace engine
