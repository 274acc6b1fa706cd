// After a fight of two camps for their towers: how everybody has done, the winners first, and what it brings.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_PVPTower_End : public UI_Base {
public:
    /// Both buttons leave by that function.
    void ShowResult(const GCPvpTowerResultInform& fight, engine::Binding<> leave);
    void OnShare();

private:
    void ShowCamp(const char* panel, const std::vector<PvpTowerData>& camp);
    void Leave() { leave.Call("leave"); }

    engine::Binding<> leave;
};
