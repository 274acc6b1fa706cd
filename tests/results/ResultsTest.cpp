// A few results of each kind, as they come off the wire.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>

#include "LogCapture.h"
#include "core/Events.h"
#include "core/GameConfig.h"
#include "core/SecurePrefs.h"
#include "engine/Content.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/arena.h"
#include "protocol/astral.h"
#include "protocol/bag.h"
#include "protocol/duels.h"
#include "protocol/endlesstower.h"
#include "protocol/friends.h"
#include "protocol/gifts.h"
#include "protocol/invitations.h"
#include "protocol/levels.h"
#include "protocol/missions.h"
#include "protocol/people.h"
#include "protocol/refinery.h"
#include "protocol/skills.h"
#include "protocol/suits.h"
#include "protocol/sweep.h"
#include "protocol/teams.h"
#include "protocol/worldboss.h"
#include "results/AvatarRequests.h"
#include "results/BillIdEvent.h"
#include "results/GrowthEvents.h"
#include "results/OnlineSubsystem.h"
#include "startup/Startup.h"

namespace {

class Recorder : public engine::Behaviour {
public:
    template <class Value>
    void Watch(EventName<Value> event) {
        EventListener::Instance().RegistEventListener(event.text, BindEvent(*this, &Recorder::OnEvent));
    }
    void OnEvent(const EventBase& event) {
        const auto* const tip = dynamic_cast<const SystemTipEvent*>(&event);
        seen += seen.empty() ? "" : " ";
        seen += tip ? tip->sTips + (tip->sTipsArg.empty() ? "" : "(" + tip->sTipsArg[0] + ")") : event.sEventName;
        if (tip) tips.insert(tip->sTips);
    }
    std::string seen;
    std::set<std::string> tips;  // their keys
};

class Results : public testing::Test {
protected:
    Results() {
        OnlineSubsystem::Init();
        AGameClient::DestroyMyAvatar();
        JoinFrames(world);
        recorder = engine::CreateNode("Recorder")->Add<Recorder>();
        const auto watch = [this](auto... events) { (recorder->Watch(events), ...); };
        watch(EventDefs::SystemTipEvent, EventDefs::EquipStrengthenEvent, EventDefs::EmbedEvent,
              EventDefs::ParamUpdateEvent, EventDefs::GoldUpdateEvent, EventDefs::UpdateOrderEvent,
              EventDefs::RushEvent, EventDefs::LessLevelCount, EventDefs::AstralUpdateEvent, EventDefs::ChatEvent,
              EventDefs::FriendChatEvent, EventDefs::ChatRefusedEvent, EventDefs::FriendChatRefusedEvent,
              EventDefs::JoinTeamEvent, EventDefs::UpdateTeamEvent, EventDefs::TeammateEscapeEvent,
              EventDefs::ClientLogEvent);
    }
    std::string Seen() {
        for (int frame = 0; frame < 3; ++frame) world.Frame(0.02);
        return std::exchange(recorder->seen, {});
    }
    template <class Record>
    std::string After(const Record& reply) {
        net::Answer(reply);
        return Seen();
    }
    /// As the server pushes it.
    template <class Record>
    std::string Pushed(const Record& record) {
        net::Pushes().at(Record::pushIds[0])(protocol::Encode(record));
        return Seen();
    }

    /// Each of them with each of its codes.
    template <class... Record>
    void AnswerAll() {
        const auto answer = [&]<class Reply>(Reply reply) {
            for (int code = 0; code <= 32; ++code) {
                reply.eResult = decltype(reply.eResult)(code);
                if (NameOf(reply.eResult)) After(reply);
            }
        };
        (answer(Record()), ...);
    }

    engine::World world;
    engine::Ref<Recorder> recorder;
};

TEST_F(Results, RaiseTheirEventsAndTipsInOrder) {
    using Strengthen = GCStrenghthenResult::EResult;
    EXPECT_EQ(After(GCStrenghthenResult{Strengthen::Success}), "EquipStrengthenEvent");
    EXPECT_EQ(After(GCStrenghthenResult{Strengthen::NotEnoughMoney}), "EquipStrengthenEvent notEnoughGold");
    EXPECT_EQ(After(GCEmbedDiamondResult{GCEmbedDiamondResult::EResult::InvalidDiamond}),
              "embedFailed(InvalidDiamond)");
    EXPECT_EQ(After(GCEnterLevelResult{GCEnterLevelResult::EResult::NotEnoughTimes}),
              "LessLevelCount notEnoughLevelValidTime");
    EXPECT_EQ(After(GCRushLevelResult{GCRushLevelResult::EResult::NotEnoughMoney}), "notEnoughDiamond RushEvent");
    EXPECT_EQ(After(GCCommonInviteResult{GCCommonInviteResult::EResult::TeamFull}), "inviteTeamFull");
    EXPECT_EQ(After(GCJoinTeamResult{}), "JoinTeamEvent UpdateTeamEvent") << "0 is its success";
    EXPECT_EQ(After(GCAstralCreateGoldResult{.eResult = GCAstralCreateGoldResult::EResult::Success}), "")
        << "without the item there is nothing to show";
    EXPECT_EQ(After(BuyArenaCoolDownResult{5}), "5");
}

TEST_F(Results, TellWhyAMissionCannotBeTakenOn) {
    using Acceptance = GCAccepteMissionResult::EResult;
    EXPECT_EQ(After(GCAccepteMissionResult{Acceptance::CannotAdapt}), "missionCannotAdapt");
    OnlineSubsystem::resultCmdAcceptMissionResult(EMissionTest::TooHighLevel, 1001);
    EXPECT_EQ(Seen(), "TooHighLevel");
}

TEST_F(Results, TellParametersAfterTheyHaveChanged) {
    const auto update = [](const char* name, const char* value) {
        return ParamUpdateList{{{ParamIndex::getParamIndex(name), value}}};
    };
    EXPECT_EQ(Pushed(update("Gold", "500")), "ParamUpdateEvent GoldUpdateEvent");
    EXPECT_EQ(AGameClient::myAvatar().GetGold(), 500);
    EXPECT_EQ(Pushed(update("level", "12")), "") << "the first level is no step up";
    EXPECT_EQ(Pushed(update("level", "13")), "ParamUpdateEvent");
    EXPECT_EQ(Pushed(update("level", "13")), "");
    EXPECT_EQ(Pushed(update("FightPower", "900")), "ParamUpdateEvent");
    EXPECT_EQ(Pushed(update("FightPower", "950")), "ParamUpdateEvent ");  // a tip without words
}

TEST_F(Results, LeaveTheAvatarAloneWhenASelectionIsNotSent) {
    AGameClient::myAvatar().reinit(7, "Ada", 1);
    EXPECT_FALSE(AClientApis::SelectAvatarRequest(8));  // there is no server
    EXPECT_EQ(AGameClient::myAvatar().AvatarID, 7);
    EXPECT_EQ(AGameClient::myAvatar().AvatarName(), "Ada");
}

TEST_F(Results, MoveThePlayerOnceSoThatOthersStayBehind) {
    AAvatarClient& me = AGameClient::myAvatar();
    me.reinit(1, "Ada", 1);
    After(GCMoveResultData{.mapID = 1, .lAvatars = {{.avatarID = 2}}});
    EXPECT_EQ(me.mapManagerClient.avatarsInSight().size(), 1u);
    GCMoveResultData::GCSyncAvatarInfo self;
    self.avatarID = 1;
    After(GCMoveResultData{.mapID = 2, .movingAvatar = self});
    EXPECT_EQ(me.mapData.mapID, 2);
    EXPECT_EQ(me.mapManagerClient.avatarsInSight().size(), 1u) << "an answer to his own steps takes nobody away";
    Pushed(GCMoveResultData{.mapID = 3, .movingAvatar = self});
    EXPECT_TRUE(me.mapManagerClient.avatarsInSight().empty()) << "they are on the map that he has left";
}

TEST_F(Results, BeginNoFightWithoutAnOpponent) {
    recorder->Watch(EventDefs::RealTimePVP);
    GCRealPlayerKillNotify notify{.eType = GCRealPlayerKillNotify::EType::PvpCommon};
    EXPECT_EQ(After(notify), "");
    EXPECT_EQ(AGameClient::myAvatar().eCombatType, ECombatType::None);
    notify.paramNotify.emplace().avatarID = 5;
    EXPECT_EQ(After(notify), "RealTimePVP");
}

TEST_F(Results, MakeWhoeverWritesInPrivateAContact) {
    AAvatarClient& me = AGameClient::myAvatar();
    me.reinit(1, "Ada", 1);
    GCChatResultData line{.eResult = GCChatResultData::EResult::Success,
                          .eChannle = CGChatRequestData::EChannel::personal,
                          .sAvatarName = "Bo",
                          .sContent = "hello",
                          .avatarID = 2,
                          .receiverID = 1};
    EXPECT_EQ(Pushed(line), "FriendChatEvent ChatEvent ClientLogEvent");
    ASSERT_TRUE(me.friendComponentClient.FindFriend(2));
    EXPECT_EQ(me.friendComponentClient.FindFriend(2)->avatarName, "Bo");
}

TEST_F(Results, MakeOneConversationOfWhatTwoSayWhereverTheySayIt) {
    AAvatarClient& me = AGameClient::myAvatar();
    me.reinit(1, "Ada", 1);
    using enum CGChatRequestData::EChannel;
    const auto success = GCChatResultData::EResult::Success;
    Pushed(GCChatResultData{success, personal, "Bo", "one", 2, "Ada", 1});
    EXPECT_EQ(After(GCFriendChatResult{GCFriendChatResult::EResult::Success, 0, 1, "Ada", "two", 2}),
              "FriendChatEvent ChatEvent");
    After(GCChatResultData{success, personal, "Ada", "three", 1, "Bo", 2});
    Pushed(GCFriendChatResult{GCFriendChatResult::EResult::Success, 0, 2, "Bo", "four", 1});
    std::string letters, chat;
    for (const ChatCell& line : me.chatManagerClient.dChatHistory[personal]) {
        chat += fmt::format("{}>{}:{} ", line.sSenderName, line.sReceiverName, line.sContent);
    }
    EXPECT_EQ(chat, "Bo>Ada:one Ada>Bo:two Ada>Bo:three Bo>Ada:four ");
    EXPECT_EQ(me.friendComponentClient.GetFriendIDsChatting(), std::vector<std::int64_t>{2});
    for (const FriendChatCell& line : me.friendComponentClient.OnGetFriendChatHistories(2)) letters += line.content;
    EXPECT_EQ(letters, "onetwothreefour");
}

TEST_F(Results, TellOfARefusedLineSoThatItCanBeSaidAgain) {
    using EChat = GCChatResultData::EResult;
    EXPECT_EQ(After(GCChatResultData{EChat::InCold}), "chatInCold ChatRefusedEvent");
    EXPECT_EQ(After(GCChatResultData{EChat::Forbidden}), "forbiddenChat ChatRefusedEvent");
    EXPECT_EQ(After(GCChatResultData{EChat::Forbidden, CGChatRequestData::EChannel::personal}),
              "youAreInBlack ChatRefusedEvent")
        << "all others still hear him";
    EXPECT_EQ(After(GCFriendChatResult{GCFriendChatResult::EResult::Offline}),
              "chatTargetOffline FriendChatRefusedEvent");
}

TEST_F(Results, TellWhoEscapesBeforeTheTeamForgetsHim) {
    AAvatarClient& me = AGameClient::myAvatar();
    me.reinit(1, "Ada", 1);
    GCCheckAvatarParamNotify mate;
    for (const std::int64_t id : {1, 2}) {
        mate.avatarID = id;
        me.teamManagerClient.AddTeammates({mate});
    }
    using enum GCTeamUpdateNotify::EUpdateType;
    EXPECT_EQ(Pushed(GCTeamUpdateNotify{Escape, 2}), "TeammateEscapeEvent UpdateTeamEvent");
    EXPECT_EQ(Pushed(GCTeamUpdateNotify{Escape, 1}), "TeammateEscapeEvent youarekicked UpdateTeamEvent");
    EXPECT_EQ(Pushed(GCTeamUpdateNotify{Escape, 2}), "UpdateTeamEvent") << "there is no team any more";
}

TEST_F(Results, KeepTheTeamOfWhoMayNotDisbandIt) {
    ATeamManagerClient& team = AGameClient::myAvatar().teamManagerClient;
    team.teamID = 5;
    EXPECT_EQ(After(GCDisbandTeamResult{false}), "SystemError");
    EXPECT_TRUE(team.InTeam());
    EXPECT_EQ(After(GCQuitTeamResult{false}), "UpdateTeamEvent");
    EXPECT_FALSE(team.InTeam()) << "whoever wants to leave has left, whatever the answer says";
}

TEST_F(Results, HaveWordsForTheirTips) {
    AnswerAll<ArenaChallengeResult, GCAccepteMissionResult, GCAddFriendResult, GCAstralEquipResult, GCChatResultData,
              GCCommonInviteResult, GCCompositeResult, GCCreateTeamResult, GCEnterLevelResult, GCEnterTowerResult,
              GCExternalActivationResult, GCGodEquipStrengthenResult, GCJoinTeamResult, GCPayFirstRewardResult,
              GCRandomSuitParamResult, GCResetTowerResult, GCResponseInviteResult, GCRushLevelResult, GCSculptureResult,
              GCSkillStrengthenResult, GCStartWorldBossResult, GCValidateSuitResult>();
    EXPECT_GT(recorder->tips.size(), 60u);
    for (const char* file : {"LocalText.txt", "LocalText_En.txt"}) {
        std::ifstream stream(std::filesystem::path(CONTENT) / "Configs" / file);
        std::set<std::string> keys;
        for (std::string line; std::getline(stream, line);) keys.insert(line.substr(0, line.find('=')));
        for (const std::string& tip : recorder->tips) EXPECT_TRUE(keys.contains(tip)) << file << ": " << tip;
    }
}

TEST_F(Results, RefuseAnArenaChallengeThatCannotBe) {
    EXPECT_FALSE(AClientApis::ArenaChallenge(0));
    EXPECT_EQ(Seen(), "SystemError");
    EXPECT_FALSE(AClientApis::ArenaChallenge(7));
    EXPECT_EQ(Seen(), "ArenaInvalidRank");
    AGameClient::myAvatar().SetParamValue("aR", 10);
    EXPECT_FALSE(AClientApis::ArenaChallenge(7));  // there is no server
    EXPECT_EQ(AGameClient::myAvatar().eCombatType, ECombatType::None) << "so there is no fight either";
    EXPECT_FALSE(AClientApis::EnterLevelRequest(10069, false));
    EXPECT_EQ(AClientApis::curLevelID, 0);
}

TEST_F(Results, PassOverWhatAHostileRecordLacks) {
    const LogCapture log;
    EXPECT_EQ(Pushed(GCFriendStatusNotify{}), "");
    EXPECT_EQ(Pushed(GCTeamUpdateNotify{GCTeamUpdateNotify::EUpdateType::Join, 5}), "UpdateTeamEvent");
    EXPECT_EQ(Pushed(GCMoveResultData{}), "");
    EXPECT_EQ(Pushed(GCReceiveItemNotify{{1, 2, 3}, {1}}), "");
    EXPECT_EQ(Pushed(GCGameMessage{"{0} {9} %s %n", {"a"}}), "{0} {9} %s %n(a)");
    EXPECT_EQ(After(GCQueryParamResult{}), "");
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_THROW(net::Pushes().at(262)("\xFF\xFF"), protocol::ProtocolError);
}

}  // namespace
