/*
 * Does the longer arithmetic of angles and rotations, taking and giving degrees and working in
 * radians inside. Euler and EulerAngles share one order of turns, y * x * z, so a change to one
 * needs the same change to the other. Look and Slerp build their quaternions from parts, and Slerp
 * scales its result back to length 1.
 */
#include "engine/Math.h"

namespace engine {

float Angle(Vector3 from, Vector3 to) {
    const float lengths = from.Length() * to.Length();
    if (lengths < 1e-15f) return 0;
    // Rounding can push the cosine just past 1, where acos gives NaN; hence the clamp.
    return std::acos(std::clamp(Dot(from, to) / lengths, -1.f, 1.f)) * degreesPerRadian;
}

float LerpAngle(float a, float b, float factor) {
    // From 350 to 10 the difference is -340, which becomes 20, so half way gives 360: the result
    // isn't wrapped back into a full turn.
    float difference = std::fmod(b - a, 360.f);
    if (difference < 0) difference += 360;
    if (difference > 180) difference -= 360;
    return a + difference * std::clamp(factor, 0.f, 1.f);
}

Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
    const float half = degrees / degreesPerRadian / 2;
    const Vector3 scaled = axis.Normalized() * std::sin(half);
    return {scaled.x, scaled.y, scaled.z, std::cos(half)};
}

Quaternion Quaternion::Euler(Vector3 degrees) {
    return AngleAxis(degrees.y, {0, 1, 0}) * AngleAxis(degrees.x, {1, 0, 0}) * AngleAxis(degrees.z, {0, 0, 1});
}

Quaternion Quaternion::Look(Vector3 forward, Vector3 up) {
    const Vector3 z = forward.Normalized();
    if (z == Vector3{}) return {};
    Vector3 x = Cross(up, z).Normalized();
    // Straight up or down there is no right-hand side to keep: turn about x alone.
    if (x == Vector3{}) return AngleAxis(z.y > 0 ? -90 : 90, {1, 0, 0});
    const Vector3 y = Cross(z, x);
    // From the rotation matrix with the columns x, y, z; the largest part first, for precision.
    const float trace = x.x + y.y + z.z;
    // Here s is four times w. Without a turn the trace is 3, s is 4 and w is 1.
    if (trace > 0) {
        const float s = std::sqrt(trace + 1) * 2;
        return {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
    }
    // With w near 0 the division above would lose precision, so the largest of x, y and z becomes
    // the divisor. Half a turn about y has the trace -1 and comes out as y = 1.
    if (x.x > y.y && x.x > z.z) {
        const float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
        return {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    }
    if (y.y > z.z) {
        const float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
        return {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
    }
    const float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
    return {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
}

Vector3 Quaternion::EulerAngles() const {
    // This is minus the height of the turned z axis, so looking up gives a negative x angle, which
    // ends up between 270 and 360.
    const float sine = std::clamp(2 * (w * x - y * z), -1.f, 1.f);
    Vector3 angles;
    if (std::abs(sine) > 0.999999f) {
        // Looking straight up or down, z and y turn about the same axis: all of it goes to y.
        angles = {std::copysign(90.f, sine), 2 * std::atan2(y, w) * degreesPerRadian, 0};
    } else {
        angles = {std::asin(sine) * degreesPerRadian,
                  std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * degreesPerRadian,
                  std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * degreesPerRadian};
    }
    for (float* angle : {&angles.x, &angles.y, &angles.z}) {
        if (*angle < 0) *angle += 360;
        // A tiny negative angle plus 360 rounds to exactly 360 as a float; this brings it to 0.
        if (*angle >= 360) *angle -= 360;
    }
    return angles;
}

Quaternion Slerp(Quaternion a, Quaternion b, float factor) {
    factor = std::clamp(factor, 0.f, 1.f);
    float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    // A quaternion and its negative are the same rotation; the flip takes the shorter way.
    if (cosine < 0) {
        b = {-b.x, -b.y, -b.z, -b.w};
        cosine = -cosine;
    }
    float fromA = 1 - factor, fromB = factor;
    // For nearly equal rotations sin(angle) comes close to 0, so the plain weights stay, and the
    // scaling below makes up for the length.
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine);
        fromA = std::sin(fromA * angle) / std::sin(angle);
        fromB = std::sin(fromB * angle) / std::sin(angle);
    }
    Quaternion result{a.x * fromA + b.x * fromB, a.y * fromA + b.y * fromB, a.z * fromA + b.z * fromB,
                      a.w * fromA + b.w * fromB};
    const float length =
        std::sqrt(result.x * result.x + result.y * result.y + result.z * result.z + result.w * result.w);
    return {result.x / length, result.y / length, result.z / length, result.w / length};
}

}  // namespace engine
