#include "ui/screens/shops/UI_BatchBuy.h"

#include "core/Factory_UI.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/shops.h"
#include "ui/framework/Items.h"
#include "ui/framework/Prices.h"
#include "ui/framework/UI_Count.h"
#include "ui/framework/UI_SystemTip.h"

void UI_BatchBuy::Open(const ANormalGoodsData& goods) {
    if (const auto dialog = Factory_UI::CreateUI(E_UIBatchBuy)) dialog->Get<UI_BatchBuy>()->Data = goods;
}

void UI_BatchBuy::FirstFrame() {
    OnClick("Buttons_quip01", &UI_BatchBuy::OnMakeSure);
    OnClick("Buttons_quip02", &UI_BatchBuy::OnCloseUI);
    SetText("ItemName", GetText("buyBtnLabel"));
    SetText("Describe", Data.goodsName);
    Find<UI_Count>("Count")->SetMost(CalcMaxNum());
    OnChange<UI_Count>("Count", &UI_BatchBuy::OnNumChange);
    OnNumChange();
}

int UI_BatchBuy::CalcMaxNum() const {
    const Price price{Data.costType, Data.costPrice};
    if (EMoneyType(price.costType) != EMoneyType::Diamond) return 0;
    return Clamped(price.Owned() / std::max<std::int64_t>(price.amount, 1));
}

void UI_BatchBuy::OnNumChange() {
    const std::int64_t price = std::int64_t(Data.costPrice) * Find<UI_Count>("Count")->Value();
    SetText("Describe_chushou", GetText("buyprice") + std::to_string(price) + ConditionOf(Data.itemContentID));
}

void UI_BatchBuy::OnMakeSure() {
    const int count = std::min(Find<UI_Count>("Count")->Value(), CalcMaxNum());
    if (count < 1) {
        UI_SystemTip::CreateTip(GetText("notEnoughDiamond"), {});
        return;
    }
    if (AClientApis::NormalShopBuyRequest(Data.goodsID, count)) OnCloseUI();
}
