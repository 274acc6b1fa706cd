// The stats of a suit, which the player can draw anew, lock while he does, and get more of.
#pragma once

#include "data/Suits.h"
#include "model/ASuitComponent.h"
#include "ui/framework/UI_Base.h"

class UI_Suit_RecastCtrl : public UI_Base {
public:
    int SuitId = 0;  // set by whoever opens it

    void FirstFrame() override;

private:
    using Stats = ASuitComponent::Stats;

    const ASuitData* Suit() const { return ASuitDataLoader::Instance().FindSuitDataByContent(SuitId); }
    Stats Saved() const;
    Stats Drawn() const;
    /// By their places, in order.
    std::vector<int> LockedRows() const;

    void Refresh();
    void ShowCosts();
    void OnLock(int place);
    void OnUnlockClick();
    void OnConfirmUnlock();
    void OnRoll(bool withStones);
    void OnSave();
    void Save();
};
