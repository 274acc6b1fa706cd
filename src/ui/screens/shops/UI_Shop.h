// What the shops share: pages of goods, and the way from a tap on one to its purchase.
#pragma once

#include "data/Shops.h"
#include "ui/framework/Prices.h"

class UI_Shop : public UI_Base {
public:
    void FirstFrame() override;

protected:
    struct Offer {
        int goodsID, itemContentID, count;
        std::string name;
        Price price;
        bool isRandom = false;  // one of those that the server has drawn for the player
    };

    virtual std::vector<const ANormalGoodsData*> Goods() const = 0;
    virtual void Refresh();
    void ShowOffer(const Cell& cell, const Offer& offer);

private:
    void OnClickGoods(int itemContentID);
    void OnBuy(const Offer& offer);
    void DoBuy(const Offer& offer);
};
