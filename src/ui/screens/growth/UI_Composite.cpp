#include "ui/screens/growth/UI_Composite.h"

#include "data/Levels.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/bag.h"
#include "results/GrowthEvents.h"
#include "ui/framework/Items.h"

namespace {

/// The player can go where the item is found.
bool IsLevelOpen(const AContentBase& item) {
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(item.m_targetLevelID);
    return level && Me().GetLevel() >= level->avatarLevel && Me().CheckLevelUnlocked(level->levelAID);
}

/// What it gives or is good for.
std::string UseOf(const AContentBase& item) {
    const auto* const gem = dynamic_cast<const ADiamondContent*>(&item);
    return gem ? fmt::format("{}+{}", GetText(gem->m_sParamName), gem->m_iParamNum) : item.m_sDes;
}

void ShowNeeded(const Cell& cell, const std::pair<int, int>& needed) {
    const auto& [contentID, count] = needed;
    const AContentBase* const item = FindItem(contentID);
    if (!item) return ShowNoItem(cell);
    ShowItem(cell, *item, {HaveNeed(Held(contentID), count), LevelOf(*item)});
    if (!IsLevelOpen(*item)) return;
    StaticFuns::AddTooltip(cell.Root(), contentID, BTNTEXT::GOTO)->TargetLevelId = item->m_targetLevelID;
}

}  // namespace

void UI_Composite::Declare(engine::Declaration& declare) {
    declare.Answer("OnSetDiamond", &UI_Composite::OnSetDiamond);
}

void UI_Composite::FirstFrame() {
    OnClick("Buttons02", &UI_Composite::OnComposite);
    Listen(EventDefs::CompositeEvent, &UI_Composite::Refresh);
    Listen(EventDefs::BagUpdateEvent, &UI_Composite::Refresh);
    Listen(EventDefs::ParamUpdateEvent, &UI_Composite::Refresh);
    Refresh();
}

void UI_Composite::OnSetDiamond(int contentID) {
    diamondContentID = contentID;
    Refresh();
}

const ACompositeData* UI_Composite::Recipe() const {
    const ACompositeLoader& recipes = ACompositeLoader::Instance();
    const ACompositeData* const recipe = recipes.OnGetDataByEnterItem(diamondContentID);
    return recipe ? recipe : recipes.OnGetDataByTargetItem(diamondContentID);
}

void UI_Composite::Refresh() {
    const ACompositeData* const recipe = Recipe();
    const AContentBase* const item = recipe ? FindItem(recipe->gainedItemID) : nullptr;
    const Cell target = *Find("StoreIcon");
    compositeID = recipe ? recipe->contentID : 0;
    if (item) {
        ShowItem(target, *item);
    } else {
        ShowNoItem(target);
    }
    SetText("Label_store", item ? item->m_sName : "");
    SetText("Label_params", item ? UseOf(*item) + ConditionOf(int(item->m_iContentID)) : "");
    SetText("costPrice", recipe ? fmt::format("[{}]{}[-]", Me().GetGold() < recipe->neededGold ? "ff0000" : "00ff00",
                                              recipe->neededGold)
                                : "");
    std::vector<std::pair<int, int>> needed;
    if (recipe) needed = recipe->neededItems;
    needed.resize(std::max(needed.size(), leastCells));
    FillList("list_needitems", needed, ShowNeeded);
}

/// Whether there is enough of everything is for the server to say.
void UI_Composite::OnComposite() {
    if (compositeID != 0) AClientApis::CompositeRequest(compositeID, 1);
}
