#include "ui/screens/gifts/UI_PayPlusReward.h"

#include <ctime>

#include "core/ApiDateTime.h"
#include "core/Factory_UI.h"
#include "data/Payments.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/gifts.h"
#include "toolkit/UIScrollView.h"
#include "ui/framework/Widgets.h"
#include "ui/screens/gifts/UI_GiftCell.h"

using ApiDateTime::secondsOfDay;
using DayRewards::secondsOfOffer;
using DayRewards::State;

namespace {

std::string DateText(std::int64_t seconds) {
    const std::tm time = ApiDateTime::TimeFromSeconds(seconds);
    char text[64];
    return {text, std::strftime(text, sizeof text, GetText("activeTimeFormat").c_str(), &time)};
}

}  // namespace

std::int64_t UI_PayPlusReward::GetEndDateTime(std::int64_t now) { return (now / secondsOfOffer + 1) * secondsOfOffer; }

void UI_PayPlusReward::FirstFrame() {
    OnClick("Button_Pay", &UI_PayPlusReward::OnRecharge);
    Find<UI_Countdown>("Label_left")->before = GetText("shengyushijian") + " ";
    Find<UI_Countdown>("Label_left")->onEnd = {engine::Binding<>(*this, &UI_PayPlusReward::Refresh)};
    Listen(EventDefs::ParamUpdateEvent, &UI_PayPlusReward::Refresh);
    Refresh();
}

void UI_PayPlusReward::Enabled() {
    if (!HadFirstFrame()) return;
    Refresh();
    Find<UIScrollView>("TierList")->ResetPosition();
}

void UI_PayPlusReward::Refresh() {
    const auto now = std::int64_t(ApiDateTime::SecondsFromBegin());
    const std::int64_t end = GetEndDateTime(now);
    std::string lastDay = DateText(end - secondsOfDay);
    if (const auto midnight = lastDay.find("00:00"); midnight != lastDay.npos) lastDay.replace(midnight, 5, "24:00");
    SetText("Label_time", DateText(end - secondsOfOffer) + "→" + lastDay);
    Find<UI_Countdown>("Label_left")->SetSeconds(double(end - now));

    const std::int64_t paid = Me().GetTotalPayRMB() / 100;
    SetText("Label_all", TemplateLocalText::Format("totalRecharge", paid));
    FillList("Tiers", APayPlusRewardLoader::Instance().OnGetAllData(),
             [&](const Cell& cell, const APayPlusRewardData& tier) {
                 const State state = DayRewards::OfPayments(Me(), tier);
                 ShowGiftRow(cell, {TemplateLocalText::Format("recharge_tier", tier.moneyNeeded), tier.rewardData,
                                    state, state == State::Open});
                 cell.SetText("Time", tier.moneyNeeded > paid ? "[ff7b7b]" + GetText("weidadao") + "[-]" : "");
                 OnClick(cell, "Take", &UI_PayPlusReward::OnGetReward);
             });
}

void UI_PayPlusReward::OnGetReward() { AClientApis::PayPlusRewardsRequest(); }

void UI_PayPlusReward::OnRecharge() {
    Factory_UI::CloseUI(E_UIGifts);
    Factory_UI::CreateUI(E_UIPayment);
}
