/*
 * Spawns the waves of one LevelC row. Begin sets up the groups of a wave with a repeating timer
 * for each, CreateSubMonster adds one monster per tick within the limits, and MonsterDead counts
 * the deaths and begins the next wave when the row's condition holds. The groups describe the
 * current wave only, while allAliveMonsterNum runs on across waves until Clear.
 */
#include "combat/battle/MonsterWaves.h"

#include "combat/monsters/Factory_Monster.h"
#include "core/ApiRandom.h"
#include "core/typeParser.h"
#include "engine/Log.h"
#include "scene/Data_SceneObjs.h"

using engine::Ref;
using engine::Vector3;

namespace {

/// The part of a list "3|2|4" that belongs to that group.
std::string_view PartOf(std::string_view list, std::size_t group) {
    const std::vector<std::string_view> parts = typeParser::Split(list, '|');
    // For "3|2|4", group 1 gets "2" and group 3 gets an empty text.
    return group < parts.size() ? parts[group] : "";
}

bool IsAnyFoeLeft() {
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    return scene && !scene->GetPartyOtherAll({PARTY::Friend, PARTY::Party3}).empty();
}

}  // namespace

void MonsterWaves::CreatMonsterWave(int row) {
    waveID = row;
    if (!Row()) return engine::log::Error("there are no waves {}", row);
    Begin(0);
}

void MonsterWaves::Clear() {
    StopInvokeCreateMonster();
    groups.clear();
    allAliveMonsterNum = 0;
}

/// Those of the last wave who still live go on fighting.
void MonsterWaves::Begin(int number) {
    // The timers carry an index into groups, so they must stop before the list is emptied.
    StopInvokeCreateMonster();
    stepMonster = number;
    groups.clear();
    const LevelCStruct& row = *Row();
    const auto wave = std::size_t(number);
    bornPoints = TemplateLevelC::StringToListVector(row.iMonsterBornPoint.at(wave));
    const std::vector<std::string_view> kinds = typeParser::Split(row.iMonsterIdCount.at(wave), '|');
    if (row.iRule == 1 && kinds.size() != bornPoints.size()) {
        engine::log::Error("waves {} have {} groups and {} places", waveID, kinds.size(), bornPoints.size());
    }
    for (std::size_t group = 0; group < kinds.size(); ++group) {
        const std::vector<int> kind = typeParser::StringToArray(kinds[group], ',');
        if (kind.size() != 2) continue;
        groups.push_back({kind[0], kind[1], typeParser::intParse(PartOf(row.iMonsterMaxEveryGroup.at(wave), group))});
        const float interval = typeParser::floatParse(PartOf(row.iMonsterBornInterval.at(wave), group));
        const float period = interval > 0 ? interval : 0.1f;
        // The index is the place in groups, not in the row's list, because malformed entries are
        // skipped above.
        Every(period, period, &MonsterWaves::CreateSubMonster, groups.size() - 1);
    }
}

void MonsterWaves::CreateSubMonster(std::size_t index) {
    Group& group = groups[index];
    const LevelCStruct& row = *Row();
    // With 5 out, 3 dead and a most of 2, the group waits for another death. The limit of the row
    // counts survivors of earlier waves too.
    const bool isFull = allAliveMonsterNum >= row.iMaxMonsterCount || group.out - group.dead >= group.most;
    if (isFull || group.out >= group.count || bornPoints.empty()) return;
    if (row.iRule == 1) {
        lastRdm = index;
    } else if (bornPoints.size() == 1) {
        lastRdm = 0;
    } else {
        const std::size_t before = lastRdm;
        // Draws until the place differs from the last one: after place 1 of 3, only 0 or 2 ends
        // the loop. It needs two places at least, which the branch above ensures.
        while (lastRdm == before || lastRdm >= bornPoints.size()) {
            lastRdm = std::size_t(ApiRandom::Instance().Next(int(bornPoints.size())));
        }
    }
    if (lastRdm >= bornPoints.size() || bornPoints[lastRdm].empty()) return;
    // Counted only when a monster was made, so a failed attempt is repeated at a later tick.
    if (CreateMonster(group.monsterID, ApiRandom::AnyOf(bornPoints[lastRdm]))) ++group.out;
}

Ref<engine::Node> MonsterWaves::CreateMonster(int monsterID, Vector3 place) {
    const Ref<engine::Node> monster = Factory_Monster::CreateMonter(monsterID, place, Row() ? Row()->iMonsterLevel : 1);
    if (monster) ++allAliveMonsterNum;
    return monster;
}

void MonsterWaves::MonsterDead(int monsterID) {
    --allAliveMonsterNum;
    // Groups with the same monster fill up in order, as a complete one is passed over. A death
    // that fits no group still lowers the number alive.
    const auto group =
        std::ranges::find_if(groups, [&](const Group& each) { return each.monsterID == monsterID && !IsDead(each); });
    if (group != groups.end()) ++group->dead;
    if (IsNextDue()) Begin(stepMonster + 1);
}

bool MonsterWaves::IsNextDue() const {
    const LevelCStruct* const row = Row();
    // Waves count from 0: with an iWaveCount of 3, step 2 is the last and nothing follows it.
    if (!row || stepMonster >= row->iWaveCount - 1) return false;
    const auto wave = std::size_t(stepMonster);
    const int condition = typeParser::intParse(row->iMonsterNextCondition.at(wave));
    if (condition == 1) {
        return std::ranges::all_of(groups, [&](const Group& group) { return IsDead(group); }) && !IsAnyFoeLeft();
    }
    if (condition != 2) return false;
    const std::vector<int> wanted = typeParser::StringToArray(row->iMonsterNextConditionPara.at(wave), '|');
    std::ptrdiff_t dead = 0;
    for (const Group& group : groups) {
        if (IsDead(group)) dead += std::ranges::count(wanted, group.monsterID);
    }
    // For "7|9" the sum is 1 when only group 7 is dead and 2 when both are. Groups that aren't
    // named may still be fighting.
    return dead == std::ssize(wanted);
}

bool MonsterWaves::IsOver() const {
    const LevelCStruct* const row = Row();
    // Before a wave has begun and after Clear there are no groups, and all_of alone would call
    // that a victory.
    return row && stepMonster >= row->iWaveCount - 1 && !groups.empty() &&
           std::ranges::all_of(groups, [&](const Group& group) { return IsDead(group); }) && !IsAnyFoeLeft();
}
