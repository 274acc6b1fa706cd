#include "ui/screens/character/UI_Sale.h"

#include "core/Factory_UI.h"
#include "data/ItemRules.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/bag.h"
#include "toolkit/UIInput.h"
#include "ui/framework/UI_Count.h"

namespace {

/// Gold or materials were put into it that a sale doesn't give back. Its gems he gets.
bool HasGrown(const AEquip& piece) {
    const int first = piece.equipContent() && StaticFuns::IsShenqi(*piece.equipContent()) ? 0 : 1;
    return piece.GetStrengthenLevel() > first || piece.GetIntParamValue(ParamNameDefs::SculptureAddPercent) > 0 ||
           piece.GetIntParamValue(ParamNameDefs::SculptureCurrentExp) > 0;
}

}  // namespace

void UI_Sale::Open(const ABagCell& sold, const std::string& name, const std::string& content) {
    const auto dialog = Factory_UI::CreateUI(E_UISALE)->Get<UI_Sale>();
    dialog->cell = sold;
    dialog->SetText("ItemName", name);
    dialog->SetText("Describe", content);
}

void UI_Sale::FirstFrame() {
    OnClick("Buttons_quip01", &UI_Sale::OnMakeSure);
    OnClick("Buttons_quip02", &UI_Sale::OnCloseUI);
    Find<UI_Count>("Count")->SetMost(cell.ItemCount);
    OnChange<UI_Count>("Count", &UI_Sale::ShowPrice);
    ShowPrice();
}

void UI_Sale::ShowPrice() {
    const AContentBase* const item = FindItem(cell.ContentID);
    if (!item || Find<UIInput>("InputSaleNum")->Value().empty()) return;
    const std::int64_t price = std::int64_t(item->m_iSellPrice) * Find<UI_Count>("Count")->Value();
    const auto piece = AEquipmentManagerClient::Instance().GetEquipByID(cell.ItemID);
    SetText("Describe_chushou", fmt::format("{}{} {}{}", GetText("chushoujiage"), price, GetText("jinqian"),
                                            piece && HasGrown(*piece) ? "\n" + GetText("sale_grown") : ""));
}

void UI_Sale::OnMakeSure() {
    // The bag may have changed since: then something else lies there.
    const ABagCell* const now = Me().inventoryComponentClient.GetCellByPosition(cell.Position);
    const bool isThere = now && now->ItemID == cell.ItemID;
    // Too soon after another sale nothing is sent, and the dialog waits for another tap.
    if (isThere && !AClientApis::SellProp(cell.Position, Find<UI_Count>("Count")->Value())) return;
    OnCloseUI();
}
