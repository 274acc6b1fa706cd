#include "ui/screens/shops/UI_CookieShop.h"

#include "engine/Declaration.h"
#include "net/AClientApis.h"
#include "results/Tips.h"
#include "ui/framework/Covers.h"

void UI_CookieShop::Declare(engine::Declaration& declare) {
    declare.Answer("OnAdLoaded", &UI_CookieShop::OnAdLoaded);
    declare.Answer("OnAdFailedToLoad", &UI_CookieShop::OnAdFailedToLoad);
    declare.Answer("OnAdOpening", &UI_CookieShop::OnAdOpening);
    declare.Answer("OnAdStarted", &UI_CookieShop::OnAdStarted);
    declare.Answer("OnAdRewarded", &UI_CookieShop::OnAdRewarded);
    declare.Answer("OnAdClosed", &UI_CookieShop::OnAdClosed);
}

void UI_CookieShop::FirstFrame() {
    OnClick("refreshBtn", &UI_CookieShop::OnGetCookie);
    UI_Shop::FirstFrame();
}

std::vector<const ANormalGoodsData*> UI_CookieShop::Goods() const {
    constexpr int cookieShop = 7;
    return ANormalShopDataLoader::Instance().GetCostTypeDatas(cookieShop);
}

/// They are for watching adverts.
void UI_CookieShop::OnGetCookie() {
    if (!AdvertHelper::Load(node)) return CommonTip("noAdverts");
    UUIWaiting::Create()->AutoDestroy = true;
    ++loadTimes;
}

void UI_CookieShop::OnAdLoaded() {
    UUIWaiting::Close();
    AdvertHelper::Show(node);
}

void UI_CookieShop::OnAdFailedToLoad() {
    constexpr int mostTimes = 5;
    if (loadTimes <= mostTimes) {
        ++loadTimes;
        AdvertHelper::Load(node);
    } else {
        UUIWaiting::Close();
        CommonTip("noAdverts");
    }
}

void UI_CookieShop::OnAdRewarded(const AdvertHelper::Reward& reward) {
    AClientApis::AdsRewardedRequest(reward.name, reward.amount);
}
