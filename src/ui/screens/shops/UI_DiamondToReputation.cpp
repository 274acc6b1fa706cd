#include "ui/screens/shops/UI_DiamondToReputation.h"

#include "core/InitValueDefs.h"
#include "model/AAvatarClient.h"
#include "protocol/shops.h"
#include "results/Tips.h"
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

int VipLevelFor(int offer) {
    using enum EVipWelfare;
    constexpr EVipWelfare opens[] = {ExchangePrestigeCount, canExchangePrestige1, canExchangePrestige2};
    return AVipDataLoader::Instance().GetMinVipLvWithWelfare(opens[offer]);
}

}  // namespace

void UI_DiamondToReputation::FirstFrame() {
    int number = 0;
    for (const Offer& offer : offers) {
        SetText(offer.gain, std::to_string(offer.prestige));
        OnClick(offer.button, &UI_DiamondToReputation::OnExchange, number++);
    }
    SetText("Label_num7", std::to_string(VipLevelFor(1)));
    SetText("Label_num8", std::to_string(VipLevelFor(2)));
    Listen(EventDefs::ParamUpdateEvent, &UI_DiamondToReputation::Refresh);
    Refresh();
}

void UI_DiamondToReputation::Refresh() {
    for (const Offer& offer : offers) ShowPrice(*this, offer.cost, offer.price);
    SetText("lable_count", std::to_string(Me().GetLastExchangePrestigeCount()));
}

/// How often he may is for the server to say.
void UI_DiamondToReputation::OnExchange(int offer) {
    if (Me().GetVipLevel() < VipLevelFor(offer)) return OnlineSubsystem::vipNotEnough(VipLevelFor(offer));
    AClientApis::ExchangeGoldRequest(CGExchangeGoldRequest::EType::Prestige, offer);
}
