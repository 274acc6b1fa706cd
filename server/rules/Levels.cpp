#include "data/Levels.h"

#include "Rules.h"

using namespace ParamNameDefs;

namespace {

GCEnterLevelResult EnterLevel(Player& player, const CGEnterLevelRequest& request) {
    using enum GCEnterLevelResult::EResult;
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(request.levelID);
    if (!level) return {NoSuchLevel};
    if (player.avatar.GetLevel() < level->avatarLevel) return {LowLevel};
    if (!player.Pay(Energy, level->levelALevelCost)) return {NotEnoughEnergy};
    return {.eResult = Success, .randomSeedCursor = 0};
}

const Rules rules{EnterLevel};

}  // namespace
