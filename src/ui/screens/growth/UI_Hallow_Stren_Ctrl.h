// Strengthens a wing or a holy piece: what the next level takes and brings, how likely it is, and whether it came.
#pragma once

#include <optional>

#include "data/Growth.h"
#include "protocol/refinery.h"
#include "ui/screens/growth/UI_Hallow_Panel.h"

class UI_Hallow_Stren_Ctrl : public UI_Hallow_Panel {
public:
    using EResult = GCGodEquipStrengthenResult::EGodEquipStrengthenResult;

    void FirstFrame() override;
    void Refresh() override;
    void OnStrenCB(EResult result) { lastResult = result; }

private:
    /// Nothing at the top, or without a piece.
    const AGEStrengthenData* NextStep() const;
    void ShowGains(const AGEStrengthenData* next);
    /// What is used up; an id of 0 for nothing.
    void ShowNeeded(std::string_view name, int itemID, int count);
    void ShowRate();
    void OnStrenClick();
    engine::Routine Run();

    std::optional<EResult> lastResult;  // of the attempt that runs
    bool isRunning = false;             // until the player has seen what came of it
};
