// The bag and what is worn: using, selling, sorting, and more room.
#include "rules/Bag.h"

#include "Rules.h"
#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "data/ItemRules.h"
#include "data/Recipes.h"
#include "protocol/bag.h"
#include "rules/Mail.h"

using namespace ParamNameDefs;
using namespace InitValueDefs;

namespace {

using BagCell = GCBagCellUpdateData::GCCell;

// ---- wearing

BagCell CellOf(int position, const AEquip* equip) {
    if (!equip) return {position, 0, 0, 0};
    return {position, equip->m_iItemID(), int(equip->equipContent()->m_iContentID), 1};
}

GCEquipResult Equip(Player& player, const CGEquipRequest& request) {
    using enum GCEquipResult::EResult;
    Avatar& avatar = player.avatar;
    const auto cells = avatar.inventoryComponentClient.AllCells();
    const auto cell = std::ranges::find(cells, request.itemID, &ABagCell::ItemID);
    const std::shared_ptr<AEquip> equip = avatar.propContainer.FindEquipByID(request.itemID);
    if (avatar.IsEquiped(request.itemID)) return {Success, request.itemID};
    if (cell == cells.end() || !equip) return {NoSuchEquip};
    const AEquipContent& content = *equip->equipContent();
    const EEquipType place = content.m_eEquipType;
    if (!content.IsFor(avatar.GetContentID())) return {AvatarContentIDNotMatch};
    if (avatar.GetLevel() < StaticFuns::MinLevelOf(content)) return {LowLevel, request.itemID};
    if (equip->IsOutOfTime()) return {TimeOut};
    // What was worn there lies in the bag now, in the place of the new one.
    player.Update(GCBagCellUpdateData{.cells = {CellOf((*cell)->Position, avatar.OnGetEquipedItem(place).get())}});
    avatar.Wear(place, equip.get());
    return {Success, request.itemID};
}

GCUnequipResult Unequip(Player& player, const CGUnequipRequest& request) {
    using enum GCUnequipResult::EResult;
    Avatar& avatar = player.avatar;
    const std::shared_ptr<AEquip> equip = avatar.propContainer.FindEquipByID(request.itemID);
    if (!avatar.IsEquiped(request.itemID)) return {request.itemID, SystemError};
    const AInventoryComponent& bag = avatar.inventoryComponentClient;
    int free = 1;
    while (bag.GetCellByPosition(free)) ++free;
    if (free > bag.CurrentCellCount) return {request.itemID, BagFull};
    avatar.Wear(equip->equipContent()->m_eEquipType, nullptr);
    player.Update(GCBagCellUpdateData{.cells = {CellOf(free, equip.get())}});
    return {request.itemID, Success};
}

// ---- using and selling

GCUsePropResultData UseProp(Player& player, const CGUsePropRequestData& request) {
    using enum GCUsePropResultData::EUsePropResult;
    const ABagCell* const cell = player.avatar.inventoryComponentClient.GetCellByPosition(request.iPosition);
    const AContentBase* const item = cell ? FindItem(cell->ContentID) : nullptr;
    if (!item || !item->m_bCanUse || request.iCount < 1 || request.iCount > cell->ItemCount) return {Fail};
    if (player.avatar.GetLevel() < item->m_iMinUseLevel) return {NotEnoughLevel};
    const Bag::Contents mayHold = Bag::ContentsOf(*item, player.avatar.GetContentID());
    if (mayHold.items.empty()) {
        player.Push(GCGameMessage{item->m_iContentID == cRestoreInBattleItemID ? "useInFight" : "useElsewhere"});
        return {Fail};
    }
    GCUsePropResultData result{Success, 0, request.iCount};
    GCReceiveItemNotify gained;
    for (; result.iFailNum > 0; --result.iFailNum, ++result.iSuccessNum) {
        const auto contents = mayHold.isOne ? std::vector{ApiRandom::AnyOf(mayHold.items)} : mayHold.items;
        if (!player.CanCarry(contents)) {
            result.eUsePropResult = Fail;
            break;
        }
        player.TakeItemAt(request.iPosition, 1);  // the last one makes room for what is in it
        if (!player.AddRewards(contents)) {
            player.AddItem(int(item->m_iContentID));
            result.eUsePropResult = NotEnoughBagCell;
            break;
        }
        for (const auto& [id, count] : contents) {
            result.incomes.push_back({id, count});
            gained.contentID.push_back(id);
            gained.itemNum.push_back(count);
        }
    }
    if (!gained.contentID.empty()) player.Push(gained);
    return result;
}

/// They come back when it is sold.
std::vector<std::pair<int, int>> GemsIn(const Player& player, std::int64_t itemID) {
    std::vector<std::pair<int, int>> gems;
    const std::shared_ptr<AEquip> piece = player.avatar.propContainer.FindEquipByID(itemID);
    for (const GemSlot& slot : piece ? piece->GemSlots() : std::vector<GemSlot>()) {
        if (slot.gem) gems.emplace_back(slot.gemID, 1);
    }
    return gems;
}

GCSellPropResultData SellProp(Player& player, const CGSellPropRequestData& request) {
    const ABagCell* const cell = player.avatar.inventoryComponentClient.GetCellByPosition(request.iPosition);
    const AContentBase* const item = cell ? FindItem(cell->ContentID) : nullptr;
    const bool isThere = item && request.iCount > 0 && request.iCount <= cell->ItemCount;
    if (!isThere || !item->m_bCanSell) {
        player.Push(GCGameMessage{"cantSell"});
        return {};
    }
    const std::int64_t price = std::int64_t(item->m_iSellPrice) * request.iCount;
    if (!player.CanCarry(Gold, price)) return {};
    const std::vector<std::pair<int, int>> gems = GemsIn(player, cell->ItemID);
    player.TakeItemAt(request.iPosition, request.iCount);
    player.avatar.AddParamValue(Gold, int(price), true);
    if (!gems.empty() && Mail::Hand(player, gems, {"sold_gems", "sold_gems_text"})) player.TellItems(gems);
    return {int(price)};
}

// ---- the cells

/// One kind after the other, the finest first, in as few cells as they need.
void SortCell(Player& player, const CGBagSortCellRequestData&) {
    std::map<std::int64_t, ABagCell> items;
    for (const ABagCell* const cell : player.avatar.inventoryComponentClient.AllCells()) {
        const auto [item, isNew] = items.try_emplace(cell->ItemID, *cell);
        if (!isNew) item->second.ItemCount += cell->ItemCount;
    }
    const auto order = [](const ABagCell& cell) {
        const AContentBase* const item = FindItem(cell.ContentID);
        return std::tuple(item ? int(item->m_ePropType) : 0, item ? -int(item->m_ePropQuality) : 0, cell.Weight);
    };
    std::vector<ABagCell> sorted;
    for (auto& [id, cell] : items) {
        cell.GenerateWeight();
        sorted.push_back(cell);
    }
    std::ranges::stable_sort(sorted, {}, order);
    GCBagCellUpdateData bag{player.avatar.inventoryComponentClient.CurrentCellCount};
    for (const ABagCell& cell : sorted) {
        const AContentBase* const item = FindItem(cell.ContentID);
        const int most = std::max(item ? item->m_iMaxStack : 1, 1);
        for (int left = cell.ItemCount; left > 0; left -= most) {
            bag.cells.push_back({int(bag.cells.size()) + 1, cell.ItemID, int(cell.ContentID), std::min(left, most)});
        }
    }
    player.Update(bag);
}

GCBagUnlockCellResultData UnlockCell(Player& player, const CGBagUnlockCellRequestData& request) {
    int& open = player.avatar.inventoryComponentClient.CurrentCellCount;
    if (request.iUnlockCount < 1 || request.iUnlockCount > BagMaxCellNum - open) return {false};
    std::int64_t price = 0;
    for (int cell = open + 1; cell <= open + request.iUnlockCount; ++cell) {
        price += TemplateBagCellPrice::Instance().GetCellPrice(cell);
    }
    if (!player.Pay(Money, price)) return {false};
    open += request.iUnlockCount;
    return {true, open};
}

const Rules bagRules{Equip, Unequip, UseProp, SellProp, SortCell, UnlockCell};

}  // namespace

Bag::Contents Bag::ContentsOf(const AContentBase& item, int profession) {
    static const std::map<int, Contents> known = {
        {160007, {{{id_exp, 1000}}}},
        {160008, {{{id_gold, 50'000}}}},
        {160009, {{{id_energy, cRestoreEnergyBottleValue}}}},
        {160031, {{{cGodStrengthenStoneID, 2}, {GodEquipProbabilityPropID, 1}}}},
        {cExternalActivationItemID, {{{id_money, 100}, {id_gold, 100'000}}}},
        {210001, {{{id_gold, 20'000}, {140014, 10}, {140015, 5}}}},
    };
    constexpr int hoard = 1, mixedHoard = 2;  // kinds of consumables
    const int id = int(item.m_iContentID);
    if (const Contents* const found = FindIn(known, id)) return *found;
    Contents contents{.isOne = true};
    if (const auto chest = std::ranges::find(cChoujiangItemID, id); chest != std::end(cChoujiangItemID)) {
        const int level = 1 + int(chest - std::begin(cChoujiangItemID));
        for (const ADiamondContent* const gem : TemplateDiamond::Instance().dicDiamonds.at(level)) {
            contents.items.emplace_back(int(gem->m_iContentID), 1);
        }
    } else if (item.m_ePropType == EPropType::Consume && item.m_iDetailType >= hoard) {
        for (const auto& each : APropDataLoader::Instance().All()) {
            const auto* const piece = dynamic_cast<const AEquipContent*>(each.get());
            if (piece && piece->m_eEquipType <= EEquipType::boots && piece->m_iAvatarContentID == profession &&
                piece->m_iLevel == item.m_iLevel &&
                (item.m_iDetailType == mixedHoard || piece->m_ePropQuality == item.m_ePropQuality)) {
                contents.items.emplace_back(int(piece->m_iContentID), 1);
            }
        }
    }
    return contents;
}
