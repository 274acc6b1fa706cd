/*
 * Works out what missions bring and draws daily ones at random. Both Rewards methods first list
 * every possible reward and then drop those without a positive item id and count, so callers get
 * only real ones.
 */
#include "data/Missions.h"

#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"

int AMissionData::GetRewardItemID(unsigned profession, int index) const {
    const std::vector<int>* const slots[] = {&rewardItemID0, &rewardItemID1, &rewardItemID2, &rewardItemID3};
    if (index < 0 || index > 3 || slots[index]->empty()) return 0;
    const std::vector<int>& items = *slots[index];
    if (items.size() == 1) return items.front();
    // Professions count from 1: of the items 11, 12, 13, profession 2 gets 12 and profession 4
    // gets 0, which Rewards then drops.
    return profession >= 1 && profession <= items.size() ? items[profession - 1] : 0;
}

std::vector<std::pair<int, int>> AMissionData::Rewards(unsigned profession) const {
    std::vector<std::pair<int, int>> rewards{{InitValueDefs::id_exp, rewardExp},
                                             {InitValueDefs::id_gold, rewardGold},
                                             {InitValueDefs::id_skill_point, rewardSkillPoint}};
    const int counts[] = {rewardItemNum0, rewardItemNum1, rewardItemNum2, rewardItemNum3};
    for (int slot = 0; slot < 4; ++slot) rewards.emplace_back(GetRewardItemID(profession, slot), counts[slot]);
    std::erase_if(rewards, [](const auto& reward) { return reward.first <= 0 || reward.second <= 0; });
    return rewards;
}

// The mission's own items are not included; the item of this row comes instead. Scaled amounts
// lose their fraction, so 25 at a rate of 1.5 gives 37.
std::vector<std::pair<int, int>> ADailyMissionRateData::Rewards(const AMissionData& mission) const {
    std::vector<std::pair<int, int>> rewards{
        {InitValueDefs::id_exp, int(float(mission.rewardExp) * fExpRate)},
        {InitValueDefs::id_gold, int(float(mission.rewardGold) * fGoldRate)},
        {InitValueDefs::id_skill_point, int(float(mission.rewardSkillPoint) * fSkillPointRate)},
        {iItemID, iItemNum}};
    std::erase_if(rewards, [](const auto& reward) { return reward.first <= 0 || reward.second <= 0; });
    return rewards;
}

bool AMissionDataLoader::AddMissionData(AMissionData md) { return missions.Add(md.contentID, std::move(md)); }

std::vector<const AMissionData*> AMissionDataLoader::OnGetTypedMissionDatas(EMissionType eMissionType) const {
    return FindAll(missions, [&](const AMissionData& mission) { return mission.missionType == eMissionType; });
}

std::optional<AMissionData> AMissionDataLoader::OnGetRandomDailyMissionData(
    int level, const std::function<bool(int levelID)>& knowsLevel) const {
    // Passes count the candidates stepped over in all draws together, not the draws. A single
    // candidate is never stepped over, so there only the limit on draws ends the search.
    constexpr int mostDraws = 100, mostPasses = 2;
    std::vector<const AMissionData*> candidates;
    // Summed in 64 bits, as many large weights could overflow an int.
    std::int64_t total = 0;
    for (const AMissionData* const mission : OnGetTypedMissionDatas(EMissionType::daily)) {
        if (mission->minLevel > level || level > mission->maxLevel || mission->dailyMissionWeight < 1) continue;
        candidates.push_back(mission);
        total += mission->dailyMissionWeight;
    }
    if (candidates.empty()) return {};
    ApiRandom::Generator& random = ApiRandom::Instance();
    std::optional<AMissionData> picked;
    for (int draw = 0, passes = 0; draw < mostDraws; ++draw) {
        int rest = random.Next(Clamped(total));
        std::size_t at = 0;
        // With weights 30, 20, 50, a draw of 45 passes the first, leaves 15 and stops at the
        // second. The walk stays within the list as long as the draw is not above the total.
        for (; rest > candidates[at]->dailyMissionWeight; ++at, ++passes) rest -= candidates[at]->dailyMissionWeight;
        // A copy, so that setting its target below leaves the stored mission unchanged.
        picked = *candidates[at];
        const std::vector<int>& targets = picked->lDailyMissionTargetIDs;
        if (!targets.empty()) picked->targetID = ApiRandom::AnyOf(targets);
        // Only goals to go through a level depend on knowsLevel. If the draws run out, the last
        // pick is returned although its level is unknown.
        if (picked->missionConditionType != EMissionConditionType::DailyGoThroughLevel || passes > mostPasses ||
            knowsLevel(picked->targetID)) {
            break;
        }
    }
    return picked;
}
