#include "rules/RandomShop.h"

#include "Clock.h"
#include "Rules.h"
#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "data/Shops.h"
#include "protocol/shops.h"
#include "rules/ActivePoints.h"
#include "rules/Currency.h"

using namespace ParamNameDefs;
using nlohmann::json;

namespace {

constexpr const char* goodsNotes = "randomGoods";  // [{"id": 3, "soldOut": false}, …]

bool IsDue(const Avatar& avatar) {
    return !avatar.notes.contains(goodsNotes) ||
           Now() >= avatar.GetInt64ParamValue(RandomShopLastRefreshTime) + InitValueDefs::cRefreshSecond;
}

void Draw(Avatar& avatar) {
    constexpr int count = 6;
    std::vector<int> all;
    for (const ARandomGoods& goods : ARandomShopLoader::Instance()) all.push_back(goods.goodsID);
    json drawn = json::array();
    for (const int place : ApiRandom::GetRandom(0, int(all.size()) - 1, count)) {
        drawn.push_back({{"id", all[std::size_t(place)]}, {"soldOut", false}});
    }
    avatar.notes[goodsNotes] = std::move(drawn);
    avatar.SetParamValue(RandomShopLastRefreshTime, Now());
}

GCRandomShopListResult GoodsOf(const Avatar& avatar) {
    GCRandomShopListResult list;
    for (const json& goods : avatar.notes.at(goodsNotes))
        list.lGoodsData.push_back({goods.at("id"), goods.at("soldOut")});
    return list;
}

GCRandomShopListResult RandomShopList(Player& player, const CGRandomShopListRequest&) {
    if (IsDue(player.avatar)) Draw(player.avatar);
    return GoodsOf(player.avatar);
}

GCRandomShopRefreshListResult RandomShopRefreshList(Player& player, const CGRandomShopRefreshListRequest&) {
    if (!player.Pay(Money, InitValueDefs::RandomShopRefreshPrice)) return {false};
    Draw(player.avatar);
    player.Push(GoodsOf(player.avatar));
    ActivePoints::Done(player, EActivePointBehavior::RefreshBlackMarket);
    return {true};
}

GCRandomShopBuyResult RandomShopBuy(Player& player, const CGRandomShopBuyRequest& request) {
    using enum GCRandomShopBuyResult::EResult;
    json& offers = player.avatar.notes[goodsNotes];
    const auto offer = std::ranges::find_if(offers, [&](const json& each) { return each.at("id") == request.goodsID; });
    const ARandomGoods* const goods = ARandomShopLoader::Instance().FindGoods(request.goodsID);
    if (!goods || offer == offers.end()) return {SystemError};
    if (offer->at("soldOut")) return {SellOut};
    const auto currency = CurrencyOf<GCRandomShopBuyResult::EResult>(goods->costType);
    if (!currency) return {SystemError};
    if (player.avatar.GetInt64ParamValue(currency->purse) < goods->costPrice) return {currency->shortage};
    if (!player.AddItem(goods->itemContentID, goods->sellNum)) return {BagFull};
    player.Pay(currency->purse, goods->costPrice);
    (*offer)["soldOut"] = true;
    player.Push(GCGameMessage{"goumaichenggong"});
    return {Success};
}

const Rules randomShopRules{RandomShopList, RandomShopRefreshList, RandomShopBuy};

}  // namespace

void RandomShop::Tick() {
    for (const auto& [id, player] : Player::All()) {
        Avatar& avatar = player->avatar;
        // When the clock was set back, the hour of his goods begins anew: he may have paid for them.
        const std::int64_t drawn = avatar.GetInt64ParamValue(RandomShopLastRefreshTime);
        if (drawn > Now()) avatar.SetParamValue(RandomShopLastRefreshTime, Now());
        // Who has never been there gets his goods when he comes.
        if (!avatar.notes.contains(goodsNotes) || !IsDue(avatar)) continue;
        Draw(avatar);
        Player::TellChanges();
        player->Push(GoodsOf(avatar));
    }
}
