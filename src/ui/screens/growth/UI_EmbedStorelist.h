// The gem slots of a piece of equipment: what is in each, what can go in next, and the button that sets it. The part
// GemSlots has the rows for it.
#pragma once

#include <memory>

#include "model/AEquip.h"
#include "ui/framework/UI_Base.h"

class UI_EmbedStorelist : public UI_Page {
public:
    /// Without a piece there are no slots.
    void SetEquip(const std::shared_ptr<AEquip>& equip);

private:
    void ShowSlot(const Cell& row, const AEquip& equip, const GemSlot& slot);
    void OnEmbed(std::int64_t equipID, int slot, int gemID);
};
