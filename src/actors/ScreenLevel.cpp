#include "actors/ScreenLevel.h"

#include "core/Settings.h"
#include "data/Maps.h"
#include "engine/Layers.h"
#include "engine/Renderer.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "scene/Data_SceneObjs.h"

using engine::Ref;

namespace {

constexpr int low = 100, normal = 101;

int overriding = 0, overriddenIn = -1;  // in that scene, by the number of its load

void LightUp(engine::Node& lamp) {
    const LevelMapStruct* const map = TemplateLevelMap::Instance().GetLevelMapByName(engine::TheWorld().SceneName());
    const Ref<engine::Light> light = lamp.Get<engine::Light>();
    if (!map || !light) return;
    light->range = map->LightRange;
    light->intensity = map->LightStren;
    light->color = {float(map->R) / 255, float(map->G) / 255, float(map->B) / 255, 1};
    light->mask = engine::LayerMask("Default") | engine::LayerMask("Player");
}

}  // namespace

int StaticFuns::GetScreenLevel() {
    if (overriddenIn == engine::TheWorld().SceneLoads()) return overriding;
    const int stored = Settings::ScreenLevel(AGameClient::myAvatar().AvatarID);
    return stored != 0 ? stored : low;
}

void StaticFuns::SetScreenLevel(int level) {
    Settings::SetScreenLevel(AGameClient::myAvatar().AvatarID, level);
    ShowScreenLevel();
}

void StaticFuns::OverrideScreenLevel(int level) {
    overriding = level;
    overriddenIn = engine::TheWorld().SceneLoads();
    ShowScreenLevel();
}

void StaticFuns::ShowScreenLevel() {
    const Ref<engine::Node> player = StaticFuns::GetSelfObject();
    if (!player) return;
    const int level = GetScreenLevel();
    if (const Ref<engine::Node> lamp = player->At("Point light")) {
        lamp->SetActive(level != low);
        if (level != low) LightUp(*lamp);
    }
    constexpr engine::Color bright{1.25f, 1.25f, 1.25f};  // a file can't name more than white
    const bool isLight = level != low && level != normal;
    const auto material =
        engine::LoadMaterial(isLight ? "Material/PlayerMaterialLight" : "Material/PlayerMaterialNormal");
    if (material && isLight) material->SetColor(bright);
    for (const Ref<engine::Renderer>& part : player->GetAllBelow<engine::Renderer>()) {
        if (part->isSkinned && part->node.tag != "Wing" && material) part->sharedMaterial = material;
    }
}

void StaticFuns::SetParticlesMaxNum(engine::Node& effect) {
    const int level = GetScreenLevel(), most = level == low ? 2 : level == normal ? 10 : 50;
    for (const Ref<engine::ParticleSystem>& system : effect.GetAllBelow<engine::ParticleSystem>()) {
        system->maxParticles = std::min(system->maxParticles, most);
    }
}
