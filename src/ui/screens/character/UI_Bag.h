// The bag beside what the player wears: looking at things, selling them, sorting them, and buying more room.
#pragma once

#include "ui/screens/character/UI_Gear.h"

/// Tells of a finger that stays on the node for two seconds. Its end is no click then.
class UI_LongPress : public engine::Behaviour, public IPressable {
public:
    engine::Binding<> onLongPress;

    void OnPress(bool isDown) override;

private:
    bool CallsOnRealTime() const override { return true; }
    void Tell();

    bool isTold = false;
};

/// A cell's node has the id of the kind of item in it as its name, so that the tutorial finds it.
class UI_Bag : public UI_Gear {
public:
    void FirstFrame() override;

private:
    void ShowHoly(bool isShown) override;
    void ShowBag();
    void ShowCell(const Cell& cell, int place);
    void OnShowParam();
    void OnSale();
    void OnSort();

    void OnItem(int position);
    void OnHeld(int position);
    void OnLocked(int position);
    void UnlockCell(int position);

    bool isHolyOnly = false;  // the bag shows nothing else
    bool bOnSale = false;     // a tap on an item sells it
};
