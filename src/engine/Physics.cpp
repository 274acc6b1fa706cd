#include "engine/Physics.h"

#include "engine/ActiveList.h"
#include "engine/Layers.h"
#include "engine/Node.h"

namespace engine {
namespace {

ActiveList<Collider> activeColliders;
std::uint32_t ignoredLayers[32];

constexpr float touching = 1e-4f;

// Distances are measured to the box inside a shape; what is rounded off is taken away afterwards.

Vector3 NearestInside(const Shape& shape, Vector3 point) {
    const Vector3 local = shape.rotation.Inverse() * (point - shape.center);
    const Vector3 half = shape.half;
    return shape.center + shape.rotation * Vector3{std::clamp(local.x, -half.x, half.x),
                                                   std::clamp(local.y, -half.y, half.y),
                                                   std::clamp(local.z, -half.z, half.z)};
}

/// The point on the axis of a capsule that is nearest to the other shape. The distance along the axis has one lowest
/// point, so a search that narrows it down finds it.
Vector3 NearestOnAxis(const Shape& capsule, const Shape& other) {
    if (capsule.half.y == 0) return capsule.center;  // a ball
    const Vector3 axis = capsule.rotation * Vector3{0, capsule.half.y, 0};
    const auto distance = [&](float at) {
        const Vector3 point = capsule.center + axis * at;
        return Distance(point, NearestInside(other, point));
    };
    float low = -1, high = 1;
    for (int i = 0; i < 24; ++i) {
        const float third = (high - low) / 3;
        if (distance(low + third) < distance(high - third)) {
            high -= third;
        } else {
            low += third;
        }
    }
    return capsule.center + axis * ((low + high) / 2);
}

bool IsCapsule(const Shape& shape) { return shape.half.x == 0 && shape.half.z == 0; }

/// Two boxes are apart when they are on one of the 15 directions that their edges give.
bool BoxesOverlap(const Shape& a, const Shape& b) {
    const Vector3 units[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    Vector3 edges[2][3];
    for (int i = 0; i < 3; ++i) {
        edges[0][i] = a.rotation * units[i];
        edges[1][i] = b.rotation * units[i];
    }
    const auto reach = [](const Vector3(&axes)[3], Vector3 half, Vector3 direction) {
        return std::abs(Dot(axes[0], direction)) * half.x + std::abs(Dot(axes[1], direction)) * half.y +
               std::abs(Dot(axes[2], direction)) * half.z;
    };
    const auto isApart = [&](Vector3 direction) {
        const float between = std::abs(Dot(b.center - a.center, direction));
        return between > reach(edges[0], a.half, direction) + reach(edges[1], b.half, direction) + touching;
    };
    for (int i = 0; i < 3; ++i) {
        if (isApart(edges[0][i]) || isApart(edges[1][i])) return false;
        for (int j = 0; j < 3; ++j) {
            const Vector3 direction = Cross(edges[0][i], edges[1][j]);
            if (direction.Length() > 1e-3f && isApart(direction)) return false;
        }
    }
    return true;
}

float Reach(const Shape& shape) { return shape.half.Length() + shape.radius; }

std::optional<float> Hit(Ray ray, float length, const Shape& shape) {
    // The distance to the shape is how far the ray can go without touching it.
    const float beside = Cross(shape.center - ray.origin, ray.direction).Length();
    if (beside > Reach(shape)) return {};
    const float farthest = std::min(length, Dot(shape.center - ray.origin, ray.direction) + Reach(shape));
    for (float at = 0; at <= farthest;) {
        const Vector3 point = ray.At(at);
        const float free = Distance(point, NearestInside(shape, point)) - shape.radius;
        if (free < touching) return at;
        at += free;
    }
    return {};
}

bool IsIn(std::uint32_t mask, const Collider& collider) { return mask & LayerMask(collider.node.layer); }

}  // namespace

const std::vector<Ref<Collider>>& ActiveColliders() { return activeColliders.All(); }

void Collider::Enabled() {
    static int lastNumber = 0;
    number = ++lastNumber;
    activeColliders.Add(*this);
}

void Collider::Disabled() { activeColliders.Remove(*this); }

bool Overlap(const Shape& a, const Shape& b) {
    if (Distance(a.center, b.center) > Reach(a) + Reach(b)) return false;
    if (!IsCapsule(a)) return IsCapsule(b) ? Overlap(b, a) : BoxesOverlap(a, b);
    const Vector3 nearest = NearestOnAxis(a, b);
    return Distance(nearest, NearestInside(b, nearest)) <= a.radius + b.radius + touching;
}

Vector3 PushOut(const Shape& capsule, const Shape& b) {
    if (Distance(capsule.center, b.center) > Reach(capsule) + Reach(b)) return {};
    const Vector3 nearest = NearestOnAxis(capsule, b), inside = NearestInside(b, nearest);
    const float depth = capsule.radius + b.radius - Distance(nearest, inside);
    if (depth <= touching) return {};
    const Vector3 away = (nearest - inside).Normalized();
    // Right inside, up is the way out that ends on something.
    return (away == Vector3{} ? Vector3{0, 1, 0} : away) * depth;
}

std::optional<RayHit> RayCast(Ray ray, float length, std::uint32_t mask) {
    ray.direction = ray.direction.Normalized();
    std::optional<RayHit> nearest;
    for (const Ref<Collider>& collider : activeColliders.All()) {
        if (!collider || !IsIn(mask, *collider)) continue;
        const std::optional<float> distance = Hit(ray, nearest ? nearest->distance : length, collider->WorldShape());
        if (distance && (!nearest || *distance < nearest->distance)) nearest = {collider, ray.At(*distance), *distance};
    }
    return nearest;
}

std::vector<Ref<Collider>> OverlapSphere(Vector3 center, float radius, std::uint32_t mask) {
    std::vector<Ref<Collider>> found;
    const Shape sphere{center, {}, {}, radius};
    for (const Ref<Collider>& collider : activeColliders.All()) {
        if (collider && IsIn(mask, *collider) && Overlap(sphere, collider->WorldShape())) found.push_back(collider);
    }
    return found;
}

void IgnoreLayers(int a, int b, bool areIgnored) {
    for (const auto& [layer, other] : {std::pair(a, b), std::pair(b, a)}) {
        if (areIgnored) {
            ignoredLayers[layer] |= LayerMask(other);
        } else {
            ignoredLayers[layer] &= ~LayerMask(other);
        }
    }
}

bool AreIgnored(int a, int b) { return ignoredLayers[a] & LayerMask(b); }

/// The overlaps of the last step, to know the new ones.
class Triggers {
public:
    void Update() {
        struct Body {
            Ref<Collider> collider;
            Shape shape;
            float left;
        };
        std::vector<Body> bodies;
        bodies.reserve(activeColliders.All().size());
        for (const Ref<Collider>& collider : activeColliders.All()) {
            if (!collider) continue;
            const Shape shape = collider->WorldShape();
            bodies.push_back({collider, shape, shape.center.x - Reach(shape)});
        }
        // From left to right, each body meets only those that begin before it ends.
        std::sort(bodies.begin(), bodies.end(), [](const Body& a, const Body& b) { return a.left < b.left; });
        std::vector<Pair> found;
        for (std::size_t i = 0; i < bodies.size(); ++i) {
            const float right = bodies[i].shape.center.x + Reach(bodies[i].shape);
            for (std::size_t j = i + 1; j < bodies.size() && bodies[j].left <= right; ++j) {
                const Collider &a = *bodies[i].collider, &b = *bodies[j].collider;
                if (!a.isTrigger && !b.isTrigger) continue;
                if (&a.node == &b.node || AreIgnored(a.node.layer, b.node.layer)) continue;
                if (!Overlap(bodies[i].shape, bodies[j].shape)) continue;
                const bool isInOrder = a.number < b.number;
                found.push_back({bodies[isInOrder ? i : j].collider, bodies[isInOrder ? j : i].collider,
                                 std::minmax(a.number, b.number)});
            }
        }
        std::sort(found.begin(), found.end(), [](const Pair& a, const Pair& b) { return a.numbers < b.numbers; });

        const std::vector<Pair> before = std::exchange(overlaps, found);
        for (const Pair& pair : found) {
            const bool isNew = !std::binary_search(before.begin(), before.end(), pair,
                                                   [](const Pair& a, const Pair& b) { return a.numbers < b.numbers; });
            Tell(pair, isNew ? &Component::TriggerEnter : &Component::TriggerStay,
                 isNew ? "TriggerEnter" : "TriggerStay");
        }
    }

private:
    struct Pair {
        Ref<Collider> a, b;
        std::pair<int, int> numbers;
    };

    static void Tell(const Pair& pair, void (Component::*hook)(Collider&), const char* name) {
        for (const auto& [receiver, other] : {std::pair(pair.a, pair.b), std::pair(pair.b, pair.a)}) {
            // An earlier receiver may have switched off or destroyed either of them.
            if (!receiver || !other || !receiver->IsActive() || !other->IsActive()) return;
            for (const Ref<Behaviour>& behaviour : receiver->node.GetAll<Behaviour>()) {
                if (behaviour && behaviour->IsActive()) Guard(*behaviour, name, [&] { ((*behaviour).*hook)(*other); });
            }
        }
    }

    std::vector<Pair> overlaps;
};

void UpdateTriggers() {
    static Triggers triggers;
    triggers.Update();
}

}  // namespace engine
