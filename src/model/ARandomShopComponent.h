// What the random shop offers the avatar at present.
#pragma once

#include <cstdint>
#include <vector>

#include "data/Shops.h"
#include "model/AGameObj.h"

struct GCRandomShopListResult;

class ARandomShopComponent {
public:
    explicit ARandomShopComponent(const AGameObj& owner);

    const std::vector<CRandomGoodsRef>& curGoods() const { return lCurGoods; }
    void ReceivedGoodsList(const GCRandomShopListResult& pkt);
    /// Seconds until there are new goods; below 0 when they are overdue.
    std::int64_t GetNextRefreshListSecond() const;

private:
    const AGameObj& owner;
    std::vector<CRandomGoodsRef> lCurGoods;
};
