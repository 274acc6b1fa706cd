// The goods that the local server draws for a player.
#include <set>

#include "data/Shops.h"
#include "protocol/shops.h"
#include "server/RulesTest.h"

namespace {

class RandomShop : public RulesTest {
protected:
    std::vector<int> Offered() { return Ids(caller.Ask(CGRandomShopListRequest{})); }
    static std::vector<int> Ids(const GCRandomShopListResult& list) {
        std::vector<int> ids;
        for (const auto& goods : list.lGoodsData) ids.push_back(goods.goodsID);
        return ids;
    }
    int SoldOut() {
        const auto list = caller.Ask(CGRandomShopListRequest{});
        return int(std::ranges::count_if(list.lGoodsData, [](const auto& goods) { return goods.bSoldOut; }));
    }
};

TEST_F(RandomShop, EachOfSixGoodsIsSoldOnce) {
    using enum GCRandomShopBuyResult::EResult;
    const std::vector<int> offered = Offered();
    EXPECT_EQ(std::set(offered.begin(), offered.end()).size(), 6u);
    EXPECT_EQ(Offered(), offered);
    Give("Money 0, Gold 0");
    for (const int id : offered) {
        const ARandomGoods& goods = *ARandomShopLoader::Instance().FindGoods(id);
        EXPECT_EQ(caller.Ask(CGRandomShopBuyRequest{id}).eResult, goods.costType == 1 ? NotEnoughMoney : NotEnoughGold);
    }
    EXPECT_EQ(SoldOut(), 0);
    Give("Money 1000, Gold 200000");
    for (const int id : offered) {
        const ARandomGoods& goods = *ARandomShopLoader::Instance().FindGoods(id);
        const int before = Me().Count(goods.itemContentID);
        EXPECT_EQ(caller.Ask(CGRandomShopBuyRequest{id}).eResult, Success);
        EXPECT_EQ(caller.Ask(CGRandomShopBuyRequest{id}).eResult, SellOut);
        EXPECT_EQ(Me().Count(goods.itemContentID), before + goods.sellNum);
    }
    EXPECT_EQ(SoldOut(), 6);
    for (const int id : {0, -1, 999}) EXPECT_EQ(caller.Ask(CGRandomShopBuyRequest{id}).eResult, SystemError);
}

TEST_F(RandomShop, NewGoodsComeForDiamondsAndEveryHour) {
    const auto buyOne = [&] {
        Give("Money 1000, Gold 200000");
        caller.Ask(CGRandomShopBuyRequest{Offered().front()});
        EXPECT_EQ(SoldOut(), 1);
    };
    buyOne();
    Give("Money 9");
    EXPECT_FALSE(caller.Ask(CGRandomShopRefreshListRequest{}).bOK);
    EXPECT_EQ(SoldOut(), 1);
    Give("Money 10");
    EXPECT_TRUE(caller.Ask(CGRandomShopRefreshListRequest{}).bOK);
    EXPECT_FALSE(caller.Ask(CGRandomShopRefreshListRequest{}).bOK) << "he has paid";
    EXPECT_EQ(SoldOut(), 0);

    buyOne();
    const std::size_t told = caller.Pushed<GCRandomShopListResult>().size();
    JumpAhead(3601);
    while (caller.Pushed<GCRandomShopListResult>().size() == told) Caller::Listen();
    EXPECT_EQ(Ids(caller.Pushed<GCRandomShopListResult>().back()), Offered());
    EXPECT_EQ(SoldOut(), 0);
}

}  // namespace
