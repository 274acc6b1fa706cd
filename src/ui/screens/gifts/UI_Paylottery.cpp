#include "ui/screens/gifts/UI_Paylottery.h"

#include <numbers>

#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/gifts.h"
#include "results/OnlineSubsystem.h"
#include "toolkit/UIText.h"
#include "toolkit/UITweener.h"
#include "ui/framework/Items.h"
#include "ui/framework/Prices.h"
#include "ui/framework/UI_SystemNotice.h"
#include "ui/screens/gifts/UI_GiftCell.h"
#include "ui/screens/shops/UI_FastBuy.h"

namespace {

constexpr int slots = 10, wholeTurns = 4;
constexpr int card = InitValueDefs::cPayLotteryCardID;

std::string NameOf(int slot) { return fmt::format("AwardItem{:02}", slot + 1); }

/// Until the next slot is lit: quicker at first, then slower until it stops.
float SecondsOfStep(int done, int left) {
    constexpr float quick = 0.05f;
    if (done <= 4) return float(6 - done) * quick;
    return left > ApiRandom::Instance().Next(3, 7) ? quick : 0.6f - 0.1f * float(left);
}

Price CostOfTurn() { return {card, Me().GetPayLotteryCost()}; }
Price CostOfPrizes() { return {int(EMoneyType::Diamond), InitValueDefs::cPayLotteryRefreshCost}; }

}  // namespace

void UI_Paylottery::FirstFrame() {
    OnClick("Buttons_01", &UI_Paylottery::OnLottery);
    OnClick("Buttons_02", &UI_Paylottery::OnRefresh);
    Listen(EventDefs::PayLottleList, &UI_Paylottery::ShowPrizes);
    Listen(EventDefs::LottleRefreshResult, &UI_Paylottery::ShowPrizes);
    Listen(EventDefs::PayLottleResult, &UI_Paylottery::OnGetLottleResult);
    Listen(EventDefs::ParamUpdateEvent, &UI_Paylottery::ShowCosts);
    Listen(EventDefs::BagUpdateEvent, &UI_Paylottery::ShowCosts);
    ShowPrizes();
    ShowCosts();
    AClientApis::PayLotteryListRequest();
}

void UI_Paylottery::Enabled() {
    if (!HadFirstFrame()) return;
    ShowPrizes();
    ShowCosts();
}

void UI_Paylottery::ShowPrizes() {
    for (int slot = 0; slot < std::min(int(DataManager::LotteryItems->size()), slots); ++slot) {
        const ItemInfo& prize = (*DataManager::LotteryItems)[std::size_t(slot)];
        const AContentBase* const item = FindItem(prize.contentID);
        if (item) ShowItem(*Find(NameOf(slot)), *item, LookOfGift(*item, prize.num));
    }
}

void UI_Paylottery::ShowCosts() {
    ShowPrice(*this, "costCard", CostOfTurn());
    ShowPrice(*this, "costDiamond", CostOfPrizes());
    SetText("Label_myCard", std::to_string(Held(card)));
}

void UI_Paylottery::OnLottery() {
    if (isTurning) return;
    if (!CostOfTurn().IsAffordable()) {
        CommonTip("notEnoughLotteryCard");
        return UI_FastBuy::Offer(card, int(CostOfTurn().amount));
    }
    if (!AClientApis::PayLotteryRequest()) return;
    Start();
    Every(0.5f, 0.5f, &UI_Paylottery::StopUnanswered);
}

void UI_Paylottery::Start() {
    isTurning = true;
    Find<TweenRotation>("RotateObj1")->SetEnabled(true);
    // The wheel shall tell first.
    if (const auto notices = UI_SystemNotice::Instance()) notices->SetDelayShow(true);
}

/// Nobody knows what an unreadable answer has brought.
void UI_Paylottery::StopUnanswered() {
    if (!net::IsOwed<CGPayLotteryRequest>()) Stop();
}

void UI_Paylottery::OnRefresh() {
    if (!CostOfPrizes().IsAffordable()) return OnlineSubsystem::diamondNotEnough();
    AClientApis::PayLotteryRefreshRequest();
}

void UI_Paylottery::OnGetLottleResult(int slot) {
    if (slot < 0) return Stop();
    Start();      // another screen may have asked
    CancelAll();  // also the way to a slot that was told before
    won.clear();
    if (slot < int(DataManager::LotteryItems->size())) {
        const ItemInfo& prize = (*DataManager::LotteryItems)[std::size_t(slot)];
        const AContentBase* const item = FindItem(prize.contentID);
        const std::string count = Utils_MoneyFormate::GetFormatedIntValue(prize.num);
        if (item) won = TemplateLocalText::Format("lottleResult", item->m_sName, count);
    }
    hadRunCount = 0;
    goStep = slot - curhightIndex + slots * (curhightIndex < slot ? wholeTurns : wholeTurns + 1);
    ShowAwardAnim();
}

void UI_Paylottery::ShowAwardAnim() {
    curhightIndex = (curhightIndex + 1) % slots;
    const engine::Vector3 place = Find(NameOf(curhightIndex))->localPosition;
    Show("Light");
    Find("Light")->localPosition = place;
    // The knob on the wheel goes along with the light.
    Find<TweenRotation>("RotateObj1")->SetEnabled(false);
    Find("RotateObj1")->localRotation =
        engine::Quaternion::Euler({0, 0, -std::atan2(place.x, place.y) * 180 / std::numbers::pi_v<float>});
    if (++hadRunCount < goStep) {
        return After(SecondsOfStep(hadRunCount, goStep - hadRunCount), &UI_Paylottery::ShowAwardAnim);
    }
    Stop();
    if (!won.empty()) Find<UITextList>("Label_Old")->Add(won);
}

void UI_Paylottery::Stop() {
    if (!std::exchange(isTurning, false)) return;
    CancelAll();
    const engine::Ref<engine::Node> wheel = node.Find("RotateObj1", true);
    if (wheel) wheel->Get<TweenRotation>()->SetEnabled(false);  // it may have gone with the screen
    if (const auto notices = OpenScreen<UI_SystemNotice>()) notices->SetDelayShow(false);
}
