#include <gtest/gtest.h>

#include "LogCapture.h"
#include "engine/World.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/game.h"

namespace {

TEST(Calls, ThatCannotGoOutSaySoAndThrowNothing) {
    const LogCapture log;
    EXPECT_FALSE(net::Call(CGBagSortCellRequestData{}));  // nobody answers this one
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_FALSE(net::Call(CGCombatActionRequest{}));
    EXPECT_TRUE(log.Has("GameServerEnter.CombatActionRequest wasn't sent: CGCombatActionRequest.eType can't be 0"));
}

TEST(Calls, AreAnsweredByTheirResultAndNotByAPushOfTheSameNumber) {
    engine::World world;
    net::Connection connection;
    connection.Connect("ws://127.0.0.1:1");
    const int socket = connection.SocketNumber();
    connection.Handle({socket, net::Arrival::Kind::Opened, {}});
    std::string answer;
    EXPECT_TRUE(connection.Send("A.B", false, {}, [&](std::string_view record) { answer += record; }));
    for (const auto type : {net::Frame::Type::Push, net::Frame::Type::Result, net::Frame::Type::Result}) {
        connection.Handle({socket, net::Arrival::Kind::Binary, net::ToBytes({type, 0, {}, "yes"})});
    }
    EXPECT_EQ(answer, "yes");
}

TEST(Calls, GoOnAfterARecordThatIsDamagedOrAHandlerThatFails) {
    engine::World world;
    const LogCapture log;
    net::Connection connection;
    connection.Connect("ws://127.0.0.1:1");
    const int socket = connection.SocketNumber();
    const auto push = [&](std::uint32_t id, std::string record) {
        connection.Handle({socket, net::Arrival::Kind::Binary, net::ToBytes({net::Frame::Type::Push, id, {}, record})});
    };
    int handled = 0;
    net::HandlePush<GCInQueueInform>([&](const GCInQueueInform& inform) {
        if (inform.lastNum == 7) throw std::runtime_error("seven");
        ++handled;
    });
    push(306, "\xFF");
    push(306, protocol::Encode(GCInQueueInform{7}));
    push(999, "nobody knows it");
    push(306, protocol::Encode(GCInQueueInform{8}));
    EXPECT_EQ(handled, 1);
    EXPECT_EQ(log.Lines().size(), 2u);
    EXPECT_TRUE(log.Has("RPC Exception: seven"));
}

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
    EXPECT_FALSE(stand(std::nextafter(12.34567f, 13.f))) << "no player sees that step";
    EXPECT_TRUE(stand(12.5f));
    Connect();
    EXPECT_TRUE(stand(12.5f));
}

TEST_F(GameCalls, LeaveALevelOpenWhoseAnswerIsUnreadable) {
    const LogCapture log;
    EXPECT_TRUE(AClientApis::EnterLevelRequest(1001, false));
    EXPECT_EQ(AClientApis::curLevelID, 1001);
    Arrive(net::Arrival::Kind::Binary, net::ToBytes({net::Frame::Type::Result, 0, {}, "\xFF"}));
    EXPECT_EQ(AClientApis::curLevelID, 0);
}

}  // namespace
