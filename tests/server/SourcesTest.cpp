// Whatever the game asks for, it gives somewhere; and a compass leads to where its thing is found.
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <set>

#include "core/GameConfig.h"
#include "core/InitValueDefs.h"
#include "data/Growth.h"
#include "data/Levels.h"
#include "data/Maps.h"
#include "data/Missions.h"
#include "data/Recipes.h"
#include "data/Shops.h"
#include "data/Suits.h"
#include "engine/Content.h"
#include "rules/Bag.h"
#include "tables/TemplateManager.h"

namespace {

using Items = std::set<std::int64_t>;

// A set, so a thing that fills two of the slots counts once.
Items DropsOf(const LevelAStruct& level) { return {level.dropItem1, level.dropItem2, level.dropItem3}; }

// Loads the real content before each test, the folder first, since the tables are read from it.
// Given then works out what a player can come to own, and the tests hold the tables against that
// or against each other.
class Sources : public testing::Test {
protected:
    Sources() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        TemplateManager::LoadAtOnce();
    }

    /// What one of that profession comes by in levels and missions, and whatever that leads to.
    static Items Given(int profession) {
        // Amounts are ignored throughout: what matters is whether a thing has a source, not how
        // long it takes to gather enough of it.
        Items given{InitValueDefs::cRestoreInBattleItemID, InitValueDefs::cReviveItemID};  // cards of all levels
        for (const LevelAStruct& level : TemplateLevelA::Instance().GetLevelDic()) given.merge(DropsOf(level));
        for (const AMissionData& mission : AMissionDataLoader::Instance().OnGetAllMissionDatas()) {
            for (const auto& [item, count] : mission.Rewards(unsigned(profession))) given.insert(item);
        }
        // Repeats until a whole pass adds nothing, since one find can open up another: a drop buys
        // an item, which completes a recipe, whose product can be upgraded. If a pass grows the
        // set from 40 to 43 and the next leaves it at 43, the loop ends. It must end, because
        // things are added but not removed.
        for (std::size_t known = 0; known != given.size();) {
            known = given.size();
            const auto has = [&](const auto& needed) { return given.contains(needed.first); };
            for (const ANormalGoodsData& goods : ANormalShopDataLoader::Instance().AllData()) {
                // costType is either a currency or the id of an item. Currencies are taken as at
                // hand; a price in items counts just when that item can be had already.
                const bool isPaidInItems = FindItem(goods.costType);
                if (goods.IsFor(profession) && (!isPaidInItems || given.contains(goods.costType))) {
                    given.insert(goods.itemContentID);
                }
            }
            for (const ACompositeData& recipe : ACompositeLoader::Instance().GetCompositeDatas()) {
                // Each ingredient must be within reach before the product is.
                if (std::ranges::all_of(recipe.neededItems, has)) given.insert(recipe.gainedItemID);
            }
            // Iterates over a copy because the body inserts into the set itself. What is found
            // here gets its own turn in the next pass.
            for (const std::int64_t item : Items(given)) {
                const AContentBase* const content = FindItem(item);
                if (!content) continue;
                for (const auto& [found, count] : Bag::ContentsOf(*content, profession).items) given.insert(found);
                const AGEUpgradeData* const upgrade = AGodEquipDataLoader::Instance().LookupUpgradeData(int(item));
                // The piece to be upgraded is the item at hand, so just the material remains to be
                // checked.
                if (upgrade && given.contains(upgrade->m_iPropID)) given.insert(upgrade->m_iToID);
            }
        }
        return given;
    }
};

// Each profession is checked against its own set, as rewards, shops and containers differ between
// them. Complaints are collected, not asserted one by one, so that a failure lists them together.
TEST_F(Sources, WhateverIsAskedForIsGiven) {
    const auto& growth = AGodEquipDataLoader::Instance();
    std::set<std::string> missing;
    for (int profession = 1; profession <= 3; ++profession) {
        const Items given = Given(profession);
        const auto expect = [&](std::string_view who, std::int64_t item) {
            // Zero or less in a table means that nothing is asked for. The same complaint from
            // several professions appears once, as missing is a set.
            if (item > 0 && !given.contains(item)) missing.insert(fmt::format("{}: {}", who, item));
        };
        for (const ACompositeData& recipe : ACompositeLoader::Instance().GetCompositeDatas()) {
            for (const auto& [item, count] : recipe.neededItems) expect("recipe", item);
        }
        for (const ASuitData* const suit : ASuitDataLoader::Instance().GetContentedData(profession)) {
            for (const auto& [item, count] : suit->lValidateNeededItem) expect("outfit", item);
        }
        for (const ANormalGoodsData& goods : ANormalShopDataLoader::Instance().AllData()) {
            // Goods aren't filtered by profession here, so an item used as a price must be within
            // everybody's reach.
            if (FindItem(goods.costType)) expect("shop", goods.costType);
        }
        for (const auto& content : APropDataLoader::Instance().All()) {
            const auto* const piece = dynamic_cast<const AEquipContent*>(content.get());
            // Things that aren't equipment fail the cast and are skipped, as is equipment of other
            // professions.
            if (!piece || piece->m_iAvatarContentID != profession) continue;
            expect("carving", ASculptureDataLoader::FindRuneByEquipType(piece->m_eEquipType));
            for (const int kind : piece->m_lDiamonds) {
                // Each gem of each kind that fits the piece must have a source, not just one of
                // them.
                for (const ADiamondContent* const gem : *APropDataLoader::Instance().GetTypedDiamonds(kind)) {
                    expect("gems", gem->m_iContentID);
                }
            }
            // Steps are numbered from 1 without gaps, and the first missing one ends the search:
            // with steps 1 to 10 the lookup of 11 fails and the loop stops.
            for (int level = 1;; ++level) {
                const auto* const step = growth.LookupStrengthenData(piece->m_eEquipType, piece->m_ePropQuality, level);
                if (!step) break;
                expect("workshop", step->m_iPropID);
                expect("workshop", step->m_iProtectPropID);
            }
            if (const AGEUpgradeData* const upgrade = growth.LookupUpgradeData(int(piece->m_iContentID))) {
                // The piece that the upgrade starts from has to be obtainable too, or its material
                // would be of no use.
                expect("workshop", upgrade->m_iFromID);
                expect("workshop", upgrade->m_iPropID);
            }
        }
        for (const int item : {InitValueDefs::GodEquipProbabilityPropID, InitValueDefs::cRandomSuitParamItemID,
                               InitValueDefs::cPayLotteryCardID}) {
            expect("rules", item);
        }
    }
    // Outside the loop over professions, because which monsters a level holds doesn't depend on
    // who plays.
    for (const AMissionData& mission : AMissionDataLoader::Instance().OnGetAllMissionDatas()) {
        if (mission.missionConditionType != EMissionConditionType::killMonster) continue;
        const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(mission.levelID);
        if (!level || !level->Monsters().contains(mission.targetID)) missing.insert("mission: " + mission.missionName);
    }
    // Compared as text, so that a failure prints the whole list instead of a mere count.
    EXPECT_EQ(fmt::format("{}", fmt::join(missing, ", ")), "");
}

// Checks that a mission's townsfolk exist and that its level is already open to a player who has
// done just the missions before it and has the lowest level at which it is offered.
TEST_F(Sources, EveryMissionCanBeDoneAsSoonAsItIsOffered) {
    using enum EMissionConditionType;
    const auto find = [](int id) { return AMissionDataLoader::Instance().OnFindMissionDataByContentID(id); };
    const auto livesHere = [](int townsman) { return bool(ANpcDataLoader::Instance().OnFindNpcByNpcID(townsman)); };
    std::vector<std::string> wrong;
    for (const AMissionData& mission : AMissionDataLoader::Instance().OnGetAllMissionDatas()) {
        const bool isDaily = mission.missionType == EMissionType::daily;
        const std::vector<int>& goals = mission.lDailyMissionTargetIDs;
        // Daily missions are exempt, so they may do without a giver.
        if (!isDaily && !(livesHere(mission.receiveNPC) && livesHere(mission.completeNPC)))
            wrong.push_back(mission.missionName + ": no giver");
        if (mission.missionConditionType == talk && !livesHere(mission.targetID))
            wrong.push_back(mission.missionName + ": nobody to talk to");
        // A daily mission with targets takes its level from the first of them, the others from
        // levelID. Zero means that no level is involved, and there is nothing more to check.
        const int where = isDaily && !goals.empty() ? goals.front() : mission.levelID;
        if (where == 0) continue;
        // 0 is there from the start because a level without a predecessor has 0 as its preLevelID
        // and must count as open.
        std::set<int> beaten{0};
        // Follows the chain of earlier missions until one isn't found. If 1003 follows 1002 and
        // that follows 1001, the levels of 1002 and 1001 are collected, but not that of 1003
        // itself. The chain must not lead back into itself.
        for (const AMissionData* last = find(mission.premissionID); last; last = find(last->premissionID)) {
            beaten.insert(last->levelID);
        }
        const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(where);
        // A level that asks for avatar level 5 is wrong for a mission offered from level 4, even
        // if the level before it has been beaten.
        if (!level || level->avatarLevel > mission.minLevel || !beaten.contains(level->preLevelID)) {
            wrong.push_back(fmt::format("{}: {} isn't open", mission.missionName, where));
        }
    }
    EXPECT_EQ(fmt::format("{}", fmt::join(wrong, ", ")), "");
}

TEST_F(Sources, ACompassLeadsToALevelThatHasTheThing) {
    std::vector<std::string> wrong;
    for (const auto& item : APropDataLoader::Instance().All()) {
        const LevelAStruct* const level = TemplateLevelA::Instance().GetLevelAByID(item->m_targetLevelID);
        // A target of 0 means that the item points nowhere. The null check has to stand before
        // DropsOf, which reads the level.
        if (item->m_targetLevelID != 0 && (!level || !DropsOf(*level).contains(item->m_iContentID))) {
            wrong.push_back(fmt::format("{} isn't in {}", item->m_sName, item->m_targetLevelID));
        }
    }
    EXPECT_EQ(fmt::format("{}", fmt::join(wrong, ", ")), "");
}

}  // namespace
