// Buys on the spot what the player lacks: items of the shops, or further runs of elite and devil levels.
#pragma once

#include "core/Events.h"
#include "data/Shops.h"
#include "ui/framework/Prices.h"

class UI_FastBuy : public UI_Base {
public:
    static void Declare(engine::Declaration& declare);

    /// Offers what is missing of so many.
    static void Offer(int itemID, int needed);

    void FirstFrame() override;

    /// A further offer takes the place of the one that is shown.
    void RefreshUIWithData(const FastBuyEvent& offer);

private:
    struct Runs;
    static const Runs* RunsOf(FastBuyEvent::BuyType type);

    void OfferRuns(const Runs& offered);
    /// False when nobody sells it.
    bool OfferItem(int itemID);
    void OnNumChange();
    void OnBuy();

    const Runs* runs = nullptr;  // nothing for items
    int goodsID = 0;
    Price price{int(EMoneyType::Diamond), 0};  // of one
};
