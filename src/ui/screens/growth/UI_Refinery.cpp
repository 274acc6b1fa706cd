#include "ui/screens/growth/UI_Refinery.h"

#include "data/ItemRules.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "results/GrowthEvents.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Items.h"
#include "ui/screens/growth/UI_Refinery_Tabs.h"

namespace {

using ERefinery = UI_Refinery::ERefinery;

struct TabInfo {
    const char *button, *panel;
    const char* mark;  // the key of what its rows say while something can be done
};
constexpr TabInfo refineryTabs[] = {{"01Table_qianghua", "Tab01_qianghua", "canUpgrade"},
                                    {"02Table_xiangqian", "Tab02_xiangqian", "canEmbed"},
                                    {"03Table_diaoke", "Tab03_diaoke", "canSculpture"}};

std::vector<std::shared_ptr<AEquip>> WornPieces() {
    std::vector<std::shared_ptr<AEquip>> worn;
    for (int place = int(EEquipType::weapon); place <= int(EEquipType::boots); ++place) {
        const auto piece = Me().OnGetEquipedItem(EEquipType(place));
        if (piece && piece->equipContent()) worn.push_back(piece);
    }
    return worn;
}

}  // namespace

void UI_Refinery::FirstFrame() {
    Find("Tab01_qianghua")->Add<UI_Refinery_Stren_Ctr>();
    Find("Tab02_xiangqian")->Add<UI_Refinery_Embed_Ctr>();
    Find("Tab03_diaoke")->Add<UI_Refinery_Sculpture_Ctr>();
    for (const ERefinery tab : {ERefinery::Strenghthen, ERefinery::Embed, ERefinery::Sculpture}) {
        OnClick(refineryTabs[int(tab)].button, &UI_Refinery::OpenTab, tab);
    }
    Listen(EventDefs::EquipStrengthenEvent, &UI_Refinery::OnStrengBack);
    Listen(EventDefs::EmbedEvent, &UI_Refinery::Refresh);
    Listen(EventDefs::SculptureEvent, &UI_Refinery::Refresh);
    // What a reply has changed may come after it.
    Listen(EventDefs::EquipParamUpdateEvent, &UI_Refinery::Refresh);
    Listen(EventDefs::ParamUpdateEvent, &UI_Refinery::Refresh);
    Listen(EventDefs::BagUpdateEvent, &UI_Refinery::Refresh);
    Refresh();
}

UI_Refinery_Base& UI_Refinery::Tab() const { return *Find<UI_Refinery_Base>(refineryTabs[int(eRefinery)].panel); }

void UI_Refinery::OpenTab(ERefinery tab) {
    eRefinery = tab;
    Refresh();
}

void UI_Refinery::Choose(std::int64_t itemID) {
    selectedEquip = AEquipmentManagerClient::Instance().GetEquipByID(itemID);
    Tab().SetEquip(selectedEquip);
}

void UI_Refinery::Refresh() {
    const auto worn = WornPieces();
    if (std::ranges::find(worn, selectedEquip) == worn.end()) {
        const auto ready = std::ranges::find_if(worn, [this](const auto& piece) { return Tab().CanGrow(*piece); });
        selectedEquip = ready != worn.end() ? *ready : worn.empty() ? nullptr : worn.front();
    }
    FillList("Tabs_eqlist", worn,
             [this](const Cell& row, const std::shared_ptr<AEquip>& equip) { ShowPiece(row, *equip); });
    Tab().SetEquip(selectedEquip);
}

void UI_Refinery::ShowPiece(const Cell& row, const AEquip& equip) {
    const engine::Color color = StaticFuns::GetQualityColor(equip.GetQuality(), true);
    row.SetSprite("Icon03", equip.equipContent()->m_sIconName);
    row.SetSprite("Icon01", StaticFuns::QualityFrame(StaticFuns::GetDetailedQuality(equip.GetQuality())));
    row.SetText("Eq_name", equip.equipContent()->m_sName);
    row.Find<UILabel>("Eq_name")->color = color;
    row.SetText("Eq_level", eRefinery == ERefinery::Strenghthen
                                ? TemplateLocalText::Format("jibie", equip.GetStrengthenLevel())
                                : "");
    row.Find<UILabel>("Eq_level")->color = color;
    const bool canGrow = Tab().CanGrow(equip);
    row.SetText("Eq_can", canGrow ? GetText(refineryTabs[int(eRefinery)].mark) : "");
    row.Show("Sprite", canGrow);
    row.Root().name = std::to_string(equip.equipContent()->m_iContentID);
    row.SetChosen(selectedEquip && selectedEquip->m_iItemID() == equip.m_iItemID());
    OnClick(row, &UI_Refinery::Choose, equip.m_iItemID());
}

void UI_Refinery::OnStrengBack(GCStrenghthenResult::EResult result) {
    if (result == GCStrenghthenResult::EResult::Success) {
        Find<TweenAlpha>("Texture_FX")->Replay();
    }
    Refresh();
}
