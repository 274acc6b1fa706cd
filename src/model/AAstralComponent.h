// Astral items, by position: 1 to 24 are worn, up to 99 lies what was drawn, and from 100 on the bag.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/Astral.h"

enum class EOTUpgradeType : std::int32_t;
struct AstralItemInfo;
struct GCAstralUpdateData;

struct AAstral {
    AAstral() = default;
    AAstral(int astralID, int level, int exp, int position);

    // What the tables know of it; nothing when they don't.

    std::string PropName() const { return data ? data->sPropName : ""; }
    int PropValue() const { return levelData ? levelData->iPropValue : 0; }
    int Quality() const { return data ? data->iQuality : 0; }

    bool CheckIfCanEquip() const { return !PropName().empty() && PropName() != "0"; }
    bool CheckIfCanUpgrade() const { return data && levelData && levelData->iUpgradeExp > 0; }
    bool CheckIfCanSplit() const { return data && levelData && levelData->iSplitValue > 0; }

    /// Reaches every level that its experience is enough for; none is taken away.
    void AddExp(int iExp);
    /// What another one gains from it.
    int GenerateExp() const { return Exp + (data ? data->iInitExp : 0); }

    std::string ToDBString() const;
    static AAstral FromDBString(std::string_view dbString);  // id 0 when the text is none

    int AstralID = 0, Level = 1;
    int Exp = 0;  // over all levels
    int BagPosition = 0;
    std::shared_ptr<const AAstralData> data;
    std::shared_ptr<const AAstralLevelData> levelData;
};

class AAstralComponent {
public:
    // Each in order of position; they live until an item comes or goes.

    std::vector<const AAstral*> AllEquipAstral() const;
    std::vector<const AAstral*> AllTempBagAstral() const;
    std::vector<const AAstral*> AllBagAstral() const;
    const AAstral* LookupAstralByPosition(int iPosition) const;

    bool CheckIfEquipPosValid(int iPos) const { return iPos >= 1 && iPos <= EquipCellNum; }
    bool CheckIfEquipByPropName(std::string_view sPropName) const;
    /// From which level on that cell is open; -1 when there is none.
    static int GetStartLevelByEquipCellNum(int iCellNum);

    // The best one that can still grow, and the first free place; 0 without one.

    int GetPosOfBestAstralInTempBag() const { return BestOf(AllTempBagAstral()); }
    int GetPosOfBestAstralInBag() const { return BestOf(AllBagAstral()); }
    int GetTempBagEmptyPosition() const;
    int GetBagEmptyPosition() const;

    /// Adds to what is there.
    void OnReceiveAstralUpdate(const GCAstralUpdateData& update);
    /// Puts it in place of what is there; without an id the place is empty.
    void OnAstralUpdate(const AstralItemInfo& info);
    /// Everything in that place that could still grow has gone into the best one.
    void OnOTUpgrade(EOTUpgradeType eType, const AstralItemInfo& best);

    void ClearTempBag();
    void ClearBag();
    void ClearAllAstrals();
    /// For testers, in the log: each item as it is stored.
    void PrintStatus() const;

    int EquipCellNum = 0, BagCellNum = 0;
    int CurrentLevel = 0;  // the stage of drawing
    int PointValue = 0, SplitValue = 0;

private:
    std::vector<const AAstral*> Between(int first, int end) const;
    int FirstFree(int first, int count) const;
    static int BestOf(const std::vector<const AAstral*>& items);

    std::map<int, AAstral> items;  // by position
};
