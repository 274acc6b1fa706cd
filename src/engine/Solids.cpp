#include "engine/Solids.h"

namespace engine {
namespace {

/// A profile from bottom to top, turned about the upright axis.
Mesh Turned(const std::vector<Vector2>& profile, int sides) {
    Mesh mesh;
    const auto corner = [&](std::size_t ring, int side) {
        const float angle = 360 * float(side) / float(sides) / degreesPerRadian;
        const Vector2 at = profile[ring];
        return Vector3{std::cos(angle) * at.x, at.y, std::sin(angle) * at.x};
    };
    for (std::size_t ring = 0; ring + 1 < profile.size(); ++ring) {
        for (int side = 0; side < sides; ++side) {
            mesh.Quad({corner(ring, side), corner(ring + 1, side), corner(ring + 1, side + 1), corner(ring, side + 1)});
        }
    }
    return mesh;
}

Mesh MakeBox() {
    Mesh mesh;
    for (int axis = 0; axis < 3; ++axis) {
        for (const float end : {-0.5f, 0.5f}) {
            const auto along = [&](float a, float b) {
                float parts[3];
                parts[axis] = end, parts[(axis + 1) % 3] = a * end * 2, parts[(axis + 2) % 3] = b;
                return Vector3{parts[0], parts[1], parts[2]};
            };
            mesh.Quad({along(-0.5f, -0.5f), along(0.5f, -0.5f), along(0.5f, 0.5f), along(-0.5f, 0.5f)});
        }
    }
    return mesh;
}

}  // namespace

const std::map<std::string, Mesh>& Meshes() {
    static const std::map<std::string, Mesh> meshes = [] {
        std::vector<Vector2> ball;
        for (int ring = 0; ring <= 5; ++ring) {
            const float angle = (float(ring) / 5 - 0.5f) * 180 / degreesPerRadian;
            ball.push_back({std::cos(angle) / 2, std::sin(angle) / 2});
        }
        Mesh plane;
        plane.Quad({Vector3{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}});
        Mesh disc;
        for (int side = 0; side < 24; ++side) {
            const auto rim = [&](int at) {
                const float angle = float(at) * 15 / degreesPerRadian;
                return Vector3{std::cos(angle) / 2, 0, std::sin(angle) / 2};
            };
            disc.triangles.push_back({Vector3(), rim(side + 1), rim(side)});
        }
        Mesh ring, star, triangle;
        for (int side = 0; side < 24; ++side) {
            const auto at = [&](int corner, float radius) {
                const float angle = float(corner) * 15 / degreesPerRadian;
                return Vector3{std::cos(angle) * radius, 0, std::sin(angle) * radius};
            };
            ring.Quad({at(side, 0.44f), at(side + 1, 0.44f), at(side + 1, 0.5f), at(side, 0.5f)});
            const auto tip = [&](int corner) {
                return at(corner, corner % 6 == 0 ? 0.5f : corner % 3 == 0 ? 0.3f : 0.1f);
            };
            star.triangles.push_back({Vector3(), tip(side + 1), tip(side)});
        }
        triangle.triangles.push_back({Vector3(), {0, 0, 1}, {1, 0, 0}});
        return std::map<std::string, Mesh>{
            {"box", MakeBox()},
            {"sphere", Turned(ball, 8)},
            {"cylinder", Turned({{0, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {0, 0.5f}}, 12)},
            {"cone", Turned({{0, -0.5f}, {0.5f, -0.5f}, {0, 0.5f}}, 12)},
            {"plane", plane},
            {"disc", disc},
            {"ring", ring},
            {"flash", star},
            {"triangle", triangle}};
    }();
    return meshes;
}

}  // namespace engine
