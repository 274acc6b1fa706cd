/*
 * Splits a life total into equal layers and drops the emptied ones. SetMaxHp comes first, since
 * the layer size follows from it.
 */
#include "ui/hud/UI_Slider_Custom.h"

#include <fmt/format.h>

#include "toolkit/UIControls.h"

void UI_Slider_Custom::SetMaxHp(float hp) {
    maxHp = std::max(hp, 1.f);
    layers = allLayers;
    SetSliderValue(hp);
}

void UI_Slider_Custom::SetSliderValue(float hp) {
    const float layer = maxHp / allLayers;
    // With maxHp 600, hp 350 gives 250 / 100 = 2 lost; 4 remain, and the bar shows 3.5 - 3 = 0.5.
    const int lost = int(layer * float(layers) - hp) / std::max(int(layer), 1);
    layers = std::max(layers - std::max(lost, 0), 0);
    const auto color = [](int number) { return fmt::format("Blood0{}", number); };
    node.Get<UISlider>()->SetValue(layers > 0 ? hp / layer - float(layers - 1) : 0);
    if (layers > 0) SetSprite("Foreground", color(layers));
    Show("Background", layers > 1);
    if (layers > 1) SetSprite("Background", color(layers - 1));
    SetText("LabelLeftNum", fmt::format("X{}", std::max(layers, 1)));
    SetText("Thumb", fmt::format("{:.1f}%", hp / maxHp * 100));
}
