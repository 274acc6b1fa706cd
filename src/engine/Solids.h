// The shapes of bodies as triangles, each within a box of one unit.
#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/Math.h"

namespace engine {

struct Mesh {
    std::vector<std::array<Vector3, 3>> triangles;
    /// Only of what shines: how bright it is on the way from its middle to the edge. So a few triangles make it round.
    struct Brightness {
        float middle = 1;
        float rise = 0;  // with each unit from there
        float fall = 0;  // with each unit on the last way; without it, the corners' heights tell how bright it is
    };
    std::optional<Brightness> brightness;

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
