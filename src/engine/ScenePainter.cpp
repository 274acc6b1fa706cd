#include "engine/ScenePainter.h"

#include "engine/Application.h"
#include "engine/ClipPlayer.h"
#include "engine/Pose.h"
#include "engine/SolidBatch.h"
#include "engine/World.h"

namespace engine {
namespace {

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
    Placing Of(const Node& node) {
        const Ref<Node> parent = node.Parent();
        return Place(node, parent ? Remembered(*parent) : Placing());
    }

private:
    /// What a node's children share.
    const Placing& Remembered(const Node& node) {
        const auto known = placings.find(&node);
        return known != placings.end() ? known->second : placings.emplace(&node, Of(node)).first->second;
    }

    std::unordered_map<const Node*, Placing> placings;  // keeps its places while it grows
};

// ---- the picture

class Painter {
public:
    using Kind = SolidBatch::Kind;

    Painter(SolidBatch& batch, const SolidBatch::View& view)
        : batch(batch),
          lamps(view.lamps),
          right(view.rotation * Vector3{1, 0, 0}),
          up(view.rotation * Vector3{0, 1, 0}) {}

    void Add(const Renderer& body, bool isOutlined = false) {
        const Color color = body.ShownColor();
        if (color.a <= 0) return;
        const auto [origin, x, y, z, clips] = placings.Of(body.node);
        SolidBatch::Solid solid{x * body.size.x, y * body.size.y, z * body.size.z, origin, color};
        if (body.sharedMaterial) solid.glow = body.sharedMaterial->GetFloat("_Flash");
        if (solid.glow > 0) solid.color = Lerp(color, {1, 1, 1, color.a}, solid.glow);
        AddLit(color.a < 1  ? Kind::Fading
               : isOutlined ? Kind::Outlined
                            : Kind::Body,
               body.shape, solid, body.node.layer);
    }

    void AddParticles(const ParticleSystem& system) {
        if (!system.IsPlaying()) return;
        const Placing placing = placings.Of(system.node);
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
            AddParticle(system, placing, place, speed, system.size * Lerp(1, system.growth, at * (2 - at)),
                        1 - at * at);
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
                AddLight("trailTip", lastTo - lastFrom, to - lastFrom, lastFrom, color);
                AddLight("trailFoot", lastFrom - to, from - to, to, color);
            }
            lastFrom = from, lastTo = to;
        }
    }

private:
    void AddParticle(const ParticleSystem& system, const Placing& node, Vector3 place, Vector3 speed, float size,
                     float strength) {
        const Color color = system.color * Color{1, 1, 1, strength};
        const Vector3 eye = Cross(up, right);  // the way to it, for what always turns its face there
        const Vector3 x = node.x * size, y = node.y * size, z = node.z * size;
        const std::string& shape = system.shape;
        if (shape == "ring" || shape == "crescent" || shape == "blot") {
            AddLight(shape, x, z, place, color);
        } else if (shape == "ray") {
            AddLight(shape, Cross(eye, y).Normalized() * x.Length(), y, place, color);
        } else if (shape == "streak") {
            AddLight(shape, Cross(eye, speed).Normalized() * size, speed * 0.12f, place, color);
        } else if (shape == "spark" || shape == "glow") {
            AddLight(shape, right * size, up * size, place, color);
        } else if (shape == "flash") {
            // Before the body on which it appears.
            AddLight(shape, right * size, up * size, place + eye * (size * 0.3f), color);
        } else {
            AddLit(color.a < 1 ? Kind::Fading : Kind::Body, shape, {x, y, z, place, color}, system.node.layer);
        }
    }

    void AddLight(const std::string& shape, Vector3 x, Vector3 z, Vector3 origin, Color color) {
        batch.Add(Kind::Light, shape, {x, {}, z, origin, color, 1});
    }

    void AddLit(Kind kind, const std::string& shape, SolidBatch::Solid solid, int layer) {
        const float size = solid.x.Length() + solid.y.Length() + solid.z.Length();
        for (std::size_t i = 0; i < lamps.size(); ++i) {
            const bool isNear = Distance(lamps[i].place, solid.origin) < lamps[i].range + size;
            if (isNear && lamps[i].layers >> layer & 1) solid.lamps |= 1u << i;
        }
        batch.Add(kind, shape, solid);
    }

    SolidBatch& batch;
    const std::vector<SolidBatch::Lamp>& lamps;
    const Vector3 right, up;  // of the eye
    Placings placings;
};

/// What lies in the picture, by which light.
SolidBatch::View ViewOf(const Camera& camera, Vector2 size, const std::vector<Ref<Light>>& lamps,
                        const std::vector<Ref<Daylight>>& daylights) {
    const float half = std::tan(camera.fieldOfView / degreesPerRadian / 2);
    SolidBatch::View view{.eye = camera.node.Position(),
                          .rotation = camera.node.Rotation(),
                          .scale = {size.y / size.x / half, 1 / half},
                          .nearest = camera.nearest,
                          .farthest = camera.farthest,
                          .sun = Quaternion::Euler({0, camera.shadowAngle, 0}) * Vector3{0, 0.78f, -0.63f},
                          .day = {.sky = camera.background},
                          .outline = camera.outline,
                          .isGray = camera.isGray};
    for (const Ref<Daylight>& day : daylights) view.day = *day;
    for (const Ref<Light>& lamp : lamps) {
        const bool isSeen = camera.cullingMask >> lamp->node.layer & 1;
        if (!isSeen || view.lamps.size() == SolidBatch::mostLamps) continue;
        const float strength = lamp->intensity * 0.4f;
        const Color color = lamp->color * Color{strength, strength, strength};
        view.lamps.push_back({lamp->node.Position(), std::max(lamp->range, 0.01f), color, lamp->mask});
    }
    return view;
}

}  // namespace

void PaintScene(Canvas& canvas, const Camera& camera, Rect hidden) {
    const auto isSeen = [&](const Component& part) { return camera.cullingMask >> part.node.layer & 1; };
    SolidBatch::View view = ViewOf(camera, canvas.Size(), ActiveLights(), ActiveDaylights());
    view.hidden = hidden;
    SolidBatch& batch = canvas.Solids();
    batch.Begin(view);
    Painter painter(batch, view);
    for (const Ref<Renderer>& body : ActiveRenderers()) {
        if (isSeen(*body)) painter.Add(*body, camera.outlinedMask >> body->node.layer & 1);
    }
    for (const Ref<ParticleSystem>& system : ActiveParticleSystems()) {
        if (isSeen(*system)) painter.AddParticles(*system);
    }
    for (const Ref<Trail>& trail : ActiveTrails()) {
        if (isSeen(*trail)) painter.AddTrail(*trail);
    }
    batch.Draw();
}

void PaintPlace(Canvas& canvas, const Node& place, const Camera& camera, Vector2 size) {
    const SolidBatch::View view = ViewOf(camera, size, place.GetAllBelow<Light>(), place.GetAllBelow<Daylight>());
    SolidBatch& batch = canvas.Solids();
    batch.Begin(view);
    Painter painter(batch, view);
    for (const Ref<Renderer>& body : place.GetAllBelow<Renderer>()) {
        if (camera.cullingMask >> body->node.layer & 1) painter.Add(*body);
    }
    batch.Draw();
}

void PaintModels(Canvas& canvas, const std::vector<Ref<Renderer>>& models, Vector3 eye, Vector2 middle, float pixels) {
    constexpr float farthest = 5000;  // before and behind the eye
    const Vector2 size = canvas.Size();
    const SolidBatch::View view{.eye = eye,
                                .scale = {2 * pixels / size.x, 2 * pixels / size.y},
                                .middle = {2 * middle.x / size.x - 1, 2 * middle.y / size.y - 1},
                                .nearest = -farthest,
                                .farthest = farthest,
                                .isFlat = true,
                                .sun = Vector3{-0.45f, 0.65f, -0.6f}.Normalized()};
    SolidBatch& batch = canvas.Solids();
    batch.Begin(view);
    Painter painter(batch, view);
    for (const Ref<Renderer>& body : models) painter.Add(*body);
    batch.Draw();
}

}  // namespace engine
