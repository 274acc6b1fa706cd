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
    /// Only of what shines: how bright its middle is, what each unit on the way out adds, and what each takes on the
    /// last way to the edge. So a few triangles make it round. Without the last, the corners' heights tell how bright
    /// it is.
    Vector3 profile;

    void Quad(const std::array<Vector3, 4>& corners) {
        triangles.push_back({corners[0], corners[1], corners[2]});
        triangles.push_back({corners[0], corners[2], corners[3]});
    }
};

/// "box", "sphere", "cylinder", "cone", "plane", "disc", and a "slice" of that, 15 degrees wide and ahead. Those of
/// effects shine: "blot", "crescent", "flash", "glow", "ray", "ring", "spark", "streak", and two for trails. They are
/// flat; the height of a corner is how bright it is there, so none of them does as a body.
const std::map<std::string, Mesh>& Meshes();

}  // namespace engine
