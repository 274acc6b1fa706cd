// What players have earned and didn't take in time: it isn't lost, whoever leaves first and whatever ends.
#include "core/InitValueDefs.h"
#include "core/typeParser.h"
#include "data/Levels.h"
#include "protocol/arena.h"
#include "protocol/bag.h"
#include "protocol/duels.h"
#include "protocol/gifts.h"
#include "protocol/invitations.h"
#include "protocol/levels.h"
#include "protocol/mail.h"
#include "protocol/quiz.h"
#include "protocol/shops.h"
#include "protocol/signin.h"
#include "protocol/teams.h"
#include "protocol/worldboss.h"
#include "server/RulesTest.h"

using namespace ParamNameDefs;

namespace {

struct Left : RulesTest {
    static auto LettersOf(Caller& who) {
        return who.Ask(CGSelectMailListRequest{int(MailConstDefine::EMailType::System)}).vMailInfos;
    }
    static std::ptrdiff_t Letters(Caller& who, const std::string& subject) {
        const auto letters = LettersOf(who);
        return std::ranges::count_if(letters, [&](const auto& each) { return each.sSubject == subject; });
    }
    /// So many days more, perhaps without him.
    void Pass(int more, bool isAway) {
        if (isAway) caller.Ask(CGReturnAvatarPanelRequestData{});
        JumpAhead((days += more) * ApiDateTime::secondsOfDay);
        caller.Ask(CGHeartBeatRequestData{});  // by then the clock is set
        if (isAway) caller.Ask(CGSelectAvatarRequestData{avatar});
    }

    int days = 0;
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

TEST_F(Left, WhatHeHasPaidForIsStillHisAfterMidnightAndCantBeHoarded) {
    using enum BuyArenaNumResult::ENumResult;
    const auto buyDuel = [&] { return caller.Ask(BuyArenaNumRequest{}).iResult; };
    Give("level 20, Money 9999, Energy 100");
    caller.Ask(CGPVPBuyHonorFightTimesRequest{});
    caller.Ask(CGBuyEnergyRequest{});
    while (buyDuel() == int(Succ)) continue;
    const int duels = Number(ArenaBuyNum);
    ASSERT_GT(duels, 0);
    for (const bool isAway : {false, false, true}) {
        Pass(2, isAway);
        const auto me = Told();
        EXPECT_EQ(me->GetIntParamValue(ArenaBuyNum) - me->GetIntParamValue(ArenaChallengeNum), duels);
        EXPECT_EQ(buyDuel(), int(VIPLimit)) << "he has as many as he can buy a day";
        EXPECT_GT(me->PVPComponentClient.GetHonorFightTimes(), InitValueDefs::PVPFreeHonorFightNum);
        EXPECT_EQ(me->GetEnergy() + me->GetEnergyInBottle(), me->GetFullEnergy() + InitValueDefs::cBuyEnergyValue);
    }
}

TEST_F(Left, WhatHeHadReachedComesByLetterWhenItsTimeIsOver) {
    SetTime(15);  // the quiz is open
    Give("level 20, Money 9999, tpr 60000");
    const std::string questions = caller.Ask(CGGuessWhatStatusRequest{}).sQuestions;
    caller.Ask(CGGuessWhatAnswerRequest{typeParser::StringToArray(questions, ',').at(0), true});
    caller.Ask(CGRandomShopRefreshListRequest{});
    caller.Ask(CGDailyCheckRequest{});
    for (const int minute : {18, 21}) SetTime(minute);
    for (int time = 0; time < 2; ++time) {
        Pass(5, true);
        std::map<std::string, std::string> items;
        for (const auto& each : LettersOf(caller)) {
            const GCSelectMailResult letter = caller.Ask(CGSelectMailRequest{int(each.eType), each.iMailID});
            items[letter.sContent] += letter.sAttachmentIDs;
        }
        EXPECT_EQ(items["gifts_left"], "160006:1,160008:1") << "the first one, for the minutes that he has played";
        EXPECT_EQ(items["points_left"], "160009:1");
        EXPECT_EQ(items["payments_left"], "100160:60,160054:1,160055:1");
        EXPECT_EQ(items.size(), 4u) << "and that for newcomers";
    }
}

TEST_F(Left, ALetterGivesWhatFitsIntoTheBagAndKeepsTheRest) {
    constexpr int sword = 410011, all = 200;  // more than any bag has cells
    Give(fmt::format("letter {} {}", sword, all));
    const std::int64_t letter = LettersOf(caller).at(0).iMailID;
    const auto extract = [&] { return caller.Ask(CGExtractMailAttachmentRequest{letter}).iResult; };
    const int free = Me().bag.CurrentCellCount - int(Me().bag.AllCells().size());
    EXPECT_EQ(extract(), int(MailConstDefine::EExtractResult::ExtractSucc));
    EXPECT_EQ(caller.Ask(CGSelectMailRequest{1, letter}).sAttachmentIDs, fmt::format("{}:{}", sword, all - free));
    EXPECT_EQ(extract(), int(MailConstDefine::EExtractResult::ExtractBagFull));
    caller.Ask(CGSellPropRequestData{Me().bag.CurrentCellCount, 1});
    EXPECT_EQ(extract(), int(MailConstDefine::EExtractResult::ExtractSucc));
}

TEST_F(Left, CompanionsThankWhoeverHasWonWhateverBecomesOfHisMate) {
    constexpr std::int64_t otto = 11;
    constexpr int level = 10073;
    for (const bool leaves : {false, true}) {
        Caller other(server.address + "/game");
        const std::int64_t otherAvatar = other.Enter(leaves ? "third" : "second", leaves ? "Tilda" : "Wren");
        Give("level 20, beaten 10076, Energy 100");
        GiveTo(otherAvatar, "level 20, beaten 10076");
        const std::ptrdiff_t before = Letters(other, "mail_thanks");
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
    constexpr int dragonsLevel = 13001;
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
    again.ComeBack("device", avatar);
    EXPECT_EQ(again.Ask(CGStartWorldBossRequest{}).buffBuyTime, 1) << "he has paid for it";
    again.Ask(CGEnterLevelRequest{dragonsLevel});
    SetTime(11);
    EXPECT_GT(Await<GCWorldBossRewardNotify>(again).lRewards.at(0).num, 0);
}

}  // namespace
