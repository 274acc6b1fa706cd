#include "engine/Shape.h"

#include <limits>

namespace engine {
namespace {

constexpr float contact = 1e-4f;

// Distances are measured to the box inside a shape; what is rounded off is taken away afterwards.

Vector3 Within(Vector3 half, Vector3 point) {
    return {std::clamp(point.x, -half.x, half.x), std::clamp(point.y, -half.y, half.y),
            std::clamp(point.z, -half.z, half.z)};
}

/// Where the axis of a capsule and another shape are nearest to each other.
struct Nearest {
    Vector3 onAxis, inside;

    Nearest(const Shape& capsule, const Shape& other) {
        // Seen from the other shape. The distance along the axis has one lowest point, so a search that narrows it down
        // finds it.
        const Quaternion back = other.rotation.Inverse();
        const Vector3 middle = back * (capsule.center - other.center);
        const Vector3 axis = back * (capsule.rotation * Vector3{0, capsule.half.y, 0});
        const auto distance = [&](float at) {
            const Vector3 point = middle + axis * at, away = point - Within(other.half, point);
            return Dot(away, away);
        };
        float low = -1, high = 1;
        for (int i = 0; capsule.half.y > 0 && i < 24; ++i) {
            const float third = (high - low) / 3;
            if (distance(low + third) < distance(high - third)) {
                high -= third;
            } else {
                low += third;
            }
        }
        const Vector3 point = middle + axis * ((low + high) / 2);
        onAxis = other.center + other.rotation * point;
        inside = other.center + other.rotation * Within(other.half, point);
    }
};

bool IsCapsule(const Shape& shape) { return shape.half.x == 0 && shape.half.z == 0; }
float Reach(const Shape& shape) { return shape.half.Length() + shape.radius; }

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
        return between > reach(edges[0], a.half, direction) + reach(edges[1], b.half, direction) + contact;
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

std::optional<float> MeetBox(Vector3 from, Vector3 way, Vector3 half) {
    float enters = 0, leaves = std::numeric_limits<float>::infinity();
    for (const auto axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
        if (way.*axis == 0) {
            if (std::abs(from.*axis) > half.*axis) return {};
            continue;
        }
        const float one = (-half.*axis - from.*axis) / way.*axis, other = (half.*axis - from.*axis) / way.*axis;
        enters = std::max(enters, std::min(one, other));
        leaves = std::min(leaves, std::max(one, other));
    }
    return enters <= leaves ? std::optional(enters) : std::nullopt;
}

/// Its wall and the balls at its ends, whichever comes first.
std::optional<float> MeetCapsule(Vector3 from, Vector3 way, float half, float radius) {
    const Vector3 away = from - Within({0, half, 0}, from);
    if (Dot(away, away) <= radius * radius) return 0.f;
    std::optional<float> nearest;
    // Where a t² + 2 b t + c becomes 0; from far away, the digits of a float don't do for it.
    const auto tryFirst = [&](double a, double b, double c, float highest) {
        const double root = b * b - a * c;
        if (a == 0 || root < 0) return;
        const float at = float((-b - std::sqrt(root)) / a);
        if (at >= 0 && std::abs(from.y + way.y * at) <= highest && (!nearest || at < *nearest)) nearest = at;
    };
    const double x = from.x, z = from.z, flat = double(way.x) * way.x + double(way.z) * way.z;
    const double square = double(radius) * radius;
    tryFirst(flat, x * way.x + z * way.z, x * x + z * z - square, half);
    for (const float end : {-half, half}) {
        const double y = double(from.y) - end;
        tryFirst(flat + double(way.y) * way.y, x * way.x + y * way.y + z * way.z, x * x + y * y + z * z - square,
                 std::numeric_limits<float>::infinity());
    }
    return nearest;
}

}  // namespace

Box Around(const Shape& shape) {
    const Vector3 x = shape.rotation * Vector3{shape.half.x, 0, 0}, y = shape.rotation * Vector3{0, shape.half.y, 0},
                  z = shape.rotation * Vector3{0, 0, shape.half.z};
    const Vector3 reach{std::abs(x.x) + std::abs(y.x) + std::abs(z.x), std::abs(x.y) + std::abs(y.y) + std::abs(z.y),
                        std::abs(x.z) + std::abs(y.z) + std::abs(z.z)};
    return Box{shape.center - reach, shape.center + reach}.Wider(shape.radius + contact);
}

bool Overlap(const Shape& a, const Shape& b) {
    if (Distance(a.center, b.center) > Reach(a) + Reach(b)) return false;
    if (!IsCapsule(a)) return IsCapsule(b) ? Overlap(b, a) : BoxesOverlap(a, b);
    const Nearest nearest(a, b);
    return Distance(nearest.onAxis, nearest.inside) <= a.radius + b.radius + contact;
}

Vector3 PushOut(const Shape& capsule, const Shape& b) {
    if (Distance(capsule.center, b.center) > Reach(capsule) + Reach(b)) return {};
    const Nearest nearest(capsule, b);
    const float depth = capsule.radius + b.radius - Distance(nearest.onAxis, nearest.inside);
    if (depth <= contact) return {};
    const Vector3 away = (nearest.onAxis - nearest.inside).Normalized();
    // Right inside, up is the way out that ends on something.
    return (away == Vector3{} ? Vector3{0, 1, 0} : away) * depth;
}

std::optional<float> Meet(const Ray& ray, const Shape& shape) {
    const Quaternion back = shape.rotation.Inverse();
    const Vector3 from = back * (ray.origin - shape.center), way = back * ray.direction;
    return IsCapsule(shape) ? MeetCapsule(from, way, shape.half.y, shape.radius) : MeetBox(from, way, shape.half);
}

}  // namespace engine
