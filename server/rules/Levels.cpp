// Levels: the way in, what monsters leave behind, and what there is for a victory.
#include "rules/Levels.h"

#include <fmt/format.h>

#include "Clock.h"
#include "Rules.h"
#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "protocol/levels.h"
#include "rules/EndlessTower.h"
#include "rules/GameMaster.h"
#include "rules/Mail.h"
#include "rules/Missions.h"
#include "rules/Teams.h"
#include "rules/Titles.h"
#include "rules/Towers.h"
#include "rules/WorldBoss.h"

using namespace ParamNameDefs;
using nlohmann::json;

namespace {

/// What the player has to expect where he is: {"id": 10069, "since": 1924990000, "kills": {"20001": 7}, "drops": {"1":
/// 100001}}. When he has won, his cards: {"won": 10069, "cards": [...], "stars": 3}.
json& Visit(Player& player) {
    json& visit = player.avatar.notes["level"];
    if (!visit.is_object()) visit = json::object();
    return visit;
}

/// Styles of which one may buy further runs.
struct MoreRuns {
    LvSubType style;
    CGBuySubLevelCountRequest::EType type;
    EVipWelfare welfare;  // how many a day
    ParamName left, bought;
};
constexpr int priceOfARun = 10;
const MoreRuns moreRuns[] = {{LvSubType::ELITE, CGBuySubLevelCountRequest::EType::Elite,
                              EVipWelfare::EliteLevelBuyCount, ZentroLevelCount, BuyZentroLevelCount},
                             {LvSubType::DEVIL, CGBuySubLevelCountRequest::EType::Devil,
                              EVipWelfare::DevilLevelBuyCount, DevilLevelCount, BuyDevilLevelCount}};

/// How many he has left of them; nothing for styles without any.
const ParamName* MoreRunsLeft(const Avatar& avatar, const LevelAStruct& level) {
    const auto more = std::ranges::find(moreRuns, LvSubType(level.levelABattleStyle), &MoreRuns::style);
    return more != std::end(moreRuns) && avatar.GetIntParamValue(more->left) > 0 ? &more->left : nullptr;
}

bool IsUsedUp(const Avatar& avatar, const LevelAStruct& level) {
    const ALevelInfo* const record = avatar.levelComponentClient.FindLevelInfo(level.levelAID);
    return level.levelAMaxCompleteTimes > 0 && record && record->dailyTime >= level.levelAMaxCompleteTimes;
}

void SaveRecords(Avatar& avatar) {
    std::string all;
    for (const auto& [id, each] : avatar.levelComponentClient.lLevels) all += each.ToDBString() + ":";
    avatar.SetParamValue(LevelDatas, all);
}

bool IsTreasury(const LevelAStruct& level) { return LvSubType(level.levelABattleStyle) == LvSubType::EvilTREASURE; }

bool IsOpen(const Avatar& avatar, const LevelAStruct& level) {
    if (LvSubType(level.levelABattleStyle) == LvSubType::ENDLESSTOWER) {
        const ATowerEndlessData* const floor = EndlessTower::NextFloor(avatar);
        return floor && floor->levelID == level.levelAID && avatar.GetLevel() >= floor->minLevel;
    }
    return (avatar.GetLevel() >= level.avatarLevel && avatar.CheckLevelUnlocked(level.levelAID)) ||
           GameMaster::IsOne(avatar);
}

GCEnterLevelResult EnterLevel(Player& player, const CGEnterLevelRequest& request) {
    using enum GCEnterLevelResult::EResult;
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(request.levelID);
    if (!level) return {NoSuchLevel};
    if (const auto result = Levels::Test(player.avatar, *level); result.eResult != Success) return result;
    Levels::HandOutCards(player);
    Levels::PayEnergy(player.avatar, *level);
    if (IsTreasury(*level)) player.avatar.AddParamValue(EvilTreasureEnterCount, 1, true);
    Visit(player) = {{"id", request.levelID}, {"since", Now()}};
    return {.eResult = Success, .randomSeedCursor = 0};
}

GCBuySubLevelCountResult BuySubLevelCount(Player& player, const CGBuySubLevelCountRequest& request) {
    using enum GCBuySubLevelCountResult::EResult;
    Avatar& avatar = player.avatar;
    Levels::StartDay(avatar);
    const auto found = std::ranges::find(moreRuns, request.eType, &MoreRuns::type);
    if (found == std::end(moreRuns)) return {LowVip};
    const MoreRuns& more = *found;
    const int allowed = AVipDataLoader::Instance().GetVipValue(avatar.GetVipLevel(), more.welfare);
    if (request.count < 1 || request.count > allowed - avatar.GetIntParamValue(more.bought)) return {LowVip};
    if (!player.Pay(Money, std::int64_t(priceOfARun) * request.count)) return {NotEnoughMoney};
    for (const ParamName& count : {more.left, more.bought}) avatar.AddParamValue(count, request.count, true);
    return {Success};
}

/// A run beyond those of the day is one that he has bought.
void CountRun(Avatar& avatar, const LevelAStruct& level, int stars) {
    ALevelInfo& record = avatar.levelComponentClient.lLevels[level.levelAID];
    const ParamName* const more = IsUsedUp(avatar, level) ? MoreRunsLeft(avatar, level) : nullptr;
    if (more) avatar.AddParamValue(*more, -1, true);
    record = {level.levelAID, std::max(stars, record.curStarNum), record.dailyTime + (more ? 0 : 1)};
    SaveRecords(avatar);
}

constexpr int chestID = 20012;

/// By the chests that he has broken: all of them make up what he was promised.
int GoldFor(const Avatar& avatar, const json& visit) {
    constexpr int all = 12;
    const int chests = visit.value("kills", json::object()).value(std::to_string(chestID), 0);
    return (40'000 + 2'000 * avatar.GetLevel()) * std::min(chests, all) / all;
}

GCLevelEndResult EndTreasury(Player& player, int gold) {
    player.avatar.AddParamValue(Gold, gold, true);
    return {{{InitValueDefs::id_gold, gold}}, 2};
}

GCLevelEndResult Cards(const json& visit) {
    GCLevelEndResult result{.starNum = visit["stars"]};
    for (const int item : visit["cards"]) result.rewards.push_back({item, 1});
    return result;
}

/// How well he did comes from the client, as the fight does.
GCLevelEndResult LevelEnd(Player& player, const CGLevelEndRequest& request) {
    json& visit = Visit(player);
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(request.levelID);
    const int stars = std::min(request.starNum, 3);
    const bool isTold = visit.contains("won") && visit["won"] == request.levelID;
    if (isTold) return Cards(visit);  // he hasn't understood the answer
    if (!visit.contains("id")) return {};
    // A floor of the tower may have been swept meanwhile.
    const bool isWon = level && visit["id"] == request.levelID && stars > 0 && IsOpen(player.avatar, *level);
    if (!isWon || LvSubType(level->levelABattleStyle) == LvSubType::WORLDBOSS) {  // whose fight pays by itself
        Levels::HandOutCards(player);
        return {};
    }
    const int gold = GoldFor(player.avatar, visit);
    std::map<int, int> lying;  // items and their counts, which he hasn't picked up
    for (const int item : visit.value("drops", json::object())) {
        if (item > 0) ++lying[item];
    }
    visit = {};
    for (const std::pair<int, int> found : lying) {
        if (Mail::Hand(player, {found}, {"level_card", "level_drop_text"})) player.TellItems({&found, 1});
    }
    const LvSubType style = LvSubType(level->levelABattleStyle);
    const bool isKnown = player.avatar.levelComponentClient.FindLevelInfo(level->levelAID);
    if (style == LvSubType::TEST && isKnown) return {.starNum = stars};  // it costs nothing, so it pays once
    const Levels::Gains gains = Levels::Win(player, *level, stars);
    Teams::Won(player);
    if (style == LvSubType::EvilTREASURE) return EndTreasury(player, gold);
    if (style == LvSubType::ENDLESSTOWER) {
        EndlessTower::Climb(player.avatar, gains);
        return {.starNum = stars};
    }

    json cards = json::array();
    for (const int item : {level->dropItem1, level->dropItem2, level->dropItem3, InitValueDefs::cRestoreInBattleItemID,
                           InitValueDefs::cReviveItemID}) {
        if (item > 0) cards.push_back(item);
    }
    visit = {{"won", request.levelID}, {"cards", cards}, {"stars", stars}};
    return Cards(visit);
}

/// Turns over one of his cards; 0 when he has no star left for it.
int DrawCard(json& visit) {
    const int stars = visit.value("stars", 0);
    if (stars < 1 || visit["cards"].empty()) return 0;
    const auto card = std::size_t(ApiRandom::Instance().Next(int(visit["cards"].size())));
    const int item = visit["cards"][card];
    visit["cards"].erase(card);
    visit["stars"] = stars - 1;
    return item;
}

/// One card, or as many as he has stars for. What doesn't fit into his bag comes by mail.
GCFetchOneLevelRewardResult FetchOneLevelReward(Player& player, const CGFetchOneLevelRewardRequest& request) {
    GCFetchOneLevelRewardResult result;
    while (const int item = DrawCard(Visit(player))) {
        Mail::Hand(player, {{item, 1}}, {"level_card", "level_card_text"});
        result.lRewards.push_back({item, 1});
        if (!request.bFetchAll) break;
    }
    return result;
}

GCMonsterDeathResult MonsterDeath(Player& player, const CGMonsterDeathRequest& request) {
    json& visit = Visit(player);
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(visit.value("id", 0));
    if (!level) return {};
    const std::string kind = std::to_string(request.monsterID);
    const int kills = visit.value("kills", json::object()).value(kind, 0);
    if (kills >= ValueIn(level->Monsters(), request.monsterID)) return {};  // called in the fight, or made up
    visit["kills"][kind] = kills + 1;
    Titles::CountKill(player.avatar, request.monsterID);
    Missions::Done(player, EMissionConditionType::killMonster, request.monsterID);
    constexpr int oneIn = 5;
    if (ApiRandom::Instance().Next(oneIn) != 0) return {};
    const int item = level->dropItem1;
    if (item <= 0) return {};
    const std::int64_t number = std::int64_t(visit["drops"].size()) + 1;
    visit["drops"][std::to_string(number)] = item;
    player.Push(GCDropResultInform{.iDropResultID = number,
                                   .drops = {{item, 1}},
                                   .dropX = request.monsterX,
                                   .dropY = request.monsterY,
                                   .dropZ = request.monsterZ});
    return {};
}

GCPickPropResult PickProp(Player& player, const CGPickPropRequest& request) {
    using enum GCPickPropResult::EResult;
    if (Towers::Pick(player, request.iDropResultID)) return {Success};
    json& visit = Visit(player);
    const std::string number = std::to_string(request.iDropResultID);
    const int item = visit.value("drops", json::object()).value(number, 0);
    if (item == 0) return {Fail};
    Mail::Hand(player, {{item, 1}}, {"level_card", "level_drop_text"});
    visit["drops"][number] = 0;  // gone, but its number stays taken
    return {Success};
}

GCRestorInBattleResult RestorInBattle(Player& player, const CGRestorInBattleRequest&) {
    using enum GCRestorInBattleResult::EResult;
    const bool isPaid = player.TakeItem(InitValueDefs::cRestoreInBattleItemID) ||
                        player.Pay(Money, InitValueDefs::cRestoreInBattleCost);
    return {isPaid ? Success : NotEnoughMoney};
}

GCAvatarRevivedResult AvatarRevived(Player& player, const CGAvatarRevivedRequest& request) {
    using enum GCAvatarRevivedResult::EResult;
    if (request.eType == CGAvatarRevivedRequest::EType::WoldBoss) return WorldBoss::Revive(player);
    const bool isPaid = player.TakeItem(InitValueDefs::cReviveItemID) || player.Pay(Money, InitValueDefs::cReviveCost);
    return {isPaid ? Success : NotEnoughMoney};
}

const Rules levelsRules{EnterLevel,   BuySubLevelCount, LevelEnd,       FetchOneLevelReward,
                        MonsterDeath, PickProp,         RestorInBattle, AvatarRevived};

}  // namespace

void Levels::HandOutCards(Player& player) {
    json& visit = Visit(player);
    std::string items;
    while (const int item = DrawCard(visit)) items += fmt::format("{}{}:1", items.empty() ? "" : ",", item);
    if (!items.empty()) Mail::Send(player, {"level_card", "level_cards_left", items});
    const LevelAStruct* const left = TemplateLevelA::Instance().GetLevelAByID(visit.value("id", 0));
    const int gold = left && IsTreasury(*left) ? GoldFor(player.avatar, visit) : 0;
    if (gold > 0) Mail::Owe(player.avatar, {{InitValueDefs::id_gold, gold}}, {"level_card", "treasury_left"});
    visit = {};
}

void Levels::ComeBack(Player& player) {
    constexpr std::int64_t onItsWay = 5;  // seconds: he may have told it before he knew that he was let in
    if (!IsIn(player.avatar)) return;
    if (SecondsSince(Visit(player).value("since", std::int64_t(0))) > onItsWay) HandOutCards(player);
}

void Levels::StartDay(Avatar& avatar) {
    if (!avatar.StartsDay("levelDay")) return;
    for (auto& [id, record] : avatar.levelComponentClient.lLevels) record.dailyTime = 0;
    SaveRecords(avatar);
    avatar.SetParamValue(EvilTreasureEnterCount, 0);
    for (const MoreRuns& more : moreRuns) avatar.SetParamValue(more.bought, 0);  // what is left of them stays his
    EndlessTower::StartDay(avatar);
}

bool Levels::IsIn(const Avatar& avatar, int levelID) {
    const json& notes = avatar.notes;
    if (!notes.contains("level") || !notes.at("level").contains("id")) return false;
    return levelID == 0 || notes.at("level").at("id") == levelID;
}

GCEnterLevelResult Levels::Test(Avatar& avatar, const LevelAStruct& level) {
    using enum GCEnterLevelResult::EResult;
    if (LvSubType(level.levelABattleStyle) == LvSubType::WORLDBOSS && !WorldBoss::Admits(avatar)) return {NoSuchLevel};
    if (!IsOpen(avatar, level)) return {LowLevel};
    if (IsUsedUp(avatar, level) && !MoreRunsLeft(avatar, level)) return {NotEnoughTimes};
    if (IsTreasury(level) && avatar.GetLastDevilTreasureCount() < 1) return {NotEnoughTimes};
    return {avatar.GetEnergy() + avatar.GetEnergyInBottle() < level.levelALevelCost ? NotEnoughEnergy : Success};
}

void Levels::PayEnergy(Avatar& avatar, const LevelAStruct& level) {
    const int left = avatar.GetEnergy() - level.levelALevelCost;
    avatar.SetParamValue(Energy, std::max(left, 0));
    if (left < 0) avatar.AddParamValue(DailyEnergyBottle, left, true);
}

Levels::Gains Levels::Win(Player& player, const LevelAStruct& level, int stars) {
    constexpr float parts[] = {0.9f, 0.95f, 1};
    Avatar& avatar = player.avatar;
    CountRun(avatar, level, stars);
    Missions::Done(player, EMissionConditionType::DailyGoThroughLevel, level.levelAID);
    const bool isTower = LvSubType(level.levelABattleStyle) == LvSubType::ENDLESSTOWER;
    const int times = isTower && avatar.GetIntParamValue(TowerDoubleReward) > 0 ? 2 : 1;
    const auto partOf = [&](int whole) { return int(float(whole) * parts[stars - 1]) * times; };
    const Gains gains{partOf(level.levelAFullExperience), partOf(level.levelAFullMoney), partOf(level.levelAX)};
    avatar.AddParamValue(Gold, gains.gold, true);
    avatar.AddParamValue(SkillPoint, gains.skillPoints, true);
    player.AddExperience(gains.experience);
    return gains;
}

Levels::Gains Levels::WinAgain(Player& player, const LevelAStruct& level) {
    const ALevelInfo* const record = player.avatar.levelComponentClient.FindLevelInfo(level.levelAID);
    return Win(player, level, std::clamp(record ? record->curStarNum : 1, 1, 3));
}

void Levels::Beat(Player& player, int last) {
    const TemplateLevelA& levels = TemplateLevelA::Instance();
    for (const LevelAStruct* level = levels.GetLevelAByID(last); level;
         level = levels.GetLevelAByID(level->preLevelID)) {
        player.avatar.levelComponentClient.lLevels[level->levelAID] = {level->levelAID, 3, 0};
    }
    SaveRecords(player.avatar);
}
