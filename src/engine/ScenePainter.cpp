#include "engine/ScenePainter.h"

#include "engine/Application.h"
#include "engine/ClipPlayer.h"
#include "engine/Pose.h"
#include "engine/SolidBatch.h"
#include "engine/World.h"

namespace engine {
namespace {

constexpr float brightestLamps = 0.25f;  // what they add, however many there are

// ---- where things are, with their limbs as the clips have them

struct Placing {
    Vector3 origin;
    Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
    const ClipPlayer* clips = nullptr;

    Vector3 operator*(Vector3 point) const { return origin + x * point.x + y * point.y + z * point.z; }
};

/// The node as it stood `ago` seconds earlier, if only the clip has moved it since.
Placing Place(const Node& node, const Placing& above, float ago = 0) {
    Placing placing = above;
    const Pose pose = above.clips ? above.clips->PoseOf(node.name, ago) : Pose();
    if (const Ref<ClipPlayer> clips = node.Get<ClipPlayer>()) placing.clips = clips.Get();
    const Quaternion rotation = node.localRotation * pose.turn;
    const auto turned = [&](Vector3 axis, float scale) {
        const Vector3 local = rotation * axis * scale;
        return above.x * local.x + above.y * local.y + above.z * local.z;
    };
    const float thinner = 1 / std::sqrt(pose.stretch);
    placing.origin = above * (node.localPosition + pose.move);
    placing.x = turned({1, 0, 0}, node.localScale.x * thinner);
    placing.y = turned({0, 1, 0}, node.localScale.y * pose.stretch);
    placing.z = turned({0, 0, 1}, node.localScale.z * thinner);
    return placing;
}

class Placings {
public:
    const Placing& Of(const Node& node) {
        const auto known = placings.find(&node);
        if (known != placings.end()) return known->second;
        const Ref<Node> parent = node.Parent();
        return placings.emplace(&node, Place(node, parent ? Of(*parent) : Placing())).first->second;
    }

private:
    std::unordered_map<const Node*, Placing> placings;
};

// ---- the picture

class Painter {
public:
    Painter(SolidBatch& batch, Quaternion eye)
        : batch(batch), right(eye * Vector3{1, 0, 0}), up(eye * Vector3{0, 1, 0}) {}

    void Add(const Renderer& body) {
        Color color = body.ShownColor();
        if (color.a <= 0) return;
        const auto& [origin, x, y, z, clips] = placings.Of(body.node);
        Color light = LampsAt(origin);
        if (const float flash = body.sharedMaterial ? body.sharedMaterial->GetFloat("_Flash") : 0; flash > 0) {
            color = Lerp(color, {1, 1, 1, color.a}, flash);
            light = Lerp(light, {1, 1, 1, 0}, flash);
        }
        batch.Add(body.shape, {x * body.size.x, y * body.size.y, z * body.size.z, origin, color, light});
    }

    void AddParticles(const ParticleSystem& system) {
        if (!system.IsPlaying()) return;
        const Placing& placing = placings.Of(system.node);
        const float age = system.Age();
        const std::size_t seed = std::hash<std::string>()(system.node.name) % 1000;
        for (int i = 0; i < std::min(system.maxParticles, 40); ++i) {
            // Each has a way of its own, always the same one.
            const auto part = [&](int salt) {
                const float any = std::sin(float(i) * 12.99f + float(salt) * 78.23f + float(seed)) * 43758.5f;
                return any - std::floor(any);
            };
            const float life = system.duration * (system.maxParticles > 1 ? 0.6f + 0.4f * part(1) : 1);
            const float at = system.isLoop ? std::fmod(age / life + part(2), 1.f) : age / life;
            if (at >= 1) continue;
            const float angle = 6.28f * part(3), height = 2 * part(4) - 1, flat = std::sqrt(1 - height * height);
            const Vector3 aside = Vector3{std::cos(angle) * flat, height, std::sin(angle) * flat} * system.spread;
            const Vector3 way = system.way + aside * (0.5f + 0.5f * part(5));
            const float since = at * life;
            const Vector3 place = placing * (way * since) - Vector3{0, system.fall * since * since, 0};
            const Vector3 speed = placing * way - placing.origin - Vector3{0, 2 * system.fall * since, 0};
            AddParticle(system, place, speed, system.size * Lerp(1, system.growth, at * (2 - at)), 1 - at * at);
        }
    }

    void AddTrail(const Trail& trail) {
        constexpr int pieces = 16;
        const Ref<Node> blade = trail.Blade();
        std::vector<const Node*> limbs;  // from the blade up to the figure
        for (Ref<Node> limb = blade; limb; limb = limb->Parent()) {
            limbs.push_back(limb.Get());
            if (limb->Get<ClipPlayer>()) break;
        }
        const Ref<Node> parent = limbs.empty() ? nullptr : limbs.back()->Parent();
        if (!parent) return;
        Vector3 lastFrom, lastTo;
        for (int i = 0; i <= pieces; ++i) {
            const float old = float(i) / pieces, step = trail.seconds / pieces;
            Placing placing = placings.Of(*parent);
            for (auto limb = limbs.rbegin(); limb != limbs.rend(); ++limb) placing = Place(**limb, placing, step * i);
            const Vector3 to = placing * trail.to, from = Lerp(placing * trail.from, to, old * 0.9f);
            const float fast = Distance(to, lastTo) / step / trail.slowest - 1;
            if (i > 0 && fast > 0) {
                const Color color = trail.color * Color{1, 1, 1, (1 - old) * std::min(fast, 1.f)};
                AddTriangle(lastFrom, lastTo, to, color);
                AddTriangle(lastFrom, to, from, color);
            }
            lastFrom = from, lastTo = to;
        }
    }

    std::vector<Ref<Light>> lamps;

private:
    void AddParticle(const ParticleSystem& system, Vector3 place, Vector3 speed, float size, float strength) {
        constexpr Color itself{1, 1, 1, 0};
        const Color color = system.color * Color{1, 1, 1, strength};
        if (system.shape == "ring") {
            batch.Add("ring", {{size, 0, 0}, {0, size, 0}, {0, 0, size}, place, color, itself});
        } else if (system.shape == "flash") {
            batch.Add("flash", {right * size, Cross(up, right), up * size, place, color, itself});
        } else if (system.shape == "glow") {
            for (const float part : {1.f, 0.72f, 0.45f}) {  // brighter towards its middle
                const Color layer = color * Color{1, 1, 1, 0.45f};
                batch.Add("disc", {right * (size * part), Cross(up, right), up * (size * part), place, layer, itself});
            }
        } else if (system.shape == "spark" || system.shape == "streak") {
            // A square on its tip that faces the eye; a streak is drawn out along its way.
            const bool isStreak = system.shape == "streak";
            const Vector3 eye = Cross(up, right), along = isStreak ? speed * 0.06f : up * size / 2;
            const Vector3 across = isStreak ? Cross(eye, speed).Normalized() * size / 2 : right * size / 2;
            batch.Add("plane", {across + along, eye, along - across, place, color, itself});
        } else {
            batch.Add(system.shape, {{size, 0, 0}, {0, size, 0}, {0, 0, size}, place, color, LampsAt(place)});
        }
    }

    void AddTriangle(Vector3 a, Vector3 b, Vector3 c, Color color) {
        batch.Add("triangle", {b - a, Cross(c - a, b - a), c - a, a, color, {1, 1, 1, 0}});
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
        return {sum.r / most * brightestLamps, sum.g / most * brightestLamps, sum.b / most * brightestLamps, 1};
    }

    SolidBatch& batch;
    const Vector3 right, up;  // of the eye
    Placings placings;
};

}  // namespace

void PaintScene(Canvas& canvas, const Camera& camera) {
    const Vector2 size = canvas.Size();
    const Color sky = camera.background, haze{0.8f, 0.9f, 0.95f};
    canvas.SetGray(camera.isGray);
    canvas.Fill({0, 0, size.x, size.y * 0.4f}, haze);
    canvas.Fill({0, size.y * 0.4f, size.x, size.y * 0.6f}, sky, haze);
    canvas.SetGray(false);

    SolidBatch::View view{camera.node.Position(), camera.node.Rotation().Inverse()};
    const float half =
        camera.isOrthographic ? camera.orthographicSize : std::tan(camera.fieldOfView / degreesPerRadian / 2);
    view.scale = {size.y / size.x / half, 1 / half};
    view.nearest = camera.nearest;
    view.farthest = camera.farthest;
    view.isFlat = camera.isOrthographic;
    view.isGray = camera.isGray;
    view.haze = haze;

    SolidBatch& batch = canvas.Solids();
    Painter painter(batch, camera.node.Rotation());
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
    for (const Ref<ParticleSystem>& system : scene.GetAllBelow<ParticleSystem>()) {
        if (isSeen(*system)) painter.AddParticles(*system);
    }
    for (const Ref<Trail>& trail : ActiveTrails()) {
        if (isSeen(*trail)) painter.AddTrail(*trail);
    }
    batch.Draw(view);
}

void PaintModels(Canvas& canvas, const std::vector<Ref<Renderer>>& models, Vector3 eye, Vector2 middle, float pixels) {
    constexpr float farthest = 5000;  // before and behind the eye
    const Vector2 size = canvas.Size();
    SolidBatch& batch = canvas.Solids();
    Painter painter(batch, {});
    for (const Ref<Renderer>& body : models) painter.Add(*body);
    batch.Draw({.eye = eye,
                .scale = {2 * pixels / size.x, 2 * pixels / size.y},
                .middle = {2 * middle.x / size.x - 1, 2 * middle.y / size.y - 1},
                .nearest = -farthest,
                .farthest = farthest,
                .isFlat = true});
}

}  // namespace engine
