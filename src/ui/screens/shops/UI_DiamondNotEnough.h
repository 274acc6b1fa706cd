// Tells that there are too few diamonds, and leads to more.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_DiamondNotEnough : public UI_Base {
public:
    void FirstFrame() override { OnClick("Buttons_quip01", &UI_DiamondNotEnough::OnOpenCharge); }

private:
    void OnOpenCharge();
};
