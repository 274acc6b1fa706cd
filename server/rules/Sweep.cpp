// Sweeps: further runs through a level that was won before, without a fight. The client counts the time that they take.
#include "protocol/sweep.h"

#include "Rules.h"
#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "protocol/levels.h"
#include "rules/Levels.h"
#include "rules/Mail.h"

using EResult = GCRushLevelResult::EResult;

namespace {

constexpr int stronger = 20;  // than a devil's level asks for

/// Only what can be swept: the player chooses it as he likes, and it costs something.
const LevelAStruct* LevelOf(const Avatar& avatar, int levelID) {
    const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(levelID);
    const bool isChosen = level && LvSubType(level->levelABattleStyle) < LvSubType::TEST;
    return isChosen && avatar.levelComponentClient.FindLevelInfo(levelID) ? level : nullptr;
}

EResult Test(Avatar& avatar, const LevelAStruct& level) {
    const bool isDevil = LvSubType(level.levelABattleStyle) == LvSubType::DEVIL;
    if (isDevil && avatar.GetLevel() < level.avatarLevel + stronger) return EResult::LowLevel;
    switch (Levels::Test(avatar, level).eResult) {
        case GCEnterLevelResult::EResult::Success: return EResult::Success;
        case GCEnterLevelResult::EResult::LowLevel: return EResult::LowLevel;
        case GCEnterLevelResult::EResult::NotEnoughEnergy: return EResult::NotEnoughEnergy;
        case GCEnterLevelResult::EResult::NotEnoughTimes: return EResult::NotEnoughTime;
        default: return EResult::Failed;
    }
}

void Add(GCRushLevelResult& result, int item) {
    const auto held = std::ranges::find(result.lItemID, item);
    if (held != result.lItemID.end()) {
        ++result.lItemNum[std::size_t(held - result.lItemID.begin())];
    } else {
        result.lItemID.push_back(item);
        result.lItemNum.push_back(1);
    }
}

/// One run; it adds what that has brought. A refused one costs nothing.
EResult Run(Player& player, const LevelAStruct& level, GCRushLevelResult& result) {
    Avatar& avatar = player.avatar;
    if (const EResult refusal = Test(avatar, level); refusal != EResult::Success) return refusal;
    const int item = ApiRandom::AnyOf(std::array{level.dropItem1, level.dropItem2, level.dropItem3});
    if (item > 0) Mail::Hand(player, {{item, 1}}, {"level_card", "level_drop_text"});
    Levels::PayEnergy(avatar, level);
    const Levels::Gains gains = Levels::WinAgain(player, level);
    result.expNum += gains.experience;
    result.goldNum += gains.gold;
    result.skillPointNum += gains.skillPoints;
    ++result.rushedNum;
    if (item > 0) Add(result, item);
    return EResult::Success;
}

GCRushLevelResult RushLevel(Player& player, const CGRushLevelRequest& request) {
    const LevelAStruct* const level = LevelOf(player.avatar, request.levelID);
    if (!level) return {EResult::Failed};
    GCRushLevelResult result;
    result.eResult = Run(player, *level, result);
    return result;
}

/// He pays for those that there were.
GCRushLevelResult RushLevelAcc(Player& player, const CGRushLevelAccRequest& request) {
    constexpr int mostRuns = 100;
    const LevelAStruct* const level = LevelOf(player.avatar, request.levelID);
    if (!level || request.rushNum < 1 || request.rushNum > mostRuns) return {EResult::Failed};
    if (player.avatar.GetMoney() < request.rushNum * InitValueDefs::cRushLevelCost) return {EResult::NotEnoughMoney};
    GCRushLevelResult result;
    do {
        result.eResult = Run(player, *level, result);
    } while (result.eResult == EResult::Success && result.rushedNum < request.rushNum);
    if (result.rushedNum > 0) result.eResult = EResult::Success;
    player.Pay(ParamNameDefs::Money, result.rushedNum * InitValueDefs::cRushLevelCost);
    return result;
}

const Rules sweepRules{RushLevel, RushLevelAcc};

}  // namespace
