// What the local server asks for skills and recipes: what their screens foretell, or nothing.
#include "model/SkillGrowth.h"
#include "protocol/astral.h"
#include "protocol/bag.h"
#include "protocol/skills.h"
#include "server/RulesTest.h"

namespace {

using Making = RulesTest;

TEST_F(Making, ASkillTakesAndBringsWhatItsScreenForetells) {
    using enum GCSkillStrengthenResult::EResult;
    constexpr int leap = 1;
    Give("level 14, Gold 20000000, SkillPoint 20000, VipLevel 5");
    for (const int count : {1, 7, 1, 1, 3}) {  // the third leads to the next quality
        const Owned before = Me();
        const ASkill skill = *before.skills.LookSkillByID(leap);
        const SkillSteps foretold =
            count == 1 ? StaticFuns::NextStep(skill) : StaticFuns::CalUtmostCost(skill, before.level, count);
        EXPECT_EQ(caller.Ask(CGSkillStrengthenRequest{leap, count}).eResult, Success);
        const Owned after = Me();
        const ASkill grown = *after.skills.LookSkillByID(leap);
        EXPECT_EQ(before.gold - after.gold, foretold.gold);
        EXPECT_EQ(before.skillPoints - after.skillPoints, foretold.skillPoints);
        EXPECT_EQ(grown.ToDBString(), foretold.skill.ToDBString());
    }
    EXPECT_EQ(caller.Ask(CGSkillStrengthenRequest{leap, 1}).eResult, MustLessThanAvatarLevel);
}

TEST_F(Making, OfManyStepsASkillTakesThoseThatThePlayerCanPayFor) {
    constexpr int level = 40, toTheTop = level - 1, plenty = 100'000'000;
    Give(fmt::format("level {}, VipLevel 3", level));
    for (const bool isGoldShort : {true, false}) {
        const ASkill skill = *Me().skills.LookSkillByID(isGoldShort ? 1 : 2);
        const SkillSteps five = StaticFuns::CalUtmostCost(skill, level, 5);
        Give(fmt::format("Gold {}, SkillPoint {}", isGoldShort ? five.gold : plenty,
                         isGoldShort ? plenty : five.skillPoints));
        EXPECT_EQ(caller.Ask(CGSkillStrengthenRequest{skill.contentID, toTheTop}).eResult,
                  GCSkillStrengthenResult::EResult::Success);
        const Owned after = Me();
        EXPECT_EQ(after.skills.LookSkillByID(skill.contentID)->ToDBString(), five.skill.ToDBString());
        EXPECT_EQ(isGoldShort ? after.gold : after.skillPoints, 0);
    }
}

TEST_F(Making, ARefusedSkillTakesNothing) {
    using enum GCSkillStrengthenResult::EResult;
    const struct {
        const char* gifts;
        int skill, count;
        GCSkillStrengthenResult::EResult result;
    } cases[] = {{"level 1, Gold 50000, SkillPoint 50", 1, 1, MustLessThanAvatarLevel},
                 {"level 3", 4, 1, Fail},
                 {"level 3", 1, -1, Fail},
                 {"level 3", 1, 2, LowVip},
                 {"Gold 3990", 1, 1, NotEnoughGold},
                 {"Gold 4000, SkillPoint 1", 1, 1, NotEnoughSkillPoint}};
    for (const auto& [gifts, skill, count, result] : cases) {
        Give(gifts);
        const Owned before = Me();
        EXPECT_EQ(caller.Ask(CGSkillStrengthenRequest{skill, count}).eResult, result) << gifts;
        const Owned after = Me();
        EXPECT_EQ(after.gold, before.gold) << gifts;
        EXPECT_EQ(after.skillPoints, before.skillPoints) << gifts;
    }
}

TEST_F(Making, ARecipeTakesAllThatItNeedsOrNothing) {
    using enum GCCompositeResult::EResult;
    constexpr int recipe = 2002, stone = 300501, crystal = 300502;  // five of the one make one of the other
    Give("Gold 9990, item 300501 14");
    const struct {
        int recipe, count;
        GCCompositeResult::EResult result;
    } cases[] = {{1, 1, SystemError},
                 {recipe, 0, SystemError},
                 {recipe, 2'000'000'000, SystemError},
                 {recipe, 3, NotEnoughItem},
                 {recipe, 1, NotEnoughGold}};
    for (const auto& each : cases) {
        EXPECT_EQ(caller.Ask(CGCompositeRequest{each.recipe, each.count}).eResult, each.result) << each.count;
    }
    const AInventoryComponent bag = Me().bag;
    Give(fmt::format("Gold 20000, item 410011 {}", bag.CurrentCellCount - int(bag.AllCells().size())));
    EXPECT_EQ(caller.Ask(CGCompositeRequest{recipe, 1}).eResult, BagFull);
    EXPECT_EQ(Me().Count(stone), 14);
    EXPECT_EQ(Me().gold, 20000);

    caller.Ask(CGSellPropRequestData{bag.CurrentCellCount, 1});  // a sword
    Give("Gold 20000");
    EXPECT_EQ(caller.Ask(CGCompositeRequest{recipe, 2}).eResult, Success);
    EXPECT_EQ(Me().Count(stone), 4);
    EXPECT_EQ(Me().Count(crystal), 2);
    EXPECT_EQ(Me().gold, 0);
}

TEST_F(Making, WhoCanDrawOrMergeNoStarsIsToldWhy) {
    Give("level 30, Gold 9000000, VipLevel 5");
    EXPECT_FALSE(caller.Ask(CGAstralOTUpgradeRequest{EOTUpgradeType::TempBag}).bestAstral);
    EXPECT_EQ(Await<GCGameMessage>(caller).content, "stars_nothing");
    EXPECT_EQ(caller.Ask(CGAstralOTCreateRequest{}).rewardAstrals.size(), 16u);
    EXPECT_TRUE(caller.Ask(CGAstralOTCreateRequest{}).rewardAstrals.empty());
    EXPECT_EQ(Await<GCGameMessage>(caller, 2).content, "TempBagFull");
}

TEST_F(Making, WhoseStepOfTheStarsIsNoLongerHisIsToldAllAnew) {
    constexpr int highest = 5;
    EXPECT_EQ(caller.Ask(CGAstralCreateGoldRequest{highest}).eResult, GCAstralCreateGoldResult::EResult::Fail);
    EXPECT_EQ(Await<GCAstralUpdateData>(caller, 2).iCurrentLevel, 1) << "the first came when he entered";
}

}  // namespace
