/*
 * Finds ground by casting rays against the "Floor" layer, straight down from a place or from the
 * camera through a tap.
 */
#include "scene/Floor.h"

#include "engine/Camera.h"
#include "engine/Layers.h"
#include "engine/Physics.h"
#include "scene/Data_SceneObjs.h"

std::optional<engine::Vector3> StaticFuns::GetFloorPoint(engine::Vector3 place) {
    // The ray starts 3 above the place: from height 10 it runs from 13 down to -87, so ground
    // slightly higher is found too.
    const auto hit = engine::RayCast({place + engine::Vector3{0, 3, 0}, {0, -1, 0}}, 100, engine::LayerMask("Floor"));
    return hit ? std::optional(hit->point) : std::nullopt;
}

void Input_Floor::Tell(const char* message) {
    const engine::Ref<engine::Camera> camera = engine::MainCamera();
    const engine::Ref<engine::Node> player = StaticFuns::GetSelfObject();
    if (!camera || !player) return;
    const engine::Ray ray = camera->ScreenToRay(CurrentTouch().position);
    if (const auto hit = engine::RayCast(ray, 1000, engine::LayerMask("Floor"))) player->Send(message, hit->point);
}
