// What shows the screens, and tells what lies under a finger. One on the node of a scene's camera does the latter for
// the bodies of the world.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"

namespace engine {
class Collider;
}

class UICamera : public engine::Component {
public:
    static void Declare(engine::Declaration& declare);
    /// Those on active nodes, in the order in which they came.
    static std::vector<engine::Ref<UICamera>> Active();

    /// Screens are made for that many units. A wider window shows more at its sides, a narrower one above and below.
    static constexpr engine::Vector2 design{1280, 720};
    static constexpr float farthest = 5000;  // in front of the screens and behind them; beyond, nothing shows
    static float UnitsPerPixel();

    std::uint32_t cullingMask = ~0u;  // the layers that it shows
    std::uint32_t eventMask = ~0u;    // and those that it lets touches reach

    void Enabled() override;
    void Disabled() override;
    /// The scene, and the screens of all cameras before it.
    static void DrawAll(engine::Canvas& canvas);

    /// The topmost node with an active collider there, a place in pixels of the window. For the world also where it was
    /// met.
    engine::Ref<engine::Node> Hit(engine::Vector2 place, engine::Vector3* worldPoint = nullptr) const;
    static engine::Ref<engine::Node> HitAny(engine::Vector2 place, engine::Vector3& worldPoint);
    /// Whether a screen lies over all of the scene, so that no touch gets there.
    static bool IsSceneCovered();

    /// In pixels of the window; for the world, z is the distance before the camera.
    engine::Vector3 WorldToScreen(engine::Vector3 point) const;
    engine::Vector3 ScreenToWorld(engine::Vector3 point) const;
    engine::Vector2 PlaceOf(const engine::Node& node) const;

    /// The camera of the screens, the first that shows that layer.
    static engine::Ref<UICamera> ForLayer(int layer);

private:
    bool IsOfWorld() const;
    bool IsFelt(const engine::Ref<engine::Collider>& collider) const;
};

/// Renumbers the panels of all screens from 1 upwards, in their present order.
void NormalizeDepths();
