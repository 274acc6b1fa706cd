#include "toolkit/Toolkit.h"

#include "engine/Collider.h"
#include "engine/Template.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UIFigure.h"
#include "toolkit/UIInput.h"
#include "toolkit/UILayout.h"
#include "toolkit/UISample.h"
#include "toolkit/UIScrollView.h"
#include "toolkit/UIText.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"

using engine::TypeOf;

namespace {

/// Kinds of nodes, and what each of them is made of.
void RegisterElements() {
    const auto *const sprite = &TypeOf<UISprite>(), *const box = &TypeOf<engine::BoxCollider>();
    const auto *const button = &TypeOf<UIButton>(), *const label = &TypeOf<UILabel>();
    engine::RegisterElement("panel", {&TypeOf<UIPanel>(), sprite});
    engine::RegisterElement("label", {label});
    engine::RegisterElement("sprite", {sprite});
    engine::RegisterElement("texture", {&TypeOf<UITexture>()});
    engine::RegisterElement("button", {sprite, button, box});
    engine::RegisterElement("toggle", {sprite, &TypeOf<UIToggle>(), button, box});
    engine::RegisterElement("slider", {sprite, &TypeOf<UISlider>(), box});
    engine::RegisterElement("progress", {sprite, &TypeOf<UISlider>()});
    engine::RegisterElement("input", {sprite, &TypeOf<UIInput>(), box});
    engine::RegisterElement("popup", {sprite, &TypeOf<UIPopupList>(), button, box});
    engine::RegisterElement("textlist", {sprite, &TypeOf<UITextList>(), box});
    engine::RegisterElement("scroll", {&TypeOf<UIPanel>(), &TypeOf<UIScrollView>()});
    engine::RegisterElement("scrollbar", {sprite, &TypeOf<UIScrollBar>()});
    engine::RegisterElement("spin", {sprite, &TypeOf<UISpinWithMouse>(), box});
    engine::RegisterElement("grid", {&TypeOf<UIGrid>()});
    engine::RegisterElement("table", {&TypeOf<UITable>()});
}

}  // namespace

void RegisterToolkit() {
    engine::RegisterComponents({&TypeOf<TweenAlpha>(), &TypeOf<TweenColor>(), &TypeOf<TweenPosition>(),
                                &TypeOf<TweenRotation>(), &TypeOf<TweenScale>(), &TypeOf<TweenTransform>(),
                                &TypeOf<UICamera>(), &TypeOf<UIPlayTween>()});
    RegisterElements();
    // Attributes that bring a component with them.
    for (const char* name : {"anchor", "edge", "dock"}) engine::RegisterAttribute(name, TypeOf<UIAnchor>());
    for (const char* name : {"shows", "hides", "plays"}) engine::RegisterAttribute(name, TypeOf<UIReaction>());
    engine::RegisterAttribute("sample", TypeOf<UISample>());
    engine::RegisterAttribute("stage", TypeOf<UIFigure>());
    engine::RegisterParts("Prefabs/UI/Parts");
}
