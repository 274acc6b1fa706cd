#include "engine/ScenePainter.h"

#include "engine/Application.h"
#include "engine/ClipPlayer.h"
#include "engine/Pose.h"
#include "engine/Solids.h"
#include "engine/World.h"

namespace engine {
namespace {

constexpr float brightestLamps = 0.25f;  // what they add, however many there are
constexpr float largestPart = 4;         // units; larger faces are cut, so that each part finds its place in the order
const Vector3 sun = Vector3{0.4f, 0.85f, -0.35f}.Normalized();  // towards it

// ---- where things are, with their limbs as the clips have them

struct Placing {
    Vector3 origin;
    Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
    const ClipPlayer* clips = nullptr;

    Vector3 operator*(Vector3 point) const { return origin + x * point.x + y * point.y + z * point.z; }
    Vector3 Turn(Vector3 direction) const { return (x * direction.x + y * direction.y + z * direction.z).Normalized(); }
};

class Placings {
public:
    const Placing& Of(const Node& node) {
        const auto known = placings.find(&node);
        if (known != placings.end()) return known->second;
        const Ref<Node> parent = node.Parent();
        Placing placing = parent ? Of(*parent) : Placing();
        if (const Ref<ClipPlayer> clips = node.Get<ClipPlayer>()) placing.clips = clips.Get();
        Quaternion rotation = node.localRotation;
        if (placing.clips && !placing.clips->Shown().empty()) {
            const std::string_view clip = placing.clips->Shown();
            const float length = std::max(placing.clips->Length(clip), 0.01f);
            rotation = rotation * PoseOf(node.name, clip, std::min(placing.clips->ShownTime() / length, 1.f));
        }
        const Placing above = placing;
        const auto turned = [&](Vector3 axis, float scale) {
            const Vector3 local = rotation * axis * scale;
            return above.x * local.x + above.y * local.y + above.z * local.z;
        };
        placing.origin = above * node.localPosition;
        placing.x = turned({1, 0, 0}, node.localScale.x);
        placing.y = turned({0, 1, 0}, node.localScale.y);
        placing.z = turned({0, 0, 1}, node.localScale.z);
        return placings.emplace(&node, placing).first->second;
    }

private:
    std::unordered_map<const Node*, Placing> placings;
};

// ---- the picture

struct View {
    Vector3 eye;
    Quaternion turn;   // from the world to what is seen
    float focal = 0;   // pixels of one unit at distance 1; 0: the same at every distance
    float pixels = 1;  // of one unit, then
    Vector2 middle;
    float nearest = 0.1f;

    Vector3 See(Vector3 point) const { return turn * (point - eye); }
    bool ShowsFront(Vector3 a, Vector3 b, Vector3 c) const {
        return Dot(Cross(b - a, c - a), focal > 0 ? a : Vector3{0, 0, 1}) < 0;
    }
    Vector2 Project(Vector3 seen) const {
        const float scale = focal > 0 ? focal / seen.z : pixels;
        return {middle.x + seen.x * scale, middle.y + seen.y * scale};
    }
};

class Painter {
public:
    Painter(Canvas& canvas, const View& view) : canvas(canvas), view(view) {}

    void Add(const Renderer& body) {
        const Placing& placing = placings.Of(body.node);
        const Mesh& mesh = MeshOf(body.shape);
        const Color color = body.ShownColor();
        if (color.a <= 0) return;
        const Color lamps = LampsAt(placing.origin);
        const auto see = [&](const Mesh::Corner& made) { return view.See(placing * Scale(made.place, body.size)); };
        const auto light = [&](const Mesh::Corner& made) {
            const Vector3 normal = placing.Turn(made.normal);
            // Light comes from the sun, from the whole sky, and from lamps nearby.
            const float light = 0.55f + 0.5f * std::max(Dot(normal, sun), 0.f) + 0.08f * normal.y;
            return Color{color.r * (light + lamps.r), color.g * (light + lamps.g), color.b * (light + lamps.b),
                         color.a};
        };
        const bool isGround = body.shape == "plane" || body.shape == "disc";
        for (const auto& [a, b, c] : mesh.triangles) {
            const Vector3 seen[]{see(a), see(b), see(c)};
            if (view.ShowsFront(seen[0], seen[1], seen[2])) {
                Cut({seen[0], light(a)}, {seen[1], light(b)}, {seen[2], light(c)}, isGround, 0);
            }
        }
    }

    /// A dark disc on the ground.
    void AddShadow(Vector3 place, float radius) {
        const Vector3 middle = view.See(place);
        const auto rim = [&](int side) {
            const float angle = float(side) * 36 / degreesPerRadian;
            return Corner{view.See(place + Vector3{std::cos(angle) * radius, 0, std::sin(angle) * radius}),
                          {0, 0, 0, 0}};
        };
        for (int side = 0; side < 10; ++side) Keep({middle, {0, 0, 0, 0.45f}}, rim(side), rim(side + 1), shadows);
    }

    void AddParticles(const ParticleSystem& system) {
        if (!system.IsPlaying()) return;
        const Placing& placing = placings.Of(system.node);
        const float age = system.Age();
        for (int i = 0; i < std::min(system.maxParticles, 40); ++i) {
            // Each has a way of its own, always the same one.
            const auto part = [&](int salt) {
                const float any = std::sin(float(i) * 12.99f + float(salt) * 78.23f) * 43758.5f;
                return any - std::floor(any);
            };
            const float life = 0.4f + 0.6f * part(1);
            const float at = system.isLoop ? std::fmod(age / life + part(2), 1.f) : age / life;
            if (at >= 1) continue;
            const float angle = 6.28f * part(3);
            const Vector3 way{std::cos(angle) * part(4), part(5) * 1.5f, std::sin(angle) * part(4)};
            const Vector3 seen = view.See(placing * (way * at));
            const float half = system.size * (1 - at * 0.6f) / 2;
            const Color color{system.color.r, system.color.g, system.color.b, system.color.a * (1 - at)};
            const auto corner = [&](float x, float y) { return Corner{seen + Vector3{x * half, y * half, 0}, color}; };
            Keep(corner(-1, 0), corner(0, 1), corner(1, 0), bodies);
            Keep(corner(-1, 0), corner(1, 0), corner(0, -1), bodies);
        }
    }

    void Finish() {
        std::stable_sort(bodies.begin(), bodies.end(),
                         [](const Triangle& a, const Triangle& b) { return a.depth > b.depth; });
        // Pieces of ground lie on each other in the order of the scene.
        for (const std::vector<Triangle>* const layer : {&ground, &shadows, &bodies}) {
            for (const Triangle& triangle : *layer)
                canvas.Triangle(triangle.corners[0], triangle.corners[1], triangle.corners[2]);
        }
    }

    std::vector<Ref<Light>> lamps;

private:
    struct Corner {
        Vector3 seen;
        Color color;
    };
    struct Triangle {
        Canvas::Corner corners[3];
        float depth;
    };

    static Corner Between(const Corner& a, const Corner& b, float factor) {
        return {Lerp(a.seen, b.seen, factor), Lerp(a.color, b.color, factor)};
    }

    Color LampsAt(Vector3 place) const {
        Color sum{0, 0, 0, 0};
        for (const Ref<Light>& lamp : lamps) {
            const float near = 1 - Distance(place, lamp->node.Position()) / std::max(lamp->range, 0.01f);
            if (near <= 0) continue;
            const float strength = near * lamp->intensity * 0.4f;
            sum = {sum.r + lamp->color.r * strength, sum.g + lamp->color.g * strength, sum.b + lamp->color.b * strength,
                   0};
        }
        const float most = std::max({sum.r, sum.g, sum.b, brightestLamps});
        return {sum.r / most * brightestLamps, sum.g / most * brightestLamps, sum.b / most * brightestLamps, 0};
    }

    /// Halves large triangles of bodies along their longest side.
    void Cut(const Corner& a, const Corner& b, const Corner& c, bool isGround, int depth) {
        const float ab = Distance(a.seen, b.seen), bc = Distance(b.seen, c.seen), ca = Distance(c.seen, a.seen);
        if (isGround || depth > 7 || std::max({ab, bc, ca}) <= largestPart) {
            return Keep(a, b, c, isGround ? ground : bodies);
        }
        if (bc > ab && bc >= ca) return Cut(b, c, a, isGround, depth);
        if (ca > ab) return Cut(c, a, b, isGround, depth);
        const Corner middle = Between(a, b, 0.5f);
        Cut(a, middle, c, isGround, depth + 1);
        Cut(middle, b, c, isGround, depth + 1);
    }

    /// Takes what lies before the camera and within the picture.
    void Keep(const Corner& a, const Corner& b, const Corner& c, std::vector<Triangle>& layer) {
        std::vector<Corner>& kept = cut;
        kept.assign({a, b, c});
        // How far a point is within each border.
        ClipTo([&](Vector3 seen) { return seen.z - view.nearest; });
        if (view.focal > 0) {
            const float x = view.middle.x / view.focal * 1.1f, y = view.middle.y / view.focal * 1.1f;
            ClipTo([&](Vector3 seen) { return seen.z * x - seen.x; });
            ClipTo([&](Vector3 seen) { return seen.z * x + seen.x; });
            ClipTo([&](Vector3 seen) { return seen.z * y - seen.y; });
            ClipTo([&](Vector3 seen) { return seen.z * y + seen.y; });
        }
        const float depth = (a.seen.z + b.seen.z + c.seen.z) / 3;
        for (std::size_t i = 2; i < kept.size(); ++i) {
            const auto shown = [&](const Corner& corner) {
                return Canvas::Corner{view.Project(corner.seen), corner.color};
            };
            const Triangle triangle{{shown(kept[0]), shown(kept[i - 1]), shown(kept[i])}, depth};
            layer.push_back(triangle);
        }
    }

    template <class Distance>
    void ClipTo(const Distance& distance) {
        const auto isOut = [&](const Corner& corner) { return distance(corner.seen) < 0; };
        if (std::none_of(cut.begin(), cut.end(), isOut)) return;
        const std::vector<Corner> whole = std::exchange(cut, {});
        for (std::size_t i = 0; i < whole.size(); ++i) {
            const Corner &from = whole[i], &to = whole[(i + 1) % whole.size()];
            const float here = distance(from.seen), next = distance(to.seen);
            if (here >= 0) cut.push_back(from);
            if ((here >= 0) != (next >= 0)) cut.push_back(Between(from, to, here / (here - next)));
        }
    }

    Canvas& canvas;
    const View view;
    Placings placings;
    std::vector<Triangle> ground, shadows, bodies;
    std::vector<Corner> cut;
};

}  // namespace

void PaintScene(Canvas& canvas, const Camera& camera) {
    const Vector2 size = canvas.Size();
    canvas.SetGray(camera.isGray);
    const Color sky = camera.background;
    canvas.Fill({0, 0, size.x, size.y}, sky, {sky.r * 1.5f + 0.1f, sky.g * 1.5f + 0.1f, sky.b * 1.4f + 0.1f, 1});
    View view{camera.node.Position(), camera.node.Rotation().Inverse()};
    view.middle = size / 2;
    view.nearest = camera.nearest;
    if (camera.isOrthographic)
        view.pixels = size.y / 2 / camera.orthographicSize;
    else
        view.focal = size.y / 2 / std::tan(camera.fieldOfView / degreesPerRadian / 2);

    Painter painter(canvas, view);
    const Node& scene = TheWorld().Scene();
    const auto isSeen = [&](const Component& part) {
        return part.IsActive() && camera.cullingMask >> part.node.layer & 1 &&
               Distance(part.node.Position(), view.eye) < camera.farthest;
    };
    for (const Ref<Light>& lamp : scene.GetAllBelow<Light>()) {
        if (isSeen(*lamp)) painter.lamps.push_back(lamp);
    }
    for (const Ref<Renderer>& body : ActiveRenderers()) {
        if (isSeen(*body)) painter.Add(*body);
    }
    for (const Ref<Projector>& shadow : scene.GetAllBelow<Projector>()) {
        if (!isSeen(*shadow)) continue;
        const Vector3 place = shadow->node.Position();
        painter.AddShadow(place + Vector3{0, 0.03f, 0}, shadow->size / 2);
    }
    for (const Ref<ParticleSystem>& system : scene.GetAllBelow<ParticleSystem>()) {
        if (isSeen(*system)) painter.AddParticles(*system);
    }
    painter.Finish();
    canvas.SetGray(false);
}

void PaintModels(Canvas& canvas, const std::vector<Ref<Renderer>>& models, Vector3 eye, Vector2 middle, float pixels) {
    Painter painter(canvas, {{eye.x, eye.y, eye.z}, {}, 0, pixels, middle, -1e6f});
    for (const Ref<Renderer>& body : models) painter.Add(*body);
    painter.Finish();
}

}  // namespace engine
