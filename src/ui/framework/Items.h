// Items on screens: their cells, what a tap on one tells, and lists of rewards.
#pragma once

#include <span>

#include "core/Factory_UI.h"
#include "data/Activities.h"
#include "data/Items.h"
#include "scene/Data_Body.h"
#include "toolkit/UIEvents.h"
#include "ui/framework/UI_Base.h"

/// What the button of an item's tip does.
enum class BTNTEXT { None, USE, HECHENG, VALIDATE, GOTO, PREVIEW };

/// Which item a cell or a tip is about. Whoever opens a tip adds one to the new screen and fills it in the same call.
class Data_Item : public Data_Base {
public:
    /// Of the piece itself, and of its kind. Each stands in for the other while that is 0; -1 is a locked or empty
    /// cell.
    std::int64_t ItemId() const { return mItemId != 0 ? mItemId : mContentId; }
    std::int64_t ContentId() const { return mContentId != 0 ? mContentId : mItemId; }
    void SetItemId(std::int64_t id) { mItemId = id; }
    void SetContentId(std::int64_t id) { mContentId = id; }

    int PosIndex = 0;   // that cell, from 1 on; 0: not from the bag
    int NumInBag = -1;  // of its kind; -1: not told
    BTNTEXT BtnText = BTNTEXT::None;
    int TargetLevelId = 0;  // where GOTO leads to

private:
    std::int64_t mItemId = 0, mContentId = 0;
};

/// Opens the tip of an item at a tap, without a button; for layouts: <UI_Prop_Cell prop="100005"/>.
class UI_Prop_Cell : public engine::Behaviour, public IClickable {
public:
    static void Declare(engine::Declaration& declare) { declare.Field("prop", &UI_Prop_Cell::Prop); }

    std::int64_t Prop = 0;  // a content id

    void OnClick() override;
};

/// The same for what the code shows.
class UI_Item_Cell : public engine::Behaviour, public IClickable {
public:
    std::int64_t Prop = 0;   // a content id; 0: none
    std::int64_t Piece = 0;  // of equipment, with values of its own; 0: it is about the kind
    BTNTEXT BtnText = BTNTEXT::None;
    int TargetLevelId = 0;

    void OnClick() override;
};

/// Opens the tip of an item, E_UIITEMTIP, or of a piece of equipment, E_UIEQUIPTIP. What it gives may be completed in
/// the same call.
engine::Ref<Data_Item> OpenItemTip(ENUM_UI tip, std::int64_t contentID, std::int64_t itemID);

/// How many of them the player has.
int Held(int itemID);

namespace StaticFuns {

/// An id that no table holds leaves the cell without a tip.
engine::Ref<UI_Item_Cell> AddTooltip(engine::Node& target, std::int64_t contentID, BTNTEXT button = BTNTEXT::None);
void RemoveTooltip(engine::Node& target);
/// The name of the picture around an item of that number; see toolkit/Theme.h.
inline std::string QualityFrame(int number) { return "quality0" + std::to_string(number); }

}  // namespace StaticFuns

/// "Lv.5"; nothing for potions and all else that has no levels.
std::string LevelOf(const AContentBase& item);

/// Further lines for whoever is about to pay for it: "\nYou have one already", or a finer one, "\nNeeds level 60" while
/// he couldn't put it on, and "\nTakes the place of Ruby 3" while he has no place for it.
std::string ConditionOf(int itemID);

/// What a cell shows beside the picture of its item.
struct ItemLook {
    std::string count;  // "15K", "3/5"
    std::string level;  // see LevelOf
    int frame = -1;     // the number of its quality's picture; -1: as for all rewards
};

/// Fills what the cell has of "Icon03" (the picture), "Icon01" or "Icon02" (the frame), "Label_num", "Label_lv" and
/// "Label" (the name), and lets a tap tell of the item. "Empty" shows while there is none.
void ShowItem(const Cell& cell, const AContentBase& item, const ItemLook& look = {});
/// The same for a cell whose taps mean something else.
void DrawItem(const Cell& cell, const AContentBase& item, const ItemLook& look = {});
/// An empty cell has no tip.
void ShowNoItem(const Cell& cell, const std::string& picture = "");

using ItemCounts = std::vector<std::pair<const AContentBase*, int>>;

/// The list gets a row for each of them, with its tip, that looks as the function says.
void ShowItems(const Cell& screen, std::string_view list, const ItemCounts& items,
               ItemLook (*lookOf)(const AContentBase& item, int count));

/// What the player can use of these: items that the tables know, and that aren't made for another profession.
ItemCounts RewardsForMe(std::span<const std::pair<int, int>> items);
/// The list gets a row for each of them, with its count and its tip.
void ShowRewards(const Cell& screen, std::string_view list, std::span<const std::pair<int, int>> items);
/// "3/5", in red while there are too few.
std::string HaveNeed(std::int64_t have, std::int64_t need);
