/*
 * Each function compares what the avatar's parameters record with the given moment and answers
 * with a state, changing nothing. Moments come in seconds and are turned into day numbers before
 * they are compared.
 */
#include "model/DayRewards.h"

#include "model/CSBitFieldDynamic.h"

using namespace ParamNameDefs;

namespace {

std::int64_t DayOf(std::int64_t seconds) { return std::int64_t(ApiDateTime::DayOf(std::uint64_t(seconds))); }
bool IsNewDay(std::int64_t now, std::int64_t last) {
    return ApiDateTime::IsNewDay(std::uint64_t(DayOf(now)), std::uint64_t(DayOf(last)));
}

}  // namespace

DayRewards::State DayRewards::OfCheckIn(const AAvatarCommon& avatar, int day, std::int64_t now) {
    const int taken = avatar.GetIntParamValue(DailyCheckNum);
    // With 3 taken, day 3 is taken, day 4 is open unless one was taken today, and day 5 is locked.
    if (day <= taken) return State::Taken;
    const bool wasHereToday = !IsNewDay(now, avatar.GetInt64ParamValue(DailyCheckTime));
    return day == taken + 1 && !wasHereToday ? State::Open : State::Locked;
}

DayRewards::State DayRewards::OfSignIn(const AAvatarCommon& avatar, int day, std::int64_t now) {
    if (CSBitFieldDynamic(avatar.GetStringParamValue(DailySignin)).Test(day)) return State::Taken;
    // The day of creation counts as day 1: made on day 100, the avatar has reached 3 on day 102.
    const std::int64_t reached = DayOf(now) - DayOf(avatar.GetInt64ParamValue(RoleCreateTime)) + 1;
    return day <= reached ? State::Open : State::Locked;
}

DayRewards::State DayRewards::OfCard(const AAvatarCommon& avatar, std::int64_t now) {
    if (avatar.GetPayCouponID() == 0) return State::Locked;
    // A day count of 0 means that the card has brought nothing yet, so the stored time isn't
    // looked at.
    const bool wasHereToday = avatar.GetPayCouponDay() != 0 && !IsNewDay(now, avatar.GetPayCouponTime());
    return wasHereToday ? State::Taken : State::Open;
}

DayRewards::State DayRewards::OfPayments(const AAvatarCommon& avatar, const APayPlusRewardData& reward) {
    const int taken = avatar.GetIntParamValue(PayPlusRewardID);
    const auto isReached = [&](const APayPlusRewardData& each) {
        return each.moneyNeeded <= avatar.GetTotalPayRMB() / 100;
    };
    // Comes before the test for taken, so a reward that the payments don't reach is locked
    // whatever its id.
    if (!isReached(reward)) return State::Locked;
    if (reward.id <= taken) return State::Taken;
    // Only the lowest id not taken yet is open. With 1 taken and both 2 and 3 reached, 2 is open
    // and 3 waits for it.
    const bool isLater = std::ranges::any_of(APayPlusRewardLoader::Instance(), [&](const APayPlusRewardData& each) {
        return isReached(each) && each.id > taken && each.id < reward.id;
    });
    return isLater ? State::Locked : State::Open;
}
