// A tab of the holy workshop, on its panel: what it makes of the piece or material that was chosen for it.
#pragma once

#include <memory>

#include "model/AEquip.h"
#include "ui/framework/Items.h"

class UI_Hallow_Panel : public UI_Page {
public:
    /// A piece; of materials, their kind; 0 for none.
    std::int64_t SelectedItemId() const { return selectedItemId; }
    virtual void OnItemSelect(std::int64_t itemID);
    /// Shows the chosen one as it is now.
    virtual void Refresh() {}

    /// How a piece looks in a cell: its own quality, and the level it has reached.
    static ItemLook LookOf(const AEquip& piece);

protected:
    /// Nothing when none is chosen.
    std::shared_ptr<AEquip> SelectedEquip() const;
    /// Fills a part ItemLine; without an item it is empty.
    void ShowLine(std::string_view name, const AContentBase* item, const ItemLook& look, const std::string& note = "");
    /// The chosen piece, or what to do while there is none.
    void ShowSelected(std::string_view name, const std::string& note = "");
    void OpenShopOfWings();

private:
    std::int64_t selectedItemId = 0;
};
