/*
 * Gives nodes small behaviours of their own, mostly for text, size, movement and taps. The parts
 * share no state, and only TweenStarter needs another one, TweenPositionEx, to do its work. Taps
 * arrive in OnClick; what takes time goes on in PerFrame or in a delayed call.
 */
#include "ui/framework/Widgets.h"

#include <limits>

#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "engine/Application.h"
#include "engine/Collider.h"
#include "engine/Input.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Cell.h"

using engine::Ref;

void UI_Tooltip_Label::Declare(engine::Declaration& declare) {
    declare.Field("text", &UI_Tooltip_Label::text);
    declare.Field("background", &UI_Tooltip_Label::background);
    declare.Field("speed", &UI_Tooltip_Label::appearSpeed);
    declare.Field("scaling", &UI_Tooltip_Label::scalingTransitions);
}

void UI_Tooltip_Label::SetText(const std::string& shown) {
    if (!text) text = node.GetBelow<UILabel>(true);
    // For an empty text only the target changes. The old words stay in the label, since they are
    // what fades out.
    mTarget = text && !shown.empty() ? 1 : 0;
    if (mTarget == 0) return;
    text->text = shown;
    if (background) FitBackground();
    if (HadFirstFrame()) GoToPointer();
}

void UI_Tooltip_Label::SetAlpha(float alpha) {
    for (const Ref<UIWidget>& widget : node.GetAllBelow<UIWidget>()) widget->color.a = alpha;
}

/// As much room on the right and below as on the left and above.
void UI_Tooltip_Label::FitBackground() {
    const engine::Vector2 printed = text->PrintedSize();
    const engine::Rect area = text->Area();
    const engine::Vector3 middle = text->node.localPosition;
    // The gap on the left counts twice: 10 beside a text 100 wide gives 120. The gap above is
    // negative, as y grows upwards, and is therefore subtracted.
    mSize = {printed.x + 2 * (middle.x + area.x), printed.y - 2 * (middle.y + area.y + area.height)};
    background->width = std::round(mSize.x);
    background->height = std::round(mSize.y);
    // The node is the upper left corner, so a background of 120 by 40 is placed at (60, -20).
    background->node.localPosition = {mSize.x / 2, -mSize.y / 2, 0};
}

void UI_Tooltip_Label::GoToPointer() {
    const Ref<UICamera> camera = UICamera::ForLayer(node.layer);
    if (!camera) return;
    const engine::Vector2 pointer = engine::TheInput().Pointer(), size = mSize / UICamera::UnitsPerPixel();
    // The text extends to the right and down from here, so x is limited by the right edge and y by
    // the lower one. In a window 1000 wide, a text of 200 with the pointer at 950 begins at 800.
    const engine::Vector2 place{std::min(pointer.x, engine::ScreenSize().x - size.x), std::max(pointer.y, size.y)};
    const float z = node.localPosition.z;
    node.SetPosition(camera->ScreenToWorld({place.x, place.y, 0}));
    // mPos has to follow, because PerFrame places the growing text relative to it.
    mPos = node.localPosition = {std::round(node.localPosition.x), std::round(node.localPosition.y), z};
}

void UI_Tooltip_Label::PerFrame() {
    if (mCurrent == mTarget) return;
    mCurrent = engine::Lerp(mCurrent, mTarget, engine::Time().realDelta * appearSpeed);
    // Steps that are a share of the rest come near without arriving. The snap lets the check at
    // the top end the work.
    if (std::abs(mCurrent - mTarget) < 0.001f) mCurrent = mTarget;
    SetAlpha(mCurrent * mCurrent);
    if (!scalingTransitions) return;
    const float scale = 1.5f - 0.5f * mCurrent;
    node.localScale = {scale, scale, scale};
    // Grown about its middle.
    if (background) node.localPosition = mPos + engine::Vector3{-mSize.x, mSize.y, 0} * (0.25f * (1 - mCurrent));
}

void LabelClickLink::OnClick() {
    Ref<UILabel> label = node.Get<UILabel>();
    // The child is looked up only if the node has no label itself.
    if (const Ref<engine::Node> below = label ? nullptr : node.At("Label")) label = below->Get<UILabel>();
    const Ref<UICamera> camera = UICamera::ForLayer(node.layer);
    if (!delClick || !label || !camera) return;
    const engine::Vector2 finger = CurrentTouch().position;
    // Links are found in the label's own coordinates, so the touch goes from the screen to the
    // world and from there to the label.
    const engine::Vector3 point = label->node.ToLocal(camera->ScreenToWorld({finger.x, finger.y, 0}));
    delClick.Call("link", label->LinkAt({point.x, point.y}));
}

void UIArrowBtnSleep::OnClick() {
    // Without colliders no tap arrives until Wake, 0.6 seconds of real time later.
    for (const Ref<engine::Collider>& collider : node.GetAll<engine::Collider>()) collider->SetEnabled(false);
    After(0.6f, &UIArrowBtnSleep::Wake);
}

void UIArrowBtnSleep::Wake() {
    for (const Ref<engine::Collider>& collider : node.GetAll<engine::Collider>()) collider->SetEnabled(true);
}

void I18NUtils::Created() {
    if (const Ref<UILabel> label = node.Get<UILabel>()) label->text = GetText(Key);
}

void TweenPositionEx::Declare(engine::Declaration& declare) {
    TweenPosition::Declare(declare);
    declare.Field("seconds", &TweenPositionEx::tweenDuration);
    declare.Field("distance", &TweenPositionEx::tweenDistance);
}

Ref<TweenPositionEx> TweenPositionEx::Begin(engine::Node& target, int style) {
    constexpr std::pair<TweenStyle, engine::Vector3> ways[] = {
        {Left, {-1, 0, 0}}, {Right, {1, 0, 0}}, {Up, {0, 1, 0}}, {Down, {0, -1, 0}}};
    const Ref<TweenPositionEx> tween = target.GetOrAdd<TweenPositionEx>();
    tween->duration = tween->tweenDuration;
    // It starts from the present place, so a call during a slide adds the full distance to
    // wherever the node has got.
    tween->from = tween->to = target.localPosition;
    for (const auto& [direction, way] : ways) {
        // The bits add up: style 5 with a distance of 100 ends 100 to the left and 100 up, while
        // opposite ones cancel out.
        if (style & direction) tween->to += way * float(tween->tweenDistance);
    }
    tween->Replay();
    if (tween->duration <= 0) tween->SetEnabled(!tween->Advance(0));  // it is there at once
    return tween;
}

void TweenStarter::Declare(engine::Declaration& declare) {
    declare.Field("targets", &TweenStarter::targets);
    declare.Field("style", &TweenStarter::style);
}

void TweenStarter::OnClick() {
    for (const Ref<engine::Node>& target : targets) {
        if (target) TweenPositionEx::Begin(*target, style);
    }
}

void SetBackHeight(const Cell& screen) {
    constexpr float margin = 24;
    // The table is measured next, so everything must be in its place before.
    PlaceAll();
    const auto covered = BoundsOf(*screen.Find("1Tips_add"));
    if (!covered) return;
    const Ref<UISprite> back = screen.Find<UISprite>("BG");
    const float top = back->node.localPosition.y + back->height / 2;
    // With the upper edge at 200 and the table ending at -100, the height is 324, and the middle
    // moves to 200 - 162 = 38.
    back->height = top - covered->y + margin;
    back->node.localPosition.y = top - back->height / 2;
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
            // What was off already isn't noted, or Removed would switch it on.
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
        // A component may have been destroyed in the meantime.
        if (component) component->SetEnabled(true);
    }
}

void UI_Takeover::OnClick() {
    if (onClick) onClick.Call("click", node);
}

void UI_Countdown::SetSeconds(double left) {
    // A moment is kept, not a remainder, so uneven frames don't add up to an error.
    end = engine::Time().realTime + left;
    // No result of Show equals -1, so the label is written even if the same number stood there
    // before.
    shown = -1;
    Show();
}

void UI_Countdown::PerFrame() {
    // After 0 it rests, so onEnd is told once for each SetSeconds.
    if (shown > 0) Show();
}

void UI_Countdown::Show() {
    constexpr double longest = std::numeric_limits<int>::max();
    // Rounded up, 0.2 seconds still read as 1, and 0 means that the time is over. The limit comes
    // before the cast, which is undefined for a double beyond the range of int.
    const int left = int(std::clamp(std::ceil(end - engine::Time().realTime), 0.0, longest));
    if (left == std::exchange(shown, left)) return;
    node.GetBelow<UILabel>(true)->text =
        before + (isWhole ? Utils_MoneyFormate::Duration(left)
                          : Utils_MoneyFormate::GetFormatedTimeValueWith(left, true, false, ":"));
    if (left == 0) engine::CallAll(onEnd, "end of the time");
}
