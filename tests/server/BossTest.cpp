// The world boss and the endless tower as the local server has them.
#include <thread>

#include "core/InitValueDefs.h"
#include "protocol/endlesstower.h"
#include "protocol/levels.h"
#include "protocol/mail.h"
#include "protocol/people.h"
#include "protocol/signin.h"
#include "protocol/worldboss.h"
#include "server/RulesTest.h"

namespace {

constexpr int bossLevel = 13001;

class BossRules : public RulesTest {
protected:
    /// Five past twelve, as long as the boss is there.
    BossRules() { SetTime(5); }

    static std::string Join(Caller& who) {
        const std::string result = NameOf(who.Ask(CGStartWorldBossRequest{}).eResult);
        if (result == "Success") who.Ask(CGEnterLevelRequest{bossLevel});
        return result;
    }
    static void Strike(Caller& who) { who.Ask(CGCombatWithWorldBossRequest{0, 0, true}); }
    static void BeStruck(Caller& who) { who.Ask(CGCombatWithWorldBossRequest{0, 0, false}); }
    static std::string Revive(Caller& who) {
        return NameOf(who.Ask(CGAvatarRevivedRequest{CGAvatarRevivedRequest::EType::WoldBoss}).eResult);
    }
};

TEST_F(BossRules, AllWearTheSameBossDownAndEachIsPaidOnce) {
    Caller other(server.address + "/game");
    other.Enter("other", "Wren");
    SetTime(3);
    EXPECT_EQ(Join(caller), "PrepareSuccess");
    SetTime(5);
    EXPECT_EQ(NameOf(caller.Ask(CGEnterLevelRequest{bossLevel}).eResult), std::string("NoSuchLevel"));
    EXPECT_EQ(Join(caller), "Success");
    EXPECT_EQ(Join(other), "Success");
    Give("phyattbase 900");
    const std::int64_t before = Me().gold;
    while (caller.Pushed<GCWorldBossRewardNotify>().empty()) {
        Strike(other);
        Strike(caller);
    }
    Await<GCWorldBossRewardNotify>(other);
    const GCWorldBossRankNotify mine = caller.Pushed<GCWorldBossRankNotify>().back(),
                                his = other.Pushed<GCWorldBossRankNotify>().back();
    EXPECT_EQ(mine.iBossCurHp, 0);
    EXPECT_EQ(his.iBossCurHp, 0);
    EXPECT_EQ(mine.myRankInfo->iRank, 1);
    EXPECT_EQ(his.lRankInfos[std::size_t(his.myRankInfo->iRank) - 1].sAvatarName, "Wren");
    const int gold = caller.Pushed<GCWorldBossRewardNotify>()[0].lRewards[0].num;
    EXPECT_GT(gold, 0);
    EXPECT_GT(other.Pushed<GCWorldBossRewardNotify>()[0].lRewards[0].num, 0);

    Strike(caller);
    EXPECT_EQ(caller.Ask(CGLevelEndRequest{bossLevel, 3}).starNum, 0);
    EXPECT_EQ(Join(caller), "BossHasDead");
    EXPECT_EQ(Me().gold, before + gold);
}

TEST_F(BossRules, TheLastBlowMakesADragonslayer) {
    constexpr int dragonslayer = 5;
    Join(caller);
    EXPECT_FALSE(caller.Ask(CGChangeTitleRequest{dragonslayer}).bSuccess);
    Give("phyattbase 100000000");
    Strike(caller);
    EXPECT_TRUE(caller.Ask(CGChangeTitleRequest{dragonslayer}).bSuccess);
}

TEST_F(BossRules, ABurstOfBlowsCountsAsFewAsAPlayerCanStrikeAndWhoeverStrikesStands) {
    const auto hurt = [&] { return caller.Ask(CGCombatWithWorldBossRequest{0, 0, true}).hurt; };
    Join(caller);
    const auto begin = std::chrono::steady_clock::now();
    int landed = 0;
    for (int blow = 0; blow < 100; ++blow) landed += hurt() > 0;
    const std::chrono::duration<float> seconds = std::chrono::steady_clock::now() - begin;
    EXPECT_GE(landed, 10) << "they come in bunches";
    EXPECT_LE(float(landed), 11 + 3 * seconds.count());
    for (int i = 0; i < 9; ++i) BeStruck(caller);  // which leaves him half his life
    std::this_thread::sleep_for(std::chrono::milliseconds(500));
    EXPECT_GT(hurt(), 0);
}

TEST_F(BossRules, WhoHasLeftGetsHisShareWhenTheTimeIsOver) {
    std::int64_t wren = 0;
    {
        Caller other(server.address + "/game");
        wren = other.Enter("other", "Wren");
        Join(other);
        for (int i = 0; i < 60; ++i) Strike(other);
    }
    ASSERT_EQ(Join(caller), "Success");
    SetTime(11);
    EXPECT_EQ(Await<GCWorldBossRewardNotify>(caller).lRewards[0].num, 0) << "he has done nothing for it";
    EXPECT_EQ(Join(caller), "NotStart");
    Caller again(server.address + "/game");
    again.ComeBack("other", wren);
    const auto letters = again.Ask(CGSelectMailListRequest{int(MailConstDefine::EMailType::System)}).vMailInfos;
    ASSERT_EQ(letters.at(0).sSubject, "dragon_title");
    const GCSelectMailResult letter =
        again.Ask(CGSelectMailRequest{int(MailConstDefine::EMailType::System), letters[0].iMailID});
    for (const int item : {InitValueDefs::id_gold, InitValueDefs::id_prestige}) {
        EXPECT_NE(letter.sAttachmentIDs.find(std::to_string(item) + ":"), std::string::npos) << letter.sAttachmentIDs;
    }
}

TEST_F(BossRules, WhoHasFoughtIsPaidOnceWhenTheNextServerBeginsLater) {
    ASSERT_EQ(Join(caller), "Success");
    for (int i = 0; i < 10; ++i) Strike(caller);
    server.Stop();
    int ahead = 0;
    std::ifstream(folder / "clock.txt") >> ahead;
    engine::ReplaceFile(folder / "clock.txt", std::to_string(ahead + 600));  // when he has come again
    for (int time = 0; time < 2; ++time) {
        LocalServer next(folder);
        Caller again(next.address + "/game");
        again.ComeBack("device", avatar);
        const auto letters = again.Ask(CGSelectMailListRequest{int(MailConstDefine::EMailType::System)}).vMailInfos;
        EXPECT_EQ(std::ranges::count_if(letters, [](const auto& each) { return each.sSubject == "dragon_title"; }), 1);
    }
}

TEST_F(BossRules, StrengthIsSavedTogetherWithItsPrice) {
    ASSERT_EQ(Join(caller), "Success");
    Give("Money 9999");
    // Both at once: for a new avatar, everything is saved before the next tick.
    constexpr std::uint32_t first = 1000;
    const auto call = [](std::uint32_t index, const auto& request) {
        return net::ToBytes({net::Frame::Type::Request, index, request.service, protocol::Encode(request)});
    };
    caller.Send(call(first, CGWorldBossBuyBuffRequest{}) + call(first + 1, CGCreateAvatarRequestData{"Wren", 2}));
    while (!caller.replies.contains(first + 1)) Caller::Listen();
    server.Stop(SIGKILL);
    LocalServer next(folder);
    Caller again(next.address + "/game");
    again.ComeBack("device", avatar);
    EXPECT_EQ(again.Ask(CGStartWorldBossRequest{}).buffBuyTime, 1);
}

TEST_F(BossRules, OnlyAWaitThatWasToldCostsDiamonds) {
    EXPECT_EQ(Revive(caller), "NotEnoughTime") << "he doesn't fight";
    Give("level 60");
    ASSERT_EQ(Join(caller), "Success") << "there are no monsters of that level";
    BeStruck(caller);
    EXPECT_EQ(Revive(caller), "Success");
    for (int i = 0; i < 9; ++i) BeStruck(caller);
    EXPECT_GT(caller.Pushed<GCWorldBossDeadColdNotify>().size(), 0u);
    Give("Money 0");
    EXPECT_EQ(Revive(caller), "NotEnoughMoney");
    EXPECT_EQ(Join(caller), "InCold");
    Give("Money 60");
    EXPECT_EQ(Revive(caller), "Success");
    for (int i = 0; i < 9; ++i) BeStruck(caller);
    EXPECT_EQ(Revive(caller), "NotEnoughMoney");
    SetTime(5, 25);
    EXPECT_EQ(Revive(caller), "Success");
}

TEST_F(BossRules, TheTowerIsSweptAsFarAsItWasClimbed) {
    const auto sweep = [&] { return std::string(NameOf(caller.Ask(CGTowerRushRequest{}).eResult)); };
    const auto finish = [&] { return caller.Ask(CGTowerAccRequest{}); };
    const auto enter = [&] { return std::string(NameOf(caller.Ask(CGEnterTowerRequest{}).eResult)); };
    EXPECT_EQ(sweep(), "Fail");
    Give("level 20, TowerMaxCount 5, Money 0");
    EXPECT_EQ(NameOf(finish().eResult), std::string("NotInRush"));
    EXPECT_EQ(sweep(), "Success");
    EXPECT_EQ(enter(), "InRush");
    SetTime(6);
    EXPECT_GT(Await<GCTowerRushNotify>(caller, 2).secondsPerCount, 0);
    const std::size_t told = caller.Pushed<GCTowerRushNotify>().size();
    caller.Ask(CGSelectAvatarRequestData{avatar});
    EXPECT_GT(Await<GCTowerRushNotify>(caller, told + 1).secondsPerCount, 0) << "whoever comes back hears of it";
    caller.Ask(CGTowerStopRushRequest{});
    EXPECT_EQ(enter(), "Success");
    EXPECT_EQ(sweep(), "Success");
    EXPECT_EQ(NameOf(finish().eResult), std::string("NotEnoughMoney"));
    Give("Money 6");
    const std::int64_t before = Me().gold;
    const GCTowerAccResult rest = finish();
    EXPECT_EQ(rest.lItemContentID[0], InitValueDefs::id_gold);
    EXPECT_EQ(Me().gold, before + rest.lItemNum[0]);
    EXPECT_EQ(sweep(), "Fail") << "he has never been higher";
}

TEST_F(BossRules, TheTowerBeginsAnewTwiceADayAndPaysDoubleForAToken) {
    const auto reset = [&] { return std::string(NameOf(caller.Ask(CGResetTowerRequest{}).eResult)); };
    const auto makeDouble = [&] { return std::string(NameOf(caller.Ask(CGDoubleTowerRewardRequest{}).eResult)); };
    EXPECT_EQ(reset(), "NoNeed");
    Give(fmt::format("Money 0, TowerCurCount 3, item {}", InitValueDefs::cTowerDoubleRewardItemID));
    EXPECT_EQ(makeDouble(), "Success");
    EXPECT_EQ(makeDouble(), "AlreadyDoubled");
    EXPECT_EQ(reset(), "Success");
    EXPECT_EQ(makeDouble(), "AlreadyDoubled") << "no floor has paid it yet";
    Give("TowerCurCount 3");
    EXPECT_EQ(reset(), "NotEnoughMoney");
    Give(fmt::format("Money {}", InitValueDefs::cTowerResetPrice));
    EXPECT_EQ(reset(), "Success");
    EXPECT_EQ(makeDouble(), "NotEnoughMoney");
    Give("TowerCurCount 3");
    EXPECT_EQ(reset(), "Fail");
}

}  // namespace
