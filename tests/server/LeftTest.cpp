// What players have earned and didn't take in time: it isn't lost, whoever leaves first and whatever ends.
#include "core/InitValueDefs.h"
#include "data/Levels.h"
#include "protocol/invitations.h"
#include "protocol/levels.h"
#include "protocol/mail.h"
#include "protocol/signin.h"
#include "protocol/teams.h"
#include "protocol/worldboss.h"
#include "server/RulesTest.h"

namespace {

struct Left : RulesTest {
    static std::size_t Letters(Caller& who, const std::string& subject) {
        std::size_t count = 0;
        for (const auto& letter : who.Ask(CGSelectMailListRequest{int(MailConstDefine::EMailType::System)}).vMailInfos) {
            count += letter.sSubject == subject;
        }
        return count;
    }
};

TEST_F(Left, WhatMonstersHaveDroppedIsHisAtTheVictoryWhereverItLies) {
    constexpr int forest = 10069;
    const LevelAStruct& level = *TemplateLevelA::Instance().GetLevelAByID(forest);
    const int before = Me().Count(level.dropItem1);
    while (caller.Pushed<GCDropResultInform>().empty()) {
        Give("Energy 200");
        caller.Ask(CGEnterLevelRequest{forest});
        for (const auto& [monster, count] : level.Monsters()) {
            for (int i = 0; i < count; ++i) caller.Ask(CGMonsterDeathRequest{monster});
        }
        caller.Ask(CGHeartBeatRequestData{});  // by now he has heard of all
    }
    const int fallen = int(caller.Pushed<GCDropResultInform>().size());
    ASSERT_EQ(caller.Ask(CGLevelEndRequest{forest, 3}).starNum, 3);
    EXPECT_EQ(Me().Count(level.dropItem1), before + fallen);
}

TEST_F(Left, CompanionsThankWhoeverHasWonWhateverBecomesOfHisMate) {
    constexpr std::int64_t otto = 11;
    constexpr int level = 10073;
    for (const bool leaves : {false, true}) {
        Caller other(server.address + "/game");
        const std::int64_t otherAvatar = other.Enter(leaves ? "third" : "second", leaves ? "Tilda" : "Wren");
        Give("level 20, beaten 10076, Energy 100");
        GiveTo(otherAvatar, "level 20, beaten 10076");
        const std::size_t before = Letters(other, "mail_thanks");
        const int team = caller.Ask(CGCreateTeamRequest{.levelID = level}).iTeamID;
        ASSERT_EQ(NameOf(other.Ask(CGJoinTeamRequest{team}).eResult), std::string("Success"));
        caller.Ask(CGCommonInviteRequest{CGCommonInviteRequest::EType::team, otto});
        ASSERT_EQ(NameOf(caller.Ask(CGStartDungeonRequest{}).eResult), std::string("Success"));
        for (Caller* const each : {&caller, &other}) each->Ask(CGEnterLevelRequest{level});
        ASSERT_EQ(other.Ask(CGLevelEndRequest{level, 3}).starNum, 3);
        if (leaves) other.Ask(CGQuitTeamRequest{});
        caller.Ask(CGLevelEndRequest{level, leaves ? 3 : 0});
        EXPECT_EQ(Letters(other, "mail_thanks"), before + 1) << (leaves ? "he has left the team" : "his mate has lost");
        caller.Ask(CGDisbandTeamRequest{});
    }
}

TEST_F(Left, TheDragonsFightGoesOnOrPaysAfterTheServerWasKilled) {
    SetTime(5);
    Give("level 20, phyattbase 900, Money 100, Gold 0, Prestige 0");
    ASSERT_EQ(NameOf(caller.Ask(CGStartWorldBossRequest{}).eResult), std::string("Success"));
    ASSERT_EQ(caller.Ask(CGWorldBossBuyBuffRequest{}).iBuyBuffTime, 1);
    for (int i = 0; i < 10; ++i) caller.Ask(CGCombatWithWorldBossRequest{0, 0, true});
    // By the third news since then, a second each, all is saved.
    Await<GCWorldBossRankNotify>(caller, caller.Pushed<GCWorldBossRankNotify>().size() + 3);
    server.Stop(SIGKILL);

    LocalServer next(folder);
    Caller again(next.address + "/game");
    again.Ask(CGEnterGameRequestData{"", 0, "device", 0, ""});
    again.Ask(CGSelectAvatarRequestData{avatar});
    EXPECT_EQ(again.Ask(CGStartWorldBossRequest{}).buffBuyTime, 1) << "he has paid for it";
    SetTime(11);
    EXPECT_GT(Await<GCWorldBossRewardNotify>(again).lRewards.at(0).num, 0);
}

}  // namespace
