/*
 * Finds fixed goods by shop or item and draws random goods by weight. A fixed offer is stored
 * once, and the list of its shop only points to it, so stored rows must not move.
 */
#include "data/Shops.h"

#include "core/ApiRandom.h"

bool ANormalShopDataLoader::OnAddData(ANormalGoodsData data) {
    const ANormalGoodsData* const added = goods.Add(data.goodsID, std::move(data));
    if (added) dTypedData[added->shopType].push_back(added);
    return added;
}

std::vector<const ANormalGoodsData*> ANormalShopDataLoader::GetCostTypeDatas(int shopType) const {
    return ValueIn(dTypedData, shopType);
}

const ANormalGoodsData* ANormalShopDataLoader::GetGoodByItemId(std::int64_t itemId) const {
    for (const ANormalGoodsData& offer : goods) {
        // An offer of five for one price is passed over even when the item is right.
        if (offer.itemContentID == itemId && offer.sellNum == 1) return &offer;
    }
    return nullptr;
}

std::vector<const ARandomGoods*> ARandomShopLoader::OnGetRandomGoods(int iLevel, int iNum) const {
    // Goods above the level or without weight are out before the draw.
    return ApiRandom::DrawByWeight(
        FindAll(*this, [&](const ARandomGoods& goods) { return goods.sellLevel <= iLevel && goods.appearWeights > 0; }),
        iNum, &ARandomGoods::appearWeights);
}
