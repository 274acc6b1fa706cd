/*
 * Small helpers for bodies: naming a side, showing life on a bar, silencing scripts and turning
 * towards a point.
 */
#include "scene/Data_Body.h"

#include "toolkit/UIControls.h"

const char* NameOf(PARTY party) {
    // The value of PARTY is the index, so both must keep the same order: Enemy is 2 and gives
    // "Enemy".
    constexpr const char* names[] = {"Invalid", "Friend", "Enemy", "Party3", "Party4", "Party5", "Party6"};
    return names[int(party)];
}

void Body_Base::BloodUpdate(float part) const {
    const engine::Ref<UISlider> slider = SliderBloodObj ? SliderBloodObj->GetBelow<UISlider>() : nullptr;
    if (!slider) return;
    slider->SetValue(part);
    if (const auto foreground = slider->node.At("Foreground")) foreground->SetActive(part != 0);
}

void StaticFuns::DisableScripts(const engine::Node& body) {
    for (const engine::Ref<engine::Behaviour>& script : body.GetAll<engine::Behaviour>()) {
        script->StopRoutines();
        script->SetEnabled(false);
    }
}

void StaticFuns::TurnTo(engine::Node& body, engine::Vector3 point) {
    const engine::Vector3 way = point - body.Position();
    // A point straight above or below gives no direction on the ground, so the body keeps facing
    // as it did.
    if (way.x != 0 || way.z != 0) body.SetForward({way.x, 0, way.z});
}
