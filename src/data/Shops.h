// What the shops sell: fixed goods, and those that the server offers each player anew.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/DataSet.h"

/// What goods are paid with. Any other number is the content id of an item.
enum class EMoneyType { Diamond = 1, Gold, Prestige, AstralPoint = 5, Cookie = 7 };

/// What money and items are spent on, as servers keep their books.
namespace ConsumeTypeDefs {

enum class EConsumeType {
    Default,
    Energy,
    RandomShopping,
    RefreshRandomShop,
    Embed,
    ExchangeGold,
    NormalShop,
    Astral,
    SkillStrength,
    Sculpture,
    Strenghth,
    WorldBossRevive,
    WorldBossBuyBuff,
    ArenaBuyNum,
    Revive,
    RushLevelAcc,
    ResetTower,
    DoubleTowerReward,
    RushTowerAcc,
    UnlockBag,
    DailyMissionRefresh,
    RestoreInBattle,
    GodEquipStrengthen,
    GodEquipUpgrade,
    PVPBuyHonorFight
};
enum class EPropUseType { Default, Sculpture, Use, Embed };

}  // namespace ConsumeTypeDefs

struct ANormalGoodsData {
    int goodsID = 0;
    std::string goodsName;
    int itemContentID = 0;
    int costType = 0;  // an EMoneyType or an item
    int costPrice = 0;
    int sellNum = 0;  // items for one price
    int shopType = 0;
    int occupation = 0;  // 0: for everybody

    bool IsFor(int profession) const { return occupation == 0 || occupation == profession; }
};
class ANormalShopDataLoader : public Registry<ANormalShopDataLoader> {
public:
    bool OnAddData(ANormalGoodsData data);
    const ANormalGoodsData* OnGetData(int iGoodsID) const { return goods.Find(iGoodsID); }
    /// Of one shop, in the order of the table.
    std::vector<const ANormalGoodsData*> GetCostTypeDatas(int shopType) const;
    const Rows<ANormalGoodsData>& AllData() const { return goods; }
    /// The first offer of exactly one of that item.
    const ANormalGoodsData* GetGoodByItemId(std::int64_t itemId) const;

private:
    Rows<ANormalGoodsData> goods;
    std::unordered_map<int, std::vector<const ANormalGoodsData*>> dTypedData;
};

struct ARandomGoods {
    int goodsID = 0;
    std::string goodsName;
    int itemContentID = 0;
    int appearWeights = 0;  // only a server knows them, and the level
    int costType = 0, costPrice = 0, sellNum = 0, sellLevel = 0;
};
/// An offer to one player.
struct CRandomGoodsRef {
    std::shared_ptr<const ARandomGoods> data;
    bool bSoldOut = false;
};
struct ARandomShopLoader : Rows<ARandomGoods>, Registry<ARandomShopLoader> {
    const ARandomGoods* FindGoods(int id) const { return Find(id); }
    /// Draws different goods for that level, by weight.
    std::vector<const ARandomGoods*> OnGetRandomGoods(int iLevel, int iNum) const;
};
