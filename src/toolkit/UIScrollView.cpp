#include "toolkit/UIScrollView.h"

#include "engine/Node.h"
#include "engine/World.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Rect;
using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float unitsPerStep = 60;  // of the wheel
constexpr float settled = 0.5f;     // units; closer is there

/// How much of a way is left after that time.
float Decay(float strength) { return std::exp(-strength * float(engine::Time().realDelta)); }

}  // namespace

void UIScrollView::Declare(engine::Declaration& declare) {
    declare.Field("scroll", &UIScrollView::direction);
    declare.Field("onFinished", &UIScrollView::onFinished);
}

std::optional<UIScrollView::Beyond> UIScrollView::Reach() const {
    const Ref<UIPanel> panel = node.Get<UIPanel>();
    if (!panel) return {};
    std::optional<Rect> all;
    for (const Ref<Node>& child : node.Children()) {
        const std::optional<Rect> area = child->IsActive() ? BoundsOf(*child) : std::nullopt;
        if (area) all = all ? Union(*all, *area) : *area;
    }
    if (!all) return {};
    const Vector2 middle = panel->clipOffset, half = panel->clip / 2;
    // The beginning is at the left and at the top.
    return Beyond{{middle.x - half.x - all->x, all->y + all->height - middle.y - half.y},
                  {all->x + all->width - middle.x - half.x, middle.y - half.y - all->y}};
}

void UIScrollView::Move(Vector2 delta) {
    const Ref<UIPanel> panel = node.Get<UIPanel>();
    if (!panel) return;
    if (direction == "vertical") delta.x = 0;
    if (direction == "horizontal") delta.y = 0;
    // The window stays where it is, and what is in it moves.
    node.localPosition += {delta.x, delta.y, 0};
    panel->clipOffset = panel->clipOffset - delta;
}

void UIScrollView::ResetPosition() {
    aim.reset();
    speed = {};
    if (const auto beyond = Reach()) Move({beyond->start.x, -beyond->start.y});
}

void UIScrollView::MoveRelative(Vector3 delta) { Move({delta.x, delta.y}); }

void UIScrollView::SpringTo(Vector3 place, float strength) {
    aim = place;
    springStrength = strength;
    speed = {};
}

void UIScrollView::TellOfTouch(const UITouch& touch) {
    const Ref<UIScrollView> view = touch.pressed ? touch.pressed->GetAbove<UIScrollView>() : nullptr;
    if (view) view->aim.reset(), view->speed = {};
}

void UIScrollView::Drag(Vector2 delta) {
    aim.reset();
    isHeld = true;
    Move(delta);
    const float seconds = std::max(float(engine::Time().realDelta), 0.001f);
    speed = speed * 0.5f + delta * (0.5f / seconds);
}

void UIScrollView::Scroll(float steps) {
    const float units = -steps * unitsPerStep;
    speed = {};
    aim.reset();
    Move(IsVertical() ? Vector2{0, units} : Vector2{-units, 0});
}

float UIScrollView::Value() const {
    const auto beyond = Reach();
    if (!beyond) return 0;
    const float start = IsVertical() ? beyond->start.y : beyond->start.x;
    const float whole = start + (IsVertical() ? beyond->end.y : beyond->end.x);
    return whole > settled ? std::clamp(start / whole, 0.f, 1.f) : 0;
}

void UIScrollView::SetValue(float value) {
    const auto beyond = Reach();
    if (!beyond) return;
    const Vector2 whole = beyond->start + beyond->end;
    if (IsVertical())
        Move({0, std::max(whole.y, 0.f) * value - beyond->start.y});
    else
        Move({beyond->start.x - std::max(whole.x, 0.f) * value, 0});
}

void UIScrollView::PerFrame() {
    if (std::exchange(isHeld, false)) return;
    if (aim) {
        const Vector3 rest = (*aim - node.localPosition) * Decay(springStrength);
        const Vector3 step = *aim - rest - node.localPosition;
        const bool isThere = rest.Length() < settled;
        const Vector3 move = isThere ? *aim - node.localPosition : step;
        Move({move.x, move.y});
        if (!isThere) return;
        aim.reset();
        for (const engine::Binding<>& binding : std::vector(onFinished)) binding.Call("scroll");
        return;
    }
    if (speed.Length() > 1) {
        Move(speed * float(engine::Time().realDelta));
        speed = speed * Decay(4);
    }
    // What was pulled beyond its ends comes back.
    const auto beyond = Reach();
    if (!beyond) return;
    const auto back = [](float start, float end) { return start < 0 || start + end < 0 ? start : end < 0 ? -end : 0; };
    const Vector2 way{back(beyond->start.x, beyond->end.x), -back(beyond->start.y, beyond->end.y)};
    if (way.Length() > 0) Move(way.Length() < settled ? way : way * (1 - Decay(12)));
}

void UIScrollBar::Declare(engine::Declaration& declare) {
    declare.Field("view", &UIScrollBar::view);
    declare.Field("thumb", &UIScrollBar::thumb);
}

float UIScrollBar::Value() const {
    const Ref<UIScrollView> scrolled = view ? view->GetBelow<UIScrollView>() : nullptr;
    return scrolled ? scrolled->Value() : 0;
}

void UIScrollBar::SetValue(float value) {
    if (const Ref<UIScrollView> scrolled = view ? view->GetBelow<UIScrollView>() : nullptr) scrolled->SetValue(value);
}

void UIScrollBar::LateFrame() {
    const Ref<Node> knob = thumb ? thumb : node.At("Thumb");
    const Ref<UIWidget> track = node.Get<UIWidget>(), grip = knob ? knob->Get<UIWidget>() : nullptr;
    if (!track || !grip) return;
    const bool isUpright = track->height > track->width;
    const float way = isUpright ? track->height - grip->height : track->width - grip->width;
    (isUpright ? knob->localPosition.y : knob->localPosition.x) = (isUpright ? 1.f : -1.f) * way * (0.5f - Value());
}
