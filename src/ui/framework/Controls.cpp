#include "ui/framework/Controls.h"

#include "engine/Camera.h"
#include "engine/Collider.h"
#include "model/AAvatarClient.h"

using engine::Node;
using engine::Ref;

void StaticFuns::GrayImage(UIWidget& image, bool isRecovered) {
    image.shade = isRecovered ? engine::Color() : GetDisableColor();
}

void StaticFuns::EnableObject(const Ref<Node>& control, bool isEnabled) {
    for (const Ref<UIWidget>& widget : control->GetAllBelow<UIWidget>()) GrayImage(*widget, isEnabled);
    for (const Ref<engine::Collider>& part : control->GetAllBelow<engine::Collider>()) part->SetEnabled(isEnabled);
}

void StaticFuns::ShowObject(const Ref<Node>& part, bool isShown) {
    for (const Ref<UIWidget>& widget : part->GetAllBelow<UIWidget>()) widget->SetEnabled(isShown);
    for (const Ref<engine::Collider>& collider : part->GetAllBelow<engine::Collider>()) collider->SetEnabled(isShown);
}

void StaticFuns::GrayScreen(bool isGray) {
    if (const Ref<engine::Camera> camera = engine::MainCamera()) camera->isGray = isGray;
}

void ShowVipMark(const Cell& screen, std::string_view label, EVipWelfare welfare) {
    const int needed = AVipDataLoader::Instance().GetMinVipLvWithWelfare(welfare);
    screen.SetText(label, Me().GetVipLevel() < needed ? fmt::format("VIP{}", needed) : "");
}
