// The forms of bodies, and how they meet.
#pragma once

#include <optional>

#include "engine/BoxTree.h"
#include "engine/Math.h"

namespace engine {

/// A box whose edges are rounded off by `radius`: colliders are boxes without one, and capsules, which have no width.
struct Shape {
    Vector3 center;
    Quaternion rotation;
    Vector3 half;  // of the box inside
    float radius = 0;
};

struct Ray {
    Vector3 origin;
    Vector3 direction;

    Vector3 At(float distance) const { return origin + direction * distance; }
};

Box Around(const Shape& shape);
bool Overlap(const Shape& a, const Shape& b);
/// The way out of b for a capsule a, if they overlap.
Vector3 PushOut(const Shape& capsule, const Shape& b);
/// How far a ray with a direction of length 1 goes until it meets the shape; 0 when it starts inside.
std::optional<float> Meet(const Ray& ray, const Shape& shape);

}  // namespace engine
