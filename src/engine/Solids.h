// The shapes of bodies as triangles, each within a box of one unit.
#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/Math.h"

namespace engine {

struct Mesh {
    std::vector<std::array<Vector3, 3>> triangles;

    void Quad(const std::array<Vector3, 4>& corners) {
        triangles.push_back({corners[0], corners[1], corners[2]});
        triangles.push_back({corners[0], corners[2], corners[3]});
    }
};

/// "box", "sphere", "cylinder", "cone", "plane" and "disc"; for effects "ring", "flash" and "triangle".
const std::map<std::string, Mesh>& Meshes();

}  // namespace engine
