// Vectors, rotations and colours. y is up, z forward, x right; angles are in degrees.
#pragma once

#include <algorithm>
#include <cmath>

namespace engine {

inline constexpr float degreesPerRadian = 57.29577951308232f;

struct Vector2 {
    float x = 0, y = 0;

    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vector2 operator*(Vector2 a, float factor) { return {a.x * factor, a.y * factor}; }
    friend constexpr Vector2 operator/(Vector2 a, float divisor) { return {a.x / divisor, a.y / divisor}; }
    constexpr bool operator==(const Vector2&) const = default;

    float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3& operator+=(Vector3 b) { return *this = {x + b.x, y + b.y, z + b.z}; }
    constexpr Vector3& operator-=(Vector3 b) { return *this = {x - b.x, y - b.y, z - b.z}; }
    friend constexpr Vector3 operator+(Vector3 a, Vector3 b) { return a += b; }
    friend constexpr Vector3 operator-(Vector3 a, Vector3 b) { return a -= b; }
    friend constexpr Vector3 operator-(Vector3 a) { return {-a.x, -a.y, -a.z}; }
    friend constexpr Vector3 operator*(Vector3 a, float factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
    friend constexpr Vector3 operator/(Vector3 a, float divisor) {
        return {a.x / divisor, a.y / divisor, a.z / divisor};
    }
    constexpr bool operator==(const Vector3&) const = default;

    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    /// Length 1 in the same direction; a zero vector stays zero.
    Vector3 Normalized() const {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vector3{};
    }
};

constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
/// Component by component, as scales multiply.
constexpr Vector3 Scale(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
inline float Distance(Vector3 a, Vector3 b) { return (a - b).Length(); }
/// The angle between two directions, 0 to 180. With a zero vector it is 0.
float Angle(Vector3 from, Vector3 to);

/// From a to b; the factor is held within 0 and 1.
constexpr float Lerp(float a, float b, float factor) { return a + (b - a) * std::clamp(factor, 0.f, 1.f); }
constexpr Vector3 Lerp(Vector3 a, Vector3 b, float factor) { return a + (b - a) * std::clamp(factor, 0.f, 1.f); }
/// Lerp of two angles, the short way round.
float LerpAngle(float a, float b, float factor);

/// A rotation.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr bool operator==(const Quaternion&) const = default;

    /// First about z, then about x, then about y.
    static Quaternion Euler(Vector3 degrees);
    static Quaternion AngleAxis(float degrees, Vector3 axis);
    /// Turns z to `forward`, with y as near to `up` as can be. No forward, no rotation.
    static Quaternion Look(Vector3 forward, Vector3 up = {0, 1, 0});

    /// Each angle in [0, 360).
    Vector3 EulerAngles() const;
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
};

/// a after b.
constexpr Quaternion operator*(Quaternion a, Quaternion b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
            a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}
constexpr Vector3 operator*(Quaternion rotation, Vector3 vector) {
    const Vector3 axis{rotation.x, rotation.y, rotation.z};
    const Vector3 twice = Cross(axis, vector) * 2;
    return vector + twice * rotation.w + Cross(axis, twice);
}
Quaternion Slerp(Quaternion a, Quaternion b, float factor);

/// Red, green, blue and alpha, each 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr bool operator==(const Color&) const = default;
    friend constexpr Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
};
constexpr Color Lerp(Color a, Color b, float factor) {
    return {Lerp(a.r, b.r, factor), Lerp(a.g, b.g, factor), Lerp(a.b, b.b, factor), Lerp(a.a, b.a, factor)};
}

/// Left bottom corner and size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr bool operator==(const Rect&) const = default;
    constexpr bool Contains(Vector2 point) const {
        return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
    }
};

/// The smallest one around both.
constexpr Rect Union(Rect a, Rect b) {
    const float left = std::min(a.x, b.x), low = std::min(a.y, b.y);
    return {left, low, std::max(a.x + a.width, b.x + b.width) - left, std::max(a.y + a.height, b.y + b.height) - low};
}
/// What lies in both; without width or height when nothing does.
constexpr Rect Intersect(Rect a, Rect b) {
    const float left = std::max(a.x, b.x), low = std::max(a.y, b.y);
    return {left, low, std::max(std::min(a.x + a.width, b.x + b.width) - left, 0.f),
            std::max(std::min(a.y + a.height, b.y + b.height) - low, 0.f)};
}

}  // namespace engine
