// Controls that wait for the tutorial to introduce them.
#pragma once

#include "engine/Component.h"
#include "engine/Node.h"

/// Hides its control by moving it far away: others close the gap, and its screen may go on binding it.
class UI_HidebyZ : public engine::Behaviour {
public:
    /// For good.
    void ResetPos();

    void Created() override;

private:
    float InitPosZ = 0;
};

/// On the city's screen: hides what no mission has opened yet.
class NewGuide_MainUI : public engine::Behaviour {
public:
    void FirstFrame() override;

private:
    void OnTaskAccept();
    void ShowOpened();
};
