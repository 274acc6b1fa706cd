#include "ui/screens/gifts/UI_PayCoupon.h"

#include "core/GameConfig.h"
#include "data/Payments.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "model/DayRewards.h"
#include "protocol/gifts.h"
#include "results/PaymentService.h"
#include "results/Tips.h"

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
    const bool hadCard = std::exchange(hasCard, Me().GetPayCouponID() != 0);
    if (hadCard && !hasCard) endedAt = engine::Time().realTime;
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
        const std::string price = fmt::format("{}{:.7g}", GetText("moneyTag"), product->price);
        cell.SetText("Button_Day", !isMine                         ? price
                                   : state == CardState::HadLingqu ? GetText("yilingqu")
                                                                   : GetText("kingAward"));
        cell.SetSprite("Button_Day", state == CardState::HadLingqu ? "row" : "button");
        OnClick(cell, "Button_Day", &UI_PayCoupon::OnBuyCard, product->id);
    });
}

void UI_PayCoupon::OnBuyCard(int productID) {
    using enum CardState;
    constexpr double secondTap = 1;  // was meant for the last reward, whose button now has a price
    switch (GetCardState(TemplatePayment::Instance().GetPaymentById(productID)->cardId)) {
        case Cardlimit: return CommonTip("cardLimit");
        case CanBuy:
            if (engine::Time().realTime >= endedAt + secondTap) PaymentService::Instance()->Buy(productID);
            return;
        case CanLingqu: AClientApis::PayCouponRequest(); return;
        case HadLingqu: return CommonTip("todayHadGetReward");
        case VipnotEnough: return OnlineSubsystem::vipNotEnough(EVipWelfare::CanBuyConpon);
    }
}
