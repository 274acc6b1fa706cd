#include "ui/screens/growth/UI_Suit_ItemUnlock.h"

#include "core/EventDefs.h"
#include "data/ItemRules.h"
#include "data/Recipes.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "protocol/bag.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/screens/growth/UI_Suit.h"

namespace {

const ACompositeData* RecipeOf(int itemID) { return ACompositeLoader::Instance().OnGetDataByTargetItem(itemID); }

}  // namespace

void UI_Suit_ItemUnlock::FirstFrame() {
    OnClick("Button_lock", &UI_Suit_ItemUnlock::OnUnlock);
    OnClick("Button_cancel", &UI_Suit_ItemUnlock::OnCloseUI);
    OnClick("Button_find", &UI_Suit_ItemUnlock::OnGoTo, ItemId);
    // The screen behind it tells the player.
    Listen(EventDefs::ValidateEvent, &UI_Suit_ItemUnlock::OnCloseUI);
    Listen(EventDefs::BagUpdateEvent, &UI_Suit_ItemUnlock::Refresh);
    Refresh();
}

bool UI_Suit_ItemUnlock::IsHeld() const {
    const ASuitData* const suit = ASuitDataLoader::Instance().FindSuitDataByContent(SuitId);
    int count = 1;
    for (const auto& [part, needed] : suit ? suit->lValidateNeededItem : std::vector<std::pair<int, int>>()) {
        if (part == ItemId) count = needed;
    }
    return Held(ItemId) >= count;
}

void UI_Suit_ItemUnlock::Refresh() {
    const AContentBase* const item = FindItem(ItemId);
    const ASuitData* const suit = ASuitDataLoader::Instance().FindSuitDataByContent(SuitId);
    if (!item || !suit) return;
    const ASuitComponent& suits = Me().suitComponentClient;
    const std::vector<int>& set = suits.GetWidgets(SuitId);
    const bool isSet = std::ranges::find(set, ItemId) != set.end();
    ShowItem(Cell(*Find("Icon")), *item);
    SetText("Name", item->m_sName);
    std::string gain = fmt::format("{} +{}", GetText("hp"), suit->hpPerWidget);
    if (isSet) gain += fmt::format("\n{} +{}", GetText("zhandouli"), StaticFuns::CalcPower(suit->Params()));
    SetText("Label02", gain);
    SetText("Label03", isSet && suits.TestSuitValid(SuitId) ? GetText("validated")
                       : !isSet && IsHeld()                 ? GetText("canunlockdirectly")
                                                            : "");
    const bool isMade = !isSet && !IsHeld() && RecipeOf(ItemId);
    SetText("Des", isMade ? "" : TemplateLocalText::WithLines(item->m_sDes, "#n"));
    Show("BasePanel", !isSet);
    Show("Button_find", !isSet && !IsHeld());
    Show("Recipe", isMade);
    if (isSet) return;
    StaticFuns::EnableObject(Find("Button_lock"), IsHeld() || ShowRecipe());
}

bool UI_Suit_ItemUnlock::ShowRecipe() {
    const ACompositeData* const recipe = RecipeOf(ItemId);
    if (!recipe) return false;
    bool isComplete = true;
    FillList("Grid_TZRight", recipe->neededItems, [&](const Cell& row, const std::pair<int, int>& needed) {
        const auto& [itemID, count] = needed;
        const AContentBase* const item = FindItem(itemID);
        if (!item) return;
        isComplete = isComplete && Held(itemID) >= count;
        ShowItem(Cell(*row.Find("Icon")), *item);
        row.SetText("Count", HaveNeed(Held(itemID), count));
        OnClick(row, "BtnCollect", &UI_Suit_ItemUnlock::OnGoTo, itemID);
    });
    SetText("Label_price", std::to_string(recipe->neededGold));
    return isComplete;
}

/// Whoever has the part completes the suit, which has a price of its own; whoever doesn't makes it.
void UI_Suit_ItemUnlock::OnUnlock() {
    const ASuitData* const suit = ASuitDataLoader::Instance().FindSuitDataByContent(SuitId);
    if (IsHeld() && suit) {
        const ACompositeData* const recipe = RecipeOf(suit->propId);
        UI_SystemTip::CreateTip(
            TemplateLocalText::Format("suit_question", suit->suitName, recipe ? recipe->neededGold : suit->neededGold),
            {*this, &UI_Suit_ItemUnlock::CompleteSuit});
    } else if (const ACompositeData* const recipe = RecipeOf(ItemId)) {
        AClientApis::CompositeRequest(recipe->contentID, 1);
    }
}

void UI_Suit_ItemUnlock::CompleteSuit() { AClientApis::ValidateSuitRequest(SuitId); }

void UI_Suit_ItemUnlock::OnGoTo(int itemID) { UI_Suit::GoTo(itemID); }
