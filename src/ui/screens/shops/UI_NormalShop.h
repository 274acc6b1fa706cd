// A stall that has nothing for sale: the city's shop has all there is.
#pragma once

#include "ui/screens/shops/UI_Shop.h"

class UI_NormalShop : public UI_Shop {
    std::vector<const ANormalGoodsData*> Goods() const override { return {}; }
};
