#include "ui/framework/Items.h"

#include <fmt/format.h>

#include "core/Factory_UI.h"
#include "data/ItemRules.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "model/MyAvatar.h"

using engine::Node;
using engine::Ref;

namespace {

/// Nothing while something that he wears has a place for it.
std::string GemCondition(const ADiamondContent& gem) {
    for (int place = 0; place < int(EEquipType::num); ++place) {
        const std::shared_ptr<AEquip> worn = Me().OnGetEquipedItem(EEquipType(place));
        const std::vector<GemSlot> slots = worn ? worn->GemSlots() : std::vector<GemSlot>();
        if (std::ranges::find(slots, &gem, &GemSlot::next) != slots.end()) return "";
    }
    const auto& sameKind = *APropDataLoader::Instance().GetTypedDiamonds(gem.m_iDetailType);
    const auto before = std::ranges::find(sameKind, gem.m_iLevel - 1, &AContentBase::m_iLevel);
    return "\n" + (before == sameKind.end() ? GetText("gem_no_place")
                                            : TemplateLocalText::Format("gem_after", (*before)->m_sName));
}

}  // namespace

Ref<Data_Item> OpenItemTip(ENUM_UI tip, std::int64_t contentID, std::int64_t itemID) {
    const Ref<Node> screen = Factory_UI::CreateUI(tip);
    if (!screen) return {};
    const Ref<Data_Item> item = screen->Add<Data_Item>();
    item->SetContentId(contentID);
    item->SetItemId(itemID);
    item->Id = -1;  // only to be read about, unless who opens it says where it is
    return item;
}

std::string LevelOf(const AContentBase& item) { return item.m_iLevel > 0 ? LevelMark(item.m_iLevel) : ""; }

int Held(int itemID) { return Me().inventoryComponentClient.GetItemCountsByItemID(itemID); }

void UI_Prop_Cell::OnClick() {
    if (FindItem(Prop)) OpenItemTip(E_UIITEMTIP, Prop, Prop);
}

void UI_Item_Cell::OnClick() {
    if (Prop == 0) return;
    const Ref<Data_Item> item =
        Piece != 0 ? OpenItemTip(E_UIEQUIPTIP, Prop, Piece) : OpenItemTip(E_UIITEMTIP, Prop, Prop);
    if (!item) return;
    item->BtnText = BtnText;
    item->TargetLevelId = TargetLevelId;
}

Ref<UI_Item_Cell> StaticFuns::AddTooltip(Node& target, std::int64_t contentID, BTNTEXT button) {
    const Ref<UI_Item_Cell> cell = target.GetOrAdd<UI_Item_Cell>();
    cell->BtnText = button;
    cell->Prop = FindItem(contentID) ? contentID : 0;
    cell->Piece = 0;
    return cell;
}

void StaticFuns::RemoveTooltip(Node& target) { engine::Destroy(target.Get<UI_Item_Cell>()); }

void ShowItem(const Cell& cell, const AContentBase& item, const ItemLook& look) {
    DrawItem(cell, item, look);
    StaticFuns::AddTooltip(cell.Root(), item.m_iContentID);
}

void DrawItem(const Cell& cell, const AContentBase& item, const ItemLook& look) {
    const auto setText = [&](const char* label, const std::string& text) {
        if (cell.Has(label)) cell.SetText(label, text);
    };
    const std::string frame = StaticFuns::QualityFrame(look.frame >= 0 ? look.frame : StaticFuns::GetFrame(item));
    for (const char* name : {"Icon01", "Icon02"}) {
        if (cell.Has(name)) cell.SetSprite(name, frame);
    }
    cell.SetSprite("Icon03", item.m_sIconName);
    if (cell.Has("Empty")) cell.Hide("Empty");
    setText("Label_num", look.count);
    setText("Label_lv", look.level);
    setText("Label", item.m_sName);
}

std::string ConditionOf(int itemID) {
    if (const auto* const gem = APropDataLoader::Instance().Find<ADiamondContent>(itemID)) return GemCondition(*gem);
    const auto* const equip = APropDataLoader::Instance().Find<AEquipContent>(itemID);
    if (!equip) return "";
    const std::shared_ptr<AEquip> worn = Me().OnGetEquipedItem(equip->m_eEquipType);
    // Each piece in the bag has an id of its own, which Held doesn't know.
    const bool isHeld = std::ranges::count(Me().inventoryComponentClient.AllCells(), itemID, &ABagCell::ContentID) > 0;
    const bool isOwned = isHeld || (worn && worn->equipContent()->m_iContentID == itemID);
    const bool hasFiner = worn && worn->GetQuality() > equip->m_ePropQuality;
    const char* const mark = isOwned ? "buy_owned" : hasFiner ? "buy_finer" : nullptr;
    const int needed = StaticFuns::MinLevelOf(*equip);
    return (mark ? "\n" + GetText(mark) : "") +
           (Me().GetLevel() < needed ? "\n" + TemplateLocalText::NeedsLevel(needed) : "");
}

void ShowNoItem(const Cell& cell, const std::string& picture) {
    for (const char* name : {"Icon01", "Icon02"}) {
        if (cell.Has(name)) cell.SetSprite(name, StaticFuns::QualityFrame(0));
    }
    cell.SetSprite("Icon03", picture);
    if (cell.Has("Empty")) cell.Show("Empty");
    for (const char* name : {"Label_num", "Label_lv", "Label"}) {
        if (cell.Has(name)) cell.SetText(name, "");
    }
    StaticFuns::RemoveTooltip(cell.Root());
}

void ShowItems(const Cell& screen, std::string_view list, const ItemCounts& items,
               ItemLook (*lookOf)(const AContentBase& item, int count)) {
    auto shown = items.begin();
    for (const Cell& row : screen.Rows(list, items.size())) {
        const auto& [item, count] = *shown++;
        ShowItem(row, *item, lookOf(*item, count));
    }
}

ItemCounts RewardsForMe(std::span<const std::pair<int, int>> items) {
    ItemCounts mine;
    for (const auto& [id, count] : items) {
        const AContentBase* const item = FindItem(id);
        if (item && item->IsFor(Me().ContentID())) mine.emplace_back(item, count);
    }
    return mine;
}

void ShowRewards(const Cell& screen, std::string_view list, std::span<const std::pair<int, int>> items) {
    ShowItems(screen, list, RewardsForMe(items),
              [](const AContentBase&, int count) { return ItemLook{.count = std::to_string(count)}; });
}

std::string HaveNeed(std::int64_t have, std::int64_t need) {
    return fmt::format("[{}]{}/{}[-]", have < need ? "ff0000" : "00ff00", have, need);
}
