#include "ui/screens/growth/UI_EmbedStorelist.h"

#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/refinery.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"

namespace {

void ShowGem(const Cell& cell, const ADiamondContent* gem, bool isHeld) {
    cell.SetSprite("Icon03", gem ? gem->m_sIconName : "");
    cell.Find<UISprite>("Icon03")->color = isHeld ? engine::Color{} : engine::Color{0.5f, 0.5f, 0.5f, 1};
    cell.SetText("LabelLv", gem ? LevelMark(gem->m_iLevel) : "");
    StaticFuns::AddTooltip(cell.Root(), gem ? gem->m_iContentID : 0);
}

/// The gem, and the money that setting it takes: gold, or else diamonds.
std::string NeedText(const ADiamondContent& gem, bool isHeld) {
    const AAvatarClient& me = Me();
    const auto color = [](bool isEnough) { return isEnough ? "[00ff00]" : "[ff0000]"; };
    std::string text = color(isHeld) + GetText("need:") + gem.m_sName + "[-]\n";
    if (gem.m_iCostPrice < 1) return text;
    const bool isGold = gem.m_iCostType == 1;
    const std::int64_t owned = isGold ? me.GetGold() : me.GetMoney();
    return text + color(owned >= gem.m_iCostPrice) + GetText(isGold ? "jinbi" : "zuanshi") +
           fmt::format(" {}[-]", gem.m_iCostPrice);
}

}  // namespace

void UI_EmbedStorelist::SetEquip(const std::shared_ptr<AEquip>& equip) {
    FillList("Storelist", equip ? equip->GemSlots() : std::vector<GemSlot>(),
             [&](const Cell& row, const GemSlot& slot) { ShowSlot(row, *equip, slot); });
}

void UI_EmbedStorelist::ShowSlot(const Cell& row, const AEquip& equip, const GemSlot& slot) {
    const bool isHeld = slot.next && Me().inventoryComponentClient.CheckIfHaveItem(slot.next->m_iContentID, 1);
    ShowGem(Cell(*row.Find("Eq_Selectedstore01")), slot.gem, true);
    ShowGem(Cell(*row.Find("Eq_Selectedstore02")), slot.next, isHeld);
    row.SetText("Eq_need", slot.next ? NeedText(*slot.next, isHeld) : GetText("embedMaxLevel"));
    row.SetText("labelUpdate", slot.next ? GetText("afterEmbed") : "");
    row.Show("But_selectstore", slot.next);
    row.Find("But_selectstore")->GetBelow<UILabel>(true)->text =
        GetText(slot.gemID != 0 ? "embedEmbeded" : "embedNotEmbeded");
    StaticFuns::EnableObject(row.Find("But_selectstore"), isHeld);
    if (slot.next) {
        OnClick(row, "But_selectstore", &UI_EmbedStorelist::OnEmbed, equip.m_iItemID(), slot.index,
                int(slot.next->m_iContentID));
    }
}

void UI_EmbedStorelist::OnEmbed(std::int64_t equipID, int slot, int gemID) {
    AClientApis::EmbedDiamondRequest(equipID, slot, gemID);
}
