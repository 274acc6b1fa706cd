#include "data/Shops.h"

#include "core/ApiRandom.h"

bool ANormalShopDataLoader::OnAddData(ANormalGoodsData data) {
    const ANormalGoodsData* const added = goods.Add(data.goodsID, std::move(data));
    if (added) dTypedData[added->shopType].push_back(added);
    return added;
}

std::vector<const ANormalGoodsData*> ANormalShopDataLoader::GetCostTypeDatas(int shopType) const {
    const auto* const found = FindIn(dTypedData, shopType);
    return found ? *found : std::vector<const ANormalGoodsData*>();
}

const ANormalGoodsData* ANormalShopDataLoader::GetGoodByItemId(std::int64_t itemId) const {
    for (const ANormalGoodsData& offer : goods) {
        if (offer.itemContentID == itemId && offer.sellNum == 1) return &offer;
    }
    return nullptr;
}

std::vector<const ARandomGoods*> ARandomShopLoader::OnGetRandomGoods(int iLevel, int iNum) const {
    std::vector<const ARandomGoods*> candidates, drawn;
    for (const ARandomGoods& goods : *this) {
        if (goods.sellLevel <= iLevel && goods.appearWeights > 0) candidates.push_back(&goods);
    }
    while (int(drawn.size()) < iNum && !candidates.empty()) {
        std::vector<int> weights;
        for (const ARandomGoods* const goods : candidates) weights.push_back(goods->appearWeights);
        const auto picked = candidates.begin() + ApiRandom::PickByWeight(weights);
        drawn.push_back(*picked);
        candidates.erase(picked);
    }
    return drawn;
}
