#include "rules/Cards.h"

#include "Clock.h"
#include "Rules.h"
#include "data/Payments.h"
#include "model/DayRewards.h"
#include "protocol/gifts.h"

using namespace ParamNameDefs;
using nlohmann::json;

namespace {

constexpr const char* cardNotes = "cards";  // those that wait

GCPayCouponResult PayCoupon(Player& player, const CGPayCouponRequest&) {
    using enum GCPayCouponResult::EResult;
    Avatar& avatar = player.avatar;
    const auto now = Now();
    const APayCouponData* const card = APayCouponLoader::Instance().OnGetData(avatar.GetPayCouponID());
    if (!card || DayRewards::OfCard(avatar, now) != DayRewards::State::Open) return {Fail};
    const int day = avatar.GetPayCouponDay(), diamonds = APayCouponLoader::Instance().OnGetDayReward(card->id, day);
    if (!player.CanCarry(Money, diamonds)) return {Fail};
    avatar.AddParamValue(Money, diamonds, true);
    avatar.SetParamValue(PayCouponDay, day + 1);
    avatar.SetParamValue(PayCouponTime, now);
    if (day + 1 < int(card->lRewards.size())) return {Success};
    avatar.SetParamValue(PayCouponID, 0);
    json& waiting = avatar.notes[cardNotes];
    if (waiting.empty()) return {Success};
    const int next = waiting.front();
    waiting.erase(waiting.begin());
    Cards::Give(avatar, next);
    return {Success};
}

const Rules cardsRules{PayCoupon};

}  // namespace

void Cards::Give(Avatar& avatar, int card) {
    if (avatar.GetPayCouponID() != 0) return avatar.notes[cardNotes].push_back(card);
    avatar.SetParamValue(PayCouponID, card);
    avatar.SetParamValue(PayCouponDay, 0);
}
