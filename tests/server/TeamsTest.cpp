// Teams, sweeps and letters as the local server keeps them.
#include "core/InitValueDefs.h"
#include "data/ChatLink.h"
#include "data/Levels.h"
#include "protocol/bag.h"
#include "protocol/invitations.h"
#include "protocol/levels.h"
#include "protocol/mail.h"
#include "protocol/signin.h"
#include "protocol/sweep.h"
#include "protocol/teams.h"
#include "server/RulesTest.h"

namespace {

constexpr int denOfWolves = 10070, volcano = 12001, kingOfWolves = 11001;  // of every style one
constexpr int potion = InitValueDefs::cRestoreInBattleItemID;

template <class Result>
std::string NameIn(const Result& result) {
    return NameOf(result.eResult);
}

// ---- teams

class Teams : public RulesTest {
protected:
    Teams() {
        otherAvatar = other.Enter("second", "Wren");
        Give("level 20, beaten 10076");
        GiveOther("level 20, beaten 10076");
    }
    void GiveOther(const std::string& gifts) {
        std::swap(avatar, otherAvatar);
        Give(gifts);
        std::swap(avatar, otherAvatar);
    }
    /// The last that this player was told of.
    template <class Record>
    static std::optional<Record> Told(Caller& player) {
        player.Ask(CGHeartBeatRequestData{});
        const auto all = player.Pushed<Record>();
        return all.empty() ? std::nullopt : std::optional(all.back());
    }
    /// Both are in it.
    int MakeTeam(int level = denOfWolves) {
        const int team = caller.Ask(CGCreateTeamRequest{.levelID = level}).iTeamID;
        EXPECT_EQ(NameIn(other.Ask(CGJoinTeamRequest{team})), "Success");
        return team;
    }
    std::string Invite(std::int64_t whom) {
        return NameIn(caller.Ask(CGCommonInviteRequest{CGCommonInviteRequest::EType::team, whom}));
    }
    std::string Accept() {
        return NameIn(other.Ask(CGResponseInviteRequest{CGCommonInviteRequest::EType::team,
                                                        CGResponseInviteRequest::EType::accept, avatar}));
    }

    Caller other{server.address + "/game"};
    std::int64_t otherAvatar = 0;
};

TEST_F(Teams, WhoJoinsAndLeavesIsToldToTheOthersAndOneOfThemLeadsOn) {
    using enum GCTeamUpdateNotify::EUpdateType;
    const int team = MakeTeam();
    EXPECT_EQ(Told<GCTeamUpdateNotify>(caller)->updateType, Join);
    EXPECT_EQ(Told<GCTeamUpdateNotify>(caller)->mate->sAvatarName, "Wren");
    EXPECT_EQ(NameIn(other.Ask(CGJoinTeamRequest{team})), "AlreadyInTeam");
    EXPECT_EQ(NameIn(caller.Ask(CGCreateTeamRequest{.levelID = denOfWolves})), "AlreadyIn");

    EXPECT_FALSE(other.Ask(CGKickOutTeamRequest{avatar}).bSuccess) << "only the leader can";
    EXPECT_FALSE(other.Ask(CGDisbandTeamRequest{}).bSuccess);
    EXPECT_TRUE(caller.Ask(CGQuitTeamRequest{}).bSuccess);
    EXPECT_EQ(Told<GCTeamUpdateNotify>(other)->avatarID, avatar);
    EXPECT_EQ(Told<GCTeamleaderChangedNotify>(other)->leaderAvatarID, otherAvatar);
    EXPECT_EQ(caller.Pushed<GCTeamUpdateNotify>().size(), 1U) << "who leaves isn't told that he was removed";

    EXPECT_EQ(NameIn(caller.Ask(CGJoinTeamRequest{team})), "Success");
    EXPECT_TRUE(other.Ask(CGKickOutTeamRequest{avatar}).bSuccess);
    EXPECT_EQ(Told<GCTeamUpdateNotify>(caller)->avatarID, avatar);
    EXPECT_TRUE(other.Ask(CGQuitTeamRequest{}).bSuccess);
    EXPECT_EQ(NameIn(caller.Ask(CGJoinTeamRequest{team})), "NoSuchTeam") << "nobody was left";
}

TEST_F(Teams, NobodyComesAndGoesWithoutEnd) {
    const int team = MakeTeam();
    const auto begin = std::chrono::steady_clock::now();
    for (int i = 0; i < 100; ++i) {
        other.Ask(CGQuitTeamRequest{});
        other.Ask(CGJoinTeamRequest{team});
    }
    caller.Ask(CGHeartBeatRequestData{});
    const std::chrono::duration<float> seconds = std::chrono::steady_clock::now() - begin;
    EXPECT_LE(float(caller.Pushed<GCTeamUpdateNotify>().size()), 2 * (21 + seconds.count()));
}

TEST_F(Teams, NobodyGetsIntoATeamForALevelThatIsClosedToHim) {
    GiveOther("Energy 0");
    const int team = caller.Ask(CGCreateTeamRequest{.levelID = denOfWolves}).iTeamID;
    EXPECT_EQ(NameIn(other.Ask(CGJoinTeamRequest{team})), "notEnoughEnergy");
    GiveOther("Energy 50, level 1");
    EXPECT_EQ(NameIn(other.Ask(CGJoinTeamRequest{team})), "lowLevel");
    EXPECT_EQ(NameIn(other.Ask(CGCreateTeamRequest{.levelID = 4711})), "NotUnlockLevel");
    GiveOther("level 30");
    EXPECT_EQ(NameIn(other.Ask(CGCreateTeamRequest{.levelID = 10081})), "NotUnlockLevel") << "he skipped some";
}

TEST_F(Teams, APasswordKeepsOthersOutButNotWhoIsInvited) {
    const int team = caller.Ask(CGCreateTeamRequest{"wolf", denOfWolves}).iTeamID;
    EXPECT_EQ(NameIn(other.Ask(CGJoinTeamRequest{team})), "InvalidPassword");
    EXPECT_EQ(NameIn(other.Ask(CGJoinTeamRequest{team, "Wolf"})), "InvalidPassword");
    EXPECT_EQ(NameIn(other.Ask(CGJoinTeamRequest{team, "wolf"})), "Success");
    other.Ask(CGQuitTeamRequest{});
    Invite(otherAvatar);
    Accept();
    EXPECT_EQ(NameIn(*Told<GCJoinTeamResult>(other)), "Success");
}

TEST_F(Teams, TheStartTakesEverybodyIntoTheLevelOrNobody) {
    MakeTeam();
    EXPECT_EQ(NameIn(other.Ask(CGStartDungeonRequest{})), "Failed") << "the leader says when";
    other.Ask(CGEnterLevelRequest{10069});
    EXPECT_EQ(caller.Ask(CGStartDungeonRequest{}).failedAvatar, "Wren") << "he is somewhere else";
    other.Ask(CGLevelEndRequest{10069, 0});
    const std::optional<GCGameMessage> message = Told<GCGameMessage>(caller);
    ASSERT_TRUE(message);
    EXPECT_EQ(message->content, "team_busy");
    GiveOther("Energy 0");
    const GCStartDungeonResult refusal = caller.Ask(CGStartDungeonRequest{});
    EXPECT_EQ(NameIn(refusal), "NotEnoughEnergy");
    EXPECT_EQ(refusal.failedAvatar, "Wren");
    EXPECT_FALSE(Told<GCStartDungeonResult>(other));

    GiveOther("Energy 50");
    const GCStartDungeonResult start = caller.Ask(CGStartDungeonRequest{});
    ASSERT_EQ(NameIn(start), "Success");
    EXPECT_EQ(start.levelID, denOfWolves);
    EXPECT_EQ(start.lTeammates.size(), 2U);
    EXPECT_GT(start.lTeammates[1].hp, 0);
    EXPECT_EQ(Told<GCStartDungeonResult>(other)->lTeammates.size(), 2U);
    caller.Ask(CGEnterLevelRequest{denOfWolves});
    EXPECT_EQ(NameIn(caller.Ask(CGStartDungeonRequest{})), "Failed") << "the fight is on";
}

TEST_F(Teams, NobodyJoinsATeamThatFights) {
    const int team = caller.Ask(CGCreateTeamRequest{.levelID = denOfWolves}).iTeamID;
    const auto join = [&] { return NameIn(other.Ask(CGJoinTeamRequest{team})); };
    const auto isListed = [&] {
        const auto teams = other.Ask(CGTeamListRequest{.targetLevelID = denOfWolves}).lTeams;
        return std::ranges::count(teams, team, &TeamListData::teamID) > 0;
    };
    Invite(otherAvatar);
    EXPECT_TRUE(isListed());
    caller.Ask(CGStartDungeonRequest{});
    caller.Ask(CGEnterLevelRequest{denOfWolves});
    EXPECT_FALSE(isListed());
    EXPECT_EQ(join(), "TeamInBattle");
    Accept();
    EXPECT_EQ(NameIn(*Told<GCJoinTeamResult>(other)), "TeamInBattle");
    caller.Ask(CGLevelEndRequest{denOfWolves, 0});
    EXPECT_TRUE(isListed());
    EXPECT_EQ(join(), "Success");
}

TEST_F(Teams, OnlyWhoLeavesHisOwnFightEscapes) {
    using enum GCTeamUpdateNotify::EUpdateType;
    for (const auto& [stars, update] : {std::pair(3, Quit), std::pair(0, Escape)}) {
        MakeTeam();
        caller.Ask(CGStartDungeonRequest{});
        for (Caller* const each : {&caller, &other}) each->Ask(CGEnterLevelRequest{denOfWolves});
        if (stars > 0) other.Ask(CGLevelEndRequest{denOfWolves, stars});
        other.Ask(CGReturnAvatarPanelRequestData{});
        EXPECT_EQ(Told<GCTeamUpdateNotify>(caller)->updateType, update);
        caller.Ask(CGLevelEndRequest{denOfWolves, 0});
        caller.Ask(CGQuitTeamRequest{});
        other.Ask(CGSelectAvatarRequestData{otherAvatar});
    }
}

TEST_F(Teams, WhoIsLeftAloneInHisTeamCanBeInvitedAgain) {
    const int left = MakeTeam();
    EXPECT_EQ(Invite(otherAvatar), "AlreadyInTeam");
    caller.Ask(CGQuitTeamRequest{});
    const int team = caller.Ask(CGCreateTeamRequest{.levelID = denOfWolves}).iTeamID;
    EXPECT_EQ(Invite(avatar), "AlreadyInTeam") << "this one";
    EXPECT_EQ(Invite(otherAvatar), "Success");
    EXPECT_EQ(Accept(), "Success");
    EXPECT_EQ(Told<GCJoinTeamResult>(other)->iTeamID, team);
    caller.Ask(CGQuitTeamRequest{});
    EXPECT_EQ(NameIn(caller.Ask(CGJoinTeamRequest{left})), "NoSuchTeam");
}

TEST_F(Teams, CompanionsComeWhereTheyAreStrongEnoughAndThankForAVictory) {
    constexpr std::int64_t otto = 11, pia = 13, nobody = 4711;
    caller.Ask(CGCreateTeamRequest{.levelID = 10073});
    EXPECT_EQ(Invite(nobody), "Offline");
    EXPECT_EQ(Invite(pia), "Success");
    EXPECT_EQ(Told<GCResponseInviteNotify>(caller)->eRequestResult, CGResponseInviteRequest::EType::refuse);
    EXPECT_EQ(Invite(otto), "Success");
    EXPECT_EQ(Invite(otto), "AlreadyInTeam");
    EXPECT_EQ(Told<GCTeamUpdateNotify>(caller)->mate->sAvatarName, "Otto");
    EXPECT_EQ(Told<GCChatResultData>(caller)->sAvatarName, "Otto");

    caller.Ask(CGStartDungeonRequest{});
    caller.Ask(CGEnterLevelRequest{10073});
    caller.Ask(CGLevelEndRequest{10073, 3});
    EXPECT_EQ(Told<GCTeamUpdateNotify>(caller)->updateType, GCTeamUpdateNotify::EUpdateType::Quit);
    EXPECT_EQ(Told<GCNewMailNotify>(caller)->sSubject, "mail_thanks");
}

TEST_F(Teams, ForTheHardestLevelsTooTheLeadersCallBringsAWholeTeam) {
    Give("level 30, beaten 10081");
    for (const LevelAStruct& level : TemplateLevelA::Instance().GetLevelDic()) {
        if (LvSubType(level.levelABattleStyle) > LvSubType::DEVIL || level.avatarLevel <= 20) continue;
        const int team = caller.Ask(CGCreateTeamRequest{.levelID = level.levelAID}).iTeamID;
        const std::string call = ChatLink::ToTeam(team, "Join us!").ToLine();
        const std::size_t before = caller.Pushed<GCTeamUpdateNotify>().size();
        for (int i = 0; i < 2; ++i) caller.Ask(CGChatRequestData{CGChatRequestData::EChannel::team, call, 0});
        caller.Ask(CGHeartBeatRequestData{});  // by now he has heard of all
        EXPECT_EQ(caller.Pushed<GCTeamUpdateNotify>().size(), before + 2) << level.levelASubLevelName;
        caller.Ask(CGDisbandTeamRequest{});
    }
}

TEST_F(Teams, AnInvitationIsGoodForOneAnswer) {
    caller.Ask(CGCreateTeamRequest{.levelID = denOfWolves});
    EXPECT_EQ(Accept(), "OutOfTime") << "nobody has asked him";
    EXPECT_EQ(Invite(otherAvatar), "Success");
    EXPECT_EQ(Told<GCCommonInviteNotify>(other)->args, std::vector<std::string>{"10070"});
    EXPECT_EQ(Accept(), "Success");
    EXPECT_EQ(Told<GCJoinTeamResult>(other)->lTeammates.size(), 2U);
    other.Ask(CGQuitTeamRequest{});
    EXPECT_EQ(Accept(), "OutOfTime");
}

// ---- sweeps

struct Sweeps : RulesTest {
    GCRushLevelResult Sweep(int level) { return caller.Ask(CGRushLevelRequest{level}); }
    GCRushLevelResult Finish(int level, int runs) { return caller.Ask(CGRushLevelAccRequest{level, runs}); }
};

TEST_F(Sweeps, ARunBringsWhatTheLevelHasForItsStars) {
    Give("level 20, beaten 10070");
    const Owned before = Me();
    const LevelAStruct& level = *TemplateLevelA::Instance().GetLevelAByID(denOfWolves);
    const GCRushLevelResult result = Sweep(denOfWolves);
    ASSERT_EQ(NameIn(result), "Success");
    EXPECT_EQ(std::tuple(result.rushedNum, result.expNum, result.goldNum, result.skillPointNum),
              std::tuple(1, level.levelAFullExperience, level.levelAFullMoney, level.levelAX));
    ASSERT_EQ(result.lItemID.size(), 1U);
    const Owned after = Me();
    EXPECT_EQ(after.gold, before.gold + level.levelAFullMoney);
    EXPECT_EQ(after.Count(result.lItemID[0]), before.Count(result.lItemID[0]) + 1);
}

TEST_F(Sweeps, OnlyWonLevelsCanBeSweptAndOnlyAsOftenAsTheyCanBePlayed) {
    Give("level 34, beaten 12001, beaten 11001");
    EXPECT_EQ(NameIn(Sweep(10081)), "Failed") << "never won";
    EXPECT_EQ(NameIn(Sweep(volcano)), "LowLevel") << "a devil's level asks for 20 levels more";
    Give("level 35");
    EXPECT_EQ(NameIn(Sweep(volcano)), "Success");
    for (int run = 0; run < 3; ++run) EXPECT_EQ(NameIn(Sweep(kingOfWolves)), "Success");
    EXPECT_EQ(NameIn(Sweep(kingOfWolves)), "NotEnoughTime");
}

TEST_F(Sweeps, WhoFinishesAtOncePaysForTheRunsThatHisEnergyAllows) {
    Give("level 20, beaten 10070, Energy 10, deb 8, Money 24");
    EXPECT_EQ(NameIn(Finish(denOfWolves, 5)), "NotEnoughMoney");
    EXPECT_EQ(NameIn(Finish(denOfWolves, 0)), "Failed");
    EXPECT_EQ(NameIn(Finish(denOfWolves, 1'000'000'000)), "Failed");
    Give("Money 25");
    EXPECT_EQ(Finish(denOfWolves, 5).rushedNum, 3) << "10 and 8 in the bottle are enough for three";
    EXPECT_EQ(NameIn(Finish(denOfWolves, 1)), "NotEnoughEnergy");
    Give("Energy 6");
    EXPECT_EQ(Finish(denOfWolves, 2).rushedNum, 1) << "10 diamonds are left";
}

// ---- letters

struct Letters : RulesTest {
    std::vector<GCSelectMailListResult::MailListInfo> All() {
        return caller.Ask(CGSelectMailListRequest{int(MailConstDefine::EMailType::System)}).vMailInfos;
    }
    int Take(std::int64_t id) { return caller.Ask(CGExtractMailAttachmentRequest{id}).iResult; }
    int Delete(std::int64_t id) { return caller.Ask(CGDeleteMailRequest{1, id}).iResult; }
};

TEST_F(Letters, WhatIsInThemIsTakenOnceHoweverOftenThePlayerAsks) {
    ASSERT_EQ(All().size(), 1U) << "a welcome";
    const std::int64_t welcome = All()[0].iMailID;
    const int held = Me().Count(potion);
    EXPECT_NE(Delete(welcome), 0) << "something is in it";
    EXPECT_EQ(Take(welcome), 0);
    EXPECT_EQ(Take(welcome), 0);
    EXPECT_EQ(Me().Count(potion), held + 3);
    EXPECT_FALSE(All()[0].bHasAttachment);
    EXPECT_EQ(Delete(welcome), 0);
    EXPECT_NE(Delete(welcome), 0);
    EXPECT_NE(Take(welcome), 0);
    EXPECT_TRUE(All().empty()) << "and no second welcome";
}

TEST_F(Letters, AFullBagLeavesThemAsTheyAre) {
    Give("letter 410011 1");
    Me();  // everything has arrived
    const GCBagCellUpdateData bag = caller.Pushed<GCBagCellUpdateData>().at(0);
    for (int cell = int(bag.cells.size()); cell < bag.iTotalCellNum; ++cell) Give("item 410011");
    const std::int64_t letter = All()[0].iMailID;
    EXPECT_EQ(Take(letter), int(MailConstDefine::EExtractResult::ExtractBagFull));
    EXPECT_TRUE(All()[0].bHasAttachment);
    caller.Ask(CGSellPropRequestData{bag.iTotalCellNum});
    EXPECT_EQ(Take(letter), 0);
}

TEST_F(Letters, WhateverAFullBagIsOwedAFewFreeCellsAreEnoughForEach) {
    Give("level 30, beaten 10081, Energy 10000, Money 10000");
    FillBag();
    std::map<int, int> owed;
    for (int level = 10069; level <= 10081; ++level) {
        const GCRushLevelResult swept = caller.Ask(CGRushLevelAccRequest{level, 10});
        for (std::size_t i = 0; i < swept.lItemID.size(); ++i) owed[swept.lItemID[i]] += swept.lItemNum[i];
    }
    ASSERT_GT(owed.size(), 12U);
    for (const auto& letter : All()) {
        if (letter.sSubject != "level_card") continue;
        Give("item 410011 -3");
        EXPECT_EQ(Take(letter.iMailID), 0);
    }
    for (const auto& [item, count] : owed) EXPECT_EQ(Me().Count(item), count) << item;
}

}  // namespace
