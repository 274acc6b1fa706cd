#include "rules/SignInRewards.h"

#include "Clock.h"
#include "Rules.h"
#include "data/Activities.h"
#include "model/CSBitFieldDynamic.h"
#include "model/DayRewards.h"
#include "protocol/gifts.h"
#include "rules/ActivePoints.h"
#include "rules/Gifts.h"

using namespace ParamNameDefs;
using DayRewards::State;

namespace {

GCDailyCheckResult DailyCheck(Player& player, const CGDailyCheckRequest&) {
    Avatar& avatar = player.avatar;
    const int next = avatar.GetIntParamValue(DailyCheckNum) + 1;
    const ADailyCheckData* const day = TemplateDailyCheck::Instance().GetDailyCheckData(next);
    if (!day || DayRewards::OfCheckIn(avatar, next, Now()) != State::Open) return {false};
    Gifts::Hand(player, day->vipRewards.rewardItems);
    avatar.SetParamValue(DailyCheckNum, next);
    avatar.SetParamValue(DailyCheckTime, Now());
    ActivePoints::Done(player, EActivePointBehavior::DailyCheck);
    return {true};
}

GCDailySigninResult DailySignin(Player& player, const CGDailySigninRequest& request) {
    using enum GCDailySigninResult::EResult;
    Avatar& avatar = player.avatar;
    const ADailyCheckData* const day = TemplateDailyCheck::Instance().signins.Find(request.signinID);
    if (!day || DayRewards::OfSignIn(avatar, day->iDay, Now()) != State::Open) return {CannotSign};
    Gifts::Hand(player, day->vipRewards.rewardItems);
    CSBitFieldDynamic taken(avatar.GetStringParamValue(ParamNameDefs::DailySignin));
    taken.Set(day->iDay, true);
    avatar.SetParamValue(ParamNameDefs::DailySignin, taken.ToString());
    return {Success};
}

const Rules signInRewardsRules{DailyCheck, DailySignin};

}  // namespace

void SignInRewards::Renew(Avatar& avatar) {
    const std::int64_t made = avatar.GetInt64ParamValue(RoleCreateTime);
    if (made == 0 || made > Now()) avatar.SetParamValue(RoleCreateTime, Now());  // clocks can be set back
    const int next = avatar.GetIntParamValue(DailyCheckNum) + 1;
    const bool isOver = !TemplateDailyCheck::Instance().GetDailyCheckData(next);
    if (isOver && DayRewards::OfCheckIn(avatar, next, Now()) == State::Open) avatar.SetParamValue(DailyCheckNum, 0);
}
