#include "toolkit/UIEvents.h"

#include "engine/Node.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIScrollView.h"
#include "toolkit/UIText.h"

using engine::Node;
using engine::Ref;
using engine::Vector2;

namespace {

constexpr float longestStill = 12;  // pixels that a finger may slip
constexpr double doubleClickTime = 0.35, slowestDoubleClick = 0.5;
constexpr int framesToHover = 6;  // at most, until it shows that something has come under a mouse that stands still

std::vector<UITouch> touches;
UITouch noTouch;
UITouch* current = &noTouch;

Ref<Node> tapped;
bool isTapRefused = false;

Ref<Node> hovered;
Vector2 hoveredAt;

/// A second one may belong to it.
struct {
    Ref<Node> node;
    Vector2 place;
    int scene = 0;          // how many were loaded before
    std::uint64_t age = 0;  // of the node: its place in the order of all widgets
    double time = -1;       // -1: nothing can follow
    Ref<Node> uncovered;    // by closing its window; not what closes one itself
} lastClick;

engine::Component& ComponentOf(auto& listener) { return dynamic_cast<engine::Component&>(listener); }

/// Calls every component of the node that wants it; false when there is none.
template <class Interface, class... P, class... Values>
bool Tell(Node& node, const char* what, void (Interface::*method)(P...), Values... values) {
    std::vector<Ref<Interface>> listeners = node.GetAll<Interface>();
    std::erase_if(listeners, [](const Ref<Interface>& listener) { return !ComponentOf(*listener).IsEnabled(); });
    for (const Ref<Interface>& listener : listeners) {
        engine::Guard(ComponentOf(*listener), what, [&] { ((*listener).*method)(values...); });
    }
    return !listeners.empty();
}

std::vector<ClickBinding> BindingsOf(const Node& node, std::string_view trigger) {
    std::vector<ClickBinding> bindings;
    for (const Ref<UIButtonMessage>& button : node.GetAll<UIButtonMessage>()) {
        if (button->IsEnabled() && button->trigger == trigger && button->message) bindings.push_back(button->message);
    }
    return bindings;
}

void SendPress(Node& node, bool isDown) {
    const auto bindings = isDown ? BindingsOf(node, "press") : std::vector<ClickBinding>();
    Tell(node, "OnPress", &IPressable::OnPress, isDown);
    for (const ClickBinding& binding : bindings) binding.Call("press", node);
}

void Move(UITouch& touch, Vector2 position) {
    const Vector2 delta = (position - touch.position) * UICamera::UnitsPerPixel();
    touch.position = position;
    if (delta == Vector2()) return;
    if (touch.pressed && Tell(*touch.pressed, "OnDrag", &IDraggable::OnDrag, delta)) return;
    if (!touch.view || !touch.HasMoved()) return;
    touch.isDrag = true;
    touch.view->Drag(delta);
}

std::uint64_t AgeOf(const Node& node) {
    const Ref<UIWidget> widget = node.Get<UIWidget>();
    return widget ? widget->Serial() : 0;
}

/// A double click on what leads to another scene, or opens a screen under the finger, or closes one over a button.
bool IsSecondHalf(Vector2 place, const Ref<Node>& hit) {
    const double passed = engine::Time().realTime - lastClick.time;
    if (lastClick.time < 0 || (place - lastClick.place).Length() > longestStill) return false;
    const bool isOther = hit && (AgeOf(*hit) > lastClick.age || hit == lastClick.uncovered);
    return (isOther && passed < doubleClickTime) ||
           (lastClick.scene != engine::TheWorld().SceneLoads() && passed < slowestDoubleClick);
}

void End(UITouch& touch) {
    const Ref<Node> pressed = touch.pressed;
    if (!pressed) return;
    SendPress(*pressed, false);
    if (!pressed || touch.isDrag || HitNode(touch.position) != pressed) return;
    const double now = engine::Time().realTime;
    const bool isDouble = pressed == lastClick.node && now - lastClick.time < doubleClickTime;
    lastClick = {pressed, touch.position, engine::TheWorld().SceneLoads(), AgeOf(*pressed), isDouble ? -1 : now};
    SendClick(*pressed);
    if (isDouble && pressed) Tell(*pressed, "OnDoubleClick", &IDoubleClickable::OnDoubleClick);
    const Ref<Node> below = pressed ? nullptr : HitNode(touch.position);
    if (below && below->tag != "close") lastClick.uncovered = below;
}

void Hover(const Ref<Node>& node) {
    if (node == hovered) return;
    const Ref<Node> left = std::exchange(hovered, node);
    if (left) Tell(*left, "OnHover", &IHoverable::OnHover, false);
    if (node) Tell(*node, "OnHover", &IHoverable::OnHover, true);
}

/// A search through all screens is dear, so it isn't made in every frame while the mouse stands still.
void HoverAt(Vector2 pointer) {
    const bool isStill = std::exchange(hoveredAt, pointer) == pointer;
    if (!isStill || engine::Time().frame % framesToHover == 0) Hover(HitNode(pointer));
}

}  // namespace

void UIButtonMessage::Declare(engine::Declaration& declare) {
    declare.Field("message", &UIButtonMessage::message);
    declare.Field("trigger", &UIButtonMessage::trigger);
}

TappedFor::TappedFor(Ref<engine::Node> node)
    : before(std::exchange(tapped, std::move(node))), wasRefused(std::exchange(isTapRefused, false)) {}
TappedFor::~TappedFor() {
    tapped = before;
    isTapRefused = wasRefused;
}
const Ref<Node>& TappedFor::Node() { return tapped; }
bool TappedFor::IsRefused() { return isTapRefused; }
void RefuseTap() { isTapRefused = true; }

void RestTapped(bool (*isBusy)()) {
    if (const Ref<UIButton> button = tapped ? tapped->Get<UIButton>() : nullptr) button->isBusy = isBusy;
}

void SendClick(Node& node) {
    const Ref<UIButton> button = node.Get<UIButton>();
    if (button && button->IsResting()) return;
    const TappedFor tap(node);
    std::vector<ClickBinding> bindings = BindingsOf(node, "click");
    for (const Ref<UIEventListener>& listener : node.GetAll<UIEventListener>()) {
        if (listener->IsEnabled() && listener->onClick) bindings.push_back(listener->onClick);
    }
    Tell(node, "OnClick", &IClickable::OnClick);
    for (const ClickBinding& binding : bindings) binding.Call("click", node);
}

bool TapUnlessCovered(Node& button) {
    const Ref<UICamera> camera = UICamera::ForLayer(button.layer);
    if (!camera || HitNode(camera->PlaceOf(button)) != button) return false;
    SendClick(button);
    return true;
}

bool UITouch::HasMoved() const { return (position - start).Length() > longestStill; }

UITouch& CurrentTouch() { return *current; }
const std::vector<UITouch>& Touches() { return touches; }

bool IsWithin(const Ref<Node>& node, const Node& above) {
    Ref<Node> at = node;
    while (at && at != above) at = at->Parent();
    return bool(at);
}

bool IsLeft(const Node& node) {
    return std::ranges::any_of(touches, [&](const UITouch& touch) {
        return touch.startFrame == engine::Time().frame && !IsWithin(touch.pressed, node);
    });
}

Ref<Node> HitNode(Vector2 place) {
    engine::Vector3 worldPoint;
    return UICamera::HitAny(place, worldPoint);
}

Ref<Node> PressedAt(Vector2 place, engine::Vector3& worldPoint) {
    const Ref<Node> hit = UICamera::HitAny(place, worldPoint);
    return IsSecondHalf(place, hit) ? nullptr : hit;
}

void HandleTouches(engine::Input& input) {
    for (const engine::Touch& told : input.Touches()) {
        const auto isIt = [&](const UITouch& touch) { return touch.id == told.id; };
        if (told.phase == engine::TouchPhase::Began) {
            UITouch touch{told.id, told.position, told.position, engine::Time().frame};
            touch.pressed = PressedAt(told.position, touch.worldPoint);
            touch.view = UIScrollView::At(told.position, touch.pressed);
            touches.push_back(touch);
        }
        const auto found = std::find_if(touches.begin(), touches.end(), isIt);
        if (found == touches.end()) continue;
        UITouch touch = *found;  // a handler may change the list
        current = &touch;
        if (told.phase == engine::TouchPhase::Began && touch.pressed) SendPress(*touch.pressed, true);
        Move(touch, told.position);
        touch.isDrag |= told.isBroken;
        if (told.phase == engine::TouchPhase::Ended) End(touch);
        current = &noTouch;
        if (told.phase == engine::TouchPhase::Ended) {
            std::erase_if(touches, isIt);
        } else if (const auto kept = std::find_if(touches.begin(), touches.end(), isIt); kept != touches.end()) {
            *kept = touch;
        }
    }
    UIInput::HandleKeys(input);
    if (!input.IsPointing())
        Hover({});
    else if (input.Touches().empty())
        HoverAt(input.Pointer());
    if (input.Scrolled() == 0) return;
    const Ref<Node> under = HitNode(input.Pointer());
    const Ref<UIScrollView> view = UIScrollView::At(input.Pointer(), under);
    if (const Ref<UITextList> texts = under ? under->Get<UITextList>() : nullptr)
        texts->ScrollBack(input.Scrolled() * UIScrollView::unitsPerStep);
    else if (view)
        view->Scroll(input.Scrolled());
    if (view || (under && under->Get<UIWidget>())) input.EndScroll();
}
