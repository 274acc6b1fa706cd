#include "ui/screens/growth/UI_Hallow_Panel.h"

#include "data/ItemRules.h"
#include "data/Texts.h"
#include "toolkit/UIWidget.h"
#include "ui/screens/shops/UI_RandomShop.h"

void UI_Hallow_Panel::OnItemSelect(std::int64_t itemID) {
    selectedItemId = itemID;
    Refresh();
}

std::shared_ptr<AEquip> UI_Hallow_Panel::SelectedEquip() const {
    const auto piece = AEquipmentManagerClient::Instance().GetEquipByID(selectedItemId);
    return piece && piece->equipContent() ? piece : nullptr;
}

ItemLook UI_Hallow_Panel::LookOf(const AEquip& piece) {
    const int level = piece.GetStrengthenLevel();
    return {.level = level > 0 ? fmt::format("+{}", level) : "", .frame = int(piece.GetQuality()) + 1};
}

void UI_Hallow_Panel::ShowLine(std::string_view name, const AContentBase* item, const ItemLook& look,
                               const std::string& note) {
    const Cell line(*Find(name)), picture(*line.Find("Item"));
    if (item) {
        ShowItem(picture, *item, look);
    } else {
        ShowNoItem(picture);
    }
    line.SetText("Eq_name", item ? item->m_sName : "");
    line.Find<UILabel>("Eq_name")->color =
        item ? StaticFuns::GetQualityColor(EPropQuality(look.frame - 1), false) : engine::Color{};
    line.SetText("Eq_note", note);
}

void UI_Hallow_Panel::ShowSelected(std::string_view name, const std::string& note) {
    const std::shared_ptr<AEquip> piece = SelectedEquip();
    if (piece) {
        ShowLine(name, piece->equipContent(), LookOf(*piece), note);
    } else {
        ShowLine(name, nullptr, {}, GetText("holy_choose"));
    }
}

void UI_Hallow_Panel::OpenShopOfWings() { UI_RandomShop::Open(EShopType::Wing); }
