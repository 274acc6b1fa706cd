#include "model/DayRewards.h"

#include "core/ApiDateTime.h"
#include "model/CSBitFieldDynamic.h"

using namespace ParamNameDefs;

namespace {

std::int64_t DayOf(std::int64_t seconds) { return std::int64_t(ApiDateTime::DayOf(std::uint64_t(seconds))); }

}  // namespace

DayRewards::State DayRewards::OfCheckIn(const AAvatarCommon& avatar, int day, std::int64_t now) {
    const int taken = avatar.GetIntParamValue(DailyCheckNum);
    if (day <= taken) return State::Taken;
    const bool wasHereToday = DayOf(avatar.GetInt64ParamValue(DailyCheckTime)) == DayOf(now);
    return day == taken + 1 && !wasHereToday ? State::Open : State::Locked;
}

DayRewards::State DayRewards::OfSignIn(const AAvatarCommon& avatar, int day, std::int64_t now) {
    if (CSBitFieldDynamic(avatar.GetStringParamValue(DailySignin)).Test(day)) return State::Taken;
    const std::int64_t reached = DayOf(now) - DayOf(avatar.GetInt64ParamValue(RoleCreateTime)) + 1;
    return day <= reached ? State::Open : State::Locked;
}
