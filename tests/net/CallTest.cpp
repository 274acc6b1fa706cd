/*
 * Plays the server against the client's network code by handing it arrivals made by hand. The
 * Server tests drive a connection of their own, and the GameCalls tests the one that the whole
 * program shares. Calls are numbered from 0 on each connection, and a result names the number it
 * answers, so the tests have to count what went out. Time passes only when a test moves the
 * world's clock, after which CheckSilence decides whether to give up. One test alone uses a real
 * socket, to see the request itself.
 */
#include <gtest/gtest.h>

#include "LogCapture.h"
#include "OneTextServer.h"
#include "engine/World.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "net/Traffic.h"
#include "protocol/bag.h"
#include "protocol/shops.h"
#include "protocol/signin.h"
#include "protocol/worldboss.h"

namespace {

TEST(Calls, ThatCannotGoOutSaySoAndThrowNothing) {
    const LogCapture log;
    EXPECT_FALSE(net::Call(CGBagSortCellRequestData{}));  // nobody answers this one
    EXPECT_TRUE(log.Lines().empty());
    // The record is checked even without a connection. A field that may not be 0 is named in the
    // log, while a call that merely finds no connection is silent.
    EXPECT_FALSE(net::Call(CGCombatActionRequest{}));
    EXPECT_TRUE(log.Has("GameServerEnter.CombatActionRequest wasn't sent: CGCombatActionRequest.eType can't be 0"));
}

/// A connection whose server is played by the test.
class Server : public testing::Test {
protected:
    using Kind = net::Arrival::Kind;

    Server() {
        // Set before connecting, so that an end on the way isn't missed.
        connection.onEnd = [this](net::End how) { end = how; };
        connection.Connect("ws://127.0.0.1:1");
        Arrive(Kind::Opened);
    }
    // The arrival carries the connection's present socket number, by which it is known as its own.
    void Arrive(Kind kind, std::string bytes = {}) {
        connection.Handle({connection.SocketNumber(), kind, std::move(bytes)});
    }
    void Say(net::Frame::Type type, std::uint32_t index, std::string record) {
        Arrive(Kind::Binary, net::ToBytes({type, index, {}, std::move(record)}));
    }
    bool Ask(std::string* answer = nullptr) {
        // The answer is appended, not assigned, so that being answered twice would show as
        // "yesyes".
        return connection.Send("A.B", false, {}, [answer](std::string_view record) {
            if (answer) *answer += record;
        });
    }
    /// How the connection has ended by then, if it has.
    std::optional<net::End> After(double seconds) {
        // The seconds add up from call to call: After(19) and then After(1) make 20.
        world.clock.realTime += seconds;
        connection.CheckSilence();
        return end;
    }

    engine::World world;
    const LogCapture log;
    net::Connection connection;
    std::optional<net::End> end;
};

TEST_F(Server, AnswersACallByItsResultAndNotByAPushOfTheSameNumber) {
    std::string answer;
    EXPECT_TRUE(Ask(&answer));
    // All three have number 0. The push is no answer, the first result is, and the second finds
    // nobody waiting.
    for (const auto type : {net::Frame::Type::Push, net::Frame::Type::Result, net::Frame::Type::Result}) {
        Say(type, 0, "yes");
    }
    EXPECT_EQ(answer, "yes");
}

TEST_F(Server, IsAskedAndAnswersInBytesThatAreCounted) {
    // The counter is shared by the whole program, so only its growth can be compared.
    const std::int64_t before = EngineClient::packetStatistic;
    Ask();
    EXPECT_EQ(EngineClient::packetStatistic - before, 1 + 4 + 2 + 3) << "the kind, the number, and the name";
    Say(net::Frame::Type::Result, 0, "yes");
    // The answer counts with its record alone, 3 bytes for "yes".
    EXPECT_EQ(EngineClient::packetStatistic - before, 10 + 3);
}

TEST_F(Server, MaySendADamagedRecordAndAHandlerMayFailWithoutHarmToTheOthers) {
    std::vector<int> handled;
    // Two handlers take the same record. The damaged one reaches neither and is logged; at 7 the
    // first throws, which is logged, and the second still adds -7; at 8 both add theirs. Number
    // 999 is passed over without a word, so there are two lines.
    net::HandlePush<GCInQueueInform>([&](const GCInQueueInform& inform) {
        if (inform.lastNum == 7) throw std::runtime_error("seven");
        handled.push_back(inform.lastNum);
    });
    net::HandlePush<GCInQueueInform>([&](const GCInQueueInform& inform) { handled.push_back(-inform.lastNum); });
    const auto push = [&](std::uint32_t id, std::string record) { Say(net::Frame::Type::Push, id, record); };
    push(306, "\xFF");
    push(306, protocol::Encode(GCInQueueInform{7}));
    push(999, "nobody knows it");
    push(306, protocol::Encode(GCInQueueInform{8}));
    // The handlers outlive the test unless they are cleared, and they refer to its local list.
    net::pushHandlers<GCInQueueInform>.clear();
    EXPECT_EQ(handled, (std::vector{-7, 8, -8}));
    EXPECT_EQ(log.Lines().size(), 2u);
    EXPECT_TRUE(log.Has("GCInQueueInform: seven"));
}

TEST_F(Server, IsGivenUpWithoutAGreeting) {
    EXPECT_FALSE(After(19));
    EXPECT_EQ(After(1), net::End::Unanswered);
}

TEST_F(Server, IsGivenUpWhenItOwesAnAnswerAndIsSilent) {
    Arrive(Kind::Text, "hello");
    EXPECT_FALSE(After(1000)) << "nothing was asked";
    Ask();
    EXPECT_FALSE(After(19));
    // Even a push that nobody knows is a sign of life and starts the 20 seconds anew.
    Say(net::Frame::Type::Push, 999, {});
    EXPECT_FALSE(After(19));
    EXPECT_EQ(After(1), net::End::Lost);
}

TEST_F(Server, MayLeaveACallUnansweredThatNobodyWaitsFor) {
    Arrive(Kind::Text, "hello");
    Ask();
    Ask();
    // Answers come in order, so one for call 1 means that call 0 won't get any. Nothing is owed
    // then, however long the silence.
    Say(net::Frame::Type::Result, 1, {});
    EXPECT_FALSE(After(1000));
}

TEST_F(Server, IsGivenUpWhenItAnswersAllButWhatThePlayerWaitsFor) {
    Arrive(Kind::Text, "hello");
    Ask();
    // Marks the call just made. The heartbeats answered every 5 seconds show that the server is
    // alive, but after 4 times 5 the marked call is still open, and the end is Unanswered, not
    // Lost.
    connection.MustAnswer();
    for (std::uint32_t heartbeat = 1; heartbeat < 4; ++heartbeat) {
        EXPECT_FALSE(After(5));
        Ask();
        Say(net::Frame::Type::Result, heartbeat, {});
    }
    EXPECT_EQ(After(5), net::End::Unanswered);
}

TEST_F(Server, MayPutThePlayerOffForAsLongAsItLikes) {
    Arrive(Kind::Text, "hello");
    Ask();
    connection.MustAnswer();
    // Lifts the debt of the calls made so far, both the silence and the marked answer.
    connection.ExcuseAnswers();
    EXPECT_FALSE(After(1000));
    Ask();
    EXPECT_TRUE(After(20)) << "what is asked later is owed again";
}

TEST(WebSockets, NameTheServerWithItsPort) {
    const LogCapture log;
    // The refusal matters only because it ends the attempt: the loop below waits for an arrival of
    // this very socket and passes over those of others.
    OneTextServer server("HTTP/1.0 404 Not Found\r\nContent-Length: 0\r\n\r\n");
    const net::WebSocketClient client("ws://" + server.Host());
    for (bool isAnswered = false; !isAnswered;) {
        net::WaitForArrivals(std::chrono::milliseconds(100));
        for (const net::Arrival& arrival : net::TakeArrivals()) isAnswered |= arrival.socket == client.Number();
    }
    EXPECT_NE(server.lastRequest.find("Host: " + server.Host() + "\r\n"), std::string::npos) << server.lastRequest;
}

// Works on the connection that the whole program shares, so it is opened anew before each test and
// closed after it. The destructor's body runs while the world still exists.
class GameCalls : public testing::Test {
protected:
    GameCalls() { Connect(); }
    ~GameCalls() override { AGameClient::Disconnect(); }

    void Connect() {
        AGameClient::Disconnect();
        AGameClient::OnConnect("ws://127.0.0.1:1");
        Arrive(net::Arrival::Kind::Opened, {});
    }
    void Arrive(net::Arrival::Kind kind, std::string bytes) {
        net::GameServer().Handle({net::GameServer().SocketNumber(), kind, std::move(bytes)});
    }

    engine::World world;
};

TEST_F(GameCalls, TellAPlaceOncePerConnection) {
    const auto stand = [](float x) { return AClientApis::MoveRequest(1, x, 0, 0, false, 0, 0, 0); };
    EXPECT_TRUE(stand(12.34567f));
    // False means here that there is nothing new to tell, not that sending failed.
    EXPECT_FALSE(stand(std::nextafter(12.34567f, 13.f))) << "no player sees that step";
    EXPECT_TRUE(stand(12.5f));
    // The place told last belongs to the old connection. The new one knows nothing of it, so the
    // same place goes out again.
    Connect();
    EXPECT_TRUE(stand(12.5f));
}

TEST_F(GameCalls, AskForNothingLessThanOne) {
    EXPECT_FALSE(AClientApis::NormalShopBuyRequest(1, 0));
    EXPECT_TRUE(AClientApis::NormalShopBuyRequest(1, 1));
}

TEST_F(GameCalls, PayOnceUntilTheAnswerIsThereReadableOrNot) {
    const LogCapture log;
    const auto answer = [&](std::uint32_t index, std::string record) {
        Arrive(net::Arrival::Kind::Binary, net::ToBytes({net::Frame::Type::Result, index, {}, std::move(record)}));
        world.clock.realTime += 1;  // calls of one service wait half a second for each other
    };
    std::uint32_t next = 0;
    for (const std::string& record :
         {protocol::Encode(GCWorldBossBuyBuffResult{GCWorldBossBuyBuffResult::EResult::Success}),
          std::string("\xFF")}) {
        EXPECT_TRUE(AClientApis::WorldBossBuyBuffRequest());
        world.clock.realTime += 1;
        // The second has passed and the answer is still open, so it is the open payment that holds
        // this call back, not the wait between calls. A refused call takes no number, which is why
        // next goes up by one per round.
        EXPECT_FALSE(AClientApis::WorldBossBuyBuffRequest());
        answer(next++, record);
    }
    EXPECT_TRUE(AClientApis::WorldBossBuyBuffRequest());
}

TEST_F(GameCalls, MayStayUnansweredUnlessTheyHaveAPrice) {
    const LogCapture log;
    Arrive(net::Arrival::Kind::Text, "hello");
    EXPECT_TRUE(AClientApis::SellProp(1, 1));
    EXPECT_TRUE(AClientApis::WorldBossBuyBuffRequest());
    EXPECT_TRUE(AClientApis::GameServerHeartBeat());
    // Sale, purchase and heartbeat are 0, 1 and 2. An answer to 2 means that the first two won't
    // get one. The sale may then be tried again, but the purchase may not, as it could have been
    // carried out.
    Arrive(net::Arrival::Kind::Binary, net::ToBytes({net::Frame::Type::Result, 2, {}, {}}));
    world.clock.realTime += 1;
    EXPECT_TRUE(AClientApis::SellProp(1, 1));
    EXPECT_FALSE(AClientApis::WorldBossBuyBuffRequest());
    Arrive(net::Arrival::Kind::Binary, net::ToBytes({net::Frame::Type::Result, 3, {}, {}}));
    // With the second from before, the purchase has been open for 20 seconds. The answers to later
    // calls don't help it.
    world.clock.realTime += 19;
    net::GameServer().CheckSilence();
    EXPECT_FALSE(AGameClient::isConnected()) << "the server may have taken the diamonds";
}

TEST_F(GameCalls, LeaveALevelOpenWhoseAnswerIsUnreadable) {
    const LogCapture log;
    EXPECT_TRUE(AClientApis::EnterLevelRequest(1001, false));
    EXPECT_EQ(AClientApis::curLevelID, 1001);
    Arrive(net::Arrival::Kind::Binary, net::ToBytes({net::Frame::Type::Result, 0, {}, "\xFF"}));
    // The level was set when the call went out. An unreadable answer takes it back, or the client
    // would believe itself in a level.
    EXPECT_EQ(AClientApis::curLevelID, 0);
}

TEST_F(GameCalls, EndAConnectionOnWhoseAnswerThePlayerCannotGoOn) {
    const LogCapture log;
    EXPECT_TRUE(AClientApis::CreateAvatarRequest("Ada", 1));
    Arrive(net::Arrival::Kind::Binary, net::ToBytes({net::Frame::Type::Result, 0, {}, "\xFF"}));
    EXPECT_FALSE(AGameClient::isConnected());
}

TEST_F(GameCalls, AreShownToTestersWithoutWhatLetsAnybodyIn) {
    std::string lines;
    // Gathers each line while the test runs. The name of a call and harmless values must be in
    // them, but the sid of the greeting and the fields of the login must not. Both use 31415, so
    // one search covers the two.
    const engine::log::Listener listener(
        [&](engine::log::Level, std::string_view line) { lines += std::string(line) + "\n"; });
    Arrive(net::Arrival::Kind::Text, "[logic]sid:31415");
    EXPECT_TRUE(AClientApis::EnterGameServerRequest(1, "device", "31415", "params"));
    EXPECT_TRUE(AClientApis::SellProp(1, 2));
    EXPECT_NE(lines.find("WebSocket Message: [logic]\n"), lines.npos) << lines;
    EXPECT_NE(lines.find(R"(GameServerEnter.SellProp {"iPosition":1,"iCount":2})"), lines.npos) << lines;
    for (const char* const secret : {"31415", "device", "params"}) EXPECT_EQ(lines.find(secret), lines.npos) << lines;
}

}  // namespace
