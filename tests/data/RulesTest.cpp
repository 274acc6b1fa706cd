// The rules beside the configuration data.
#include <gtest/gtest.h>

#include "core/ApiRandom.h"
#include "core/GameConfig.h"
#include "data/Activities.h"
#include "data/Growth.h"
#include "data/Guild.h"
#include "data/Missions.h"
#include "data/Recipes.h"
#include "data/Shops.h"
#include "data/Skills.h"
#include "data/Suits.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "data/Vip.h"
#include "engine/Content.h"
#include "model/AAvatarClient.h"

namespace {

TEST(Growth, AStrengtheningStepLeadsToTheNextQualityAtItsLastLevel) {
    AStrengthenDataLoader rules;
    // At level 10 Orange turns into the next quality, which begins at level 12. Levels beyond the
    // 10 are carried over: 11 becomes 12 + (11 - 10) = 13.
    rules.AddQualityTransfer(EPropQuality::Orange, 10, 12);
    // Red16 has a rule too, yet the step from it is refused and gives back the same quality and
    // level, since no quality follows to lead to.
    rules.AddQualityTransfer(EPropQuality::Red16, 10, 12);
    rules.AddBasePrice(EEquipType::belt, EPropQuality::Blue, 1.5f);
    const struct {
        EPropQuality quality;
        int level;
        bool isStep;
        EPropQuality newQuality;
        int newLevel;
    } cases[] = {{EPropQuality::Orange, 9, true, EPropQuality::Orange, 10},
                 {EPropQuality::Orange, 10, true, EPropQuality::Yellow, 12},
                 {EPropQuality::Orange, 11, true, EPropQuality::Yellow, 13},
                 {EPropQuality::Red16, 10, false, EPropQuality::Red16, 10},
                 {EPropQuality::White, 0, false, EPropQuality::Green, 0}};
    // The outputs are checked also where no step is made: White has no rule here, so the call
    // returns false but still names Green at level 0. Callers have to look at the returned value,
    // not just at the quality.
    for (const auto& step : cases) {
        EPropQuality quality{};
        int level = 0;
        EXPECT_EQ(rules.OnEquipQualityChange(step.quality, step.level, quality, level), step.isStep);
        EXPECT_EQ(quality, step.newQuality);
        EXPECT_EQ(level, step.newLevel);
    }
    EXPECT_EQ(rules.GetPrice(EEquipType::belt, EPropQuality::Blue, 3), 932);
    // There is no base price for boots, so the level doesn't matter and 500 comes out even for 99.
    EXPECT_EQ(rules.GetPrice(EEquipType::boots, EPropQuality::Blue, 99), 500);
}

TEST(Growth, ExperienceThatAPieceHoldsIsNotPaidTwice) {
    ASculptureDataLoader rules;
    // Level 1 takes 100 experience at 2 gold for each point, level 2 takes 200 at 3 gold.
    rules.AddData({1, 1, 100, 2});
    rules.AddData({1, 2, 200, 3});
    // The 30 points held and the 150 new ones make 180; level 1 uses up 100, and 80 remain. Only
    // new points cost gold: 70 to fill level 1 at 2 each and 80 towards level 2 at 3 each, 140 +
    // 240 = 380.
    UpgradeStatus status = rules.CheckUpgradeStatus(1, 0, 30, 150);
    EXPECT_EQ(status.m_iAddLevel, 1);
    EXPECT_EQ(status.m_iRemainExp, 80);
    EXPECT_EQ(status.m_iSpendGold, 380);
    // There is no row after level 2, so nothing can be bought: all 180 points remain and no gold
    // is spent.
    status = rules.CheckUpgradeStatus(1, 2, 30, 150);
    EXPECT_EQ(status.m_iRemainExp, 180);
    EXPECT_EQ(status.m_iSpendGold, 0);
    // Without new points nothing is paid, although 30 are held.
    EXPECT_EQ(rules.CheckUpgradeStatus(1, 0, 30, 0).m_iSpendGold, 0);
}

TEST(Vip, ExperienceReachesLevelsUpToTheFirstGap) {
    AVipDataLoader levels;
    // Level 5 is left out on purpose: the search for a level must stop at this gap and not go on
    // to 6.
    for (const auto& [level, exp] : {std::pair(0, 0), {1, 100}, {2, 200}, {3, 500}, {4, 1000}, {6, 1500}}) {
        AVipData row;
        row.id = row.vipLevel = level;
        row.vipExp = exp;
        // The flag is stored as a number, 1 from level 3 on and 0 below.
        row.dValues[std::size_t(EVipWelfare::canStrength10)] = level >= 3;
        levels.OnAddData(row);
    }
    // 700 lies between the 500 of level 3 and the 1000 of level 4, so it gives 3. A player who had
    // level 5 keeps it, though 700 would give less. 99999 would be enough for level 6, but the gap
    // ends the climb at 4.
    const struct { int previous, exp, level; } cases[] = {{0, 700, 3}, {0, 0, 0}, {5, 700, 5}, {0, 99999, 4}};
    for (const auto& [previous, exp, level] : cases) EXPECT_EQ(levels.TestVipLevel(previous, exp), level) << exp;
    EXPECT_EQ(levels.GetMinVipLvWithWelfare(EVipWelfare::canStrength10), 3);
    // No row has a value for this welfare, which is told as -1, since 0 is a real level.
    EXPECT_EQ(levels.GetMinVipLvWithWelfare(EVipWelfare::ArenaBuyCount), -1);
    // A level without a row has the value 0 and is no error.
    EXPECT_EQ(levels.GetVipValue(9, EVipWelfare::canStrength10), 0);
}

TEST(Missions, ADailyOneFitsThePlayerAndTheDrawAlwaysEnds) {
    ApiRandom::Seed(5);
    AMissionDataLoader missions;
    AMissionData mission;
    mission.missionType = EMissionType::daily;
    mission.maxLevel = 10;
    mission.dailyMissionWeight = 3;
    mission.contentID = 1;
    mission.missionConditionType = EMissionConditionType::DailyGoThroughLevel;
    mission.lDailyMissionTargetIDs = {5, 6};
    missions.AddMissionData(mission);
    // Level 5 is within the maxLevel of 10, and the only mission in the table is drawn, with one
    // of its two targets picked.
    const auto drawn = missions.OnGetRandomDailyMissionData(5, [](int) { return false; });
    ASSERT_TRUE(drawn);
    EXPECT_TRUE(drawn->targetID == 5 || drawn->targetID == 6);
    // The target is set in what the draw hands out. The entry in the table keeps 0, or one
    // player's draw would show up in the next.
    EXPECT_EQ(missions.OnFindMissionDataByContentID(1)->targetID, 0);
    // Level 11 is above maxLevel, so no candidate is left. The draw must then come back empty
    // instead of trying on.
    EXPECT_FALSE(missions.OnGetRandomDailyMissionData(11, [](int) { return true; }));

    mission.rewardItemID0 = {7001, 7002, 7003};
    mission.rewardItemID1 = {7};
    // The first argument counts from 1, so 2 is the second entry, 7002; the second one picks the
    // list. A list with a single entry gives it for 2 as well, while a place beyond a longer list,
    // or a list that isn't there, gives 0.
    EXPECT_EQ(mission.GetRewardItemID(2, 0), 7002);
    EXPECT_EQ(mission.GetRewardItemID(9, 0), 0);
    EXPECT_EQ(mission.GetRewardItemID(2, 1), 7);
    EXPECT_EQ(mission.GetRewardItemID(2, 4), 0);
}

TEST(Skills, ComeInTheOrderOfTheTableAndTheFirstOfAnIdStays) {
    ASkillDataLoader skills;
    // The last pair repeats the id 10. Its level 4 marks it as the one that AddSkillData has to
    // refuse.
    for (const auto& [id, level] : {std::pair(30, 1), {10, 2}, {20, 3}, {10, 4}}) {
        const auto skill = std::make_shared<ASkillData>();
        skill->iSkillID = id;
        skill->iLearnLevel = level;
        EXPECT_EQ(skills.AddSkillData(skill), level < 4);
    }
    std::vector<int> ids;
    for (const auto& [id, skill] : skills.AllSkillData()) ids.push_back(id);
    // The order is that of adding, neither sorted by id nor changed by the refused duplicate.
    EXPECT_EQ(ids, (std::vector{30, 10, 20}));
    EXPECT_EQ(skills.LookupSkillByID(10)->iLearnLevel, 2);
}

TEST(Suits, TheHighestTierThatAValueReachesCounts) {
    ASuitRandomParamLoader params;
    ASuitRandomParamData param{7, "hp", {}};
    // The limits rise, and the tier is the number of limits reached: 39 reaches 10 and 20 and so
    // gives 2, 40 gives 3, and 5 gives 0.
    for (const int value : {10, 20, 40}) param.lParamCells.emplace_back().iParamValue = value;
    params.OnAddDataToList(param);
    for (const auto& [value, tier] : {std::pair(5, 0), {10, 1}, {39, 2}, {40, 3}, {99, 3}}) {
        EXPECT_EQ(params.GetDataQuality(7, "hp", value), tier);
    }
    // Names are compared with their case, so "HP" is an unknown parameter and has tier 0.
    EXPECT_EQ(params.GetDataQuality(7, "HP", 99), 0);
}

TEST(Shops, DrawOffersOnceEachAndFindSingleOnes) {
    ARandomShopLoader shop;
    // The third offer gets 0 where the others get 10 and 20, which keeps it out of every draw. The
    // last value is the least first argument that the offer needs.
    for (int id = 1; id <= 3; ++id) shop.Add(id, {id, "", 0, id < 3 ? 10 * id : 0, 0, 0, 0, id});
    // Three are asked for but only two can be drawn; as each comes once at most, the result is
    // shorter. With 1 as the first argument only the first offer is left.
    EXPECT_EQ(shop.OnGetRandomGoods(9, 3).size(), 2u);
    EXPECT_EQ(shop.OnGetRandomGoods(1, 3).size(), 1u);
    EXPECT_TRUE(shop.OnGetRandomGoods(9, 0).empty());
    ANormalShopDataLoader goods;
    // Both goods hold item 50 and differ in their sixth value, 5 against 1. The lookup by item
    // takes the one with 1, though it was added later.
    goods.OnAddData({1, "", 50, 1, 1, 5, 1, 0});
    goods.OnAddData({2, "", 50, 1, 1, 1, 1, 0});
    EXPECT_EQ(goods.GetGoodByItemId(50)->goodsID, 2);
    EXPECT_FALSE(goods.OnAddData({2, "", 50, 1, 1, 1, 1, 0}));
    ABagCellPriceDataLoader cells;
    cells.m_vData = {10, 20, 30};
    // Cells count from 1 and both ends are included: cells 2 and 3 cost 20 + 30 = 50. There is no
    // cell 0, and a range with it costs the largest int, which is more than a player can pay by
    // mistake.
    EXPECT_EQ(cells.GetBagCellsPrice(2, 3), 50);
    EXPECT_EQ(cells.GetBagCellsPrice(0, 1), 2147483647);
}

TEST(Activities, TimesAreOfTheYear1970) {
    AActivityData activity;
    // The texts are month, day, hour and minute, and zeros for month and day stand for the first
    // of January. 20:30 is 1230 minutes after the epoch, and 90 minutes later it is 22:00.
    activity.OnReceiveATimeSession({"0", "0", "20", "30"}, {}, 90, 1);
    const auto& session = activity.m_lTimeSession.front();
    EXPECT_EQ(session.startTime.time_since_epoch(), std::chrono::minutes(20 * 60 + 30));
    EXPECT_EQ(session.endTime.time_since_epoch(), std::chrono::hours(22));
    EXPECT_THROW(activity.OnReceiveATimeSession({"2", "30", "1", "1"}, {}, 1, 1), std::invalid_argument);
    // 257 cut down to eight bits would be 1, a valid day, so the range has to be checked before
    // the number is narrowed.
    EXPECT_THROW(activity.OnReceiveATimeSession({"1", "257", "1", "1"}, {}, 1, 1), std::invalid_argument);
    EXPECT_THROW(activity.OnReceiveATimeSession({"1", "1", "", "1"}, {}, 1, 1), std::invalid_argument);
}

TEST(Guild, ReadsBackWhatItWroteAndRefusesDamagedBlobs) {
    AGildData guild;
    guild.id = 5;
    guild.gildName = "Oak";
    EXPECT_TRUE(guild.OnAddMate({77, "Ann", 3, 9}));
    // The id decides who is a duplicate, not the name; the refused call leaves Ann as she was.
    EXPECT_FALSE(guild.OnAddMate({77, "Bob"}));
    AAvatarClient avatar;
    avatar.reinit(78, "Cleo", 1);
    avatar.SetParamValue(ParamNameDefs::Level, 12);
    EXPECT_TRUE(guild.OnAddMate(avatar));
    EXPECT_EQ(guild.dGildMates.at(78).level, 12);
    EXPECT_TRUE(guild.OnAddMate("Dan", 79));
    EXPECT_FALSE(guild.OnAddMate("Dora", 79));
    DBByteStream blob = guild.OnWrite();
    AGildData read;
    read.OnRead(blob);
    EXPECT_EQ(read.gildName, "Oak");
    EXPECT_EQ(read.dGildMates.at(77).avatarName, "Ann");
    EXPECT_EQ(read.dGildMates.at(77).level, 9);
    std::vector<std::uint8_t> bytes = guild.OnWrite().Data();
    // The cut has to be shorter than the whole blob, as resize would fill up a smaller one with
    // zeros.
    bytes.resize(60);
    DBByteStream cut(bytes);
    EXPECT_THROW(read.OnRead(cut), std::runtime_error);
    // A failed read leaves the guild as it was, so the members must not be replaced before the
    // whole blob has been read.
    EXPECT_EQ(read.dGildMates.size(), 3u);
}

TEST(Texts, AmountsAndDurationsAreShort) {
    engine::SetContentFolder(CONTENT);
    const auto set = std::make_shared<DataSet>();
    set->Of<TemplateLocalText>().dicTexts = {{"greet", "{0} and {1} {2} {x} {"}, {"needlevel", "From level "}};
    DataSet::Publish(set);
    // Only places with an argument are filled. {2} has none, {x} is no number and the last brace
    // is never closed, so all three stay as they stand.
    EXPECT_EQ(TemplateLocalText::Format("greet", "Ann", 5), "Ann and 5 {2} {x} {");
    EXPECT_EQ(TemplateLocalText::NeedsLevel(14), "From level 14");
    using namespace Utils_MoneyFormate;
    // Amounts are cut, not rounded: 999999 is 999kilo. At 2147483647 and above a plus tells that
    // there may be more, so 9000000000 shows the same 21yi+ as the largest int would. In Chinese
    // the short form begins only at 100000, not at the first full wan.
    const struct {
        const char* language;
        std::int64_t value;
        const char* text;
    } cases[] = {{"enus", 999, "999"},
                 {"enus", 999999, "999kilo"},
                 {"enus", 2000000000, "2billion"},
                 {"enus", 2147483647, "2billion+"},
                 {"zhcn", 99999, "99999"},
                 {"zhcn", 100000, "10wan"},
                 {"zhcn", 2147483646, "21yi"},
                 {"zhcn", 9000000000, "21yi+"},
                 {"zhcn", -5, "-5"}};
    for (const auto& [language, value, text] : cases) {
        GameConfig::Set("lang", language);
        GameConfig::Init();
        EXPECT_EQ(GetFormatedIntValue(value), text);
    }
    EXPECT_EQ(GetFormatedTimeValue(3661, true), "1hours1minutes1seconds");
    // Without seconds nothing is left of 59, so a word takes the place of an empty text.
    EXPECT_EQ(GetFormatedTimeValue(59, false), "justnow");
    EXPECT_EQ(GetFormatedTimeValue(-11, true), "0seconds") << "the clock was set back";
    // 3907 is 3600 + 5 * 60 + 7. Parts after the first are filled up to two digits, and minutes
    // are shown even when they are 0.
    EXPECT_EQ(GetFormatedTimeValueWith(3907, true, false, ":"), "1:05:07");
    EXPECT_EQ(GetFormatedTimeValueWith(9, true, false, ":"), "0:09");
}

}  // namespace
