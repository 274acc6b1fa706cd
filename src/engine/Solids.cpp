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

// ---- what shines: the height of a corner is how bright it is there. They are drawn in the order of their names: what
// is dark on the ground below all others.

Vector3 OnCircle(float degrees, float radius, float light) {
    const float angle = degrees / degreesPerRadian;
    return {std::cos(angle) * radius, light, std::sin(angle) * radius};
}

/// From its middle to all sides.
Mesh Fan(Vector3 middle, const std::vector<Vector3>& rim) {
    Mesh mesh;
    for (std::size_t i = 0; i < rim.size(); ++i) mesh.triangles.push_back({middle, rim[i], rim[(i + 1) % rim.size()]});
    return mesh;
}

std::map<std::string, Mesh> MakeLights() {
    std::map<std::string, Mesh> meshes;
    constexpr int step = 15, roundStep = 30;
    constexpr Vector3 middle{0, 1, 0};
    const float around = 0.5f / std::cos(roundStep / 2 / degreesPerRadian);  // so that the edges lie outside the circle
    constexpr float ringStart = 0.38f, brightest = 0.47f;
    std::vector<Vector3> round, star;
    for (int degrees = 0; degrees < 360; degrees += roundStep) {
        const auto at = [&](int beside, float radius) { return OnCircle(float(degrees + beside), radius, 1); };
        round.push_back(at(0, around));
        meshes["ring"].Quad({at(0, ringStart), at(roundStep, ringStart), at(roundStep, around), at(0, around)});
    }
    constexpr float rise = 1 / (brightest - ringStart);
    meshes["ring"].brightness = {-ringStart * rise, rise, 1 / (0.5f - brightest)};
    for (int degrees = 0; degrees < 360; degrees += step) {
        const float tip = degrees % 90 == 0 ? 0.5f : degrees % 45 == 0 ? 0.3f : 0.1f;
        star.push_back(OnCircle(float(degrees), tip, 0.5f));
        const auto band = [&](float inner, float nextInner, float innerLight, float outer, float outerLight) {
            return std::array{
                OnCircle(float(degrees), inner, innerLight), OnCircle(float(degrees + step), nextInner, innerLight),
                OnCircle(float(degrees + step), outer, outerLight), OnCircle(float(degrees), outer, outerLight)};
        };
        // A half moon to the front, thin at its ends.
        const auto inner = [](int at) { return 0.5f - 0.24f * std::sin(float(at) / degreesPerRadian); };
        if (degrees < 180) meshes["crescent"].Quad(band(inner(degrees), inner(degrees + step), 0, 0.5f, 1));
    }
    meshes["glow"] = Fan(middle, round);
    meshes["glow"].brightness = {.fall = 2};
    meshes["blot"] = meshes["glow"];
    meshes["flash"] = Fan(middle, star);
    meshes["spark"] = Fan(middle, {{0, 0.4f, 0.5f}, {0.5f, 0.4f, 0}, {0, 0.4f, -0.5f}, {-0.5f, 0.4f, 0}});
    meshes["streak"] = Fan({0, 1, 0.3f}, {{0, 1, 0.5f}, {0.5f, 0.4f, 0.25f}, {0, 0, -0.5f}, {-0.5f, 0.4f, 0.25f}});
    // Like a flame: its foot in the middle of the box, and its tip as far away as the box is long.
    meshes["ray"] = Fan({0, 1, 0.25f}, {{-0.3f, 0.5f, 0},
                                        {-0.5f, 0, 0.2f},
                                        {-0.38f, 0, 0.55f},
                                        {0, 0, 1},
                                        {0.38f, 0, 0.55f},
                                        {0.5f, 0, 0.2f},
                                        {0.3f, 0.5f, 0}});
    // The two halves of what a blade leaves behind: bright where its tip was.
    constexpr float dim = 0.15f;
    meshes["trailTip"].triangles.push_back({Vector3{0, dim, 0}, {0, 1, 1}, {1, 1, 0}});
    meshes["trailFoot"].triangles.push_back({middle, {0, dim, 1}, {1, dim, 0}});
    for (auto& [name, mesh] : meshes) {
        if (!mesh.brightness) mesh.brightness = Mesh::Brightness{};
    }
    return meshes;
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
        constexpr float halfSlice = 0.0658f;  // 7.5 degrees to each side
        Mesh slice;
        slice.triangles.push_back({Vector3(), {-halfSlice, 0, 0.4957f}, {halfSlice, 0, 0.4957f}});
        std::map<std::string, Mesh> all{{"box", MakeBox()},
                                        {"sphere", Turned(ball, 8)},
                                        {"cylinder", Turned({{0, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {0, 0.5f}}, 12)},
                                        {"cone", Turned({{0, -0.5f}, {0.5f, -0.5f}, {0, 0.5f}}, 12)},
                                        {"plane", plane},
                                        {"disc", disc},
                                        {"slice", slice}};
        all.merge(MakeLights());
        return all;
    }();
    return meshes;
}

}  // namespace engine
