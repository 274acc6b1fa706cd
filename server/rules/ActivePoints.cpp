#include "rules/ActivePoints.h"

#include <fmt/ranges.h>

#include "Rules.h"
#include "data/Levels.h"
#include "protocol/activities.h"
#include "rules/Mail.h"

using nlohmann::json;

namespace {

/// As the client reads it.
std::string PointsText(const json& today) {
    std::vector<std::string> done;
    for (const AActivePointData& data : AActivePointDataLoader::Instance().AllActivePointData()) {
        const int times = std::min(today.at("done").value(std::to_string(data.m_iID), 0), data.m_iTimes);
        if (times > 0) done.push_back(AActivePoint{&data, times}.ToDBString());
    }
    return fmt::format("{}|{}", fmt::join(done, ","), fmt::join(today.at("taken").get<std::vector<int>>(), ","));
}

/// What he has reached and not taken comes by letter.
void HandOutPoints(Avatar& avatar, const json& day) {
    AActivePointComponent points;
    points.ActivePointFromDBString(PointsText(day));
    for (const auto& [reward, isTaken] : points.LookupAllActivePointPReward()) {
        if (isTaken || points.CurrentActivePoint() < reward->m_iActivePoint) continue;
        Mail::Owe(avatar, {{reward->m_iContentID, reward->m_iAmount}}, {"city_welfare", "points_left"});
    }
}

/// How often he has done each thing today, and which rewards he has taken: {"done": {"3": 2}, "taken": [1]}
json& Today(Avatar& avatar) {
    const bool isNew = avatar.StartsDay("activePointsDay");
    json& today = avatar.notes["activePoints"];
    if (!isNew) return today;
    // The new day begins even if the last one is damaged.
    const json last = std::exchange(today, {{"done", json::object()}, {"taken", json::array()}});
    if (last.is_object()) HandOutPoints(avatar, last);
    return today;
}

std::string Status(Avatar& avatar) { return PointsText(Today(avatar)); }

GCActivePointStatusResult ActivePointStatus(Player& player, const CGActivePointStatusRequest&) {
    return {Status(player.avatar)};
}

GCActivePointRewardResult ActivePointReward(Player& player, const CGActivePointRewardRequest& request) {
    using enum GCActivePointRewardResult::EAPRewardResult;
    const int id = request.iRewardID;
    const AActivePointRewardData* const reward = AActivePointDataLoader::Instance().LookupActivePointRewardData(id);
    AActivePointComponent points;
    points.ActivePointFromDBString(Status(player.avatar));
    if (!reward || points.IsGettedReward(id)) return {Failed, id};
    if (points.CurrentActivePoint() < reward->m_iActivePoint) return {NotEnoughAP, id};
    if (!player.AddItem(reward->m_iContentID, reward->m_iAmount)) return {NotEnoughBag, id};
    Today(player.avatar)["taken"].push_back(id);
    return {Success, id};
}

const Rules activePointsRules{ActivePointStatus, ActivePointReward};

}  // namespace

void ActivePoints::StartDay(Avatar& avatar) { Today(avatar); }

void ActivePoints::Done(Player& player, EActivePointBehavior what) {
    json& times = Today(player.avatar)["done"][std::to_string(int(what))];
    times = times.is_null() ? 1 : times.get<int>() + 1;
}

void ActivePoints::Done(Player& player, EMissionConditionType what, int target) {
    using enum EMissionConditionType;
    if (what == DailyArena) Done(player, EActivePointBehavior::Arena);
    if (what == MatchPvp) Done(player, EActivePointBehavior::PVP);
    if (what == Answer) Done(player, EActivePointBehavior::GuessWhat);
    const LevelAStruct* const level =
        what == DailyGoThroughLevel ? TemplateLevelA::Instance().GetLevelAByID(target) : nullptr;
    const LvSubType style = level ? LvSubType(level->levelABattleStyle) : LvSubType::INVALID;
    if (style == LvSubType::ELITE) Done(player, EActivePointBehavior::Elite);
    if (style == LvSubType::DEVIL) Done(player, EActivePointBehavior::Devil);
}
