/*
 * Works out what the screens show of the player's own avatar: money, energy, the numbers on
 * buttons and gear worth wearing. GetBtnStateNum sends each button to a helper that counts what
 * waits there, with DayRewards as judge for the daily ones. The gear functions all start from
 * BetterGear, which searches the bag anew on each call; only the ids already seen are kept between
 * calls. Everything reads AGameClient::myAvatar(), so an avatar must have been chosen.
 */
#include "model/MyAvatar.h"

#include <fmt/format.h>

#include "core/InitValueDefs.h"
#include "data/Activities.h"
#include "data/ItemRules.h"
#include "data/Payments.h"
#include "data/Utils_MoneyFormate.h"
#include "model/AAvatarClient.h"
#include "model/DayRewards.h"
#include "model/FightPower.h"
#include "model/KeptForAvatar.h"

using namespace ParamNameDefs;

namespace {

/// The first draw costs 20 cards, and each one 20 more than the one before.
int LotteryDraws(const AAvatarClient& me) {
    int cards = me.inventoryComponentClient.GetItemCountsByItemID(InitValueDefs::cPayLotteryCardID), draws = 0;
    // Plays the draws through until the cards run out. From a cost of 20, 60 cards pay for two
    // draws (20 + 40), while 50 pay for one, as the 30 left are short of 40. A cost of 0 or less
    // gives none.
    for (int cost = me.GetPayLotteryCost(); cost > 0 && cards >= cost; cost += 20, ++draws) cards -= cost;
    return draws;
}

int OpenDays(const Rows<ADailyCheckData>& days, DayRewards::State (*stateOf)(const AAvatarCommon&, int, std::int64_t)) {
    return int(std::ranges::count_if(days, [&](const ADailyCheckData& day) {
        // The rule comes in as a function, so check-ins and sign-ins share the count. Check-ins
        // give at most one open day, sign-ins as many as were left lying.
        return stateOf(AGameClient::myAvatar(), day.iDay, ATimeManagerClient::TotalSeconds()) ==
               DayRewards::State::Open;
    }));
}

bool HasOnlineGift(const AAvatarClient& me) {
    // The number of gifts taken picks the next one; when there is no row for it, nothing waits.
    const AOneDayGiftData* const gift = AOneDayGiftDataLoader::Instance().GetData(me.GetIntParamValue(OneDayGiftCount));
    return gift && StaticFuns::SecondsToGift(*gift) < 1;
}

int PayRewards(const AAvatarClient& me) {
    return int(std::ranges::count_if(APayPlusRewardLoader::Instance(), [&](const APayPlusRewardData& reward) {
        // Counts all rewards reached and not taken, including those that DayRewards::OfPayments
        // still locks behind an earlier one.
        return reward.moneyNeeded <= me.GetTotalPayRMB() / 100 && reward.id > me.GetIntParamValue(PayPlusRewardID);
    }));
}

// Empties itself when another avatar is chosen, so ids seen with one don't count for the next.
KeptForAvatar<std::set<std::int64_t>> seenGear;

/// Once it is strengthened as far as the one that he wears.
bool IsBetter(const AAvatarClient& me, const AEquip& piece) {
    const AEquipContent* const content = piece.equipContent();
    if (!content || !content->IsFor(me.GetContentID()) || piece.IsOutOfTime()) return false;
    if (me.GetLevel() < StaticFuns::MinLevelOf(*content)) return false;
    const auto worn = me.OnGetEquipedItem(content->m_eEquipType);
    // With nothing worn there, each piece that fits is better. Otherwise it has to be strictly
    // stronger at the worn piece's level, so an equal one doesn't count.
    return !worn || GetFightPower(piece, worn->GetStrengthenLevel()) > GetFightPower(*worn);
}

std::set<std::int64_t> BetterGear() {
    const AAvatarClient& me = AGameClient::myAvatar();
    std::set<std::int64_t> better;
    for (const ABagCell* const cell : me.inventoryComponentClient.GetTypedProps(EPropType::Equip)) {
        const auto piece = AEquipmentManagerClient::Instance().GetEquipByID(cell->ItemID);
        // A cell whose piece isn't known to the manager is passed over.
        if (piece && IsBetter(me, *piece)) better.insert(cell->ItemID);
    }
    return better;
}

}  // namespace

std::string Utils_MoneyFormate::GetFormatedGold() { return GetFormatedIntValue(AGameClient::myAvatar().GetGold()); }
std::string Utils_MoneyFormate::GetFormatedDiamond() { return std::to_string(AGameClient::myAvatar().GetMoney()); }

std::string StaticFuns::GetColoredCurEnergy() {
    const AAvatarClient& me = AGameClient::myAvatar();
    const int bottle = me.GetEnergyInBottle();
    // 100 energy and 20 in the bottle show as "[00ff00]120[-]"; without a bottle the opening
    // colour is missing.
    return fmt::format("{}{}[-]", bottle > 0 ? "[00ff00]" : "", me.GetEnergy() + bottle);
}

std::int64_t StaticFuns::SecondsToGift(const AOneDayGiftData& gift) {
    const AAvatarClient& me = AGameClient::myAvatar();
    // The stored online time and the seconds since the remembered moment both count. A gift at 10
    // minutes with 400 stored and 50 since has 600 - 450 = 150 left; it is 0 or less once due.
    return gift.minute * std::int64_t(60) - me.GetIntParamValue(DailyOnlineTime) -
           std::max(me.timeManagerClient.OnCheckTime(ETimeType::OnlineTime), 0);  // clocks can be set back
}

int StaticFuns::GetBtnStateNum(BtnStateType button) {
    const AAvatarClient& me = AGameClient::myAvatar();
    const TemplateDailyCheck& days = TemplateDailyCheck::Instance();
    switch (button) {
        // Becomes 1 or 0, and stays 1 until the player has both paid and taken the reward.
        case BtnStateType::FirstRecharge: return me.GetVipExp() < 1 || !me.CheckIfGetFirstPayReward();
        case BtnStateType::PayLottle: return LotteryDraws(me);
        case BtnStateType::DailyCheck: return OpenDays(days.checks, DayRewards::OfCheckIn);
        case BtnStateType::OnlineReward: return HasOnlineGift(me);
        case BtnStateType::PayCoupon:
            // Without a card the state is Locked, which gives 1 as well.
            return DayRewards::OfCard(me, ATimeManagerClient::TotalSeconds()) != DayRewards::State::Taken;
        case BtnStateType::PayPlusReward: return PayRewards(me);
        case BtnStateType::MailBtn: return me.mailComponentClient.UnreadCount();
        case BtnStateType::DailySign7: return OpenDays(days.signins, DayRewards::OfSignIn);
        default: return 0;
    }
}

int StaticFuns::NewGear() {
    return int(std::ranges::count_if(BetterGear(), [](std::int64_t piece) { return !seenGear->contains(piece); }));
}
// Adds today's finds to those seen before, so NewGear gives 0 until another better piece turns up.
void StaticFuns::SeeGear() { seenGear->merge(BetterGear()); }

std::shared_ptr<AEquip> StaticFuns::BetterGearFor(EEquipType place) {
    std::shared_ptr<AEquip> best;
    for (const std::int64_t id : BetterGear()) {
        const auto piece = AEquipmentManagerClient::Instance().GetEquipByID(id);
        // The piece and its content need no test: BetterGear has just found both by the same id.
        if (piece->equipContent()->m_eEquipType != place) continue;
        // Of equally strong pieces the one with the lowest id stays, as the set runs upwards. With
        // no better piece for that place the result is null.
        if (!best || GetFightPower(*piece) > GetFightPower(*best)) best = piece;
    }
    return best;
}
