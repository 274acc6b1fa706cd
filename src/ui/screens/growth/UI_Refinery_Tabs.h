// The three tabs of the refinery.
#pragma once

#include "protocol/refinery.h"
#include "ui/screens/growth/UI_Refinery.h"

/// What strengthening changes, once or as often as the player's level allows.
class UI_Refinery_Stren_Ctr : public UI_Refinery_Base {
public:
    void SetEquip(const std::shared_ptr<AEquip>& equip) override;
    bool CanGrow(const AEquip& equip) const override;

private:
    void ShowStats(const AEquip& equip, EPropQuality quality, int level);
    void StrengthClick(std::int64_t itemID);
    void Strength10Click(std::int64_t itemID, int count);
};

/// The gems of the piece, and those that can take their place.
class UI_Refinery_Embed_Ctr : public UI_Refinery_Base {
public:
    void SetEquip(const std::shared_ptr<AEquip>& equip) override;
    bool CanGrow(const AEquip& equip) const override;
};

/// Sculptures raise all stats of a piece, for runes and gold or for diamonds.
class UI_Refinery_Sculpture_Ctr : public UI_Refinery_Base {
public:
    void SetEquip(const std::shared_ptr<AEquip>& equip) override;
    bool CanGrow(const AEquip& equip) const override;

private:
    void ShowCosts(const AEquip& equip);
    void OnSculpture(CGSculptureRequest::ESculptureType type, std::int64_t itemID, int count);
    void TellGold();
};
