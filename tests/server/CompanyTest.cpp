// Who hears what, who knows whom, and who stands above whom on the local server.
#include "protocol/friends.h"
#include "protocol/invitations.h"
#include "protocol/levels.h"
#include "protocol/people.h"
#include "protocol/ranks.h"
#include "protocol/signin.h"
#include "protocol/teams.h"
#include "server/RulesTest.h"

namespace {

using EChannel = CGChatRequestData::EChannel;
using EType = FriendCell::EType;

class Company : public RulesTest {
protected:
    Company() { otherID = other.Enter("another device", "Wren"); }

    std::vector<std::string> Heard(Caller& who) {
        who.Ask(CGHeartBeatRequestData{});
        std::vector<std::string> lines;
        for (const auto& line : who.Pushed<GCChatResultData>()) lines.push_back(line.sAvatarName + ":" + line.sContent);
        return lines;
    }
    static bool Has(const std::vector<std::string>& lines, const std::string& line) {
        return std::ranges::count(lines, line) > 0;
    }

    Caller other{server.address + "/game"};
    std::int64_t otherID = 0;
    static constexpr std::int64_t otto = 11, bruno = 16;  // in the city, and away
};

TEST_F(Company, WhatIsSaidReachesThoseWhomItIsFor) {
    using enum GCChatResultData::EResult;
    const std::string tooLong(101, 'x'), invitation = "[url=team|5]Join us for the Wolf Den![/url]",
                                         flood = "[url=team|5]" + std::string(1'000'000, 'x') + "[/url]";
    const struct {
        EChannel channel;
        std::string content;
        std::int64_t target;
        GCChatResultData::EResult result;
        bool isHeard;
    } cases[] = {{EChannel::world, "hello", 0, Success, true},
                 {EChannel::world, "Hi Otto, how are you?", 0, Success, true},
                 {EChannel::world, tooLong, 0, TooLong, false},
                 {EChannel::world, "", 0, Forbidden, false},
                 {EChannel::team, "team?", 0, NotInTeam, false},
                 {EChannel::team, invitation, 0, Success, true},
                 {EChannel::team, invitation + "!", 0, NotInTeam, false},
                 {EChannel::world, flood, 0, TooLong, false},
                 {EChannel::gild, "guild?", 0, NotInGild, false},
                 {EChannel::system, "I am the system", 0, Forbidden, false},
                 {EChannel::personal, "psst", otherID, Success, true},
                 {EChannel::personal, "are you there?", bruno, Offline, false},
                 {EChannel::personal, "anybody?", 0, Offline, false}};
    for (const auto& [channel, content, target, result, isHeard] : cases) {
        EXPECT_EQ(caller.Ask(CGChatRequestData{channel, content, target}).eResult, result) << content;
        EXPECT_EQ(Has(Heard(other), "Rowan:" + content), isHeard) << content;
    }
    EXPECT_FALSE(Has(Heard(caller), "Rowan:hello")) << "he has it from the answer";
}

TEST_F(Company, NobodyIsFloodedWithWordsInvitationsOrPlacesThatAreNone) {
    const auto begin = std::chrono::steady_clock::now();
    int refused = 0;
    for (int i = 0; i < 100; ++i) {
        const auto result = caller.Ask(CGChatRequestData{EChannel::world, fmt::format("line {}", i), 0}).eResult;
        refused += result == GCChatResultData::EResult::InCold;
        caller.Ask(CGCommonInviteRequest{CGCommonInviteRequest::EType::pvp, otherID});
    }
    EXPECT_GT(refused, 0);
    const std::chrono::duration<float> seconds = std::chrono::steady_clock::now() - begin;
    const auto lines = Heard(other);
    const auto said = std::ranges::count_if(lines, [](const auto& line) { return line.starts_with("Rowan:line"); });
    EXPECT_GE(said, 10);
    EXPECT_LE(float(said + std::ssize(other.Pushed<GCCommonInviteNotify>())), 21 + seconds.count());

    const std::size_t moves = other.Pushed<GCMoveResultData>().size();
    caller.Ask(CGMoveRequestData{.mapID = 1, .targetX = std::numeric_limits<float>::quiet_NaN()});
    caller.Ask(CGMoveRequestData{.mapID = 1, .targetX = 3});
    other.Ask(CGHeartBeatRequestData{});
    const std::vector<GCMoveResultData> seen = other.Pushed<GCMoveResultData>();
    ASSERT_GT(seen.size(), moves);
    for (const GCMoveResultData& move : seen) {
        EXPECT_FALSE(move.movingAvatar && std::isnan(move.movingAvatar->targetX));
    }
}

TEST_F(Company, WhoIsBlockedIsNotHeard) {
    EXPECT_EQ(other.Ask(CGAddFriendRequest{.eType = EType::Black, .avatarID = avatar}).eResult,
              GCAddFriendResult::EResult::Success);
    caller.Ask(CGChatRequestData{EChannel::world, "hello", 0});
    EXPECT_TRUE(Heard(other).empty()) << "nor who answers him";
    EXPECT_EQ(caller.Ask(CGChatRequestData{EChannel::personal, "psst", otherID}).eResult,
              GCChatResultData::EResult::Forbidden);
    EXPECT_EQ(caller.Ask(CGFriendChatRequest{otherID, "psst"}).eResult, GCFriendChatResult::EResult::YouAreInBlack);
    Give("level 20");
    const int teamID = caller.Ask(CGCreateTeamRequest{.levelID = 10069}).iTeamID;
    using enum CGCommonInviteRequest::EType;
    for (const auto what : {team, pvp}) {
        EXPECT_EQ(caller.Ask(CGCommonInviteRequest{what, otherID}).eResult, GCCommonInviteResult::EResult::Offline);
    }
    EXPECT_TRUE(other.Pushed<GCCommonInviteNotify>().empty());
    EXPECT_EQ(other.Ask(CGJoinTeamRequest{teamID}).eResult, GCJoinTeamResult::EResult::Success);
    caller.Ask(CGChatRequestData{EChannel::team, "here we are", 0});
    EXPECT_FALSE(Has(Heard(other), "Rowan:here we are"));

    EXPECT_EQ(caller.Ask(CGJoinTeamRequest{teamID}).eResult, GCJoinTeamResult::EResult::AlreadyInTeam);
    caller.Ask(CGQuitTeamRequest{});
    const auto teams = caller.Ask(CGTeamListRequest{.targetLevelID = 10069}).lTeams;
    EXPECT_EQ(std::ranges::count(teams, teamID, &TeamListData::teamID), 0);
    EXPECT_EQ(caller.Ask(CGJoinTeamRequest{teamID}).eResult, GCJoinTeamResult::EResult::NoSuchTeam);
}

TEST_F(Company, WhoChallengesSomebodyHearsThatHeHasNoAnswer) {
    using enum CGCommonInviteRequest::EType;
    const auto challenge = [&] { caller.Ask(CGCommonInviteRequest{pvp, otherID}); };
    challenge();
    other.Ask(CGResponseInviteRequest{pvp, CGResponseInviteRequest::EType::refuse, avatar});
    JumpAhead(100);
    EXPECT_TRUE(Await<GCResponseInviteNotify>(caller).avatarName == "Wren");
    challenge();
    JumpAhead(200);
    const GCGameMessage lapsed = Await<GCGameMessage>(caller);
    EXPECT_EQ(lapsed.content, "challenge_lapsed");
    EXPECT_EQ(lapsed.lParams, std::vector<std::string>{"Wren"});
    JumpAhead(300);
    Give("Energy 10");
    EXPECT_EQ(caller.Pushed<GCGameMessage>().size(), 1U) << "once, and not of the one that was refused";
}

TEST_F(Company, FriendsAreFoundOnceAndKept) {
    using enum GCAddFriendResult::EResult;
    const std::int64_t number = AAvatarCommon::FormatAvatarID("Wren", otherID);
    const struct {
        CGAddFriendRequest request;
        GCAddFriendResult::EResult result;
    } cases[] = {{{.eType = EType::Friend, .avatarDisplayID = number + 1}, InvalidDisplayID},
                 {{.eType = EType::Friend, .avatarDisplayID = -1}, InvalidDisplayID},
                 {{.eType = EType::Friend, .avatarName = "Nobody"}, InvalidName},
                 {{.eType = EType::Friend, .avatarName = "Rowan"}, InvalidName},
                 {{.eType = EType::Temp, .avatarID = otherID}, InvalidDisplayID},
                 {{.eType = EType::Friend, .avatarID = bruno}, Offline},
                 {{.eType = EType::Friend, .avatarDisplayID = number}, Success},
                 {{.eType = EType::Friend, .avatarName = "wren"}, AlreadyInFriend},
                 {{.eType = EType::Black, .avatarID = bruno}, Success},
                 {{.eType = EType::Black, .avatarID = otherID}, Success},
                 {{.eType = EType::Friend, .avatarID = otherID}, Success}};
    for (const auto& [request, result] : cases) EXPECT_EQ(caller.Ask(request).eResult, result);
    other.Ask(CGHeartBeatRequestData{});
    const auto told = other.Pushed<GCGameMessage>();
    ASSERT_EQ(told.size(), 2U) << "who is befriended reads so";
    EXPECT_EQ(told[0].content, "befriended");
    EXPECT_EQ(told[0].lParams, std::vector<std::string>{"Rowan"});
    std::map<std::int64_t, EType> known;
    for (const FriendCell& each : caller.Ask(CGFriendListRequest{}).friends) known[each.avatarID] = each.eType;
    EXPECT_EQ(known, (std::map<std::int64_t, EType>{{otherID, EType::Friend}, {bruno, EType::Black}}));

    EXPECT_EQ(caller.Ask(CGDeleteFriendRequest{otherID, EType::Black}).eResult,
              GCDeleteFriendResult::EResult::NotInBlack);
    EXPECT_EQ(caller.Ask(CGDeleteFriendRequest{otherID, EType::Friend}).eResult,
              GCDeleteFriendResult::EResult::Success);
    EXPECT_EQ(caller.Ask(CGDeleteFriendRequest{otherID, EType::Friend}).eResult,
              GCDeleteFriendResult::EResult::NotYourFriend);
}

TEST_F(Company, FriendsAreSeenToGo) {
    caller.Ask(CGAddFriendRequest{.eType = EType::Friend, .avatarID = otherID});
    other.Ask(CGReturnAvatarPanelRequestData{});
    caller.Ask(CGHeartBeatRequestData{});
    const auto notices = caller.Pushed<GCFriendStatusNotify>();
    ASSERT_EQ(notices.size(), 1U);
    EXPECT_EQ(notices[0].friend_->avatarID, otherID);
    EXPECT_FALSE(notices[0].friend_->bOnline);
    EXPECT_EQ(caller.Ask(CGFriendChatRequest{otherID, "come back!"}).eResult, GCFriendChatResult::EResult::Offline);
}

TEST_F(Company, WhoIsNewStandsAtTheEntranceAndWhoIsInALevelNowhere) {
    const auto lastOfOther = [&] {
        caller.Ask(CGHeartBeatRequestData{});
        GCMoveResultData last;
        for (const auto& move : caller.Pushed<GCMoveResultData>()) {
            if (move.movingAvatar && move.movingAvatar->avatarID == otherID) last = move;
        }
        return last;
    };
    const GCMoveResultData arrival = lastOfOther();
    EXPECT_FLOAT_EQ(arrival.movingAvatar->targetZ, cityEntrance.z);
    EXPECT_GT(std::abs(arrival.movingAvatar->targetX - cityEntrance.x), 1) << "and not inside the one who is there";
    other.Ask(CGEnterLevelRequest{.levelID = 10069});
    while (!lastOfOther().bOut) Caller::Listen();
    other.Ask(CGMoveRequestData{.mapID = 1, .targetX = 3});  // sent before he knew
    EXPECT_TRUE(lastOfOther().bOut);
    other.Ask(CGLevelEndRequest{10069, 0});
    while (!lastOfOther().bIn) Caller::Listen();
}

TEST_F(Company, TheRanksHoldEverybodyOnce) {
    Give("level 26");
    for (const ETopType ranks :
         {ETopType::TopOfLevel, ETopType::TopOfFightPower, ETopType::TopOfArena, ETopType::TopOfDevilCity}) {
        std::set<std::int64_t> ranked;
        std::int64_t last = std::numeric_limits<std::int64_t>::max();
        int mine = 0;
        for (int page = 1;; ++page) {
            const auto players = caller.Ask(CGTopRequest{ranks, page, 10}).topItems;
            for (const auto& player : players) {
                EXPECT_LE(player.iParam, last);
                last = player.iParam;
                EXPECT_TRUE(ranked.insert(player.iAvatarID).second);
                EXPECT_EQ(player.iRank, int(ranked.size()));
                if (player.iAvatarID == avatar) mine = player.iRank;
            }
            if (players.size() < 10) break;
        }
        EXPECT_GT(ranked.size(), 20U);
        EXPECT_EQ(caller.Ask(CGTopMyRankRequest{ranks}).iRank, mine);
    }
    EXPECT_TRUE(caller.Ask(CGTopRequest{ETopType::TopOfLevel, std::numeric_limits<int>::max(), 100}).topItems.empty());
}

TEST_F(Company, AnybodyCanBeLookedAtWithWhatHeWears) {
    EXPECT_FALSE(caller.Ask(CGCheckAvatarParamRequest{4711}).bOK);
    EXPECT_TRUE(caller.Ask(CGCheckAvatarParamRequest{bruno}).bOK);
    caller.Ask(CGHeartBeatRequestData{});
    const auto seen = caller.Pushed<GCCheckAvatarParamNotify>();
    ASSERT_EQ(seen.size(), 1U);
    EXPECT_EQ(seen[0].avatarName, "Bruno");
    EXPECT_EQ(seen[0].lEquips.size(), 8U);
    EXPECT_EQ(caller.Ask(CGCheckEquipRequest{bruno, seen[0].lEquips[0]}).eResult, GCCheckEquipResult::EResult::Success);
    EXPECT_EQ(caller.Ask(CGCheckEquipRequest{otto, seen[0].lEquips[0]}).eResult, GCCheckEquipResult::EResult::Failed);
}

}  // namespace
