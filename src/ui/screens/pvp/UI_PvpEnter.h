// The ways to fight other players, and how often each is open today.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_PvpEnter : public UI_Base {
public:
    void FirstFrame() override;

private:
    void ShowMe();
    void OnArena();
    void OnArenresult();
    void OnTower();
    void GoTo(int screen);
};
