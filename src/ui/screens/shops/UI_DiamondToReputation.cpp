#include "ui/screens/shops/UI_DiamondToReputation.h"

#include "core/InitValueDefs.h"
#include "model/AAvatarClient.h"
#include "protocol/shops.h"
#include "ui/framework/Prices.h"

using namespace InitValueDefs;

namespace {

struct Offer {
    const char *button, *gain, *cost;  // names in the layout
    int prestige;
    Price price;
};
using enum EMoneyType;
constexpr Offer offers[] = {
    {"Btn_Get1", "Label_num1", "Label_num4", cExchangePrestigeValue0, {int(Gold), cExchangePrestigeCost0}},
    {"Btn_Get2", "Label_num2", "Label_num5", cExchangePrestigeValue1, {int(Diamond), cExchangePrestigeCost1}},
    {"Btn_Get3", "Label_num3", "Label_num6", cExchangePrestigeValue2, {int(Diamond), cExchangePrestigeCost2}}};

}  // namespace

void UI_DiamondToReputation::FirstFrame() {
    int number = 0;
    for (const Offer& offer : offers) {
        SetText(offer.gain, std::to_string(offer.prestige));
        OnClick(offer.button, &UI_DiamondToReputation::OnExchange, number++);
    }
    const auto vipLevelFor = [](EVipWelfare welfare) {
        return std::to_string(AVipDataLoader::Instance().GetMinVipLvWithWelfare(welfare));
    };
    SetText("Label_num7", vipLevelFor(EVipWelfare::canExchangePrestige1));
    SetText("Label_num8", vipLevelFor(EVipWelfare::canExchangePrestige2));
    Listen(EventDefs::ParamUpdateEvent, &UI_DiamondToReputation::Refresh);
    Refresh();
}

void UI_DiamondToReputation::Refresh() {
    for (const Offer& offer : offers) ShowPrice(*this, offer.cost, offer.price);
    SetText("lable_count", std::to_string(Me().GetLastExchangePrestigeCount()));
}

/// Whether he may is for the server to say.
void UI_DiamondToReputation::OnExchange(int offer) {
    AClientApis::ExchangeGoldRequest(CGExchangeGoldRequest::EType::Prestige, offer);
}
