// The shops.
#include "data/Shops.h"

#include "Rules.h"
#include "protocol/gifts.h"
#include "protocol/shops.h"
#include "rules/Currency.h"

using namespace ParamNameDefs;

namespace {

GCNormalShopBuyResult NormalShopBuy(Player& player, const CGNormalShopBuyRequest& request) {
    using enum GCNormalShopBuyResult::EResult;
    constexpr int most = 9999;  // no bag holds more
    Avatar& avatar = player.avatar;
    const ANormalGoodsData* const goods = ANormalShopDataLoader::Instance().OnGetData(request.goodsID);
    if (!goods || request.count < 1 || !goods->IsFor(avatar.GetContentID())) return {Fail};
    if (request.count > most) return {FullBag};

    const std::int64_t price = std::int64_t(goods->costPrice) * request.count;
    const auto currency = CurrencyOf<GCNormalShopBuyResult::EResult>(goods->costType);
    if (currency && avatar.GetInt64ParamValue(currency->purse) < price) return {currency->shortage};
    if (!currency && avatar.inventoryComponentClient.GetItemCountsByItemID(goods->costType) < price) {
        return {NotEnoughItem};
    }
    if (!currency) player.TakeItem(goods->costType, int(price));  // which may make room
    if (!player.AddItem(goods->itemContentID, goods->sellNum * request.count)) {
        if (!currency) player.AddItem(goods->costType, int(price));
        return {FullBag};
    }
    if (currency) player.Pay(currency->purse, price);
    player.Push(GCGameMessage{"goumaichenggong"});  // the client leaves it to the server
    return {Success};
}

/// How much an advert brings is for the server to say, and how often.
GCAdsRewardedResult AdsRewarded(Player& player, const CGAdsRewardedRequest&) {
    using enum GCAdsRewardedResult::EResult;
    constexpr int cookies = 5, mostOfDay = 4;
    Avatar& avatar = player.avatar;
    nlohmann::json& watched = avatar.notes["advertsWatched"];
    if (avatar.StartsDay("advertDay")) watched = 0;
    if (watched >= mostOfDay) {
        player.Push(GCGameMessage{"noMoreAdverts"});  // the client leaves it to the server
        return {Failed};
    }
    watched = watched.get<int>() + 1;
    avatar.AddParamValue(Cookie, cookies, true);
    return {Success};
}

const Rules shopsRules{NormalShopBuy, AdsRewarded};

}  // namespace
