// Draws many solids at once with OpenGL: the nearer one in front, with the sun's shadows and haze in the distance. What
// glows by itself comes last and hides nothing.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/OpenGl.h"

namespace engine {

class SolidBatch {
public:
    /// As the shader reads it.
    struct Solid {
        Vector3 x, y, z, origin;  // of its unit box, in the world
        Color color;
        Color light;  // that it gets besides; its alpha is the share of sun and sky, 0 for what glows by itself
    };
    struct View {
        Vector3 eye;
        Quaternion turn;  // from the world to what is seen
        Vector2 scale;    // from what is seen at distance 1 to half of the picture
        Vector2 middle;   // of what is seen, in halves of the picture
        float nearest = 0.3f, farthest = 1000;
        bool isFlat = false;  // the same scale at every distance, without haze and shadows
        bool isGray = false;
        Color haze;
    };

    SolidBatch();
    ~SolidBatch();
    SolidBatch(const SolidBatch&) = delete;

    void Add(const std::string& shape, const Solid& solid);
    /// All that were added since the last time.
    void Draw(const View& view);

private:
    struct Shape {
        GLint first = 0;
        GLsizei corners = 0;
        std::vector<Solid> solid, clear, glow;  // in the order in which they are drawn
    };
    void DrawAll(std::vector<Solid> Shape::*which);

    std::map<std::string, Shape> shapes;
    GLuint program = 0, shadowProgram = 0, array = 0, corners = 0, solids = 0, shadowMap = 0, shadowTarget = 0;
};

}  // namespace engine
