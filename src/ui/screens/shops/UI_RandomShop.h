// The shop of the city: fixed goods in tabs, and those that the server draws for the player every hour.
#pragma once

#include "ui/screens/shops/UI_Shop.h"

enum class EShopType { All, Diamond, Gold, Wing, Prestige, Devil, RandomShop, Cookie };

class UI_RandomShop : public UI_Shop {
public:
    static void Declare(engine::Declaration& declare);
    static void Open(EShopType shop);

    void FirstFrame() override;

private:
    /// Whoever opens the screen says so in the same call.
    void SetDefaultShop(int shop) { curShopType = EShopType(shop); }
    void ToggleShop(EShopType shop);
    std::vector<const ANormalGoodsData*> Goods() const override;
    void Refresh() override;
    void ShowRandomGoods();
    void OnRefreshClick();
    void OnRefresh();

    EShopType curShopType = EShopType::Diamond;
};
