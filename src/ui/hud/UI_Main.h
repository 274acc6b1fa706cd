// The city's own screen: who the player is, what he has, and the way to everything else.
#pragma once

#include "core/Factory_UI.h"
#include "ui/framework/UI_Base.h"

class UI_Main : public UI_Base {
public:
    void FirstFrame() override;
    void PerFrame() override;

private:
    void Open(ENUM_UI screen);
    void MainUIUpdate();

    float curPercent = 0;  // of the level's experience; the bar follows
};
