// Before a fight of two camps for their towers: what the player has won so far, and who will fight beside him and
// against him.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_PVPTower : public UI_Base {
public:
    /// The way in: false, and the player is told why, unless such fights begin now.
    static bool Open();

    void FirstFrame() override;

private:
    void ShowMe();
    void OnMatchResult();
    void ShowCamps(const std::vector<int>& mates, const std::vector<int>& enemies);
    void ShowCamp(const char* panel, const std::vector<int>& professions);

    void OnMatch();
    void Ask();
    void ToRandom();
    void OnRefused();
    void OnPvPTowerStart();
    void CloseTowerUI();

    std::vector<Cell> unknown;  // who is still to be found
    std::size_t dots = 0;
};
