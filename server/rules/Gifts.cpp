#include "rules/Gifts.h"

#include "Clock.h"
#include "Rules.h"
#include "core/InitValueDefs.h"
#include "data/Activities.h"
#include "data/Payments.h"
#include "model/DayRewards.h"
#include "protocol/gifts.h"
#include "rules/Mail.h"

using namespace ParamNameDefs;

namespace {

constexpr const char *lastCount = "onlineCounted", *usedCodes = "giftCodes";  // notes
constexpr int clockError = 2;  // seconds that the player's clock may be ahead

/// Of cards that were handed out; each avatar can use a code once.
constexpr struct {
    std::string_view code;
    std::int64_t end = INT64_MAX;
} codes[] = {{"WELCOME"}, {"OPENING", 1'767'225'600}};  // until 2026 began

GCFetchOneDayGiftResult FetchOneDayGift(Player& player, const CGFetchOneDayGiftRequest&) {
    Avatar& avatar = player.avatar;
    Gifts::CountTime(avatar);
    const AOneDayGiftData* const gift =
        AOneDayGiftDataLoader::Instance().GetData(avatar.GetIntParamValue(OneDayGiftCount));
    const bool isReady = gift && avatar.GetIntParamValue(DailyOnlineTime) + clockError >= gift->minute * 60;
    if (!isReady) return {false};
    Gifts::Hand(player, gift->lRewards.rewardItems);
    avatar.SetParamValue(OneDayGiftCount, gift->contentID + 1);
    return {true};
}

GCExternalActivationResult ExternalActivation(Player& player, const CGExternalActivationRequest& request) {
    using enum GCExternalActivationResult::EResult;
    const std::string key = request.sKey;
    const auto code = std::ranges::find(codes, key, &std::remove_cvref_t<decltype(codes[0])>::code);
    if (code == std::end(codes)) return {Invalid};
    nlohmann::json& used = player.avatar.notes[usedCodes];
    if (used.contains(key)) return {Validated};
    if (Now() >= code->end) return {OutOfTime};
    used[key] = Now();
    if (Gifts::Hand(player, {{InitValueDefs::cExternalActivationItemID, 1}})) {
        player.Push(GCGameMessage{"code_gift"});  // the client leaves it to the server
    }
    return {Success};
}

GCPayFirstRewardResult PayFirstReward(Player& player, const CGPayFirstRewardRequest&) {
    using enum GCPayFirstRewardResult::EPayFirstRewardResult;
    Avatar& avatar = player.avatar;
    if (avatar.GetVipExp() < 1) return {NoPay};
    if (avatar.CheckIfGetFirstPayReward()) return {RepeatReward};
    std::vector<std::pair<int, int>> reward;
    for (const APayFirstRewardData& item : APayFirstRewardDataLoader::Instance().GetAllPayFirstRewardData()) {
        const AContentBase* const content = FindItem(item.productId);
        if (content && content->IsFor(avatar.GetContentID())) reward.emplace_back(int(item.productId), item.productNum);
    }
    if (!player.AddRewards(reward)) return {NotEnoughBag};
    avatar.SetParamValue(FirstPayReward, 1);
    return {Success};
}

/// The next one for what he has paid, which has then been his; or nothing.
const APayPlusRewardData* TakePayPlusReward(Avatar& avatar) {
    for (const APayPlusRewardData& reward : APayPlusRewardLoader::Instance()) {
        if (DayRewards::OfPayments(avatar, reward) != DayRewards::State::Open) continue;
        avatar.SetParamValue(PayPlusRewardID, reward.id);
        return &reward;
    }
    return nullptr;
}

GCPayPlusRewardsResult PayPlusRewards(Player& player, const CGPayPlusRewardsRequest&) {
    using enum GCPayPlusRewardsResult::EResult;
    const APayPlusRewardData* const reward = TakePayPlusReward(player.avatar);
    if (!reward) return {Fail};
    Gifts::Hand(player, reward->rewardData.rewardItems);
    return {Success};
}

const Rules giftsRules{FetchOneDayGift, ExternalActivation, PayFirstReward, PayPlusRewards};

}  // namespace

void Gifts::Enter(Player& player) {
    Avatar& avatar = player.avatar;
    avatar.notes[lastCount] = Now();
    Renew(avatar);
    ParamUpdateList told;  // the last one starts the player's own count
    for (const ParamName name : {OneDayGiftCount, DailyOnlineTime, OnlineTime}) {
        told.lParams.push_back({name.index, avatar.GetStringParamValue(name)});
    }
    player.Push(told);
}

void Gifts::Renew(Avatar& avatar) {
    const std::int64_t passed = Now() - avatar.notes[lastCount].get<std::int64_t>();
    const bool isNewDay = avatar.StartsDay("giftDay");
    if (isNewDay || passed < 0 || passed >= 60) CountTime(avatar);
    if (!isNewDay) return;
    for (const AOneDayGiftData& gift : AOneDayGiftDataLoader::Instance()) {
        const bool isTaken = gift.contentID < avatar.GetIntParamValue(OneDayGiftCount);
        if (isTaken || avatar.GetIntParamValue(DailyOnlineTime) < gift.minute * 60) continue;
        Mail::Owe(avatar, gift.lRewards.rewardItems, {"city_welfare", "gifts_left"});
    }
    avatar.SetParamValue(DailyOnlineTime, 0);
    avatar.SetParamValue(OneDayGiftCount, 1);
    avatar.SetParamValue(PayLotteryCount, 0);
}

void Gifts::StartOffer(Avatar& avatar) {
    constexpr const char* offer = "payOffer";
    const bool isFirst = !avatar.notes.contains(offer);  // what he has paid until now counts for this one
    const bool isNew = avatar.StartsDay(offer, std::uint64_t(Now() / DayRewards::secondsOfOffer));
    if (isFirst || !isNew) return;
    while (const APayPlusRewardData* const reward = TakePayPlusReward(avatar)) {
        Mail::Owe(avatar, reward->rewardData.rewardItems, {"city_welfare", "payments_left"});
    }
    avatar.SetParamValue(TotalPayRMB, 0);
    avatar.SetParamValue(PayPlusRewardID, 0);
}

void Gifts::CountTime(Avatar& avatar) {
    const std::int64_t now = Now(), last = avatar.notes[lastCount];
    avatar.notes[lastCount] = now;
    // Clocks can be set, and machines sleep: whoever plays is heard of more often.
    constexpr std::int64_t longest = 4 * 60;
    const auto passed = int(std::clamp<std::int64_t>(now - last, 0, longest));
    for (const ParamName time : {DailyOnlineTime, OnlineTime}) avatar.AddParamValue(time, passed, true);
}

bool Gifts::Hand(Player& player, const std::vector<std::pair<int, int>>& reward) {
    const bool isInBag = Mail::Hand(player, reward, {"city_welfare", "getRewardSuccess"});
    if (!isInBag) player.Push(GCGameMessage{"gift_by_letter"});
    return isInBag;
}
