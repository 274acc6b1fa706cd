// Draws many solids at once with OpenGL: the nearer one in front, in the light of sun, sky and lamps, with shadows, and
// haze in the distance.
#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/OpenGl.h"
#include "engine/Renderer.h"

namespace engine {

/// Column by column, as OpenGL takes it.
struct Matrix {
    float columns[4][4];
};

class SolidBatch {
public:
    /// What becomes of a solid. What is drawn together stands together.
    enum class Kind {
        Shadow,      // of it, only the shadow is in the picture
        Outlined,    // hides what lies behind it, and shows through whatever hides it
        Body,        // hides what lies behind it
        Shadowless,  // does so, too; too far away for a shadow, or flat on the ground
        Fading,      // lets through what lies behind it, except its own limbs, and throws no shadow
        Light,       // hides nothing, and throws no shadow
    };
    struct Solid {
        Vector3 x, y, z, origin;  // of its unit box, in the world
        Color color;
        float glow = 0;           // 1: its own colour, in whatever light
        std::uint32_t lamps = 0;  // of those in the view, a bit for each that reaches it
    };

    struct Lamp {
        Vector3 place;
        float range;
        Color color;
        std::uint32_t layers;  // that it shines on; for whoever adds the solids
    };
    static constexpr std::size_t mostLamps = 32;
    struct View {
        Vector3 eye;
        Quaternion rotation;  // of the eye
        Vector2 scale;        // from what is seen at distance 1 to half of the picture
        Vector2 middle;       // of what is seen, in halves of the picture
        float nearest = 0.3f, farthest = 1000;
        bool isFlat = false;  // the same scale at every distance, without sky, haze and shadows
        Vector3 sun;          // the way to it, 1 long
        DayColors day;
        Color outline;
        bool isGray = false;
        std::vector<Lamp> lamps;
        Rect hidden;  // by what will be drawn over it, in pixels of the picture
    };

    SolidBatch();
    ~SolidBatch();
    SolidBatch(const SolidBatch&) = delete;

    /// What is added from now on is seen so.
    void Begin(const View& view);
    /// A body that isn't in sight is left out, or only its shadow is drawn.
    void Add(Kind kind, const std::string& shape, const Solid& solid);
    /// All that were added, over what the picture already holds.
    void Draw();

private:
    static constexpr std::size_t kinds = 6;
    struct Shape {
        std::size_t start = 0;  // of its triangles' corners among all
        GLsizei corners = 0;
        Vector3 half;  // how far it reaches from its middle
        std::array<std::vector<Solid>, kinds> solids;
        std::array<std::size_t, kinds + 1> starts{};  // where each kind begins among all that are handed over
    };

    void MakeShapes();
    void MakeShadowMap();
    /// Also if it only comes into sight somewhere on that way.
    bool IsInPicture(Vector3 place, float radius, Vector3 way = {}) const;
    bool IsInShadowMap(Vector3 place, float radius) const;
    void AddNearestFirst(const std::vector<Solid>& some);
    void HandOver();
    void DrawShadows();
    void HideAll(Rect place);
    void DrawOutlined();
    void DrawSky();
    void DrawFading();
    void DrawKinds(Kind first, Kind last);

    std::map<std::string, Shape> shapes;
    std::vector<Solid> all;  // by shape, then by kind

    View view;
    Matrix toPicture, toShadow;
    struct Side {
        Vector3 out;
        float distance;  // that way, from the middle of the world
    };
    std::array<Side, 6> sides;         // of what the eye sees
    std::uint32_t lampsInPicture = 0;  // those whose light may be there

    const int shadowSide = IsDrawnByProcessor() ? 1024 : 2048;             // pixels of the sun's picture
    GLuint litBySun = 0, litByLamps = 0, shining = 0, plain = 0, sky = 0;  // programs
    GLuint lit = 0;  // the one for this picture; to look for lamps costs as much as one does
    GLuint array = 0, noArray = 0, corners = 0, order = 0, solids = 0, shadowMap = 0, shadowTarget = 0;
};

}  // namespace engine
