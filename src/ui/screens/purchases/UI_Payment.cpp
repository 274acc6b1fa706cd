#include "ui/screens/purchases/UI_Payment.h"

#include "core/GameConfig.h"
#include "data/Payments.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "model/MyAvatar.h"
#include "results/PaymentService.h"
#include "ui/framework/Prices.h"

namespace {

constexpr std::size_t mostProducts = 8;
constexpr int tabOfCards = 2, tabOfRewards = 3;  // of the gifts

}  // namespace

void UI_Payment::FirstFrame() {
    OnClick("Buttons_Get01", &UI_Payment::GoTo, E_UIVIP);
    OnClick("Buttons01_shouchong", &UI_Payment::GoTo, E_UINPCSHOUCHONG);
    OnClick("Buttons02_youli", &UI_Payment::GoToGifts, tabOfRewards);
    OnClick("Buttons03_yueka", &UI_Payment::GoToGifts, tabOfCards);
    Listen(EventDefs::DiamondUpdateEvent, &UI_Payment::Refresh);
    Listen(EventDefs::PaymentSuccessEvent, &UI_Payment::Refresh);
    Refresh();
}

void UI_Payment::Refresh() {
    ShowProducts();
    SetText("curDiamondLabel", Utils_MoneyFormate::GetFormatedDiamond());
    ShowWaiting("Buttons01_shouchong", StaticFuns::GetBtnStateNum(BtnStateType::FirstRecharge));
    ShowWaiting("Buttons02_youli", StaticFuns::GetBtnStateNum(BtnStateType::PayPlusReward));
}

void UI_Payment::ShowWaiting(std::string_view button, int count) {
    const Cell cell = *Find(button);
    cell.Show("Sprite", count > 0);
    cell.SetText("Sprite", std::to_string(count));
}

/// The cheapest ones of this edition.
void UI_Payment::ShowProducts() {
    std::vector<const Payment*> products =
        TemplatePayment::Instance().GetAllPaymentByGameId_PayType(GameConfig::GetGameId(), PaymentType::NormalType);
    if (products.size() > mostProducts) products.resize(mostProducts);
    FillList("Products", products, [this, i = 0](const Cell& row, const Payment* product) mutable {
        row.Root().name = fmt::format("Child{}", i++);
        row.SetText("diamondLabel", std::to_string(product->diamond));
        row.SetText("moneyLabel", MoneyText(*product));
        const bool isFirst = Me().LookupBuyTimesByProductID(product->id) < 1;
        const int more = isFirst ? product->donateDiamond : product->freeDiamond;
        row.Show("Spriteadd", more > 0);
        row.SetText("addLabel", TemplateLocalText::Format(isFirst ? "payment_first" : "payment_more", more));
        OnClick(row, "SelectSp", &UI_Payment::OnSelectedChanged, product->id);
    });
}

void UI_Payment::OnSelectedChanged(int productID) { PaymentService::Instance()->Buy(productID); }

engine::Ref<engine::Node> UI_Payment::GoTo(ENUM_UI screen) {
    OnCloseUI();
    return Factory_UI::CreateUI(screen);
}

void UI_Payment::GoToGifts(int tab) {
    if (const engine::Ref<engine::Node> gifts = GoTo(E_UIGifts)) gifts->Send("defaultIndex", tab);
}
