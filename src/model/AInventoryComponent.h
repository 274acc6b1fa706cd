// The bag: numbered cells, of which the server tells every change.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "data/Items.h"

struct GCBagCellUpdateData;

struct ABagCell {
    std::int64_t ItemID = 0;     // of a piece with parameters of its own; otherwise what it is
    std::int64_t ContentID = 0;  // what it is
    int ItemCount = 0, ItemMaxCount = 0;
    int Position = 0;
    double Weight = 0;  // cells are sorted by it

    int EmptyCount() const { return ItemMaxCount - ItemCount; }
    bool AddItemByNum(int itemNum);
    bool RemoveItemByNum(int itemNum);
    /// By kind, then high levels first.
    void GenerateWeight();

    std::string ToDBString() const;
    /// Throws std::invalid_argument when the text is no cell.
    static ABagCell FromDBString(std::string_view dbCellString);
};

class AInventoryComponent {
public:
    /// Nothing for an empty cell. Among holy pieces only, the position counts just those.
    const ABagCell* GetCellByPosition(int iPosition, bool bShowShenqiOnly = false) const;
    /// In order of position. Like every cell, they live until the bag changes.
    std::vector<const ABagCell*> AllCells() const;
    std::vector<const ABagCell*> GetTypedProps(EPropType propType) const;
    std::vector<const ABagCell*> GetDetailTypedProps(EPropType propType, int detailType) const;

    int GetItemCountsByItemID(std::int64_t iItemID) const;
    bool CheckIfHaveItem(std::int64_t iItemID, int iCount) const;
    /// How many more of an item there is room for.
    int CheckCanAddNum(std::int64_t iContentID) const;
    bool CheckIfCanAddToBag(std::int64_t iContentID, int iCount) const { return CheckCanAddNum(iContentID) >= iCount; }

    void OnReceiveInventoryUpdate(const GCBagCellUpdateData& bu);
    /// For testers, in the log: each cell as it is stored.
    void PrintStatus() const;

    int CurrentCellCount = 0;

private:
    std::map<int, ABagCell> cells;  // by position
};
