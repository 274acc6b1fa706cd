#include "ui/screens/growth/UI_Hallow.h"

#include "data/Recipes.h"
#include "model/AAvatarClient.h"
#include "results/GrowthEvents.h"
#include "toolkit/UIControls.h"
#include "ui/framework/UI_Pager.h"
#include "ui/screens/growth/UI_Hallow_Stren_Ctrl.h"
#include "ui/screens/growth/UI_Hallow_Tabs.h"

namespace {

struct PanelInfo {
    const char *button, *panel;
};
constexpr PanelInfo panels[] = {{"01Table_qianghua", "Tab01_qianghua"},
                                {"02Table_xiangqian", "Tab02_xiangqian"},
                                {"03Table_jinjie", "Tab03_jinjie"},
                                {"04Table_Hecheng", "Tab04_hecheng"},
                                {"05Table_shop", "Tab05_shangdian"}};
constexpr std::size_t maxPerPage = 15;

}  // namespace

void UI_Hallow::FirstFrame() {
    Find("Tab01_qianghua")->Add<UI_Hallow_Stren_Ctrl>();
    Find("Tab02_xiangqian")->Add<UI_Hallow_Embed_Ctrl>();
    Find("Tab03_jinjie")->Add<UI_Hallow_Upgrade_Ctrl>();
    Find("Tab04_hecheng")->Add<UI_Hallow_Composite_Ctrl>();
    Find("Tab05_shangdian")->Add<UI_Hallow_Shop_Ctrl>();
    using enum HallowTab;
    for (const HallowTab tab : {Stren, Embed, Upgrade, Composite, Shop}) {
        OnClick(panels[int(tab)].button, &UI_Hallow::SwitchTab, tab);
    }
    OnChange<UI_Pager>("Pages", &UI_Hallow::RefreshHallowList);
    // Answers count also while their tab is hidden.
    Listen(EventDefs::GodEquipStrengthen, &UI_Hallow::OnStrenCB);
    Listen(EventDefs::GodEquipUpgrade, &UI_Hallow::OnUpgradeCB);
    Listen(EventDefs::CompositeEvent, &UI_Hallow::CompositeCb);
    Listen(EventDefs::EmbedEvent, &UI_Hallow::Refresh);
    Listen(EventDefs::NormalShopResultEvent, &UI_Hallow::Refresh);
    Listen(EventDefs::BagUpdateEvent, &UI_Hallow::Refresh);
    Listen(EventDefs::EquipParamUpdateEvent, &UI_Hallow::Refresh);
    Listen(EventDefs::ParamUpdateEvent, &UI_Hallow::Refresh);
    SwitchTab(Stren);
}

UI_Hallow_Panel& UI_Hallow::Panel(HallowTab tab) const { return *Find<UI_Hallow_Panel>(panels[int(tab)].panel); }

void UI_Hallow::SwitchTab(HallowTab tab) {
    hallowTab = tab;
    Find<UIToggle>(panels[int(tab)].button)->SetValue(true);
    if (tab == HallowTab::Stren) Panel(tab).OnItemSelect(0);
    RefreshFromFirstPage();
}

void UI_Hallow::Refresh() {
    // The first tab always has one to show; the others wait for a choice.
    if (hallowTab == HallowTab::Stren && Panel(hallowTab).SelectedItemId() == 0) {
        const std::vector<EquipData> list = InitEquipList();
        if (!list.empty()) Panel(hallowTab).OnItemSelect(list.front().instID);
    }
    RefreshHallowList();
    Panel(hallowTab).Refresh();
}

void UI_Hallow::RefreshFromFirstPage() {
    Find<UI_Pager>("Pages")->SetPage(0);
    Refresh();
}

// ---- the list

std::vector<UI_Hallow::EquipData> UI_Hallow::InitEquipList() const {
    if (hallowTab == HallowTab::Composite) return StrenMaterials();
    std::vector<EquipData> list;
    if (hallowTab == HallowTab::Shop) return list;
    for (int type = int(EEquipType::wing); type <= int(EEquipType::God5); ++type) GetEquips(EEquipType(type), list);
    return list;
}

/// The one that is worn, then those in the bag.
void UI_Hallow::GetEquips(EEquipType type, std::vector<EquipData>& list) {
    const std::shared_ptr<AEquip> worn = Me().OnGetEquipedItem(type);
    if (worn && worn->equipContent()) list.push_back({worn->m_iItemID(), worn->equipContent()->m_iContentID, 1, true});
    for (const ABagCell* const cell : Me().inventoryComponentClient.GetDetailTypedProps(EPropType::Equip, int(type))) {
        const auto piece = AEquipmentManagerClient::Instance().GetEquipByID(cell->ItemID);
        if (!piece || !piece->equipContent()) continue;
        list.push_back({piece->m_iItemID(), piece->equipContent()->m_iContentID, cell->ItemCount});
    }
}

/// What the player has of the materials that open a recipe: once for each recipe.
std::vector<UI_Hallow::EquipData> UI_Hallow::StrenMaterials() {
    std::vector<EquipData> list;
    for (const ACompositeData& recipe : ACompositeLoader::Instance().GetCompositeDatas()) {
        if (recipe.neededItems.empty()) continue;
        const int itemID = recipe.neededItems.front().first;
        const AContentBase* const item = FindItem(itemID);
        if (!item || item->m_ePropType != EPropType::CommonProp) continue;
        const auto kind = EPropDetailType(item->m_iDetailType);
        if (kind != EPropDetailType::GodStrenNeedItem && kind != EPropDetailType::GodStrenNeedItem2) continue;
        const int count = Me().inventoryComponentClient.GetItemCountsByItemID(itemID);
        if (count > 0) list.push_back({itemID, itemID, count});
    }
    return list;
}

void UI_Hallow::RefreshHallowList() {
    const std::vector<EquipData> list = InitEquipList();
    const auto page = Find<UI_Pager>("Pages")->PageOf(list, maxPerPage);
    std::vector<EquipData> cells(page.begin(), page.end());
    cells.resize(maxPerPage);
    FillList("Tabs_eqlist", cells, [this](const Cell& cell, const EquipData& data) { ShowCell(cell, data); });
}

void UI_Hallow::ShowCell(const Cell& cell, const EquipData& data) {
    const AContentBase* const item = FindItem(data.contentID);
    const auto piece = AEquipmentManagerClient::Instance().GetEquipByID(data.instID);
    cell.Show("Sprite_E", data.onLoad);
    cell.Show("Mark", item && data.instID == Panel(hallowTab).SelectedItemId());
    cell.Root().name = item ? std::to_string(data.contentID) : "empty";
    OnClick(cell, &UI_Hallow::OnSelectEquip, data.instID);
    if (!item) {
        ShowNoItem(cell);
    } else if (piece) {
        DrawItem(cell, *item, UI_Hallow_Panel::LookOf(*piece));
    } else {
        DrawItem(cell, *item, {.count = std::to_string(data.count)});
    }
}

void UI_Hallow::OnSelectEquip(std::int64_t itemID) {
    if (itemID == 0) return;
    Panel(hallowTab).OnItemSelect(itemID);
    RefreshHallowList();
}

// ---- answers

void UI_Hallow::OnStrenCB(const GCGodEquipStrengthenResult& result) {
    Find<UI_Hallow_Stren_Ctrl>("Tab01_qianghua")->OnStrenCB(result.eResult);
    RefreshFromFirstPage();
}

void UI_Hallow::OnUpgradeCB(GCGodEquipUpgradeResult::EGodEquipUpgradeResult result) {
    Find<UI_Hallow_Upgrade_Ctrl>("Tab03_jinjie")->OnUpgradeCB(result);
    if (result == GCGodEquipUpgradeResult::EGodEquipUpgradeResult::Success) RefreshFromFirstPage();
}

/// When a material is used up, the next one takes its place.
void UI_Hallow::CompositeCb() {
    UI_Hallow_Panel& panel = Panel(HallowTab::Composite);
    const std::vector<EquipData> held = StrenMaterials();
    const bool isLeft = std::ranges::find(held, panel.SelectedItemId(), &EquipData::instID) != held.end();
    panel.OnItemSelect(isLeft ? panel.SelectedItemId() : held.empty() ? 0 : held.front().instID);
    RefreshFromFirstPage();
}
