/*
 * Opens a window that lists awards and calls the opener's binding on confirmation. Both
 * CreateAwardWnd forms go through Open, which differs for them only in how a count becomes text;
 * Open then adds the cells one by one with AddAward.
 */
#include "ui/screens/gifts/UI_Award.h"

#include "core/Factory_UI.h"
#include "data/Utils_MoneyFormate.h"
#include "ui/framework/Items.h"

void UI_Award::CreateAwardWnd(const Award& award, engine::Binding<> confirm) {
    Open({award}, std::move(confirm), [](std::int64_t count) { return std::to_string(count); });
}
void UI_Award::CreateAwardWnd(const std::vector<Award>& awards, engine::Binding<> confirm) {
    Open(awards, std::move(confirm), Utils_MoneyFormate::GetFormatedIntValue);
}

void UI_Award::Open(const std::vector<Award>& awards, engine::Binding<> confirm, std::string (*textOf)(std::int64_t)) {
    const engine::Ref<engine::Node> screen = Factory_UI::CreateUI(E_UIAWARD);
    // Without a screen the binding is dropped and never called.
    if (!screen) return;
    const engine::Ref<UI_Award> window = screen->Get<UI_Award>();
    window->confirmFunc = std::move(confirm);
    // Removes the rows that the layout brings along, to match `added`, which starts at 0.
    window->Rows("Jiangli", 0);
    for (const Award& award : awards) {
        window->AddAward(award.name, textOf(award.num), award.level > 0 ? std::to_string(award.level) : "");
    }
}

void UI_Award::AddAward(const std::string& icon, const std::string& count, const std::string& level) {
    // Makes the list one row longer and takes the last, which is the new one.
    const Cell cell = Rows("Jiangli", ++added).back();
    cell.SetSprite("Icon03", icon);
    cell.SetText("Label_num", count);
    cell.SetText("Label_lv", level);
}

void UI_Award::AddAwardByID(const std::vector<ItemInfo>& items) {
    FillList("Jiangli", items, [](const Cell& cell, const ItemInfo& info) {
        const AContentBase* const item = FindItem(info.contentID);
        if (item) ShowItem(cell, *item, {std::to_string(info.num)});
    });
}

void UI_Award::FirstFrame() { OnClick("Button_quding", &UI_Award::OnConfirm); }

void UI_Award::OnConfirm() {
    if (confirmFunc) confirmFunc.Call("Button_quding");
    OnCloseUI();
}
