// Astral stones: drawing, keeping, wearing, merging and buying them.
#include "rules/Astral.h"

#include "Rules.h"
#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "protocol/astral.h"
#include "rules/ActivePoints.h"

using namespace ParamNameDefs;
using namespace InitValueDefs;
using nlohmann::json;

namespace {

AstralItemInfo ToItem(const AAstral& stone) { return {stone.AstralID, stone.Level, stone.Exp, stone.BagPosition}; }
AstralItemInfo Empty(int position) { return {.iPosition = position}; }
AAstral At(AAstral stone, int position) {
    stone.BagPosition = position;
    return stone;
}

bool IsWorn(int position) { return position >= AstralEquipStartCellNo && position <= AstralEquipMaxCellNum; }
bool IsDrawn(int position) {
    return position >= AstralTempBagStartCellNo && position < AstralTempBagStartCellNo + AstralTempBagInitCellNum;
}
bool IsKept(int position) {
    return position >= AstralBagStartCellNo && position < AstralBagStartCellNo + AstralBagInitCellNum;
}

AAstralComponent& StonesOf(Player& player) { return player.avatar.astralComponentClient; }

/// Changes those places, and gives them back for the answer.
std::vector<AstralItemInfo> Place(Player& player, std::vector<AstralItemInfo> items) {
    for (const AstralItemInfo& item : items) StonesOf(player).OnAstralUpdate(item);
    return items;
}

bool MayDo(const Player& player, EVipWelfare welfare) {
    return AVipDataLoader::Instance().GetVipValue(player.avatar.GetVipLevel(), welfare) > 0;
}

// ---- drawing

/// Each step of the ladder brings a finer quality; one draw in three is of the quality below it.
AstralItemInfo Draw(Player& player, int step) {
    constexpr int oneIn = 3;
    constexpr int pointsOfStep = 10;
    const int quality = std::max(step - int(ApiRandom::Instance().Next(oneIn) == 0), 1);
    std::vector<const AAstralData*> choice;
    for (const AAstralData& stone : AAstralDataLoader::Instance().items) {
        if (stone.iQuality == quality) choice.push_back(&stone);
    }
    AAstralComponent& stones = StonesOf(player);
    stones.PointValue += pointsOfStep * step;
    const AstralItemInfo drawn{ApiRandom::AnyOf(choice)->iAstralID, 1, 0, stones.GetTempBagEmptyPosition()};
    stones.OnAstralUpdate(drawn);
    ActivePoints::Done(player, EActivePointBehavior::Astral);
    return drawn;
}

/// Up the ladder, or back to its foot. Nothing when he can't pay.
std::optional<AstralItemInfo> DrawForGold(Player& player) {
    int& step = StonesOf(player).CurrentLevel;
    const AAstralCreateData* const rule = AAstralDataLoader::Instance().LookupAstralCreateData(step);
    if (!rule || !player.Pay(Gold, rule->iConsumeGold)) return {};
    const AstralItemInfo drawn = Draw(player, step);
    step = ApiRandom::Instance().Next(2) == 0 ? std::min(step + 1, AstralDiamondLevel) : 1;
    return drawn;
}

GCAstralCreateGoldResult AstralCreateGold(Player& player, const CGAstralCreateGoldRequest& request) {
    using enum GCAstralCreateGoldResult::EResult;
    const AAstralComponent& stones = StonesOf(player);
    if (request.iLevel != stones.CurrentLevel) {  // he has missed an answer
        player.Push(Astral::ToRecord(stones));
        player.Push(GCAstralEquipCellNumUpdate{stones.EquipCellNum});  // with this, the screen is drawn anew
        return {Fail};
    }
    if (stones.GetTempBagEmptyPosition() == 0) return {TempBagFull};
    const auto drawn = DrawForGold(player);
    if (!drawn) return {NotEnoughGold};
    return {Success, stones.CurrentLevel, stones.PointValue, drawn};
}

GCAstralCreateDiamondResult AstralCreateDiamond(Player& player, const CGAstralCreateDiamondRequest&) {
    using enum GCAstralCreateDiamondResult::EResult;
    const AAstralComponent& stones = StonesOf(player);
    if (!MayDo(player, EVipWelfare::CanAstralUseDiamond)) return {NoVipPrivilege};
    if (stones.GetTempBagEmptyPosition() == 0) return {TempBagFull};
    if (!player.Pay(Money, cDiamondAstralCost)) return {NotEnoughDiamond};
    const AstralItemInfo drawn = Draw(player, AstralDiamondLevel);
    return {Success, stones.PointValue, drawn};
}

/// Until the gold or the room is at its end.
GCAstralOTCreateResult AstralOTCreate(Player& player, const CGAstralOTCreateRequest&) {
    using enum GCAstralOTCreateResult::EResult;
    if (!MayDo(player, EVipWelfare::OnekeyAstral)) return {Fail};
    const AAstralComponent& stones = StonesOf(player);
    GCAstralOTCreateResult result{TempBagFull};
    while (result.eResult == TempBagFull && stones.GetTempBagEmptyPosition() > 0) {
        if (const auto drawn = DrawForGold(player)) {
            result.rewardAstrals.push_back(*drawn);
        } else {
            result.eResult = NotEnoughGold;
        }
    }
    if (result.eResult == TempBagFull && result.rewardAstrals.empty()) player.Push(GCGameMessage{"TempBagFull"});
    result.iCurrentLevel = stones.CurrentLevel;
    result.iPointValue = stones.PointValue;
    return result;
}

// ---- merging

GCAstralUpgradeResult AstralUpgrade(Player& player, const CGAstralUpgradeRequest& request) {
    using enum GCAstralUpgradeResult::EResult;
    const AAstral* const target = StonesOf(player).LookupAstralByPosition(request.iInitiativeAstral);
    const AAstral* const source = StonesOf(player).LookupAstralByPosition(request.iPassiveAstral);
    if (!target || !source || target == source) return {Fail};
    if (target->Level >= AstralMaxLevel || !target->CheckIfCanUpgrade()) return {InitiativeAstralCanNotUpgrade};
    AAstral grown = *target;
    grown.AddExp(source->GenerateExp());
    return {Success, Place(player, {ToItem(grown), Empty(source->BagPosition)})};
}

/// Everything that can still grow goes into the best of it.
GCAstralOTUpgradeResult AstralOTUpgrade(Player& player, const CGAstralOTUpgradeRequest& request) {
    AAstralComponent& stones = StonesOf(player);
    const bool isBag = request.eOTUpgradeType == EOTUpgradeType::Bag;
    const AAstral* const best =
        stones.LookupAstralByPosition(isBag ? stones.GetPosOfBestAstralInBag() : stones.GetPosOfBestAstralInTempBag());
    GCAstralOTUpgradeResult result{request.eOTUpgradeType};
    std::vector<const AAstral*> usedUp = isBag ? stones.AllBagAstral() : stones.AllTempBagAstral();
    std::erase_if(usedUp, [&](const AAstral* each) { return each == best || each->Level >= AstralMaxLevel; });
    if (!best || usedUp.empty()) {
        player.Push(GCGameMessage{"stars_nothing"});
        return result;
    }
    AAstral grown = *best;
    for (const AAstral* const other : usedUp) grown.AddExp(other->GenerateExp());
    result.bestAstral = ToItem(grown);
    stones.OnOTUpgrade(request.eOTUpgradeType, *result.bestAstral);
    return result;
}

// ---- places

GCAstralEquipResult AstralEquip(Player& player, const CGAstralEquipRequest& request) {
    using enum GCAstralEquipResult::EResult;
    const AAstralComponent& stones = StonesOf(player);
    const AAstral* const stone = stones.LookupAstralByPosition(request.iBagPosition);
    const int place = request.iEquipPosition;
    if (!stone || IsWorn(stone->BagPosition) || stones.LookupAstralByPosition(place)) return {Fail};
    if (!stones.CheckIfEquipPosValid(place) || !stone->CheckIfCanEquip()) return {CanNotEquip};
    if (stones.CheckIfEquipByPropName(stone->PropName())) return {RepeatAstralProp};
    return {Success, Place(player, {ToItem(At(*stone, place)), Empty(stone->BagPosition)})};
}

GCAstralUnequipResult AstralUnequip(Player& player, const CGAstralUnequipRequest& request) {
    using enum GCAstralUnequipResult::EResult;
    const AAstral* const stone = StonesOf(player).LookupAstralByPosition(request.iEquipPosition);
    const int place = request.iBagPosition;
    const bool isFree = (IsKept(place) || IsDrawn(place)) && !StonesOf(player).LookupAstralByPosition(place);
    if (!stone || !IsWorn(stone->BagPosition) || !isFree) return {Fail};
    return {Success, Place(player, {ToItem(At(*stone, place)), Empty(stone->BagPosition)})};
}

GCAstralMoveResult AstralMove(Player& player, const CGAstralMoveRequest& request) {
    using enum GCAstralMoveResult::EResult;
    const AAstralComponent& stones = StonesOf(player);
    const AAstral* const stone = stones.LookupAstralByPosition(request.iFromPosition);
    const int place = request.iToPosition;
    if (!stone || stones.LookupAstralByPosition(place)) return {Fail};
    const bool isPlace =
        IsWorn(stone->BagPosition) ? stones.CheckIfEquipPosValid(place) : IsKept(place) || IsDrawn(place);
    if (!isPlace) return {Fail};
    return {Success, Place(player, {ToItem(At(*stone, place)), Empty(stone->BagPosition)})};
}

GCAstralPickupResult AstralPickup(Player& player, const CGAstralPickupRequest& request) {
    using enum GCAstralPickupResult::EResult;
    const AAstral* const stone = StonesOf(player).LookupAstralByPosition(request.iTempBagPosition);
    if (!stone || !IsDrawn(stone->BagPosition)) return {Fail};
    const int place = StonesOf(player).GetBagEmptyPosition();
    if (place == 0) return {BagFull};
    return {Success, Place(player, {ToItem(At(*stone, place)), Empty(stone->BagPosition)})};
}

// ---- the shop

GCAstralExchangeResult AstralExchange(Player& player, const CGAstralExchangeRequest& request) {
    using enum GCAstralExchangeResult::EResult;
    AAstralComponent& stones = StonesOf(player);
    const AAstralShopData* const goods = AAstralDataLoader::Instance().LookupAstralShopData(request.iProductID);
    if (!goods) return {Fail};
    const bool isForPoints = request.eExchangeType == CGAstralExchangeRequest::EExchangeType::PointValue;
    const int price = isForPoints ? goods->iExchangePoint : goods->iExchangeFragment;
    int& held = isForPoints ? stones.PointValue : stones.SplitValue;
    if (price < 1) return {Fail};
    if (held < price) return {isForPoints ? NotEnoughPoint : NotEnoughSplit};
    const int place = stones.GetBagEmptyPosition();
    if (place == 0) return {BagFull};
    held -= price;
    const AstralItemInfo bought{int(goods->iContentID), 1, 0, place};
    stones.OnAstralUpdate(bought);
    return {Success, stones.PointValue, stones.SplitValue, bought};
}

const Rules astralRules{AstralCreateGold, AstralCreateDiamond, AstralOTCreate, AstralUpgrade, AstralOTUpgrade,
                        AstralEquip,      AstralUnequip,       AstralMove,     AstralPickup,  AstralExchange};

}  // namespace

GCAstralUpdateData Astral::ToRecord(const AAstralComponent& stones) {
    GCAstralUpdateData all{stones.EquipCellNum, stones.CurrentLevel, stones.PointValue, stones.SplitValue};
    for (const auto& part : {stones.AllEquipAstral(), stones.AllTempBagAstral(), stones.AllBagAstral()}) {
        for (const AAstral* const stone : part) all.vAstrals.push_back(ToItem(*stone));
    }
    return all;
}

json Astral::ToJson(const AAstralComponent& stones) {
    json items = json::array();
    for (const AstralItemInfo& item : ToRecord(stones).vAstrals) {
        items.push_back(AAstral(item.iAstralID, item.iLevel, item.iExp, item.iPosition).ToDBString());
    }
    return {
        {"step", stones.CurrentLevel}, {"points", stones.PointValue}, {"dust", stones.SplitValue}, {"stones", items}};
}

void Astral::Read(AAstralComponent& stones, const json& stored) {
    stones.CurrentLevel = std::clamp(stored.value("step", 1), 1, AstralDiamondLevel);
    stones.PointValue = stored.value("points", 0);
    stones.SplitValue = stored.value("dust", 0);
}

bool Astral::ReadStone(AAstralComponent& stones, const std::string& stored) {
    AstralItemInfo stone = ToItem(AAstral::FromDBString(stored));
    if (stone.iAstralID == 0) throw std::invalid_argument("no astral stone: " + stored);
    const int place = stone.iPosition;
    const bool isFree = (IsWorn(place) || IsDrawn(place) || IsKept(place)) && !stones.LookupAstralByPosition(place);
    if (!isFree) stone.iPosition = stones.GetBagEmptyPosition();
    if (!AAstralDataLoader::Instance().LookupAstralData(stone.iAstralID) || stone.iPosition == 0) return false;
    stones.OnAstralUpdate(stone);
    return true;
}

void Astral::OpenPlaces(AAstralComponent& stones, int avatarLevel) {
    stones.EquipCellNum = std::min(avatarLevel / AstralEquipCellAddLevelSpace, AstralEquipMaxCellNum);
    stones.BagCellNum = AstralBagInitCellNum;
    stones.CurrentLevel = std::max(stones.CurrentLevel, 1);
}
