#include "actors/HitVisuals.h"

#include "engine/Node.h"
#include "engine/World.h"

using engine::Ref;
using engine::Renderer;

void Ack_Material::GoHitCallBack() {
    age = 0;
    if (!own.empty()) return;
    const std::shared_ptr<engine::Material> original = engine::LoadMaterial("Prefabs/Material/ToonMaterial");
    if (!original) return;
    flash = std::make_shared<engine::Material>(*original);
    for (const Ref<Renderer>& part : node.GetAllBelow<Renderer>()) {
        if (!part->isSkinned) continue;
        part->OwnMaterial();  // what comes back is its own, for whoever fades the body meanwhile
        own.push_back({part, part->sharedMaterial});
        part->sharedMaterial = flash;
    }
}

void Ack_Material::PerFrame() {
    constexpr float seconds = 0.2f;
    if (own.empty()) return;
    age += engine::Time().delta;
    flash->SetFloat("_Flash", std::min(1.2f * (1 - age / seconds), 0.9f));
    if (age >= seconds) RevMaterial();
}

void Ack_Material::RevMaterial() {
    for (const Own& one : own) one.part->sharedMaterial = one.material;
    own.clear();
}

void Ack_Up::PerFrame() {
    progress = std::min(progress + engine::Time().delta * ChangeSpeed, 1.f);
    for (const Ref<Renderer>& part : parts) {
        if (part) part->OwnMaterial().SetColor({1, 1, 1, ColorReverse ? 1 - progress : progress});
    }
    if (progress >= 1) engine::Destroy(Ref<Component>(*this));
}
