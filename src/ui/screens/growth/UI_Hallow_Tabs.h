// The other tabs of the holy workshop.
#pragma once

#include "data/Growth.h"
#include "data/Shops.h"
#include "protocol/refinery.h"
#include "ui/screens/growth/UI_Hallow_Panel.h"

/// Gems for wings and holy pieces.
class UI_Hallow_Embed_Ctrl : public UI_Hallow_Panel {
public:
    void Refresh() override;
};

/// Turns a piece into a finer one.
class UI_Hallow_Upgrade_Ctrl : public UI_Hallow_Panel {
public:
    using EResult = GCGodEquipUpgradeResult::EGodEquipUpgradeResult;

    void FirstFrame() override;
    void OnItemSelect(std::int64_t itemID) override;
    void Refresh() override;
    void OnUpgradeCB(EResult result);

private:
    /// Nothing when there is no finer piece.
    const AGEUpgradeData* UpgradeRow() const;
    void OnUpgradeClick();

    std::int64_t upgraded = 0;  // the piece that the server was asked for
};

/// Makes finer materials out of others.
class UI_Hallow_Composite_Ctrl : public UI_Hallow_Panel {
public:
    void FirstFrame() override;
    void OnItemSelect(std::int64_t itemID) override;
    void Refresh() override;

private:
    void OnBtnComposite();
};

/// Sells wings, and what they grow with.
class UI_Hallow_Shop_Ctrl : public UI_Hallow_Panel {
public:
    void FirstFrame() override;
    void Refresh() override;

private:
    void ShowGoods(const Cell& cell, const ANormalGoodsData& goods);
    void OnBtnBuy(int goodsID);
    void OnBuyConfirm(int goodsID);
};
