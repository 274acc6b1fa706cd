#include "toolkit/UIScrollView.h"

#include "engine/ActiveList.h"
#include "engine/Node.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Rect;
using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float settled = 0.5f;  // units; closer is there

engine::ActiveList<UIScrollView> activeViews;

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
    delta = Along(delta);
    // The window stays where it is, and what is in it moves.
    node.localPosition += {delta.x, delta.y, 0};
    panel->clipOffset = panel->clipOffset - delta;
}

Vector2 UIScrollView::Along(Vector2 way) const {
    return {direction == "vertical" ? 0 : way.x, direction == "horizontal" ? 0 : way.y};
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

void UIScrollView::Enabled() { activeViews.Add(*this); }
void UIScrollView::Disabled() { activeViews.Remove(*this); }

bool UIScrollView::Covers(Vector2 place) const {
    const Ref<UIPanel> panel = node.Get<UIPanel>();
    const Ref<UICamera> camera = UICamera::ForLayer(node.layer);
    if (!panel || !camera) return false;
    const Vector3 point = node.ToLocal(camera->ScreenToWorld({place.x, place.y, 0}));
    const Vector2 corner = panel->clipOffset - panel->clip / 2;
    return Rect{corner.x, corner.y, panel->clip.x, panel->clip.y}.Contains({point.x, point.y});
}

Ref<UIScrollView> UIScrollView::At(Vector2 place, const Ref<Node>& hit) {
    const auto depthOf = [](const Node& node) {
        const Ref<UIPanel> panel = node.GetAbove<UIPanel>();
        return panel ? panel->depth : 0;
    };
    Ref<UIScrollView> topmost;
    for (const Ref<UIScrollView>& view : activeViews.All()) {
        const int depth = depthOf(view->node);
        if (topmost && depth < depthOf(topmost->node)) continue;
        if (IsWithin(hit, view->node) || ((!hit || depthOf(*hit) <= depth) && view->Covers(place))) topmost = view;
    }
    return topmost;
}

void UIScrollView::Drag(Vector2 delta) {
    aim.reset();
    Move(delta);
    dragged = dragged + delta;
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
    const float seconds = engine::Time().realDelta;
    const Vector2 lastWay = std::exchange(dragged, {});
    const auto isOnThis = [&](const UITouch& touch) { return touch.view == *this; };
    const bool wasHeld = std::exchange(isHeld, std::ranges::any_of(Touches(), isOnThis));
    if (isHeld) {
        if (!wasHeld) aim.reset(), speed = {};
        // It will glide on as fast as the finger was in its last moments.
        speed = (speed + lastWay / std::max(seconds, 0.001f)) / 2;
        return;
    }
    if (aim) {
        const Vector2 way = Along({aim->x - node.localPosition.x, aim->y - node.localPosition.y});
        const float rest = Decay(springStrength);
        const bool isThere = way.Length() * rest < settled;
        Move(isThere ? way : way * (1 - rest));
        if (!isThere) return;
        aim.reset();
        return CallAll(onFinished, "scroll");
    }
    if (speed.Length() > 1) {
        Move(speed * seconds);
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
