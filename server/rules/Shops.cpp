// The shops.
#include "data/Shops.h"

#include "Rules.h"

using namespace ParamNameDefs;

namespace {

using NormalResult = GCNormalShopBuyResult::EResult;

struct Currency {
    int costType;
    ParamName purse;
    NormalResult shortage;
};
const Currency currencies[] = {{1, Money, NormalResult::NotEnoughMoney},
                               {2, Gold, NormalResult::NotEnoughGold},
                               {3, Prestige, NormalResult::NotEnoughPrestige},
                               {7, Cookie, NormalResult::NotEnoughCookie}};

GCNormalShopBuyResult NormalShopBuy(Player& player, const CGNormalShopBuyRequest& request) {
    using enum NormalResult;
    constexpr int most = 9999;  // at once
    Avatar& avatar = player.avatar;
    const ANormalGoodsData* const goods = ANormalShopDataLoader::Instance().OnGetData(request.goodsID);
    if (!goods || request.count < 1 || request.count > most) return {Fail};
    if (goods->occupation != 0 && goods->occupation != avatar.GetContentID()) return {Fail};

    const std::int64_t price = std::int64_t(goods->costPrice) * request.count;
    const auto currency = std::ranges::find(currencies, goods->costType, &Currency::costType);
    const bool isMoney = currency != std::end(currencies);
    if (isMoney && avatar.GetInt64ParamValue(currency->purse) < price) return {currency->shortage};
    if (!isMoney && avatar.inventoryComponentClient.GetItemCountsByItemID(goods->costType) < price) {
        return {NotEnoughItem};
    }
    if (!player.AddItem(goods->itemContentID, goods->sellNum * request.count)) return {FullBag};
    if (isMoney) {
        player.Pay(currency->purse, price);
    } else {
        player.TakeItem(goods->costType, int(price));
    }
    return {Success};
}

const Rules rules{NormalShopBuy};

}  // namespace
