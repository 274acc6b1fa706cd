#include "toolkit/UITweener.h"

#include "engine/ActiveList.h"
#include "engine/World.h"
#include "toolkit/UIWidget.h"

using engine::Ref;

namespace {

engine::ActiveList<UITweener> activeTweens;

template <class Tween>
void DeclareFromTo(engine::Declaration& declare) {
    UITweener::Declare(declare);
    declare.Field("from", &Tween::from);
    declare.Field("to", &Tween::to);
}

}  // namespace

void UITweener::Declare(engine::Declaration& declare) {
    declare.Field("duration", &UITweener::duration);
    declare.Field("delay", &UITweener::delay);
    declare.Field("style", &UITweener::style);
    declare.Field("onFinished", &UITweener::onFinished);
}

void UITweener::Enabled() { activeTweens.Add(*this); }
void UITweener::Disabled() { activeTweens.Remove(*this); }

void UITweener::Play(bool forward) {
    isForward = forward;
    waited = 0;
    SetEnabled(true);
}

void UITweener::ResetToBeginning() {
    factor = 0;
    waited = 0;
    isForward = true;
    Apply(0);
}

bool UITweener::Advance(float seconds) {
    waited += seconds;
    if (waited < delay) return false;
    const float step = duration > 0 ? seconds / duration : 1;
    factor += isForward ? step : -step;
    const bool isOver = factor >= 1 || factor <= 0;
    if (style == "loop") {
        factor -= std::floor(factor);
    } else if (style == "pingpong" && isOver) {
        isForward = factor <= 0;
    }
    factor = std::clamp(factor, 0.f, 1.f);
    Apply(factor);
    return isOver && style == "once";
}

void RunTweens() {
    std::vector<std::vector<engine::Binding<>>> notices;
    for (const Ref<UITweener>& tween : std::vector(activeTweens.All())) {
        if (!tween || !tween->IsActive()) continue;
        engine::Guard(*tween, "tween", [&] {
            if (!tween->Advance(engine::Time().realDelta)) return;
            tween->SetEnabled(false);
            if (!tween->onFinished.empty()) notices.push_back(tween->onFinished);
        });
    }
    for (std::vector<engine::Binding<>>& receivers : notices) engine::CallAll(std::move(receivers), "onFinished");
}

void TweenPosition::Declare(engine::Declaration& declare) { DeclareFromTo<TweenPosition>(declare); }
void TweenScale::Declare(engine::Declaration& declare) { DeclareFromTo<TweenScale>(declare); }
void TweenRotation::Declare(engine::Declaration& declare) { DeclareFromTo<TweenRotation>(declare); }
void TweenColor::Declare(engine::Declaration& declare) { DeclareFromTo<TweenColor>(declare); }
void TweenAlpha::Declare(engine::Declaration& declare) { DeclareFromTo<TweenAlpha>(declare); }
void TweenTransform::Declare(engine::Declaration& declare) { DeclareFromTo<TweenTransform>(declare); }

void TweenPosition::Apply(float factor) { node.localPosition = factor < 1 ? Lerp(from, to, factor) : to; }
void TweenScale::Apply(float factor) { node.localScale = factor < 1 ? Lerp(from, to, factor) : to; }
void TweenRotation::Apply(float factor) { node.localRotation = engine::Quaternion::Euler(Lerp(from, to, factor)); }

void TweenColor::Apply(float factor) {
    for (const Ref<UIWidget>& widget : node.GetAllBelow<UIWidget>()) widget->color = Lerp(from, to, factor);
}
void TweenAlpha::Apply(float factor) {
    for (const Ref<UIWidget>& widget : node.GetAllBelow<UIWidget>()) widget->color.a = engine::Lerp(from, to, factor);
}

void TweenTransform::Apply(float factor) {
    node.SetPosition(Lerp(from->Position(), to->Position(), factor));
    node.SetRotation(Slerp(from->Rotation(), to->Rotation(), factor));
    node.localScale = Lerp(from->localScale, to->localScale, factor);
}

void UIPlayTween::Declare(engine::Declaration& declare) { declare.Field("tweens", &UIPlayTween::tweens); }

void UIPlayTween::Play(bool isForward) {
    if (!IsEnabled()) return;
    for (const Ref<UITweener>& tween : tweens.empty() ? node.GetAllBelow<UITweener>() : tweens) {
        if (tween) tween->Play(isForward);
    }
}
