// What can be made of what, and the small tables of the bag.
#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <vector>

#include "data/DataSet.h"

struct ACompositeData {
    int contentID = 0;
    int neededGold = 0;
    int gainedItemID = 0, gainedItemNum = 0;
    std::vector<std::pair<int, int>> neededItems;  // item and count
};

class ACompositeLoader : public Registry<ACompositeLoader> {
public:
    /// False when the recipe or its output is there already, or when it needs nothing.
    bool AddData(ACompositeData compositeData);
    const ACompositeData* OnGetData(int iContentID) const { return recipes.Find(iContentID); }
    const ACompositeData* OnGetDataByTargetItem(int iContentID) const { return ValueIn(byOutput, iContentID); }
    /// The first recipe that begins with this item.
    const ACompositeData* OnGetDataByEnterItem(int iContentID) const { return ValueIn(byFirstInput, iContentID); }
    const Rows<ACompositeData>& GetCompositeDatas() const { return recipes; }

private:
    Rows<ACompositeData> recipes;
    std::unordered_map<int, const ACompositeData*> byOutput, byFirstInput;
};

struct TemplateComposite : Registry<TemplateComposite> {
    std::unordered_map<int, std::vector<int>> dicCompositeInfo;
    /// What can be made with that item.
    std::vector<int> GetCompositeItems(int needItem) const { return ValueIn(dicCompositeInfo, needItem); }
};

/// The price of unlocking one cell of the bag.
struct str_bagcellprice {
    int index = 0, price = 0;
};
struct TemplateBagCellPrice : Rows<str_bagcellprice>, Registry<TemplateBagCellPrice> {
    int GetCellPrice(int index) const {
        const str_bagcellprice* const cell = Find(index);
        return cell ? cell->price : 0;
    }
};

/// What is shown like an item and is none.
struct NotItem {
    int id = 0;
    std::string sName, sDes, sIconName;
};
struct TemplateNotItem : Rows<NotItem>, Registry<TemplateNotItem> {
    const NotItem* GetNotItem(int nId) const { return Find(nId); }
};

// Two registries that no table of this client fills.

/// The order of kinds of items in the bag.
struct ABagSortDataLoader : Registry<ABagSortDataLoader> {
    struct BigCategory {
        int iSortIndex = 1;
        std::unordered_map<int, int> vSmallCategory;
    };
    std::unordered_map<int, BigCategory> m_vSort;

    int LookupBigCategoryOrder(int iBigCate) const {
        const BigCategory* const category = FindIn(m_vSort, iBigCate);
        return category ? category->iSortIndex : 1;
    }
    int LookupSmallCategoryOrder(int iBigCate, int iSmallCate) const {
        const BigCategory* const category = FindIn(m_vSort, iBigCate);
        return category ? ValueIn(category->vSmallCategory, iSmallCate, 1) : 1;
    }
};

struct ABagCellPriceDataLoader : Registry<ABagCellPriceDataLoader> {
    std::vector<int> m_vData;  // the price of each cell, from the first
    /// Of both cells and those between them, counted from 1; beyond them there is no price.
    std::int64_t GetBagCellsPrice(int iBeginCellNo, int iEndCellNo) const {
        if (iBeginCellNo < 1 || iEndCellNo > int(m_vData.size())) return std::numeric_limits<int>::max();
        std::int64_t sum = 0;
        for (int cell = iBeginCellNo; cell <= iEndCellNo; ++cell) sum += m_vData[std::size_t(cell - 1)];
        return sum;
    }
};
