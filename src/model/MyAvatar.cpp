#include "model/MyAvatar.h"

#include <fmt/format.h>

#include "core/ApiDateTime.h"
#include "core/InitValueDefs.h"
#include "data/Activities.h"
#include "data/Payments.h"
#include "data/Utils_MoneyFormate.h"
#include "model/AAvatarClient.h"

using namespace ParamNameDefs;

namespace {

/// The first draw costs 20 cards, and each one 20 more than the one before.
int LotteryDraws(const AAvatarClient& me) {
    int cards = me.inventoryComponentClient.GetItemCountsByItemID(InitValueDefs::cPayLotteryCardID), draws = 0;
    for (int cost = me.GetPayLotteryCost(); cost > 0 && cards >= cost; cost += 20, ++draws) cards -= cost;
    return draws;
}

bool CanCheckIn(const AAvatarClient& me, std::int64_t now) {
    return !ApiDateTime::IsSameDay(std::uint64_t(me.GetInt64ParamValue(DailyCheckTime)), std::uint64_t(now)) &&
           me.GetIntParamValue(DailyCheckNum) < int(TemplateDailyCheck::Instance().GetAllDailyCheckData().size());
}

bool HasOnlineGift(const AAvatarClient& me) {
    const AOneDayGiftData* const gift = AOneDayGiftDataLoader::Instance().GetData(me.GetIntParamValue(OneDayGiftCount));
    if (!gift) return false;
    const std::int64_t online =
        std::int64_t(me.GetIntParamValue(DailyOnlineTime)) + me.timeManagerClient.OnCheckTime(ETimeType::OnlineTime);
    return gift->minute * std::int64_t(60) - online < 1;
}

/// A month card was used today.
bool HasTodaysCoupon(const AAvatarClient& me) {
    const int coupon = me.GetPayCouponID();
    if (coupon == 0 || me.GetPayCouponDay() <= 0) return false;
    const auto cards = TemplatePayment::Instance().GetAllPaymentByType(PaymentType::CardType);
    return std::ranges::any_of(cards, [&](const Payment* card) { return card->cardId == coupon; }) &&
           ApiDateTime::IsSameDay(std::uint64_t(me.GetPayCouponTime()));
}

int PayRewards(const AAvatarClient& me) {
    return int(std::ranges::count_if(APayPlusRewardLoader::Instance(), [&](const APayPlusRewardData& reward) {
        return reward.moneyNeeded <= me.GetTotalPayRMB() / 100 && reward.id > me.GetIntParamValue(PayPlusRewardID);
    }));
}

/// Of the first seven days since the avatar was made.
int SignInsOpen(const AAvatarClient& me, std::int64_t now) {
    const std::int64_t first = me.GetInt64ParamValue(RoleCreateTime);
    const int days = int(ApiDateTime::DayOf(std::uint64_t(now)) - ApiDateTime::DayOf(std::uint64_t(first))) + 1;
    const CSBitFieldDynamic taken(me.GetStringParamValue(DailySignin));
    int open = 0;
    for (int day = 1; day <= std::min(days, 7); ++day) open += !taken.Test(day);
    return open;
}

}  // namespace

std::string Utils_MoneyFormate::GetFormatedGold() { return GetFormatedIntValue(AGameClient::myAvatar().GetGold()); }
std::string Utils_MoneyFormate::GetFormatedDiamond() { return std::to_string(AGameClient::myAvatar().GetMoney()); }

std::string StaticFuns::GetColoredCurEnergy() {
    const AAvatarClient& me = AGameClient::myAvatar();
    const int bottle = me.GetEnergyInBottle();
    return fmt::format("{}{}[-]", bottle > 0 ? "[00ff00]" : "", me.GetEnergy() + bottle);
}

int StaticFuns::GetBtnStateNum(BtnStateType button) {
    const AAvatarClient& me = AGameClient::myAvatar();
    const std::int64_t now = ATimeManagerClient::TotalSeconds();
    switch (button) {
        case BtnStateType::FirstRecharge: return me.GetVipExp() < 1 || !me.CheckIfGetFirstPayReward();
        case BtnStateType::PayLottle: return LotteryDraws(me);
        case BtnStateType::DailyCheck: return CanCheckIn(me, now);
        case BtnStateType::OnlineReward: return HasOnlineGift(me);
        case BtnStateType::PayCoupon: return !HasTodaysCoupon(me);
        case BtnStateType::PayPlusReward: return PayRewards(me);
        case BtnStateType::MailBtn: return me.mailComponentClient.UnreadCount();
        case BtnStateType::DailySign7: return SignInsOpen(me, now);
        default: return 0;
    }
}
