// Who is where: rays, spheres, walking bodies, and the triggers that bodies set off. Bodies are moved by whoever owns
// them; nothing falls or bounces by itself.
#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <vector>

#include "engine/Collider.h"

namespace engine {

inline constexpr std::uint32_t everyLayer = ~0u;

struct RayHit {
    Ref<Collider> collider;
    Vector3 point;
    float distance;
};

/// The nearest active collider on the layers of the mask.
std::optional<RayHit> RayCast(Ray ray, float length = std::numeric_limits<float>::infinity(),
                              std::uint32_t mask = everyLayer);

/// All that reach into the sphere, in order of addition.
std::vector<Ref<Collider>> OverlapSphere(Vector3 center, float radius, std::uint32_t mask = everyLayer);

/// Bodies of these two layers pass through each other, and set off no triggers.
void IgnoreLayers(int a, int b, bool areIgnored);
bool AreIgnored(int a, int b);

/// Tells the behaviours on both nodes of each overlap with a trigger: TriggerEnter when it is new, then TriggerStay at
/// every step. Runs in each fixed step. Whoever has not had his FirstFrame yet hears of it after that, even if the two
/// have parted meanwhile: a fast shot would pass through whoever stands right before it.
void UpdateTriggers();
/// The component has a hook for them, and is active from now on.
void ListenToTriggers(Component& component);

/// All but those of widgets, in order of addition.
const std::vector<Ref<Collider>>& ActiveColliders();

}  // namespace engine
