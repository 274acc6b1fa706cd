// The shapes of bodies as triangles, each within a box of one unit.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/Math.h"

namespace engine {

struct Mesh {
    struct Corner {
        Vector3 place, normal;
    };
    std::vector<std::array<Corner, 3>> triangles;

    void Quad(const std::array<Corner, 4>& corners) {
        triangles.push_back({corners[0], corners[1], corners[2]});
        triangles.push_back({corners[0], corners[2], corners[3]});
    }
};

/// "box", "sphere", "cylinder", "cone", "plane" or "disc"; any other name gives the box.
const Mesh& MeshOf(const std::string& shape);

}  // namespace engine
