// Levels: the way in, what monsters leave behind, and what there is for a victory.
#include "data/Levels.h"

#include <random>

#include "Rules.h"
#include "core/InitValueDefs.h"

using namespace ParamNameDefs;
using nlohmann::json;

namespace {

/// What the player has to expect where he is: {"id": 10069, "cards": [...], "stars": 3, "drops": {"1": 100001}}. Its
/// cards and stars are there when he has won.
json& Visit(Player& player) { return player.avatar.notes["level"]; }

std::size_t Pick(std::size_t count) {
    static std::mt19937 random(std::random_device{}());
    return random() % count;
}

GCEnterLevelResult EnterLevel(Player& player, const CGEnterLevelRequest& request) {
    using enum GCEnterLevelResult::EResult;
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(request.levelID);
    if (!level) return {NoSuchLevel};
    const bool isAfterAnother = level->preLevelID > 0;
    if (player.avatar.GetLevel() < level->avatarLevel ||
        (isAfterAnother && !player.avatar.levelComponentClient.FindLevelInfo(level->preLevelID))) {
        return {LowLevel};
    }
    if (!player.Pay(Energy, level->levelALevelCost)) return {NotEnoughEnergy};
    Visit(player) = {{"id", request.levelID}};
    return {.eResult = Success, .randomSeedCursor = 0};
}

void AddExperience(Player& player, int experience) {
    Avatar& avatar = player.avatar;
    std::int64_t held = avatar.GetInt64ParamValue(Exp) + experience;
    while (held >= avatar.GetNeededExp()) {
        held -= avatar.GetNeededExp();
        player.SetLevel(avatar.GetLevel() + 1);
    }
    avatar.SetParamValue(Exp, held);
}

/// How well he did comes from the client, as the fight does.
GCLevelEndResult LevelEnd(Player& player, const CGLevelEndRequest& request) {
    constexpr float parts[] = {0.9f, 0.95f, 1};
    json& visit = Visit(player);
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(request.levelID);
    const int stars = std::min(request.starNum, 3);
    if (!level || visit.value("id", 0) != request.levelID || stars < 1) {
        visit = {};
        return {};
    }
    Avatar& avatar = player.avatar;
    const ALevelInfo* const before = avatar.levelComponentClient.FindLevelInfo(request.levelID);
    const ALevelInfo record{request.levelID, std::max(stars, before ? before->curStarNum : 0),
                            before ? before->dailyTime + 1 : 1};
    avatar.levelComponentClient.Init(record.ToDBString());
    std::string all;
    for (const auto& [id, each] : avatar.levelComponentClient.lLevels) all += each.ToDBString() + ":";
    avatar.SetParamValue(LevelDatas, all);

    const float part = parts[stars - 1];
    avatar.SetParamValue(Gold, avatar.GetGold() + int(float(level->levelAFullMoney) * part));
    avatar.AddParamValue(SkillPoint, int(float(level->levelAX) * part), true);
    AddExperience(player, int(float(level->levelAFullExperience) * part));

    GCLevelEndResult result{.starNum = stars};
    for (const int item : {level->dropItem1, level->dropItem2, level->dropItem3, InitValueDefs::cRestoreInBattleItemID,
                           InitValueDefs::cReviveItemID}) {
        if (item > 0) result.rewards.push_back({item, 1});
    }
    json cards = json::array();
    for (const ItemInfo& item : result.rewards) cards.push_back(item.contentID);
    visit = {{"cards", cards}, {"stars", stars}};
    return result;
}

/// One card, or as many as he has stars for. What doesn't fit into his bag stays on its card.
GCFetchOneLevelRewardResult FetchOneLevelReward(Player& player, const CGFetchOneLevelRewardRequest& request) {
    GCFetchOneLevelRewardResult result;
    json& visit = Visit(player);
    for (int left = visit.value("stars", 0); left > 0 && !visit["cards"].empty(); --left) {
        const std::size_t card = Pick(visit["cards"].size());
        const int item = visit["cards"][card];
        if (!player.AddItem(item)) break;
        result.lRewards.push_back({item, 1});
        visit["cards"].erase(card);
        visit["stars"] = left - 1;
        if (!request.bFetchAll) break;
    }
    return result;
}

GCMonsterDeathResult MonsterDeath(Player& player, const CGMonsterDeathRequest& request) {
    for (const auto& mission : player.avatar.missionComponentClient.GetAcceptedMissions()) {
        const AMissionData* const data = mission->data();
        if (!data || data->missionConditionType != EMissionConditionType::killMonster || mission->completed()) continue;
        if (mission->GetTargetID() != request.monsterID) continue;
        const std::string done = std::to_string(mission->GetIntParamValue(Args0) + 1);
        player.Update(
            {data->contentID, GCMissionUpdate::EGCMissionUpdateOperation::UpdateAccepted, {{Args0.index, done}}});
    }
    constexpr std::size_t oneIn = 5;
    json& visit = Visit(player);
    if (!visit.contains("id") || Pick(oneIn) != 0) return {};
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(visit["id"]);
    const int item = level ? level->dropItem1 : 0;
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
    json& visit = Visit(player);
    const std::string number = std::to_string(request.iDropResultID);
    const int item = visit.value("drops", json::object()).value(number, 0);
    if (item == 0 || !player.AddItem(item)) return {Fail};
    visit["drops"][number] = 0;  // gone, but its number stays taken
    return {Success};
}

GCRestorInBattleResult RestorInBattle(Player& player, const CGRestorInBattleRequest&) {
    using enum GCRestorInBattleResult::EResult;
    const bool isPaid = player.TakeItem(InitValueDefs::cRestoreInBattleItemID) ||
                        player.Pay(Money, InitValueDefs::cRestoreInBattleCost);
    return {isPaid ? Success : NotEnoughMoney};
}

GCAvatarRevivedResult AvatarRevived(Player& player, const CGAvatarRevivedRequest&) {
    using enum GCAvatarRevivedResult::EResult;
    const bool isPaid = player.TakeItem(InitValueDefs::cReviveItemID) || player.Pay(Money, InitValueDefs::cReviveCost);
    return {isPaid ? Success : NotEnoughMoney};
}

const Rules rules{EnterLevel, LevelEnd, FetchOneLevelReward, MonsterDeath, PickProp, RestorInBattle, AvatarRevived};

}  // namespace
