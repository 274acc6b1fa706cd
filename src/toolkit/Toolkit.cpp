#include "toolkit/Toolkit.h"

#include "engine/Collider.h"
#include "engine/Template.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UIGrid.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"

void RegisterToolkit() {
    using engine::TypeOf;
    engine::RegisterComponents({&TypeOf<TweenAlpha>(), &TypeOf<TweenColor>(), &TypeOf<TweenPosition>(),
                                &TypeOf<TweenRotation>(), &TypeOf<TweenScale>(), &TypeOf<TweenTransform>(),
                                &TypeOf<UICamera>(), &TypeOf<UIPlayTween>()});
    engine::RegisterElement("panel", {&TypeOf<UIPanel>(), &TypeOf<UISprite>()});
    engine::RegisterElement("label", {&TypeOf<UILabel>()});
    engine::RegisterElement("sprite", {&TypeOf<UISprite>()});
    engine::RegisterElement("button", {&TypeOf<UISprite>(), &TypeOf<engine::BoxCollider>()});
    engine::RegisterElement("grid", {&TypeOf<UIGrid>()});
}
