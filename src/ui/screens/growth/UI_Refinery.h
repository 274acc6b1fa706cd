// The refinery, where what the player wears grows: it is strengthened, set with gems, and sculpted.
#pragma once

#include <memory>

#include "model/AEquip.h"
#include "protocol/refinery.h"
#include "ui/framework/UI_Base.h"

/// One tab, on its panel: what it makes of the chosen piece.
class UI_Refinery_Base : public UI_Page {
public:
    /// Shows the piece as it is now, or that there is none.
    virtual void SetEquip(const std::shared_ptr<AEquip>&) {}
    /// There is something to do for that piece now, and the player can pay for it.
    virtual bool CanGrow(const AEquip&) const { return false; }
};

class UI_Refinery : public UI_Base {
public:
    enum class ERefinery { Strenghthen, Embed, Sculpture };

    void FirstFrame() override;

private:
    void OpenTab(ERefinery tab);
    void Choose(std::int64_t itemID);
    void Refresh();
    void ShowPiece(const Cell& row, const AEquip& equip);
    void OnStrengBack(GCStrenghthenResult::EResult result);

    UI_Refinery_Base& Tab() const;

    ERefinery eRefinery = ERefinery::Strenghthen;
    std::shared_ptr<AEquip> selectedEquip;
};
