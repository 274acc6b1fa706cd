#include "ui/screens/shops/UI_CookieShop.h"

#include "results/Tips.h"

void UI_CookieShop::FirstFrame() {
    OnClick("refreshBtn", &UI_CookieShop::OnGetCookie);
    UI_Shop::FirstFrame();
}

std::vector<const ANormalGoodsData*> UI_CookieShop::Goods() const {
    constexpr int cookieShop = 7;
    return ANormalShopDataLoader::Instance().GetCostTypeDatas(cookieShop);
}

/// They are for watching adverts, which nobody provides here.
void UI_CookieShop::OnGetCookie() { CommonTip("noAdverts"); }
