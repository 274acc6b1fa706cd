#include "toolkit/UIControls.h"

#include "engine/Collider.h"
#include "engine/Node.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;
using engine::Vector2;

// ---- buttons

void UIButton::SetNormalSprite(const std::string& name) {
    if (const Ref<UISprite> sprite = node.Get<UISprite>()) sprite->spriteName = name;
}

void UIButton::OnPress(bool isDown) { isPressed = isDown; }
void UIButton::OnHover(bool isOver) { isHovered = isOver; }
void UIButton::Disabled() { isPressed = isHovered = false; }

void UIButton::PerFrame() {
    if (!collider) collider = node.Get<engine::Collider>();
    if (!widget) widget = node.Get<UIWidget>();
    const bool isAsleep = IsResting() || (collider && !collider->IsEnabled());
    const float light = isAsleep ? 0.55f : isPressed ? 0.75f : isHovered ? 1.2f : 1;
    if (widget) widget->shade = {light, light, light, 1};
}

// ---- reactions

void UIReaction::Declare(engine::Declaration& declare) {
    declare.Field("shows", &UIReaction::shows);
    declare.Field("hides", &UIReaction::hides);
    declare.Field("plays", &UIReaction::plays);
}

void UIReaction::OnClick() {
    if (!node.Get<UIToggle>()) Do(true);
}

void UIReaction::Do(bool isOn) const {
    const auto forEach = [](const std::vector<Ref<Node>>& nodes, auto&& change) {
        for (const Ref<Node>& other : std::vector(nodes)) {
            if (other) change(*other);
        }
    };
    forEach(shows, [&](Node& other) { other.SetActive(isOn); });
    forEach(hides, [&](Node& other) { other.SetActive(!isOn); });
    forEach(plays, [&](Node& other) {
        for (const Ref<UITweener>& tween : other.GetAllBelow<UITweener>()) tween->Play(isOn);
    });
}

// ---- toggles

void UIToggle::Declare(engine::Declaration& declare) {
    declare.Field("on", &UIToggle::isOn);
    declare.Field("group", &UIToggle::group);
    declare.Field("mark", &UIToggle::mark);
    declare.Field("onChange", &UIToggle::onChange);
}

std::vector<Ref<UIToggle>> UIToggle::OthersThatAreOn() const {
    if (group == 0) return {};
    auto others = ScreenOf(node).GetAllBelow<UIToggle>(true);
    std::erase_if(others,
                  [&](const Ref<UIToggle>& other) { return other->group != group || !other->isOn || other == *this; });
    return others;
}

void UIToggle::Created() {
    // Of several that begin as on, only the first is.
    const auto isEarlier = [&](const Ref<UIToggle>& other) { return other->Serial() < Serial(); };
    if (isOn && std::ranges::any_of(OthersThatAreOn(), isEarlier)) isOn = false;
    ShowMark();
}

void UIToggle::SetValue(bool on) {
    if (on == isOn) return;
    isOn = on;
    if (on) {
        for (const Ref<UIToggle>& other : OthersThatAreOn()) other->SetValue(false);
    }
    ShowMark();
    if (HadFirstFrame()) Tell();
}

void UIToggle::OnClick() {
    if (group == 0 || !isOn) SetValue(!isOn);
}

void UIToggle::FirstFrame() { Tell(); }

void UIToggle::ShowMark() const {
    const Ref<Node> shown = mark ? mark : node.At("Mark");
    if (shown) shown->SetActive(isOn);
}

void UIToggle::Tell() {
    if (const Ref<UIReaction> reaction = node.Get<UIReaction>()) reaction->Do(isOn);
    CallAll(onChange, "toggle");
}

// ---- sliders

void UISlider::Declare(engine::Declaration& declare) {
    declare.Field("value", &UISlider::value);
    declare.Field("fixed", &UISlider::isFixed);
    declare.Field("foreground", &UISlider::foreground);
    declare.Field("thumb", &UISlider::thumb);
    declare.Field("onChange", &UISlider::onChange);
}

void UISlider::SetValue(float part) {
    part = std::isnan(part) ? 0 : std::clamp(part, 0.f, 1.f);
    if (part == value) return;
    value = part;
    Show();
    CallAll(onChange, "slider");
}

void UISlider::OnPress(bool isDown) {
    if (isDown) FollowFinger();
}

void UISlider::FollowFinger() {
    const Ref<UICamera> camera = UICamera::ForLayer(node.layer);
    const Ref<UIWidget> widget = node.Get<UIWidget>();
    if (isFixed || !camera || !widget) return;
    const Vector2 finger = CurrentTouch().position;
    const float from = node.ToLocal(camera->ScreenToWorld({finger.x, finger.y, 0})).x - widget->Area().x;
    SetValue(from / std::max(widget->width, 1.f));
}

void UISlider::Show() const {
    const Ref<Node> named = node.At("Foreground");
    const Ref<UISprite> bar = foreground ? foreground : named ? named->Get<UISprite>() : nullptr;
    if (bar) bar->fill = value;
    const Ref<Node> knob = thumb ? thumb : node.At("Thumb");
    const Ref<UIWidget> widget = node.Get<UIWidget>();
    if (knob && widget) knob->localPosition.x = widget->Area().x + widget->width * value;
}

// ---- dragging

void UISpinWithMouse::Declare(engine::Declaration& declare) {
    declare.Field("target", &UISpinWithMouse::target);
    declare.Field("speed", &UISpinWithMouse::speed);
}

void UISpinWithMouse::OnDrag(Vector2 delta) {
    Node& spun = target ? *target : node;
    const float degrees = -delta.x * speed / 20;
    spun.localRotation = engine::Quaternion::AngleAxis(degrees, {0, 1, 0}) * spun.localRotation;
}

void UIDragDropItem::OnPress(bool isDown) {
    if (isDown || !isDragged) return;
    isDragged = false;
    const Ref<Node> surface = HitNode(CurrentTouch().position);
    node.localPosition = place;
    if (const Ref<engine::Collider> collider = node.Get<engine::Collider>()) collider->SetEnabled(true);
    OnDragRelease(surface);
}

void UIDragDropItem::OnDrag(Vector2 delta) {
    if (!isDragged) {
        if (!CurrentTouch().HasMoved()) return;
        isDragged = CurrentTouch().isDrag = true;
        place = node.localPosition;
        if (const Ref<engine::Collider> collider = node.Get<engine::Collider>()) collider->SetEnabled(false);
        OnDragStart();
    }
    node.localPosition += {delta.x, delta.y, 0};
}
