// Gold, prestige and energy for other money, and the gold mine: so many times a day.
#include "rules/Exchange.h"
#include "Rules.h"
#include "core/InitValueDefs.h"
#include "protocol/shops.h"
#include "rules/ActivePoints.h"

using namespace InitValueDefs;
using namespace ParamNameDefs;

namespace {

using Result = GCExchangeGoldResult::EResult;

struct PrestigeOffer {
    int value;
    ParamName purse;
    int cost;
    Result shortage;
    EVipWelfare welfare;  // Num: for everybody
};
const PrestigeOffer prestigeOffers[] = {
    {cExchangePrestigeValue0, Gold, cExchangePrestigeCost0, Result::NotEnoughGold, EVipWelfare::Num},
    {cExchangePrestigeValue1, Money, cExchangePrestigeCost1, Result::NotEnoughMoney, EVipWelfare::canExchangePrestige1},
    {cExchangePrestigeValue2, Money, cExchangePrestigeCost2, Result::NotEnoughMoney,
     EVipWelfare::canExchangePrestige2}};

GCExchangeGoldResult BuyGold(Player& player) {
    using enum Result;
    Avatar& avatar = player.avatar;
    if (avatar.GetExchangeCount() >= avatar.GetMaxExchangeGoldCount()) return {LowVipLevel};
    const int gold = avatar.GetExchangeGold();
    if (!player.CanCarry(Gold, gold)) return {Failed};
    if (!player.Pay(Money, avatar.GetExchangeCost())) return {NotEnoughMoney};
    avatar.AddParamValue(Gold, gold, true);
    avatar.AddParamValue(ExchargeGoldCount, 1, true);
    return {Success, gold};
}

GCExchangeGoldResult BuyPrestige(Player& player, int number) {
    using enum Result;
    Avatar& avatar = player.avatar;
    if (number < 0 || number >= int(std::size(prestigeOffers))) return {Failed};
    const PrestigeOffer& offer = prestigeOffers[number];
    const bool isAllowed = offer.welfare == EVipWelfare::Num ||
                           AVipDataLoader::Instance().GetVipValue(avatar.GetVipLevel(), offer.welfare) > 0;
    if (!isAllowed || avatar.GetLastExchangePrestigeCount() < 1) return {LowVipLevel};
    if (!player.CanCarry(Prestige, offer.value)) return {Failed};
    if (!player.Pay(offer.purse, offer.cost)) {
        // The client tells of missing diamonds only.
        if (offer.shortage == NotEnoughGold) player.Push(GCGameMessage{"notEnoughGold"});
        return {offer.shortage};
    }
    avatar.AddParamValue(Prestige, offer.value, true);
    avatar.AddParamValue(ExchangePregstigeCount, 1, true);
    return {Success, 0};
}

GCExchangeGoldResult ExchangeGold(Player& player, const CGExchangeGoldRequest& request) {
    switch (request.eType) {
        case CGExchangeGoldRequest::EType::Gold: return BuyGold(player);
        case CGExchangeGoldRequest::EType::Prestige: return BuyPrestige(player, request.arg);
        default: return {Result::Failed};
    }
}

GCBuyEnergyResult BuyEnergy(Player& player, const CGBuyEnergyRequest&) {
    using enum GCBuyEnergyResult::EResult;
    Avatar& avatar = player.avatar;
    if (avatar.GetEnergy() + avatar.GetEnergyInBottle() >= avatar.GetFullEnergy()) return {MaxEnergy};
    if (avatar.GetIntParamValue(BuyEnergyTimeDaily) >= avatar.GetCanBuyEnergyTimeDaily()) return {LowVIPLevel};
    if (!player.Pay(Money, cBuyEnergyCost)) return {NotEnoughMoney};
    avatar.AddParamValue(Energy, cBuyEnergyValue, true);
    avatar.AddParamValue(BuyEnergyTimeDaily, 1, true);
    return {Success};
}

/// It is worked out at once.
GCGoldMineResult GoldMine(Player& player, const CGGoldMineRequest& request) {
    using enum GCGoldMineResult::EResult;
    if (request.eType != CGGoldMineRequest::EType::Open) return {NotOpened};
    if (player.avatar.GetLastGoldMinerCount() < 1) return {LowVip};
    if (!player.CanCarry(Gold, cGoldMineValue)) return {NotOpened};
    if (!player.Pay(Money, cGoldMineCost)) return {NotEnoughMoney};
    player.avatar.AddParamValue(Gold, cGoldMineValue, true);
    player.avatar.AddParamValue(BuyGoldMinerCount, 1, true);
    ActivePoints::Done(player, EActivePointBehavior::TaoGold);
    return {OpenSuccess, 0};
}

const Rules exchangeRules{ExchangeGold, BuyEnergy, GoldMine};

}  // namespace

void Exchange::StartDay(Avatar& avatar) {
    if (!avatar.StartsDay("exchangeDay")) return;
    // Energy that he has bought and not used waits in his bottle, beyond that of each day.
    const int held = avatar.GetEnergy(),
              left = std::min(held, avatar.GetIntParamValue(BuyEnergyTimeDaily) * cBuyEnergyValue);
    avatar.AddParamValue(DailyEnergyBottle, left, true);
    avatar.SetParamValue(Energy, std::max(held - left, avatar.GetFullEnergy()));
    for (const ParamName& count : {ExchargeGoldCount, ExchangePregstigeCount, BuyEnergyTimeDaily, BuyGoldMinerCount}) {
        avatar.SetParamValue(count, 0);
    }
}
