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
        if (offer.itemContentID == itemId && offer.sellNum == 1) return &offer;
    }
    return nullptr;
}

std::vector<const ARandomGoods*> ARandomShopLoader::OnGetRandomGoods(int iLevel, int iNum) const {
    auto candidates =
        FindAll(*this, [&](const ARandomGoods& goods) { return goods.sellLevel <= iLevel && goods.appearWeights > 0; });
    std::vector<const ARandomGoods*> drawn;
    while (int(drawn.size()) < iNum && !candidates.empty()) {
        std::vector<int> weights;
        for (const ARandomGoods* const goods : candidates) weights.push_back(goods->appearWeights);
        const auto picked = candidates.begin() + ApiRandom::PickByWeight(weights);
        drawn.push_back(*picked);
        candidates.erase(picked);
    }
    return drawn;
}
