/*
 * Holds the cells of a bag by position and answers what is in them, how many of an item there are
 * and how many more would fit. A server message either replaces the whole bag or changes single
 * positions. Queries return pointers into the cells, so their results shouldn't be kept across an
 * update. Each cell can also be written as a line of text and read back, and can work out a weight
 * from the item's record for sorting.
 */
#include "model/AInventoryComponent.h"

#include <fmt/format.h>

#include "core/typeParser.h"
#include "data/Recipes.h"
#include "engine/Log.h"
#include "protocol/common.h"

bool ABagCell::AddItemByNum(int itemNum) {
    // All or nothing: when the number doesn't fit, the cell stays untouched.
    if (itemNum > EmptyCount()) return false;
    ItemCount += itemNum;
    return true;
}

bool ABagCell::RemoveItemByNum(int itemNum) {
    if (itemNum > ItemCount) return false;
    ItemCount -= itemNum;
    return true;
}

// Category orders weigh most, then the level, where a higher one lowers the weight; the content id
// only separates what is otherwise equal. With orders 2 and 3, level 5, content id 1234 and avatar
// content id 0, the weight is 2,000,000 + 30,000 - 50 + 0.001234 = 2,029,950.001234. Without a
// record it stays as it was.
void ABagCell::GenerateWeight() {
    const AContentBase* const item = FindItem(ContentID);
    if (!item) return;
    const auto& order = ABagSortDataLoader::Instance();
    const int kinds = order.LookupBigCategoryOrder(int(item->m_ePropType)) * 1'000'000 +
                      order.LookupSmallCategoryOrder(int(item->m_ePropType), item->m_iDetailType) * 10'000;
    Weight = double(item->m_iContentID) / 1'000'000 + (item->m_iAvatarContentID + (kinds - item->m_iLevel * 10));
}

// The dash is the separator, so the numbers have to be without a minus sign. FromDBString relies
// on this order; the weight isn't written.
std::string ABagCell::ToDBString() const {
    return fmt::format("{}-{}-{}-{}-{}", ItemID, ContentID, ItemCount, ItemMaxCount, Position);
}

ABagCell ABagCell::FromDBString(std::string_view dbCellString) {
    const std::vector<std::string_view> parts = typeParser::Split(dbCellString, '-');
    // Parses with the type of the field itself. A part that is missing or doesn't parse throws, so
    // no half-filled cell is returned; parts after the fifth are ignored.
    const auto number = [&]<class Number>(std::size_t place, Number& value) {
        const auto parsed = place < parts.size() ? typeParser::Parse<Number>(parts[place]) : std::nullopt;
        if (!parsed) throw std::invalid_argument("no bag cell: " + std::string(dbCellString));
        value = *parsed;
    };
    ABagCell cell;
    number(0, cell.ItemID);
    number(1, cell.ContentID);
    number(2, cell.ItemCount);
    number(3, cell.ItemMaxCount);
    number(4, cell.Position);
    return cell;
}

// With `bShowShenqiOnly` the number isn't a position but a count from 1 among the precious
// equipment in owned cells. If such pieces are met at 3, 7 and 9, asking for 2 gives the cell at
// 7.
const ABagCell* AInventoryComponent::GetCellByPosition(int iPosition, bool bShowShenqiOnly) const {
    if (!bShowShenqiOnly) return FindIn(cells, iPosition);
    for (const auto& [position, cell] : cells) {
        const auto* const equip = APropDataLoader::Instance().Find<AEquipContent>(cell.ContentID);
        const bool isOwned = position >= 1 && position <= CurrentCellCount;
        // The countdown comes last, so that only matching cells lower it. Starting from 0 it goes
        // to -1 and finds nothing.
        if (isOwned && equip && equip->m_bPrecious && --iPosition == 0) return &cell;
    }
    return nullptr;
}

std::vector<const ABagCell*> AInventoryComponent::AllCells() const {
    std::vector<const ABagCell*> all;
    for (const auto& [position, cell] : cells) all.push_back(&cell);
    return all;
}

std::vector<const ABagCell*> AInventoryComponent::GetTypedProps(EPropType propType) const {
    std::vector<const ABagCell*> props = AllCells();
    std::erase_if(props, [&](const ABagCell* cell) {
        const AContentBase* const item = FindItem(cell->ContentID);
        return !item || item->m_ePropType != propType;
    });
    return props;
}

std::vector<const ABagCell*> AInventoryComponent::GetDetailTypedProps(EPropType propType, int detailType) const {
    std::vector<const ABagCell*> props = GetTypedProps(propType);
    // FindItem needs no check here, since GetTypedProps has already dropped cells without a
    // record.
    std::erase_if(props, [&](const ABagCell* cell) { return FindItem(cell->ContentID)->m_iDetailType != detailType; });
    return props;
}

int AInventoryComponent::GetItemCountsByItemID(std::int64_t iItemID) const {
    int count = 0;
    for (const auto& [position, cell] : cells) {
        if (cell.ItemID == iItemID) count += cell.ItemCount;
    }
    return count;
}

bool AInventoryComponent::CheckIfHaveItem(std::int64_t iItemID, int iCount) const {
    const int held = GetItemCountsByItemID(iItemID);
    // The first test makes asking for 0 pieces false when none is held.
    return held > 0 && held >= iCount;
}

int AInventoryComponent::CheckCanAddNum(std::int64_t iContentID) const {
    const AContentBase* const item = FindItem(iContentID);
    if (!item) return 0;
    // Free cells count with a full stack each, then the loop adds what is left in stacks already
    // begun. With 2 free cells, a stack of 99 and one cell that lacks 9, the room is 2 * 99 + 9 =
    // 207.
    int room = (CurrentCellCount - int(cells.size())) * item->m_iMaxStack;
    for (const auto& [position, cell] : cells) {
        // A cell filled beyond its maximum mustn't take away from the room elsewhere.
        if (cell.ItemID == iContentID) room += std::max(cell.EmptyCount(), 0);
    }
    return room;
}

void AInventoryComponent::PrintStatus() const {
    engine::log::Info("CellCount:{}", CurrentCellCount);
    for (const auto& [position, cell] : cells) engine::log::Info("{}", cell.ToDBString());
}

void AInventoryComponent::OnReceiveInventoryUpdate(const GCBagCellUpdateData& bu) {
    // Without a total the message lists only changes, and positions it doesn't name keep their
    // cells.
    if (bu.iTotalCellNum > 0) {  // the whole bag
        cells.clear();
        CurrentCellCount = bu.iTotalCellNum;
    }
    for (const auto& [position, itemID, contentID, count, unknownFields] : bu.cells) {
        // An item id of 0 or below means that the position is now empty. Erasing it matters, as
        // CheckCanAddNum takes the number of entries for the number of used cells.
        if (itemID <= 0) {
            cells.erase(position);
            continue;
        }
        ABagCell& cell = cells[position];
        cell.Position = position;
        cell.ItemID = itemID;
        cell.ContentID = contentID;
        cell.ItemCount = count;
    }
}
