// The rules of avatars: parameters, what follows from them, and what a hit does.
#include "model/AAvatarClient.h"

#include <gtest/gtest.h>

#include "core/GameConfig.h"
#include "engine/Content.h"
#include "engine/World.h"
#include "tables/TemplateManager.h"

using namespace ParamNameDefs;

namespace {

// The world is declared before the avatar, so it exists first and is destroyed last. The avatar is
// held by a shared pointer because masterAvatar() hands out such pointers, which a test compares
// with this one.
class Avatar : public testing::Test {
protected:
    static void SetUpTestSuite() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        TemplateManager::LoadAtOnce();
    }
    // Writes the values one by one in the order given. The same name may stand twice, which the
    // test of saving makes use of.
    void Set(std::initializer_list<std::pair<ParamName, int>> values) {
        for (const auto& [name, value] : values) me->SetParamValue(name, value);
    }

    engine::World world;
    const std::shared_ptr<AAvatarClient> me = std::make_shared<AAvatarClient>();
};

TEST(Params, AreKnownByTheSameNumbersAsOnTheServer) {
    // The numbers are written out instead of computed, since both sides must agree on them. A
    // change in how they are derived has to fail here.
    const std::pair<const char*, int> known[] = {
        {"", 0},         {"level", 17469}, {"hp", 64532},       {"curhp", 17218},
        {"Gold", 60046}, {"Money", 9765},  {"CurSuit3", 53048}, {"Exp", 2362}};
    for (const auto& [name, index] : known) EXPECT_EQ(ParamIndex::getParamIndex(name), index) << name;
    // The three bytes are one letter in UTF-8 and count like a single question mark. The literal
    // is cut in two because b is a hex digit too and would otherwise be read as part of the last
    // escape.
    EXPECT_EQ(CRC::CRC16("a\xE5\x8B\x87"
                         "b"),
              CRC::CRC16("a?b"))
        << "a letter beyond ASCII counts once";
    // A number without a known name still gets a readable one, made of the number itself.
    EXPECT_EQ(ParamIndex::getParamName(1234), "param1234");
}

TEST(Params, AFrameIsKnownByItsSum) {
    // The sum of "lv" stands in the last two bytes, the high one first, and the leading 7 isn't
    // part of it. CRC16 has to be usable at compile time, as a value known only at run time would
    // be narrowed in these braces.
    const std::uint8_t frame[] = {7, 'l', 'v', CRC::CRC16("lv") >> 8, CRC::CRC16("lv") & 0xFF};
    EXPECT_TRUE(CRC::Check(frame));
    EXPECT_FALSE(CRC::Check(std::span(frame).first(4)));
    EXPECT_EQ(CRC::CRC16(std::span(frame).subspan(1), 2), CRC::CRC16("lv"));
    EXPECT_EQ(CRC::CRC16(frame, -1), 0);
    EXPECT_FALSE(CRC::Check("level"));
    // The sum of two zero bytes is 0, so a frame of zeros passes. The length is given because the
    // text would otherwise end at its first zero.
    EXPECT_TRUE(CRC::Check(std::string_view("\0\0\0\0\0", 5)));
}

TEST_F(Avatar, TakesValuesOfAnyType) {
    me->SetParamValue(Level, std::string("12"));
    EXPECT_EQ(me->GetLevel(), 12);
    // A text that is no number gives 0 and doesn't leave the 12 from before.
    me->SetParamValue(Level, std::string("soon"));
    EXPECT_EQ(me->GetLevel(), 0);
    me->SetParamValue(Exp, std::int64_t(5'000'000'000));
    EXPECT_EQ(me->GetCurExp(), 5'000'000'000);
    // The 32-bit getter gives 0 instead of the low bits of the number. Who needs large amounts has
    // to ask for 64 bits.
    EXPECT_EQ(me->GetIntParamValue(Exp), 0) << "too large for 32 bits";
    EXPECT_EQ(me->GetStringParamValue("nothing like it"), "Invalid Param");
    // Taking 5 from nothing ends at 0, not below it.
    EXPECT_EQ(me->AddParamValue(Energy, -5, true), 0);
}

TEST_F(Avatar, WhatIsGainedStopsAtTheHighestAndTakesNothingAway) {
    // Each case gains 50. Gold 20 below its highest gains only 20, but gold already above it stays
    // as it is and isn't cut down. PVPHonorValue is stopped by the range of 32 bits.
    const struct {
        ParamName name;
        std::int64_t held, sum;
    } cases[] = {{Gold, 100, 150},
                 {Gold, AAvatarCommon::cMaxGold - 20, AAvatarCommon::cMaxGold},
                 {Gold, INT32_MAX - 20, INT32_MAX - 20},
                 {Money, 5'000'000'000, 5'000'000'000},  // that were paid for
                 {Prestige, AAvatarCommon::cMaxPrestige, AAvatarCommon::cMaxPrestige},
                 {PVPHonorValue, INT32_MAX - 20, INT32_MAX}};
    for (const auto& [name, held, sum] : cases) {
        me->SetParamValue(name, held);
        me->AddParamValue(name, 50, true);
        EXPECT_EQ(me->GetInt64ParamValue(name), sum) << name.text << " " << held;
    }
    // Spending works above the highest too: the last loop left 5'000'000'000, and 50 are taken
    // from that.
    me->AddParamValue(Money, -50, true);
    EXPECT_EQ(me->GetMoney(), 4'999'999'950);
}

TEST_F(Avatar, IsStoredAndTellsOnlyWhatHasChanged) {
    Set({{Level, 7}, {Hp, 300}});
    me->SetParamValue(NickName, std::string("Ada"));
    // Level, Hp and NickName make three. Asking for the updates also clears them, so the second
    // call finds none.
    EXPECT_EQ(me->GetDirtyParamUpdates().size(), 3u);
    EXPECT_TRUE(me->GetDirtyParamUpdates().empty());
    // What is stored doesn't depend on the changes, which were cleared just now: level and name
    // are in it all the same.
    DBByteStream stored = me->OnWrite();
    AAvatarCommon other;
    other.OnRead(stored);
    EXPECT_EQ(other.GetLevel(), 7);
    EXPECT_EQ(other.AvatarName(), "Ada");
}

TEST_F(Avatar, IsSavedAfterEachChangeThatADatabaseKeeps) {
    int saves = 0;
    me->RegistSaveFunc([&] { ++saves; });
    // Three writes give one save: the second 7 changes nothing, and ArenaRank isn't among what is
    // saved.
    Set({{Level, 7}, {Level, 7}, {ArenaRank, 3}});
    EXPECT_EQ(saves, 1);
    DBByteStream stored = AAvatarCommon().OnWrite();
    me->OnRead(stored);
    EXPECT_EQ(saves, 1) << "it is what was saved";
}

TEST_F(Avatar, ShowsANumberThatBelongsToItsName) {
    EXPECT_EQ(AAvatarCommon::FormatAvatarID("abc", 123), 1114);
    // 1114 was made for this avatar, and its neighbour 1115 leads back to 123 as well. The shown
    // number is therefore no id and has to be turned back before it is used as one.
    EXPECT_EQ(AAvatarCommon::DisplayAvatarIDToAvatarID(1115), 123);
}

TEST_F(Avatar, DerivesLimitsAndPrices) {
    EXPECT_EQ(me->GetMp(), 200) << "without a parameter";
    // The sum is held between 0 and the 200 of GetMp, and the result is returned.
    EXPECT_EQ(me->AddCurMp(1000), 200);
    EXPECT_EQ(me->AddCurMp(-500), 0);
    // The temporary VIP level of 5 outdoes the bought 3. The 8 in VipRewardStat has only bit 3
    // set, so reward 3 can be had and reward 2 can't.
    Set({{VIPLevel, 3}, {VipLevelTemp, 5}, {TowerMaxCount, 10}, {TowerCurCount, 4}, {VipRewardStat, 8}});
    EXPECT_EQ(me->GetVipLevel(), 5);
    EXPECT_EQ(me->GetTempVipLevel(), 5);
    EXPECT_EQ(me->GetTowerRushAccPrice(), 12);
    EXPECT_TRUE(me->CanGetVipReward(3));
    EXPECT_FALSE(me->CanGetVipReward(2));
    Set({{Hp, 100}, {DummyHp, 500}});
    EXPECT_EQ(me->GetHp(), 500) << "that of the stand-in";
}

TEST(Hits, FollowTheRuleOfDamage) {
    const struct {
        const char* what;
        Hit hit;
        int hurt;
        bool isCritical;
    } cases[] = {
        {"plain", {.damage = 100}, 98, false},
        {"spread", {.damage = 100, .rdm = 3}, 101, false},
        {"never below 1", {.damage = 1}, 1, false},
        {"half of it stopped", {.damage = 100, .defense = 3300}, 48, false},
        {"three times as hard", {.damage = 100, .defense = 3300, .percent = 3}, 148, false},
        {"so many per cent", {.cri = 10000, .rdm = 5000, .perDamage = 5, .targetHp = 1000}, 50, false},
        {"critical", {.cri = 10000, .critdam = 50, .rdm = 4999, .perDamage = 5, .targetHp = 1000}, 125, true},
        {"out of range", {.damage = 1e20f}, 2147483647, false},
    };
    for (const auto& [what, hit, hurt, isCritical] : cases) {
        // Starts as the opposite of what is expected, so a GetHurt that left it unwritten would be
        // noticed.
        bool bCrit = !isCritical;
        EXPECT_EQ(ACreatureBase::GetHurt(hit, bCrit), hurt) << what;
        EXPECT_EQ(bCrit, isCritical) << what;
    }
}

TEST_F(Avatar, DrawsTheNumbersOfAFightFromWhereTheServerSays) {
    AAvatarClient other;
    me->GenerateRandomSeeds(1998);
    other.GenerateRandomSeeds(1998);
    // Both start at the same number and draw equally often, which is what keeps two sides of a
    // fight in step. The cursor isn't a count of draws: ten of them move it by one.
    for (int i = 0; i < 10; ++i) EXPECT_EQ(me->GetOneRandomSeed(3), other.GetOneRandomSeed(3));
    EXPECT_EQ(me->RandomCursor(), 1999) << "moves on with each round through the table";
}

TEST_F(Avatar, FightsMonstersAndPlayers) {
    Set({{PhyAtt, 1000}, {Hp, 500}, {SkillAtt, 500}});
    me->GenerateRandomSeeds(0);
    const auto monster = AMonster::Born(DataSet::Keep(TemplateMonster::Instance().GetMonsterByID(20001)), 1);
    ASSERT_TRUE(monster);
    bool bCrit;
    EXPECT_GT(me->HitTarget(monster.get(), bCrit, 0, {}), 900);
    EXPECT_GE(monster->HitTarget(me.get(), bCrit, 0, {}), 1);
    AAvatarClient other;
    EXPECT_GT(me->HitTarget(&other, bCrit, 0, {}), 900);
    // Results below zero are reasons why no hit took place, -5 for no target and -4 for a
    // forbidden one. They mustn't be taken as damage.
    EXPECT_EQ(me->HitTarget(nullptr, bCrit, 0, {}), -5);
    EXPECT_FALSE(AMonster::Born(nullptr, 1)) << "a monster that no table has isn't born";
    AMonsterDataClient player;
    player.isRealAvatar = true;
    player.paramType = monster->creatureData->paramType;
    const auto standIn = AMonster::Born(std::make_shared<AMonsterDataClient>(player), 1);
    ASSERT_TRUE(standIn);
    EXPECT_EQ(monster->HitTarget(standIn.get(), bCrit, 0, {}), -4) << "monsters don't hit who stands for a player";
    // The creature made from an avatar carries its parameters over and still leads back to it.
    EXPECT_EQ(me->ToCreatureBase()->GetIntParamValue(SkillAtt), 500);
    EXPECT_EQ(me->ToCreatureBase()->masterAvatar(), me);
    EXPECT_EQ(me->masterAvatar(), me);
    EXPECT_FALSE(monster->masterAvatar());
}

TEST_F(Avatar, KeepsTheHighestBuffOfEachTypeAndTakesItBackAtTheEnd) {
    // The test brings tables of its own with two buffs and one monster, so that the numbers below
    // don't depend on the game's content.
    auto set = std::make_shared<DataSet>();
    for (const int level : {1, 2}) {
        ABuffData buff;
        buff.buffID = level;
        buff.iBuffLevel = level;
        buff.iEffectTime = 1, buff.iLastTime = 2, buff.iParamBackup = 1;
        buff.sEffectedParamName = "phyatt";
        buff.iValue = 10 * level;
        set->Of<ABuffDataLoader>().Add(level, buff);
    }
    AMonsterParamData stats;
    stats.paramType = 1, stats.level = 1, stats.phyAtt = 100;
    set->Of<AMonsterParamLoader>().OnAddData(stats);
    // Holds the tables now in use, as the next line replaces them for the whole program.
    const auto tables = std::shared_ptr<const DataSet>(DataSet::Keep(&DataSet::Current()));
    DataSet::Publish(set);
    AMonsterDataClient data;
    data.paramType = 1;
    const auto monster = AMonster::Born(std::make_shared<AMonsterDataClient>(data), 1);
    const auto attack = [&] { return monster->GetIntParamValue(PhyAtt); };
    EXPECT_TRUE(monster->buffComponent.AddBuff(1));
    EXPECT_EQ(attack(), 110);
    EXPECT_TRUE(monster->buffComponent.AddBuff(2));
    // 100 and 20, not 130: the 10 of the lower buff are taken back before the higher one counts.
    // Afterwards the lower one is refused, as is an unknown id, and neither changes the attack.
    EXPECT_EQ(attack(), 120) << "the first one is gone";
    EXPECT_FALSE(monster->buffComponent.AddBuff(1));
    EXPECT_FALSE(monster->buffComponent.AddBuff(99));
    EXPECT_EQ(attack(), 120);
    // Five seconds are more than the 2 that a buff lasts, so it ends on the way and the attack is
    // 100 again.
    for (int second = 0; second < 5; ++second) monster->buffComponent.OnTick(1);
    EXPECT_EQ(attack(), 100);
    EXPECT_TRUE(monster->buffComponent.buffs().empty());
    // The tests after this one need the full tables. Only EXPECT is used above, since an ASSERT
    // that failed would return before this line.
    DataSet::Publish(tables);
}

}  // namespace
