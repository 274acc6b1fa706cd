// One part of a suit: what it is good for, and how to get it.
#pragma once

#include "ui/framework/UI_Base.h"

class UI_Suit_ItemUnlock : public UI_Base {
public:
    // Set by whoever opens it.

    int ItemId = 0, SuitId = 0;

    void FirstFrame() override;

private:
    void Refresh();
    /// As many of it as the suit needs.
    bool IsHeld() const;
    /// What the missing part can be made of; true when all of that is there.
    bool ShowRecipe();
    void OnUnlock();
    void CompleteSuit();
    void OnGoTo(int itemID);
};
