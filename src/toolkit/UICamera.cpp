#include "toolkit/UICamera.h"

#include "engine/Application.h"
#include "engine/Collider.h"
#include "engine/Node.h"
#include "toolkit/Theme.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UIWidget.h"

using namespace engine;

namespace {

/// First by the depth of the panel, then by that of the widget, then as they were made.
std::vector<Ref<UIWidget>> InOrderOfDrawing() {
    std::vector<std::pair<std::pair<int, int>, Ref<UIWidget>>> ordered;
    for (const Ref<UIWidget>& widget : ActiveWidgets()) {
        if (!widget) continue;
        const Ref<UIPanel> panel = widget->node.GetAbove<UIPanel>();
        ordered.push_back({{panel ? panel->depth : 0, widget->depth}, widget});
    }
    std::stable_sort(ordered.begin(), ordered.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    std::vector<Ref<UIWidget>> widgets;
    for (auto& [depths, widget] : ordered) widgets.push_back(std::move(widget));
    return widgets;
}

}  // namespace

Vector2 UICamera::PlaceOf(const Node& target) const {
    const Vector2 screen = ScreenSize();
    const Vector3 seen = (target.Position() - node.Position()) * (screen.y / height);
    return {seen.x + screen.x / 2, seen.y + screen.y / 2};
}

Rect UICamera::PlaceOf(const UIWidget& widget) const {
    const Vector2 center = PlaceOf(widget.node);
    const float scale = ScreenSize().y / height, wide = widget.width * scale, high = widget.height * scale;
    return {center.x - wide / 2, center.y - high / 2, wide, high};
}

void UICamera::Draw(Canvas& canvas) const {
    for (const Ref<UIWidget>& widget : InOrderOfDrawing()) widget->Draw(canvas, PlaceOf(*widget));
}

Ref<Node> UICamera::Hit(Vector2 place) const {
    const std::vector<Ref<UIWidget>> widgets = InOrderOfDrawing();
    for (auto widget = widgets.rbegin(); widget != widgets.rend(); ++widget) {
        const Ref<Collider> collider = (*widget)->node.Get<Collider>();
        if (collider && collider->IsActive() && PlaceOf(**widget).Contains(place)) return (*widget)->node;
    }
    return {};
}

void UICamera::HandleTouches(const Input& input) {
    for (const Touch& touch : input.Touches()) {
        if (touch.phase == TouchPhase::Began) pressed.push_back({touch.id, Hit(touch.position)});
        if (touch.phase != TouchPhase::Ended) continue;
        for (const Pressed& press : pressed) {
            if (press.touch == touch.id && press.node && Hit(touch.position) == press.node) SendClick(*press.node);
        }
        std::erase_if(pressed, [&](const Pressed& press) { return press.touch == touch.id; });
    }
}
