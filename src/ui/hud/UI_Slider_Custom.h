// The life of a boss, in six layers of one colour each: the bar shows the uppermost one, and the next one behind it.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Slider_Custom : public UI_Page {
public:
    float MaxHp() const { return maxHp; }
    /// Begins anew, with all layers.
    void SetMaxHp(float hp);
    void SetSliderValue(float hp);

private:
    static constexpr int allLayers = 6;

    float maxHp = 1;
    int layers = allLayers;  // those that are left; none comes back
};
