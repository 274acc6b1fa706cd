/*
 * Puts missions and level conditions into words from table rows and translated texts. GetNextStep
 * decides whether a talk comes next and otherwise leaves the wording to GetMissionDes, which goes
 * by the mission's condition type. WhatOpensLevel stands apart and asks the player's avatar for
 * its progress. A missing mission or level row mostly ends in an empty text, so callers can show
 * the result without a test.
 */
#include "model/MissionText.h"

#include "data/Levels.h"
#include "data/Maps.h"
#include "data/Missions.h"
#include "data/Monsters.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "model/AEquip.h"
#include "model/AMissionComponent.h"

namespace {

std::string TalkTo(int npc) {
    const ANpcData* const townsman = ANpcDataLoader::Instance().OnFindNpcByNpcID(npc);
    // An unknown townsman leaves the name blank, but the sentence still comes.
    return TemplateLocalText::Format("talktonpc", townsman ? townsman->npcName : "");
}

}  // namespace

std::string StaticFuns::GetNextStep(const AMission& mission) {
    const AMissionData* const data = mission.data();
    // Before the mission is accepted this is the one who gives it, after completion the one who
    // waits for it, and 0 in between. Without a row it is 0 as well, and GetMissionDes then
    // returns an empty text.
    const int talksTo = !data ? 0 : !mission.bAccepted ? data->receiveNPC : mission.completed() ? data->completeNPC : 0;
    return talksTo > 0 ? TalkTo(talksTo) : GetMissionDes(&mission, true);
}

std::string StaticFuns::GetMissionDes(const AMission* mission, bool bColor) {
    if (!mission || !mission->data()) return {};
    const AMissionData& data = *mission->data();
    const auto text = TemplateLocalText::GetText;
    const auto format = [](const char* key, const auto&... arguments) {
        return TemplateLocalText::Format(key, arguments...);
    };
    const int done = mission->GetIntParamValue(ParamNameDefs::Args0), target = data.targetNum;
    // With 3 of 10 done this is "[ff0000]3/10[-]"; at 10 the colour turns to 00ff00. The "[-]"
    // ends the colour, so that text behind it isn't tinted.
    const std::string progress = bColor ? fmt::format("[{}]{}/{}[-]", done < target ? "ff0000" : "00ff00", done, target)
                                        : fmt::format("{}/{}", done, target);
    switch (data.missionConditionType) {
        using enum EMissionConditionType;
        case talk: return TalkTo(data.targetID);
        case killMonster: {
            const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(data.levelID);
            const auto* const monster = TemplateMonster::Instance().GetMonsterByID(data.targetID);
            if (!level || !monster) return text("qu");
            return text("qu") + level->levelASubLevelName + text("jisha") + monster->MonsterShowName + " " + progress;
        }
        case DailyGoThroughLevel: {
            const int chosen = mission->GetIntParamValue(ParamNameDefs::TargetID);
            // A level stored with the mission itself goes before the one in the table; 0 means
            // that none was stored.
            const auto* const level = TemplateLevelA::Instance().GetLevelAByID(chosen != 0 ? chosen : data.targetID);
            return level ? format("goThroughLevel", level->levelASubLevelName, progress) : std::string();
        }
        case DailyLianJiNum: return format("jishutiaozhan", target);
        case DailyKillMonster: return format("jikuiwaidi", target, progress);
        case DailyArena: return format("zhengmingshili", target, done);
        case DailyStrengthEquip: return format("qianghuazuangbei", target, done);
        case DailyStrengthSkill: return format("qianghuajineng", target, done);
        case StrengthEquip: {
            int quality = 1, level = 0;
            // The target is a single count of strengthenings; this splits it into the quality and
            // the level that the sentence names. The quality then picks its word by key, such as
            // "quality3".
            AEquip::StrenthenCountsToStrenthenLevel(target, quality, level);
            return format("strenEquipTo", text("quality" + std::to_string(quality)), level);
        }
        case StrengthSkill: return format("strenSkillTo", target, 0);
        case MatchPvp: return format("dmatchPvp", target, 0);
        case Answer: return format("danswer", target, 0);
        // These two have no sentence, so whoever shows them gets an empty text.
        case acquisition:
        case convoy: return {};
    }
    return {};  // a number that no table should have
}

std::string StaticFuns::WhatOpensLevel(int levelID) {
    const TemplateLevelA& levels = TemplateLevelA::Instance();
    const LevelAStruct* const level = levels.GetLevelAByID(levelID);
    if (!level) return {};
    // The level before is asked about first, so a player who lacks both conditions hears of that
    // one. A level without a predecessor in the table goes straight to the test of the avatar's
    // level.
    const LevelAStruct* const before = levels.GetLevelAByID(level->preLevelID);
    if (before && !Me().CheckLevelUnlocked(levelID)) {
        return TemplateLocalText::Format("level_after", before->levelASubLevelName);
    }
    // At level 12, a level that needs 15 gives the sentence with 15; at 15 the text is empty.
    return Me().GetLevel() < level->avatarLevel ? TemplateLocalText::Format("shouldLv", level->avatarLevel) : "";
}
