// What there is for cookies.
#pragma once

#include "ui/screens/shops/UI_Shop.h"

class UI_CookieShop : public UI_Shop {
public:
    void FirstFrame() override;

private:
    std::vector<const ANormalGoodsData*> Goods() const override;
    void OnGetCookie();
};
