#include "engine/Renderer.h"

#include <sstream>

#include "engine/ActiveList.h"
#include "engine/Content.h"
#include "engine/World.h"

namespace engine {
namespace {

template <class Value>
Value ValueOf(const std::map<std::string, Value>& values, const std::string& name) {
    const auto found = values.find(name);
    return found == values.end() ? Value() : found->second;
}

ActiveList<Renderer> activeRenderers;
ActiveList<Light> activeLights;
ActiveList<Daylight> activeDaylights;
ActiveList<ParticleSystem> activeParticleSystems;
ActiveList<Trail> activeTrails;

std::string Trimmed(const std::string& text) {
    const std::size_t first = text.find_first_not_of(" \t\r");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

}  // namespace

bool Material::HasProperty(const std::string& name) const {
    return colors.contains(name) || floats.contains(name) || textures.contains(name);
}
Color Material::GetColor(const std::string& name) const { return ValueOf(colors, name); }
float Material::GetFloat(const std::string& name) const { return ValueOf(floats, name); }
std::string Material::GetTexture(const std::string& name) const { return ValueOf(textures, name); }

std::shared_ptr<Material> LoadMaterial(const std::string& path) {
    static std::map<std::string, std::shared_ptr<Material>> loaded;
    const auto [entry, isNew] = loaded.try_emplace(path);
    const std::optional<std::string> text = isNew ? ContentText(path) : std::nullopt;
    if (!text) return entry->second;
    auto material = std::make_shared<Material>();
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        const std::size_t equals = line.find('=');
        if (equals == line.npos) continue;
        const std::string name = Trimmed(line.substr(0, equals)), value = Trimmed(line.substr(equals + 1));
        const Node& any = TheWorld().Scene();
        Color color;
        float number = 0;
        if (name == "shader") {
            material->shader = value;
        } else if (name == "renderQueue") {
            ReadValue(material->renderQueue, value, any);
        } else if (ReadValue(color, value, any)) {
            material->SetColor(color, name);
        } else if (ReadValue(number, value, any)) {
            material->SetFloat(name, number);
        } else {
            material->SetTexture(value, name);
        }
    }
    return entry->second = std::move(material);
}

/// In a template, a material goes by its path.
static bool ReadValue(std::shared_ptr<Material>& material, std::string_view text, const Node&) {
    material = LoadMaterial(std::string(text));
    return bool(material);
}

void Renderer::Declare(Declaration& declare) {
    declare.Field("shape", &Renderer::shape);
    declare.Field("size", &Renderer::size);
    declare.Field("color", &Renderer::color);
    declare.Field("skinned", &Renderer::isSkinned);
    declare.Field("depth", &Renderer::depth);
    declare.Field("material", &Renderer::sharedMaterial);
}

void Renderer::Enabled() { activeRenderers.Add(*this); }
void Renderer::Disabled() { activeRenderers.Remove(*this); }

const std::vector<Ref<Renderer>>& ActiveRenderers() { return activeRenderers.All(); }

Material& Renderer::OwnMaterial() {
    if (!std::exchange(hasOwn, true)) {
        sharedMaterial = sharedMaterial ? std::make_shared<Material>(*sharedMaterial) : std::make_shared<Material>();
    }
    return *sharedMaterial;
}

void Light::Declare(Declaration& declare) {
    declare.Field("color", &Light::color);
    declare.Field("range", &Light::range);
    declare.Field("intensity", &Light::intensity);
    declare.Field("mask", &Light::mask);
}

void Light::Enabled() { activeLights.Add(*this); }
void Light::Disabled() { activeLights.Remove(*this); }

const std::vector<Ref<Light>>& ActiveLights() { return activeLights.All(); }

void Daylight::Declare(Declaration& declare) {
    using Part = Color Daylight::*;
    declare.Field("sun", Part(&Daylight::sun));
    declare.Field("shade", Part(&Daylight::shade));
    declare.Field("sky", Part(&Daylight::sky));
    declare.Field("haze", Part(&Daylight::haze));
}

void Daylight::Enabled() { activeDaylights.Add(*this); }
void Daylight::Disabled() { activeDaylights.Remove(*this); }

const std::vector<Ref<Daylight>>& ActiveDaylights() { return activeDaylights.All(); }

void ParticleSystem::Declare(Declaration& declare) {
    declare.Field("shape", &ParticleSystem::shape);
    declare.Field("growth", &ParticleSystem::growth);
    declare.Field("way", &ParticleSystem::way);
    declare.Field("spread", &ParticleSystem::spread);
    declare.Field("fall", &ParticleSystem::fall);
    declare.Field("color", &ParticleSystem::color);
    declare.Field("size", &ParticleSystem::size);
    declare.Field("delay", &ParticleSystem::delay);
    declare.Field("duration", &ParticleSystem::duration);
    declare.Field("loop", &ParticleSystem::isLoop);
    declare.Field("playsAtOnce", &ParticleSystem::playsAtOnce);
    declare.Field("maxParticles", &ParticleSystem::maxParticles);
}

void ParticleSystem::Enabled() {
    activeParticleSystems.Add(*this);
    if (playsAtOnce) startedAt = Time().time;
}
void ParticleSystem::Disabled() { activeParticleSystems.Remove(*this); }

const std::vector<Ref<ParticleSystem>>& ActiveParticleSystems() { return activeParticleSystems.All(); }

void ParticleSystem::Play() {
    for (const auto& system : node.GetAllBelow<ParticleSystem>()) system->startedAt = Time().time;
}
void ParticleSystem::Stop() {
    for (const auto& system : node.GetAllBelow<ParticleSystem>()) system->startedAt = -1;
}
void ParticleSystem::Clear() { Stop(); }

bool ParticleSystem::IsPlaying() const { return startedAt >= 0 && Age() >= 0 && (isLoop || Age() < duration); }
float ParticleSystem::Age() const { return startedAt < 0 ? 0 : float(Time().time - startedAt) - delay; }

void Trail::Declare(Declaration& declare) {
    declare.Field("limb", &Trail::limb);
    declare.Field("from", &Trail::from);
    declare.Field("to", &Trail::to);
    declare.Field("color", &Trail::color);
    declare.Field("seconds", &Trail::seconds);
    declare.Field("slowest", &Trail::slowest);
}

Ref<Node> Trail::Blade() const {
    if (limb.empty()) return node;
    const Ref<Node> parent = node.Parent();
    return parent ? parent->Find(limb) : nullptr;
}

void Trail::Enabled() { activeTrails.Add(*this); }
void Trail::Disabled() { activeTrails.Remove(*this); }

const std::vector<Ref<Trail>>& ActiveTrails() { return activeTrails.All(); }

}  // namespace engine
