#include "data/Levels.h"

#include <algorithm>

#include "data/Texts.h"
#include "engine/Log.h"

bool TemplateLevelA::Add(LevelAStruct row) {
    const LevelAStruct* const level = levels.Add(row.levelAID, std::move(row));
    if (!level) return false;
    const int style = level->levelABattleStyle;
    if (style >= 1 && style <= 3) {
        auto& chapter = chapterDic[level->levelAMainLevelID];
        const auto key = [](const LevelAStruct* of) { return std::pair(of->levelABattleStyle, of->levelAID); };
        const auto isBefore = [&](const LevelAStruct* a, const LevelAStruct* b) { return key(a) < key(b); };
        chapter.insert(std::upper_bound(chapter.begin(), chapter.end(), level, isBefore), level);
    }
    if (style != 1) return true;
    const auto [place, isNew] = normalLvDic[level->levelAMainLevelID].try_emplace(level->levelASubLevelID, level);
    if (!isNew) engine::log::Error("levels {} and {} have the same number", place->second->levelAID, level->levelAID);
    return true;
}

std::string LevelAStruct::displayColoredName(const int* fightPower, bool bShowFightP) const {
    std::string name =
        TemplateLocalText::GetText("levelType" + std::to_string(levelABattleStyle)) + levelASubLevelName + "  ";
    if (!bShowFightP) return name;
    name += !fightPower ? "[ffffff]" : exceptedFightingCapacity > *fightPower ? "[ff0000]" : "[00ff00]";
    return name + TemplateLocalText::Format("NeedFightP", exceptedFightingCapacity);
}
