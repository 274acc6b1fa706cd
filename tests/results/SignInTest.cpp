// The client without its screens, against the local server: from the first connection into the city, and back.
#include <fmt/ranges.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "LocalServer.h"
#include "LogCapture.h"
#include "core/Core.h"
#include "core/Events.h"
#include "core/GameConstants.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/bag.h"
#include "protocol/signin.h"
#include "results/AvatarRequests.h"
#include "results/OnlineSubsystem.h"
#include "results/SessionEvents.h"
#include "startup/Startup.h"

namespace {

/// Writes down the events that the screens would get.
class Witness : public engine::Behaviour {
public:
    void FirstFrame() override {
        using namespace EventDefs;
        const auto watch = [this](auto... events) {
            (EventListener::Instance().RegistEventListener(events.text, BindEvent(*this, &Witness::OnEvent)), ...);
        };
        watch(LoginConnected, GameServerListEvent, SelectGameServer, GameServerConnected, EnterGameEvent,
              ReceiveAvatarListEvent, CreateAvatarSuc, SelectAvatarEvent, ComInCityEvent, GoldUpdateEvent,
              EventDefs::SystemTipEvent, EventDefs::MessageBoxEvent);
    }
    void OnEvent(const EventBase& event) {
        const auto* const tip = dynamic_cast<const ::SystemTipEvent*>(&event);
        const auto* const box = dynamic_cast<const ::MessageBoxEvent*>(&event);
        seen.push_back(tip ? "tip " + tip->sTips : box ? "box " + box->content : event.sEventName);
    }
    std::vector<std::string> seen;
};

class SignIn : public testing::Test {
protected:
    SignIn() {
        std::filesystem::remove_all(folder);
        OnlineSubsystem::Init();
        JoinFrames(world);
        recorder = engine::CreateNode("Witness")->Add<Witness>();
        world.Frame(0);
    }
    ~SignIn() override {
        ALoginClient::Disconnect();
        AGameClient::Disconnect();
        OnlineSubsystem::avatarList.clear();
        std::filesystem::remove_all(folder);
    }

    /// Frames go by until the event has come; false when it doesn't.
    bool Wait(const std::string& event) {
        for (int frame = 0; frame < 3000; ++frame) {
            const auto found = std::ranges::find(recorder->seen, event);
            if (found != recorder->seen.end()) {
                recorder->seen.erase(recorder->seen.begin(), found + 1);
                return true;
            }
            net::WaitForArrivals(std::chrono::milliseconds(20));  // no faster than the wall: the server needs time, too
            world.Frame(0.02);
        }
        ADD_FAILURE() << event << " never came, but " << fmt::format("{}", fmt::join(recorder->seen, " "));
        return false;
    }

    void EnterGame(const std::string& address) {
        EXPECT_TRUE(AClientApis::LoginServerConnect(address));
        Wait("LoginConnected");
        AClientApis::LoginRequest("device", "{}", 0, 0);
        Wait("GameServerListEvent");
        AClientApis::SelectServerRequest(2);
        Wait("SelectGameServer");
        EXPECT_EQ(AClientApis::myUserInfo().sSelectedGameServerName, "Silver Harbour");
        EXPECT_TRUE(AClientApis::GameServerConnect());
        AClientApis::bAutoConnectingGameServer = false;
        Wait("GameServerConnected");
        AClientApis::EnterGameServerRequest(0, "device", "local", "{}");
        Wait("EnterGameEvent");
        Wait("AvatarListEvent");
    }

    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "game-sign-in";
    engine::World world;
    engine::Ref<Witness> recorder;
};

TEST_F(SignIn, LeadsIntoTheCityAndAgainAfterALostConnection) {
    const LogCapture log;
    auto server = std::make_unique<LocalServer>(folder);
    EnterGame(server->address);
    EXPECT_TRUE(OnlineSubsystem::avatarList.empty());
    AClientApis::CreateAvatarRequest("Ada", 2);
    Wait("CreateAvatarSuc");
    Wait("SelectAvatarEvent");
    Wait("ComeInCityEvent");
    const AAvatarClient& me = AGameClient::myAvatar();
    EXPECT_EQ(me.AvatarName(), "Ada");
    EXPECT_EQ(me.GetContentID(), 2);
    EXPECT_EQ(me.mapData.mapID, 1);
    EXPECT_FALSE(me.mapManagerClient.npcsInsight().empty());
    EXPECT_FALSE(me.skillComponentClient.AllSkills().empty());
    EXPECT_FALSE(me.missionComponentClient.GetAcceptedMissions().empty());

    const std::int64_t gold = me.GetGold();
    AClientApis::SellProp(1, 2);
    Wait("GoldUpdateEvent");
    EXPECT_EQ(me.GetGold(), gold + 200);
    EXPECT_EQ(me.inventoryComponentClient.GetCellByPosition(1)->ItemCount, 3);
    EXPECT_FALSE(AClientApis::SellProp(1, 1)) << "half a second must pass between two of a kind";

    server->Stop();
    Wait("box lostgameserver");
    EXPECT_FALSE(AGameClient::isConnected());
    EXPECT_EQ(AGameClient::myAvatar().AvatarID, 0) << "the avatar goes with its connection";

    server = std::make_unique<LocalServer>(folder);
    ALoginClient::Disconnect();
    EnterGame(server->address);
    ASSERT_EQ(OnlineSubsystem::avatarList.size(), 1u);
    AClientApis::SelectAvatarRequest(OnlineSubsystem::avatarList[0].iAvatarID);
    Wait("ComeInCityEvent");
    EXPECT_EQ(AGameClient::myAvatar().GetGold(), gold + 200);
}

TEST_F(SignIn, LeadsStraightIntoTheCityAfterAReconnection) {
    const LogCapture log;
    LocalServer server(folder);
    EnterGame(server.address);
    AClientApis::CreateAvatarRequest("Ada", 2);
    Wait("ComeInCityEvent");
    AClientApis::LoginServerDisconnect();
    AGameClient::Disconnect();
    EXPECT_FALSE(ALoginClient::isConnected());

    AGameClient::OnReconnectGameServer();
    Wait("LoginConnected");
    AClientApis::LoginRequest("device", "{}", 0, 0);
    Wait("GameServerListEvent");
    AClientApis::SelectServerRequest(2);
    Wait("SelectGameServer");
    AClientApis::GameServerConnect(AClientApis::myUserInfo().sSelectedGameServerIP);
    Wait("GameServerConnected");
    AClientApis::EnterGameServerRequest(0, "device", "local", "{}");
    Wait("AvatarListEvent");  // for the screen that leads on
    Wait("ComeInCityEvent");
    EXPECT_EQ(AGameClient::myAvatar().AvatarName(), "Ada");
}

TEST_F(SignIn, TellsWhenTheAvatarIsPlayedInAnotherGame) {
    const LogCapture log;
    LocalServer server(folder);
    EnterGame(server.address);
    const int socket = net::GameServer().SocketNumber();
    net::GameServer().Handle({socket, net::Arrival::Kind::Closed, "", GameConstants::PlayedElsewhere});
    Wait("box playedElsewhere");
}

TEST_F(SignIn, CanBeginAnewWhereverTheServerHasLeft) {
    const LogCapture log;
    const std::function<void()> steps[] = {
        [] {},
        [] { AClientApis::LoginRequest("device", "{}", 0, 0); },
        [] { AClientApis::GameServerListRequest(); },
        [] { AClientApis::SelectServerRequest(1); },
    };
    for (const auto& step : steps) {
        LocalServer server(folder);
        if (&step == steps) server.Freeze();
        AClientApis::LoginServerConnect(server.address);
        if (&step != steps) Wait("LoginConnected");
        server.Freeze();
        step();
        server.Stop(SIGKILL);
        Wait("tip loginFailed");
        EXPECT_FALSE(ALoginClient::isConnected());
    }
    LocalServer server(folder);
    EnterGame(server.address);
}

TEST_F(SignIn, TheEndOfOneConnectionLeavesTheOtherAlone) {
    const LogCapture log;
    LocalServer server(folder);
    AClientApis::LoginServerConnect(server.address);
    AClientApis::GameServerConnect(server.address);  // the same address
    Wait("LoginConnected");
    Wait("LoginConnected");
    AGameClient::Disconnect();
    for (int frame = 0; frame < 20; ++frame) world.Frame(0.02);
    EXPECT_TRUE(ALoginClient::isConnected());
    EXPECT_FALSE(AGameClient::isConnected());
}

TEST_F(SignIn, TellsOfALossAlsoAfterThePlayerHasLeftAServer) {
    const LogCapture log;
    LocalServer server(folder);
    AClientApis::GameServerConnect(server.address);
    Wait("LoginConnected");
    OnlineSubsystem::s_bNeedTip = false;
    AGameClient::Disconnect();
    AClientApis::GameServerConnect(server.address);
    Wait("LoginConnected");
    server.Stop();
    EXPECT_TRUE(Wait("box lostgameserver"));
}

TEST_F(SignIn, TellsOfAServerThatCannotBeReached) {
    const LogCapture log;
    AClientApis::LoginServerConnect("ws://127.0.0.1:1");
    EXPECT_FALSE(AClientApis::LoginServerConnect("ws://127.0.0.1:1")) << "one is under way";
    EXPECT_TRUE(Wait("tip loginFailed"));
}

}  // namespace
