#include "ui/framework/Controls.h"

#include "engine/Camera.h"
#include "engine/Collider.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

void StaticFuns::EnableObject(const Ref<Node>& control, bool isEnabled) {
    const float light = isEnabled ? 1 : 0.45f;
    for (const Ref<UIWidget>& widget : control->GetAllBelow<UIWidget>()) widget->shade = {light, light, light, 1};
    for (const Ref<engine::Collider>& part : control->GetAllBelow<engine::Collider>()) part->SetEnabled(isEnabled);
}

void StaticFuns::ShowObject(const Ref<Node>& part, bool isShown) {
    for (const Ref<UIWidget>& widget : part->GetAllBelow<UIWidget>()) widget->SetEnabled(isShown);
    for (const Ref<engine::Collider>& collider : part->GetAllBelow<engine::Collider>()) collider->SetEnabled(isShown);
}

void StaticFuns::GrayScreen(bool isGray) {
    if (const Ref<engine::Camera> camera = engine::MainCamera()) camera->isGray = isGray;
}
