/*
 * Sorts levels into chapters and adds up the monsters of a dungeon. The count goes from a level to
 * its layout, on to the areas of its maps, and through Waves to the groups of each wave, with sums
 * merged by monster id on the way back. A row that can't be found on that path adds nothing. Birth
 * places are read separately, from text and from marks in the scene.
 */
#include "data/Levels.h"

#include <algorithm>

#include "core/typeParser.h"
#include "data/Texts.h"
#include "engine/Log.h"
#include "engine/World.h"

// Both indexes hold the pointer that levels.Add returned, so a row has to keep its address for as
// long as they are used.
bool TemplateLevelA::Add(LevelAStruct row) {
    const LevelAStruct* const level = levels.Add(row.levelAID, std::move(row));
    if (!level) return false;
    const int style = level->levelABattleStyle;
    if (style >= 1 && style <= 3) {
        auto& chapter = chapterDic[level->levelAMainLevelID];
        const auto key = [](const LevelAStruct* of) { return std::pair(of->levelABattleStyle, of->levelAID); };
        const auto isBefore = [&](const LevelAStruct* a, const LevelAStruct* b) { return key(a) < key(b); };
        // Inserting at the upper bound keeps the chapter sorted at all times. With (1,10), (1,12),
        // (2,5) as style and id, a new (1,11) goes before (1,12).
        chapter.insert(std::upper_bound(chapter.begin(), chapter.end(), level, isBefore), level);
    }
    if (style != 1) return true;
    // The first level with a number keeps its place. A second one is logged but stays in levels
    // and chapterDic, and Add still returns true.
    const auto [place, isNew] = normalLvDic[level->levelAMainLevelID].try_emplace(level->levelASubLevelID, level);
    if (!isNew) engine::log::Error("levels {} and {} have the same number", place->second->levelAID, level->levelAID);
    return true;
}

std::string LevelAStruct::displayColoredName(const int* fightPower, bool bShowFightP) const {
    std::string name =
        TemplateLocalText::GetText("levelType" + std::to_string(levelABattleStyle)) + levelASubLevelName + "  ";
    if (!bShowFightP) return name;
    // When 500 is needed, a power of 499 gives red and 500 already gives green.
    name += !fightPower ? "[ffffff]" : exceptedFightingCapacity > *fightPower ? "[ff0000]" : "[00ff00]";
    return name + TemplateLocalText::Format("NeedFightP", exceptedFightingCapacity);
}

std::map<int, int> LevelCStruct::Monsters() const {
    std::map<int, int> monsters;
    for (int wave = 0; wave < std::min(iWaveCount, int(iMonsterIdCount.size())); ++wave) {
        for (const std::string_view group : typeParser::Split(iMonsterIdCount[std::size_t(wave)], '|')) {
            const std::vector<int> kind = typeParser::StringToArray(group, ',');
            // Ids may repeat across groups and waves, hence the sum: "21,3|22,2" followed by
            // "21,1" gives 4 of 21 and 2 of 22.
            if (kind.size() == 2) monsters[kind[0]] += kind[1];
        }
    }
    return monsters;
}

const LevelCStruct* LevelCubeStruct::Waves(std::size_t area) const {
    constexpr int startsWaves = 2;
    const std::vector<int> events = typeParser::StringToArray(cubeEvent.at(area), '|');
    const std::vector<int> values = typeParser::StringToArray(cubeEventPara.at(area), '|');
    // Events and values are matched by position: "1|2" with "7|301" finds the 2 at index 1 and so
    // takes row 301.
    const std::size_t event = std::size_t(std::ranges::find(events, startsWaves) - events.begin());
    return event < values.size() ? TemplateLevelC::Instance().GetLevelCByID(values[event]) : nullptr;
}

std::map<int, int> LevelAStruct::Monsters() const {
    std::map<int, int> monsters;
    const LevelBStruct* const maps = TemplateLevelB::Instance().GetLevelBByID(levelAMapConfig);
    for (const int areas : maps ? maps->levelBCreateEnemyID : std::vector<int>()) {
        const LevelCubeStruct* const row = TemplateLevelCube::Instance().GetLevelCubeByID(areas);
        for (std::size_t area = 0; row && area < row->cubeEvent.size(); ++area) {
            const LevelCStruct* const waves = row->Waves(area);
            if (!waves) continue;
            for (const auto& [id, count] : waves->Monsters()) monsters[id] += count;
        }
    }
    return monsters;
}

std::vector<std::vector<engine::Vector3>> TemplateLevelC::StringToListVector(std::string_view va) {
    using engine::Node, engine::Ref;
    const Ref<Node> marks = engine::FindNode("bp");
    const std::vector<Ref<Node>> all = marks ? marks->Children() : std::vector<Ref<Node>>();
    for (const Ref<Node>& mark : all) mark->SetActive(false);  // they only tell where
    std::vector<std::vector<engine::Vector3>> places;
    for (const std::string_view entry : typeParser::Split(va, '|')) {
        const auto parts = typeParser::Split(entry, ',');
        // The whole entry is compared with the names, but three parts separated by commas are
        // taken as coordinates first, so those work without a "bp" too.
        const auto mark = std::ranges::find(all, entry, [](const Ref<Node>& node) { return node->name; });
        if (parts.size() == 3) {
            places.push_back({{typeParser::floatParse(parts[0]), typeParser::floatParse(parts[1]),
                               typeParser::floatParse(parts[2])}});
        } else if (mark == all.end()) {
            engine::log::Error("there is no place \"{}\" to be born at", entry);
        } else if (!entry.starts_with("group")) {
            places.push_back({(*mark)->Position()});
        } else {
            // A group becomes one list with a position for each child, and an empty list if its
            // mark has none.
            places.emplace_back();
            for (const Ref<Node>& place : (*mark)->Children()) places.back().push_back(place->Position());
        }
    }
    return places;
}
