// What the screens tell the player of his own avatar, ready to show.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

class AEquip;
struct AOneDayGiftData;
enum class EEquipType;

namespace Utils_MoneyFormate {

std::string GetFormatedGold();
std::string GetFormatedDiamond();

}  // namespace Utils_MoneyFormate

/// Buttons that carry the number of things that wait behind them.
enum class BtnStateType {
    FirstRecharge,
    PayLottle,
    DailyCheck,
    ActivityCode,
    OnlineReward,
    PayCoupon,
    PayPlusReward,
    MailBtn,
    DailySign7
};

namespace StaticFuns {

/// With what is in the bottle, in green when there is something.
std::string GetColoredCurEnergy();
/// Levels go on from one quality to the next.
constexpr int FormatSkillLevel(int quality, int skillLevel) { return skillLevel + 10 * (quality - 1); }
/// That he has yet to be online for it today; below 1 it is his.
std::int64_t SecondsToGift(const AOneDayGiftData& gift);
/// 0 hides it.
int GetBtnStateNum(BtnStateType button);

/// How many pieces lie in his bag that he could wear and be stronger, and that he hasn't seen there yet.
int NewGear();
/// He looks into his bag.
void SeeGear();
/// The best of them for that place, seen or not; maybe none.
std::shared_ptr<AEquip> BetterGearFor(EEquipType place);

}  // namespace StaticFuns
