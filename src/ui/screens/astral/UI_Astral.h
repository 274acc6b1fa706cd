// Astral stones: they are drawn for gold or diamonds, worn, merged, and bought for star points.
#pragma once

#include "data/Astral.h"
#include "model/AAstralComponent.h"
#include "results/AstralUpdateEvent.h"
#include "ui/framework/UI_Base.h"

class UI_Astral : public UI_Base {
public:
    void FirstFrame() override;

    /// The player has let the stone go over another place.
    void OnDrop(const AAstral& stone, int position);

private:
    // Drawing.
    void OnAstralGold();
    void OnAstralDiamond();
    void OnAutoGenerate();
    void DrawMany();
    void OnAutoCompound(EOTUpgradeType where);
    void OnMerge(EOTUpgradeType where);
    void RefreshAstralLevel();
    void OnAstralUpdate(const AstralUpdateEvent& event);
    void OnTweenFxFinished();

    // Places.
    void Refresh();
    void ShowPlace(const Cell& cell, int position);
    void AstralUpgradeConfirm();

    // What there is to know of a stone.
    void OnItemClick(int position);
    void OnPickup(int position);
    void ShowPopup(const AAstral& stone);
    void OnBtnClose() { Hide("TipsPanel"); }
    void OnBtnDepot();

    // The shop.
    void RefreshShopDatas();
    void OnBtnBuy(int productID);
    void OnGoodsClick(int astralID);

    int step = 1;           // of the ladder, as it was shown last
    AAstral shown;          // in the popup
    AAstral grows, usedUp;  // once the player has agreed to it
};
