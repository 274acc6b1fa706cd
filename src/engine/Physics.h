// Who is where: rays, spheres, and the triggers that bodies set off. Bodies are moved by whoever owns them; nothing
// falls or bounces by itself.
#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/Collider.h"

namespace engine {

inline constexpr std::uint32_t everyLayer = ~0u;

struct Ray {
    Vector3 origin;
    Vector3 direction;

    Vector3 At(float distance) const { return origin + direction * distance; }
};

struct RayHit {
    Ref<Collider> collider;
    Vector3 point;
    float distance;
};

/// The nearest active collider on the layers of the mask.
std::optional<RayHit> RayCast(Ray ray, float length = std::numeric_limits<float>::infinity(),
                              std::uint32_t mask = everyLayer);

/// All that reach into the sphere, in the order in which they became active.
std::vector<Ref<Collider>> OverlapSphere(Vector3 center, float radius, std::uint32_t mask = everyLayer);

/// Bodies of these two layers pass through each other, and set off no triggers.
void IgnoreLayers(int a, int b, bool areIgnored);
bool AreIgnored(int a, int b);

/// Tells the behaviours on both nodes of each overlap with a trigger: TriggerEnter when it is new, then TriggerStay at
/// every step. Runs in each fixed step.
void UpdateTriggers();

// For colliders and whoever looks closer.

const std::vector<Ref<Collider>>& ActiveColliders();
bool Overlap(const Shape& a, const Shape& b);
/// The way out of b for a capsule a, if they overlap.
Vector3 PushOut(const Shape& capsule, const Shape& b);

}  // namespace engine
