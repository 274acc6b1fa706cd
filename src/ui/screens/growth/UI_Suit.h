// The weapons that a character can show: which are his, what each adds, and what the others still need.
#pragma once

#include "data/Suits.h"
#include "protocol/bag.h"
#include "ui/framework/UI_Base.h"

class UI_Suit : public UI_Base {
public:
    void FirstFrame() override;

    /// Opens the shop or the level where the item is to be had; false when there is none.
    static bool GoTo(int itemID);
    /// All of them at once, for a layout with the list "01Table_Equip".
    void InitWeaponList();

private:
    /// The chosen one, or a neighbour of it in the ring; nothing when there are none.
    const ASuitData* Suit(int away = 0) const;
    void Turn(int by);
    void Choose(int suitID);
    void ShowEntering(int by, engine::Node& page);
    void ShowPage(engine::Node& page, const ASuitData& suit);
    void RefreshUI();
    void ShowStats(const ASuitData& suit);
    void ShowPieces(const ASuitData& suit, bool isOwned);

    /// Wears the suit when it is his; otherwise completes it, if all its parts are there.
    void OnValidateClick();
    void OnRecastClick();
    void OnPiece(int itemID);
    void OnGoTo(int itemID);
    void ValidateCallback();
    void EquipSuitCB();
    void CompositeCB(GCCompositeResult::EResult result);

    std::vector<int> suitList;
    int centerIdx = 0;
};
