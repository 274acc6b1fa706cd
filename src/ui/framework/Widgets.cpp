#include "ui/framework/Widgets.h"

#include "data/Utils_MoneyFormate.h"
#include "engine/Collider.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIWidget.h"

using engine::Ref;

void UI_Tooltip_Label::SetText(const std::string& text) {
    const Ref<UILabel> label = node.GetBelow<UILabel>(true);
    mTarget = label && !text.empty() ? 1 : 0;
    if (mTarget == 0) return;
    label->text = text;
    mCurrent = 0;
}

void UI_Tooltip_Label::PerFrame() {
    constexpr float appearSpeed = 10;
    if (mCurrent == mTarget) return;
    mCurrent = engine::Lerp(mCurrent, mTarget, engine::Time().realDelta * appearSpeed);
    if (std::abs(mCurrent - mTarget) < 0.001f) mCurrent = mTarget;
    for (const Ref<UIWidget>& widget : node.GetAllBelow<UIWidget>()) widget->color.a = mCurrent * mCurrent;
    const float scale = 1.5f - 0.5f * mCurrent;
    node.localScale = {scale, scale, scale};
}

void LabelClickLink::OnClick() {
    Ref<UILabel> label = node.Get<UILabel>();
    if (const Ref<engine::Node> below = label ? nullptr : node.At("Label")) label = below->Get<UILabel>();
    const Ref<UICamera> camera = UICamera::ForLayer(node.layer);
    if (!delClick || !label || !camera) return;
    const engine::Vector2 finger = CurrentTouch().position;
    const engine::Vector3 point = label->node.ToLocal(camera->ScreenToWorld({finger.x, finger.y, 0}));
    delClick.Call("link", label->LinkAt({point.x, point.y}));
}

void UIArrowBtnSleep::OnClick() {
    for (const Ref<engine::Collider>& collider : node.GetAll<engine::Collider>()) collider->SetEnabled(false);
    After(0.6f, &UIArrowBtnSleep::Wake);
}

void UIArrowBtnSleep::Wake() {
    for (const Ref<engine::Collider>& collider : node.GetAll<engine::Collider>()) collider->SetEnabled(true);
}

void UI_AutoBack::Declare(engine::Declaration& declare) {
    declare.Field("label", &UI_AutoBack::TargetLabel);
    declare.Field("sprite", &UI_AutoBack::TargetSprit);
}

void UI_AutoBack::FixBackSize() {
    const engine::Vector2 size = TargetLabel->PrintedSize();
    TargetSprit->width = std::floor(size.x) + 70;
    TargetSprit->height = std::floor(size.y) + 80;
}

void UI_Takeover::Created() {
    const auto rest = [&](const auto& components) {
        for (const auto& component : components) {
            if (!component->IsEnabled()) continue;
            component->SetEnabled(false);
            resting.emplace_back(component);
        }
    };
    rest(node.GetAll<UIButtonMessage>());
    rest(node.GetAll<UIEventListener>());
}

void UI_Takeover::Removed() {
    for (const Ref<engine::Component>& component : resting) {
        if (component) component->SetEnabled(true);
    }
}

void UI_Takeover::OnClick() {
    if (onClick) onClick.Call("click", node);
}

void UI_Countdown::SetSeconds(double left) {
    end = engine::Time().realTime + left;
    shown = -1;
    Show();
}

void UI_Countdown::PerFrame() {
    if (shown > 0) Show();
}

void UI_Countdown::Show() {
    const int left = std::max(int(std::ceil(end - engine::Time().realTime)), 0);
    if (left == std::exchange(shown, left)) return;
    node.GetBelow<UILabel>(true)->text =
        before + (isWhole ? Utils_MoneyFormate::Duration(left)
                          : Utils_MoneyFormate::GetFormatedTimeValueWith(left, true, false, ":"));
    if (left == 0) engine::CallAll(onEnd, "end of the time");
}
