#include "rules/EndlessTower.h"

#include <fmt/format.h>

#include "Clock.h"
#include "Rules.h"
#include "core/InitValueDefs.h"
#include "core/typeParser.h"
#include "protocol/endlesstower.h"

using namespace ParamNameDefs;

namespace {

constexpr const char* sweepNotes = "towerSweep";     // when its next floor is done
constexpr const char* doubledNotes = "towerDouble";  // how far up he was when he doubled his rewards

bool IsSweeping(const Avatar& avatar) { return avatar.notes.contains(sweepNotes); }

GCEnterTowerResult EnterTower(Player& player, const CGEnterTowerRequest&) {
    using enum GCEnterTowerResult::EResult;
    if (IsSweeping(player.avatar)) return {InRush};
    const ATowerEndlessData* const floor = EndlessTower::NextFloor(player.avatar);
    return floor ? GCEnterTowerResult{Success, floor->levelID} : GCEnterTowerResult{ReachTop};
}

bool PayWith(Player& player, int item, int diamonds) { return player.TakeItem(item) || player.Pay(Money, diamonds); }

/// The first time of the day is free, the second one is paid.
GCResetTowerResult ResetTower(Player& player, const CGResetTowerRequest&) {
    using enum GCResetTowerResult::EResult;
    Avatar& avatar = player.avatar;
    if (avatar.GetCurTowerCount() == 0) return {NoNeed};
    if (IsSweeping(avatar)) return {InRush};
    const bool isFree = avatar.GetTowerFreeTime() > 0;
    if (!isFree && avatar.GetTowerBuyTime() <= 0) return {Fail};
    if (!isFree && !PayWith(player, InitValueDefs::cTowerResetItemID, InitValueDefs::cTowerResetPrice)) {
        return {NotEnoughMoney};
    }
    avatar.AddParamValue(isFree ? TowerFreeTime : TowerBuyTime, 1, true);
    if (avatar.GetCurTowerCount() > avatar.notes.value(doubledNotes, 0)) avatar.SetParamValue(TowerDoubleReward, 0);
    avatar.notes.erase(doubledNotes);
    avatar.SetParamValue(TowerCurCount, 0);
    avatar.SetParamValue(TowerRewards, std::string());
    return {Success};
}

/// Until he starts again from the bottom, but not before a floor has brought him something by it.
GCDoubleTowerRewardResult DoubleTowerReward(Player& player, const CGDoubleTowerRewardRequest&) {
    using enum GCDoubleTowerRewardResult::EResult;
    if (player.avatar.GetIntParamValue(TowerDoubleReward) > 0) return {AlreadyDoubled};
    if (IsSweeping(player.avatar)) return {InRush};
    if (!PayWith(player, InitValueDefs::cTowerDoubleRewardItemID, InitValueDefs::cTowerDoubleRewardPrice)) {
        return {NotEnoughMoney};
    }
    player.avatar.SetParamValue(TowerDoubleReward, 1);
    player.avatar.notes[doubledNotes] = player.avatar.GetCurTowerCount();
    return {Success};
}

// ---- sweeps

/// Who asks while one is going on has come back meanwhile.
GCTowerRushResult TowerRush(Player& player, const CGTowerRushRequest&) {
    using enum GCTowerRushResult::EResult;
    Avatar& avatar = player.avatar;
    if (avatar.GetCurTowerCount() >= avatar.GetMaxTowerCount()) return {Fail};
    if (!IsSweeping(avatar)) avatar.notes[sweepNotes] = Now() + InitValueDefs::cTowerRushSecondsPerCount;
    return {Success, InitValueDefs::cTowerRushSecondsPerCount};
}

GCTowerStopRushResult TowerStopRush(Player& player, const CGTowerStopRushRequest&) {
    player.avatar.notes.erase(sweepNotes);
    return {};
}

/// Adds what the next floor has brought: items and their counts.
void SweepFloor(Player& player, std::map<int, int>& won) {
    Avatar& avatar = player.avatar;
    const ATowerEndlessData* const floor = EndlessTower::NextFloor(avatar);
    const LevelAStruct* const level = floor ? TemplateLevelA::Instance().GetLevelAByID(floor->levelID) : nullptr;
    if (!level) {  // the tower isn't that high any more
        avatar.notes.erase(sweepNotes);
        return;
    }
    const Levels::Gains gains = Levels::WinAgain(player, *level);
    EndlessTower::Climb(avatar, gains);
    won[InitValueDefs::id_gold] += gains.gold;
    won[InitValueDefs::id_exp] += gains.experience;
    won[InitValueDefs::id_skill_point] += gains.skillPoints;
    if (avatar.GetCurTowerCount() >= avatar.GetMaxTowerCount()) avatar.notes.erase(sweepNotes);
}

GCTowerAccResult TowerAcc(Player& player, const CGTowerAccRequest&) {
    using enum GCTowerAccResult::EResult;
    if (!IsSweeping(player.avatar)) return {NotInRush};
    if (!player.Pay(Money, player.avatar.GetTowerRushAccPrice())) return {NotEnoughMoney};
    std::map<int, int> won;
    while (IsSweeping(player.avatar)) SweepFloor(player, won);
    GCTowerAccResult result{Success};
    for (const auto& [item, count] : won) {
        result.lItemContentID.push_back(item);
        result.lItemNum.push_back(count);
    }
    return result;
}

const Rules endlessTowerRules{EnterTower, ResetTower, DoubleTowerReward, TowerRush, TowerStopRush, TowerAcc};

}  // namespace

const ATowerEndlessData* EndlessTower::NextFloor(const Avatar& avatar) {
    return ATowerEndlessDataLoader::Instance().OnGetData(avatar.GetCurTowerCount() + 1);
}

void EndlessTower::Climb(Avatar& avatar, const Levels::Gains& gains) {
    avatar.AddParamValue(TowerCurCount, 1, true);
    avatar.SetParamValue(TowerMaxCount, std::max(avatar.GetMaxTowerCount(), avatar.GetCurTowerCount()));
    // All that the climb has brought, since the client reads no long lists: "1001,500:1002,40".
    std::map<int, int> won{{InitValueDefs::id_gold, gains.gold},
                           {InitValueDefs::id_exp, gains.experience},
                           {InitValueDefs::id_skill_point, gains.skillPoints}};
    const std::string before = avatar.GetStringParamValue(TowerRewards);
    for (const std::string_view entry : typeParser::Split(before, ':')) {
        const std::vector<int> pair = typeParser::StringToArray(entry, ',');
        if (pair.size() == 2) won[pair[0]] += pair[1];
    }
    std::string after;
    for (const auto& [item, count] : won) after += fmt::format("{}{},{}", after.empty() ? "" : ":", item, count);
    avatar.SetParamValue(TowerRewards, after);
}

void EndlessTower::StartDay(Avatar& avatar) {
    avatar.SetParamValue(TowerFreeTime, 0);
    avatar.SetParamValue(TowerBuyTime, 0);
}

void EndlessTower::Enter(Player& player) {
    if (!IsSweeping(player.avatar)) return;
    player.Push(GCTowerRushNotify{.secondsPerCount = InitValueDefs::cTowerRushSecondsPerCount});
}

/// Also for the time that he was away.
void EndlessTower::Tick() {
    for (const auto& [id, player] : Player::All()) {
        Avatar& avatar = player->avatar;
        while (IsSweeping(avatar)) {
            constexpr std::int64_t aFloor = InitValueDefs::cTowerRushSecondsPerCount;
            const std::int64_t due = avatar.notes[sweepNotes];
            if (SecondsSince(due - aFloor) < aFloor) break;
            avatar.notes[sweepNotes] = std::min(due, Now()) + aFloor;
            GCTowerRushNotify notify;
            std::map<int, int> won;
            SweepFloor(*player, won);
            for (const auto& [item, count] : won) {
                notify.itemContentID.push_back(item);
                notify.itemNum.push_back(count);
            }
            notify.secondsPerCount = IsSweeping(avatar) ? InitValueDefs::cTowerRushSecondsPerCount : 0;
            Player::TellChanges();  // he counts the floors from there
            player->Push(notify);
        }
    }
}
