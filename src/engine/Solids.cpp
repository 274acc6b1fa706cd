#include "engine/Solids.h"

#include <map>

namespace engine {
namespace {

/// A profile from bottom to top, turned about the upright axis.
Mesh Turned(const std::vector<Vector2>& profile, int sides, bool isRound) {
    Mesh mesh;
    const auto corner = [&](std::size_t ring, int side) {
        const float angle = 360 * float(side) / float(sides) / degreesPerRadian;
        const Vector2 at = profile[ring];
        const Vector3 place{std::cos(angle) * at.x, at.y, std::sin(angle) * at.x};
        const Vector3 outward = isRound ? place : Vector3{std::cos(angle), 0.3f, std::sin(angle)};
        return Mesh::Corner{place, outward.Normalized()};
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
            const Vector3 normal = (along(0, 0)) * 2;
            mesh.Quad({Mesh::Corner{along(-0.5f, -0.5f), normal},
                       {along(0.5f, -0.5f), normal},
                       {along(0.5f, 0.5f), normal},
                       {along(-0.5f, 0.5f), normal}});
        }
    }
    return mesh;
}

}  // namespace

const Mesh& MeshOf(const std::string& shape) {
    static const std::map<std::string, Mesh> meshes = [] {
        std::vector<Vector2> ball;
        for (int ring = 0; ring <= 5; ++ring) {
            const float angle = (float(ring) / 5 - 0.5f) * 180 / degreesPerRadian;
            ball.push_back({std::cos(angle) / 2, std::sin(angle) / 2});
        }
        Mesh plane;
        const Vector3 up{0, 1, 0};
        plane.Quad({Mesh::Corner{{-0.5f, 0, -0.5f}, up},
                    {{-0.5f, 0, 0.5f}, up},
                    {{0.5f, 0, 0.5f}, up},
                    {{0.5f, 0, -0.5f}, up}});
        Mesh disc;
        for (int side = 0; side < 24; ++side) {
            const auto rim = [&](int at) {
                const float angle = float(at) * 15 / degreesPerRadian;
                return Mesh::Corner{{std::cos(angle) / 2, 0, std::sin(angle) / 2}, up};
            };
            disc.triangles.push_back({Mesh::Corner{{0, 0, 0}, up}, rim(side + 1), rim(side)});
        }
        return std::map<std::string, Mesh>{
            {"box", MakeBox()},
            {"sphere", Turned(ball, 8, true)},
            {"cylinder", Turned({{0, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {0, 0.5f}}, 12, false)},
            {"cone", Turned({{0, -0.5f}, {0.5f, -0.5f}, {0, 0.5f}}, 12, false)},
            {"plane", plane},
            {"disc", disc}};
    }();
    const auto found = meshes.find(shape);
    return found == meshes.end() ? meshes.at("box") : found->second;
}

}  // namespace engine
