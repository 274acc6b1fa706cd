// Making one thing out of others.
#include "data/Recipes.h"

#include "Rules.h"
#include "protocol/bag.h"

using namespace ParamNameDefs;

namespace {

GCCompositeResult Composite(Player& player, const CGCompositeRequest& request) {
    using enum GCCompositeResult::EResult;
    constexpr int most = 9999;  // at once
    const int times = request.count;
    const ACompositeData* const recipe = ACompositeLoader::Instance().OnGetData(request.compositeID);
    if (!recipe || times < 1 || times > most) return {SystemError};
    const AInventoryComponent& bag = player.avatar.inventoryComponentClient;
    for (const auto& [item, count] : recipe->neededItems) {
        if (bag.GetItemCountsByItemID(item) / count < times) return {NotEnoughItem};
    }
    const std::int64_t price = std::int64_t(recipe->neededGold) * times;
    if (player.avatar.GetGold() < price) return {NotEnoughGold};
    for (const auto& [item, count] : recipe->neededItems) player.TakeItem(item, count * times);
    if (!player.AddItem(recipe->gainedItemID, recipe->gainedItemNum * times)) {
        for (const auto& [item, count] : recipe->neededItems) player.AddItem(item, count * times);
        return {BagFull};
    }
    player.Pay(Gold, price);
    return {Success};
}

const Rules recipesRules{Composite};

}  // namespace
