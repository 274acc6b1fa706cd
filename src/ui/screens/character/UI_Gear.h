// What the bag and the character's screen share: what the player wears, his figure, or the holy equipment in its place,
// and his numbers.
#pragma once

#include "model/AAvatarClient.h"
#include "ui/framework/Items.h"

class UI_Gear : public UI_Base {
public:
    void FirstFrame() override;

protected:
    /// After any change of the player's parameters.
    virtual void Refresh();
    /// In place of the figure, or the figure again.
    virtual void ShowHoly(bool isShown);

    /// In its cell; a piece of equipment with the quality that it has by now.
    static void ShowPiece(const Cell& cell, std::int64_t itemID, const AContentBase& item, int count = 0);
    /// Gives what the tip is about. `source` is 1 for what lies in the bag.
    static engine::Ref<Data_Item> OpenTip(std::int64_t itemID, const AContentBase& item, int source);

private:
    void ShowWorn(const Cell& cell, EEquipType place, bool isOpen = true);
    void ShowHolyGear();
    void OnWorn(EEquipType place);
    void Dress();
    void OnShenqiStren();
    void OnShowChenghao();
    void ShowTitle();
    void OnShowTitles();

    std::int64_t shownWing = 0, shownFashion = 0;  // on the figure
};
