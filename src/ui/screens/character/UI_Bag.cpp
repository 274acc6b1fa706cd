#include "ui/screens/character/UI_Bag.h"

#include "core/EventDefs.h"
#include "core/InitValueDefs.h"
#include "data/ItemRules.h"
#include "data/Recipes.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/MyAvatar.h"
#include "net/AClientApis.h"
#include "protocol/bag.h"
#include "ui/framework/UI_Pager.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/hud/UI_Main.h"
#include "ui/screens/character/UI_Sale.h"

using engine::Ref;

namespace {

constexpr int cellsPerPage = 25;

const AInventoryComponent& Bag() { return Me().inventoryComponentClient; }

const AContentBase* ItemIn(const ABagCell* cell) { return cell ? FindItem(cell->ContentID) : nullptr; }

}  // namespace

void UI_LongPress::OnPress(bool isDown) {
    Cancel(&UI_LongPress::Tell);
    if (isDown) {
        isTold = false;
        After(2, &UI_LongPress::Tell);
    } else if (isTold) {
        CurrentTouch().isDrag = true;
    }
}

void UI_LongPress::Tell() {
    isTold = true;
    onLongPress.Call("long press");
}

void UI_Bag::FirstFrame() {
    OnClick("01Table_shuxing", &UI_Bag::OnShowParam);
    OnClick("Table_chushou", &UI_Bag::OnSale);
    OnClick("Table_zhengli", &UI_Bag::OnSort);
    OnChange<UI_Pager>("Pages", &UI_Bag::ShowBag);
    Listen(EventDefs::BagUpdateEvent, &UI_Bag::ShowBag);
    Listen(EventDefs::BagUnlockCellEvent, &UI_Bag::ShowBag);
    ShowBag();
    UI_Gear::FirstFrame();
}

void UI_Bag::ShowBag() {
    int place = int(Find<UI_Pager>("Pages")->Show(InitValueDefs::BagMaxCellNum, cellsPerPage));
    for (const Cell& cell : Rows("Grid_beibao", cellsPerPage)) ShowCell(cell, ++place);
    SetText("Label_rongliang", fmt::format("{}/{}", Bag().AllCells().size(), Bag().CurrentCellCount));
    StaticFuns::SeeGear();
    if (const auto city = UI_Main::Instance()) city->RefreshNews();
}

void UI_Bag::ShowCell(const Cell& cell, int place) {
    const bool isOpen = place <= Bag().CurrentCellCount;
    const ABagCell* const held = isOpen ? Bag().GetCellByPosition(place, isHolyOnly) : nullptr;
    const AContentBase* const item = ItemIn(held);
    cell.Show("Label_Shou", item && bOnSale);
    // Among holy pieces, what lies at the place of an empty cell isn't what the cell shows.
    const int position = held ? held->Position : isOpen ? 0 : place;
    cell.Root().GetOrAdd<UI_LongPress>()->onLongPress = {*this, &UI_Bag::OnHeld, position};
    OnClick(cell, isOpen ? &UI_Bag::OnItem : &UI_Bag::OnLocked, position);
    cell.Root().name = item ? std::to_string(held->ContentID) : isOpen ? "empty" : "locked";
    if (item) {
        ShowPiece(cell, held->ItemID, *item, held->ItemCount);
    } else {
        ShowNoItem(cell, isOpen ? "" : "lock");
    }
}

void UI_Bag::ShowHoly(bool isShown) {
    UI_Gear::ShowHoly(isShown);
    isHolyOnly = isShown;
    Find<UI_Pager>("Pages")->SetPage(0);
    ShowBag();
}

/// The attributes take the place of the bag, and their tab leads back to it.
void UI_Bag::OnShowParam() {
    const bool isShown = !Find("Child_shuxing")->IsActive();
    for (const char* part : {"Child_shuxing", "Button_CloseShuxing"}) Show(part, isShown);
    for (const char* part : {"Tablepanel_beibao", "Table_zhengli", "Table_chushou"}) Show(part, !isShown);
    SetText("01Table_shuxing", GetText(isShown ? "bagBtn" : "shuxingBtn"));
}

void UI_Bag::OnSale() {
    bOnSale = !bOnSale;
    SetText("Table_chushou", GetText(bOnSale ? "bag_sell_end" : "bag_sell"));
    ShowBag();
}

void UI_Bag::OnSort() { AClientApis::BagSortRequest(); }

// ---- cells

void UI_Bag::OnItem(int position) {
    const ABagCell* const held = Bag().GetCellByPosition(position);
    const AContentBase* const item = ItemIn(held);
    if (!item) return;
    if (bOnSale) return UI_Sale::Open(*held, item->m_sName, "");
    const Ref<Data_Item> data = OpenTip(held->ItemID, *item, 1);
    data->PosIndex = position;
    data->NumInBag = Held(int(held->ContentID));
    if (item->m_ePropType != EPropType::CommonProp) return;
    if (StaticFuns::IsReelPaper(*item)) {
        data->BtnText = BTNTEXT::HECHENG;
    } else if (item->m_bCanUse) {
        data->BtnText = BTNTEXT::USE;
    }
}

void UI_Bag::OnHeld(int position) {
    const ABagCell* const held = Bag().GetCellByPosition(position);
    if (const AContentBase* const item = ItemIn(held)) {
        UI_Sale::Open(*held, GetText("Sell"), item->m_sName);
    }
}

/// Cells are bought up to the one that was tapped.
void UI_Bag::OnLocked(int position) {
    const int first = Bag().CurrentCellCount + 1, count = position - first + 1;
    if (count < 1) return;
    std::int64_t price = 0;
    for (int cell = first; cell <= position; ++cell) price += TemplateBagCellPrice::Instance().GetCellPrice(cell);
    UI_SystemTip::CreateTip(TemplateLocalText::Format("beibaojiesuo", price, count),
                            {*this, &UI_Bag::UnlockCell, position});
}

void UI_Bag::UnlockCell(int position) {
    const int count = position - Bag().CurrentCellCount;
    if (count > 0) AClientApis::BagUnlockRequest(count);
}
