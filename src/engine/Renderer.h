// What bodies look like, as state: the picture shows what it can of it, and nothing here needs one.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"

namespace engine {

class Material {
public:
    std::string shader;
    int renderQueue = 2000;

    // Properties such as "_Color", "_MainTex" and "_smooth". One that was never set reads as white, empty or 0.

    bool HasProperty(const std::string& name) const;
    Color GetColor(const std::string& name = "_Color") const;
    float GetFloat(const std::string& name) const;
    std::string GetTexture(const std::string& name = "_MainTex") const;  // the path of a picture
    void SetColor(Color color, const std::string& name = "_Color") { colors[name] = color; }
    void SetFloat(const std::string& name, float value) { floats[name] = value; }
    void SetTexture(const std::string& picture, const std::string& name = "_MainTex") { textures[name] = picture; }

    Vector2 textureOffset;
    Vector2 textureScale{1, 1};

private:
    std::map<std::string, Color> colors;
    std::map<std::string, float> floats;
    std::map<std::string, std::string> textures;
};

/// The material in content/PATH.txt, shared by all who load it; nothing when it is missing. Its lines are
/// "shader = …", "renderQueue = …" and "NAME = value" for a colour (rrggbb), a number or a picture.
std::shared_ptr<Material> LoadMaterial(const std::string& path);

/// A solid of one colour: box, sphere, cylinder or cone; or a piece of ground: plane or disc.
class Renderer : public Component {
public:
    static void Declare(Declaration& declare);

    std::string shape = "box";
    Vector3 size{1, 1, 1};
    Color color;
    bool isSkinned = false;  // moves with the clips
    /// The order among the widgets of a panel, for bodies shown between them.
    int depth = 0;

    /// Of all copies of the model; may be nothing.
    std::shared_ptr<Material> sharedMaterial;
    /// Its own: a copy from the first call on.
    Material& OwnMaterial();

    /// What the picture shows.
    Color ShownColor() const { return sharedMaterial ? color * sharedMaterial->GetColor() : color; }

    void Enabled() override;
    void Disabled() override;

private:
    bool hasOwn = false;
};

/// All that are active now, in order of addition; so with those below.
const std::vector<Ref<Renderer>>& ActiveRenderers();

class Light : public Component {
public:
    static void Declare(Declaration& declare);

    Color color;
    float range = 10;
    float intensity = 1;
    std::uint32_t mask = ~0u;  // the layers that it lights

    void Enabled() override;
    void Disabled() override;
};
const std::vector<Ref<Light>>& ActiveLights();

/// Those of noon.
struct DayColors {
    Color sun{0.66f, 0.6f, 0.48f};  // where it shines
    Color shade{1, 1, 1};           // of what comes from everywhere
    Color sky{0.5f, 0.7f, 0.86f};   // high above
    Color haze{0.8f, 0.9f, 0.95f};  // in the distance
};

/// The light of a whole scene; without one it is noon.
class Daylight : public Component, public DayColors {
public:
    static void Declare(Declaration& declare);

    void Enabled() override;
    void Disabled() override;
};
const std::vector<Ref<Daylight>>& ActiveDaylights();

class ParticleSystem : public Component {
public:
    static void Declare(Declaration& declare);

    /// "spark", "glow", "flash", "streak"; lying as the node does: "ring", "crescent", "blot", "ray". Or a solid.
    std::string shape = "spark";
    Color color{1, 0.8f, 0.4f};
    float size = 0.2f;
    float growth = 0.4f;  // its size at the end, as a part of that at the beginning
    /// How far they come in a second: all of them, each to a side of its own, and down after one second.
    Vector3 way{0, 0.75f, 0};
    float spread = 1, fall = 0;
    float delay = 0, duration = 1;
    bool isLoop = false;
    bool playsAtOnce = true;
    int maxParticles = 50;

    /// With all systems below.
    void Play();
    void Stop();
    void Clear();
    bool IsPlaying() const;
    /// Since it began to play, for the picture.
    float Age() const;

    void Enabled() override;
    void Disabled() override;

private:
    double startedAt = -1;
};
const std::vector<Ref<ParticleSystem>>& ActiveParticleSystems();

/// What a blade leaves behind where it is fast: so it needs no times of its own.
class Trail : public Component {
public:
    static void Declare(Declaration& declare);

    std::string limb;  // a node beside this one or below such; nothing: this one
    Vector3 from, to;  // the blade, as that node sees it
    Color color;
    float seconds = 0.12f;
    float slowest = 5;  // units a second

    /// Nothing when there is no such limb.
    Ref<Node> Blade() const;

    void Enabled() override;
    void Disabled() override;
};
const std::vector<Ref<Trail>>& ActiveTrails();

}  // namespace engine
