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
    if (!screen) return;
    const engine::Ref<UI_Award> window = screen->Get<UI_Award>();
    window->confirmFunc = std::move(confirm);
    window->FillList("Jiangli", awards, [&](const Cell& cell, const Award& award) {
        cell.SetSprite("Icon03", award.name);
        cell.SetText("Label_num", textOf(award.num));
        cell.SetText("Label_lv", award.level > 0 ? std::to_string(award.level) : "");
    });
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
