#include "ui/screens/gifts/UI_PayCoupon.h"

#include "core/GameConfig.h"
#include "data/Payments.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "model/DayRewards.h"
#include "protocol/gifts.h"
#include "results/PaymentService.h"
#include "results/Tips.h"
#include "ui/framework/Prices.h"
#include "ui/framework/UI_SystemTip.h"

namespace {

/// Of this edition, up to the first one that no table describes.
std::vector<const Payment*> CardsOnSale() {
    constexpr std::size_t most = 2;
    std::vector<const Payment*> cards =
        TemplatePayment::Instance().GetAllPaymentByGameId_PayType(GameConfig::GetGameId(), PaymentType::CardType);
    const auto isUnknown = [](const Payment* card) { return !APayCouponLoader::Instance().OnGetData(card->cardId); };
    cards.erase(std::ranges::find_if(cards, isUnknown), cards.end());
    if (cards.size() > most) cards.resize(most);
    return cards;
}

}  // namespace

void UI_PayCoupon::FirstFrame() {
    Listen(EventDefs::ParamUpdateEvent, &UI_PayCoupon::RefreshCard);
    RefreshCard();
}

void UI_PayCoupon::Enabled() {
    if (HadFirstFrame()) RefreshCard();
}

UI_PayCoupon::CardState UI_PayCoupon::GetCardState(int cardID) {
    using enum CardState;
    const int mine = Me().GetPayCouponID();
    if (mine == 0) {
        const int welfare = AVipDataLoader::Instance().GetVipValue(Me().GetVipLevel(), EVipWelfare::CanBuyConpon);
        return welfare < 1 ? VipnotEnough : CanBuy;
    }
    if (mine != cardID) return Cardlimit;
    return DayRewards::OfCard(Me(), ATimeManagerClient::TotalSeconds()) == DayRewards::State::Open ? CanLingqu
                                                                                                   : HadLingqu;
}

void UI_PayCoupon::RefreshCard() {
    FillList("Cards", CardsOnSale(), [this](const Cell& cell, const Payment* product) {
        const APayCouponData& card = *APayCouponLoader::Instance().OnGetData(product->cardId);
        const CardState state = GetCardState(card.id);
        const bool isMine = state == CardState::CanLingqu || state == CardState::HadLingqu;
        const int days = int(card.lRewards.size()), taken = isMine ? Me().GetPayCouponDay() : 0;
        cell.Root().name = fmt::format("Card{}", card.id);
        cell.SetSprite("Picture", card.iconName);
        cell.SetText("Labelname", GetText(card.sName));
        cell.SetText("Label_day", TemplateLocalText::Format("card_days", days));
        cell.SetText("titleLabel", GetText(card.des));
        cell.SetText("deslabel", GetText(card.ruleDes));
        cell.SetText("count", std::to_string(APayCouponLoader::Instance().OnGetDayReward(card.id, taken)));
        cell.SetText("Labelstate", isMine ? TemplateLocalText::Format("payCouponState", taken, days - taken) : "");
        cell.SetText("Button_Day", !isMine                         ? MoneyText(*product)
                                   : state == CardState::HadLingqu ? GetText("yilingqu")
                                                                   : GetText("kingAward"));
        cell.SetSprite("Button_Day", state == CardState::HadLingqu ? "row" : "button");
        OnClick(cell, "Button_Day", &UI_PayCoupon::OnBuyCard, product->id);
    });
}

void UI_PayCoupon::OnBuyCard(int productID) {
    using enum CardState;
    const Payment& product = *TemplatePayment::Instance().GetPaymentById(productID);
    const std::string& name = APayCouponLoader::Instance().OnGetData(product.cardId)->sName;
    switch (GetCardState(product.cardId)) {
        case Cardlimit: return CommonTip("cardLimit");
        case CanBuy:  // asks first: a second tap may have been meant for the last reward of the card before
            UI_SystemTip::CreateTip(TemplateLocalText::Format("buyConfirm", 1, GetText(name), MoneyText(product)),
                                    {*PaymentService::Instance(), &PaymentService::Buy, productID});
            return;
        case CanLingqu: AClientApis::PayCouponRequest(); return;
        case HadLingqu: return CommonTip("todayHadGetReward");
        case VipnotEnough: return OnlineSubsystem::vipNotEnough(EVipWelfare::CanBuyConpon);
    }
}
