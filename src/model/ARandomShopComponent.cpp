#include "model/ARandomShopComponent.h"

#include "core/InitValueDefs.h"
#include "model/ATimeManagerClient.h"
#include "protocol/shops.h"

ARandomShopComponent::ARandomShopComponent(const AGameObj& owner) : owner(owner) {}

void ARandomShopComponent::ReceivedGoodsList(const GCRandomShopListResult& pkt) {
    lCurGoods.clear();
    for (const auto& [goodsID, bSoldOut, unknownFields] : pkt.lGoodsData) {
        if (auto data = DataSet::Keep(ARandomShopLoader::Instance().FindGoods(goodsID))) {
            lCurGoods.push_back({std::move(data), bSoldOut});
        }
    }
}

std::int64_t ARandomShopComponent::GetNextRefreshListSecond() const {
    return owner.GetInt64ParamValue(ParamNameDefs::RandomShopLastRefreshTime) + InitValueDefs::cRefreshSecond -
           ATimeManagerClient::TotalSeconds();
}
