#include "ui/framework/Items.h"

#include <fmt/format.h>

#include "core/Factory_UI.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "model/MyAvatar.h"

using engine::Node;
using engine::Ref;

void UI_Item_Cell::OnClick() {
    if (Prop == 0) return;
    const Ref<Node> tip = Factory_UI::CreateUI(E_UIITEMTIP);
    if (!tip) return;
    const Ref<Data_Item> item = tip->Add<Data_Item>();
    item->SetContentId(Prop);
    item->SetItemId(Prop);
    item->BtnText = BtnText;
    item->TargetLevelId = TargetLevelId;
}

Ref<UI_Item_Cell> StaticFuns::AddTooltip(Node& target, std::int64_t contentID, BTNTEXT button) {
    const Ref<UI_Item_Cell> cell = target.GetOrAdd<UI_Item_Cell>();
    cell->BtnText = button;
    cell->Prop = APropDataLoader::Instance().FindContentByContentID(contentID) ? contentID : 0;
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
    const std::string frame = StaticFuns::QualityFrame(look.frame >= 0 ? look.frame : int(item.m_ePropQuality) + 1);
    for (const char* name : {"Icon01", "Icon02"}) {
        if (cell.Has(name)) cell.SetSprite(name, frame);
    }
    cell.SetSprite("Icon03", item.m_sIconName);
    setText("Label_num", look.count);
    setText("Label_lv", look.level);
    setText("Label", item.m_sName);
}

void ShowNoItem(const Cell& cell, const std::string& picture) {
    for (const char* name : {"Icon01", "Icon02"}) {
        if (cell.Has(name)) cell.SetSprite(name, StaticFuns::QualityFrame(0));
    }
    cell.SetSprite("Icon03", picture);
    for (const char* name : {"Label_num", "Label_lv", "Label"}) {
        if (cell.Has(name)) cell.SetText(name, "");
    }
    StaticFuns::RemoveTooltip(cell.Root());
}

std::vector<std::pair<const AContentBase*, int>> RewardsForMe(std::span<const std::pair<int, int>> items) {
    std::vector<std::pair<const AContentBase*, int>> mine;
    for (const auto& [id, count] : items) {
        const AContentBase* const item = APropDataLoader::Instance().FindContentByContentID(id);
        if (!item) continue;
        const int profession = item->m_iAvatarContentID;
        if (profession == 0 || profession == AGameClient::myAvatar().ContentID()) mine.emplace_back(item, count);
    }
    return mine;
}

void ShowRewards(const Cell& screen, std::string_view list, std::span<const std::pair<int, int>> items) {
    const auto rewards = RewardsForMe(items);
    auto reward = rewards.begin();
    for (const Cell& row : screen.Rows(list, rewards.size())) {
        ShowItem(row, *reward->first, {.count = std::to_string(reward->second)});
        ++reward;
    }
}

std::string HaveNeed(std::int64_t have, std::int64_t need) {
    return fmt::format("[{}]{}[-]/{}", have < need ? "ff0000" : "00ff00", have, need);
}
