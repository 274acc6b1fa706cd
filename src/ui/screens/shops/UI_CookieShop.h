// What there is for cookies, and the way to more of them.
#pragma once

#include "core/Sdk.h"
#include "ui/screens/shops/UI_Shop.h"

class UI_CookieShop : public UI_Shop {
public:
    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;

private:
    std::vector<const ANormalGoodsData*> Goods() const override;
    void OnGetCookie();

    // What the provider of adverts says.

    void OnAdLoaded();
    void OnAdFailedToLoad();
    void OnAdOpening() {}
    void OnAdStarted() {}
    void OnAdRewarded(const AdvertHelper::Reward& reward);
    void OnAdClosed() {}

    int loadTimes = 0;  // taps on the button, and adverts that couldn't be loaded
};
