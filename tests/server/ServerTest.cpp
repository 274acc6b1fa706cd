// The local server, asked by clients that know no manners.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <future>
#include <map>
#include <thread>

#include "LogCapture.h"
#include "SharedFolder.h"
#include "core/GameConstants.h"
#include "core/JsonHelper.h"
#include "engine/Content.h"
#include "protocol/game.h"
#include "protocol/login.h"
#include "server/Caller.h"

namespace {

// Sends one record's call and checks that its declared reply comes back and decodes. A failed
// ASSERT leaves just this helper, so the test goes on with the next record in the list.
template <class Record>
void ExpectReply(Caller& caller, std::int64_t avatar) {
    // The two conditions are nested, not joined with &&, because Record::Reply can't even be named
    // for a record that has no service. Such records, and those that declare NoReply, leave an
    // empty function.
    if constexpr (requires { Record::service; }) {
        if constexpr (!std::is_same_v<typename Record::Reply, NoReply>) {
            // An earlier call in the list may have taken the avatar out of the world or changed
            // who is signed in, so the state is set up again before each record.
            if (avatar != 0) {
                caller.ComeBack("device", avatar);
            }
            // The body is empty, so the server has to answer a request in which nothing is filled
            // in.
            const std::uint32_t asked = caller.SendCall(Record::service, "");
            // The heartbeat is a fence: once it has been answered, the reply to the call sent
            // before it must be there too.
            caller.Ask(CGHeartBeatRequestData{});
            ASSERT_TRUE(caller.replies.contains(asked)) << Record::service;
            EXPECT_NO_THROW(protocol::Decode<typename Record::Reply>(caller.replies[asked])) << Record::service;
        }
    }
}

// The .types lists are included as macros: RECORD becomes one ExpectReply per record, and
// ENUMERATION expands to nothing. The first pass runs before anybody has signed in, the second
// with an avatar.
TEST_F(LocalServerTest, EveryCallGetsTheReplyThatItDeclaresWithAnAvatarAndWithout) {
    LocalServer server(folder);
    Caller caller(server.address + "/game");
#define ENUMERATION(type, name)
#define RECORD(type) ExpectReply<type>(caller, 0);
#include "protocol/game.types"
#include "protocol/login.types"
#undef RECORD
    const std::int64_t avatar = caller.Enter("device");
    // With 0 the second pass would skip ComeBack and merely repeat the first, so the test ends
    // here if there is no avatar.
    ASSERT_NE(avatar, 0);
#define RECORD(type) ExpectReply<type>(caller, avatar);
#include "protocol/game.types"
#undef RECORD
#undef ENUMERATION
}

TEST_F(LocalServerTest, StrangersHarmNobody) {
    LocalServer server(folder);
    Caller player(server.address + "/game");
    const std::int64_t avatar = player.Enter("device");
    // The raw strings carry an explicit length, since a literal with zero bytes would otherwise be
    // cut at the first of them. The others are well-formed frames with an unknown service, a body
    // that doesn't decode, or numbers far out of range.
    const std::string odd[] = {
        std::string(16, '\xBE'),
        std::string("\xBE\xEF\xFF\xFF\xFF\xFF\x01garbage!!", 16),
        std::string("\xBE\xEF\x00\x00\x00\x00\x01\x01\x01\x01\x01\x01\x01\x01\x01\x01", 16),
        net::ToBytes({net::Frame::Type::Request, 1, "No.Such.Call", "\xFF"}),
        net::ToBytes({net::Frame::Type::Request, 1, CGSellPropRequestData::service, "\xFF\xFF"}),
        net::ToBytes({net::Frame::Type::Request, 1, CLLoginRequestData::service,
                      protocol::Encode(CLLoginRequestData{2'000'000'000, "x", "x", 2'000'000'000})}),
    };
    for (const std::string& bytes : odd) {
        // Each odd message gets a connection of its own, while the player's stays open throughout;
        // he must still get the right avatar after every one.
        Caller stranger(server.address + "/game");
        stranger.Send(bytes);
        ASSERT_EQ(player.Ask(CGSelectAvatarRequestData{avatar}).iAvatarID, avatar);
        ASSERT_TRUE(server.IsRunning());
    }
    // A name that no file could hold isn't let in, and nobody else loses anything.
    Caller stranger(server.address + "/game");
    stranger.Send(std::string("\xBE\xEF\x00\x00\x00\x04\x01", 7));  // 64 MB that it had to wait for
    EXPECT_NE(stranger.Ask(CGEnterGameRequestData{"", 0, "\xFF\xFE", 0, ""}).iResult, 0);
    EXPECT_NE(int(stranger.Ask(CGCreateAvatarRequestData{"\xFF", 1}).iResult), 0);
    // The restart shows that what the strangers sent didn't spoil the saved data either: the new
    // server reads the same folder and still knows the avatar.
    server.Stop();
    LocalServer again(folder);
    Caller back(again.address + "/game");
    EXPECT_EQ(back.ComeBack("device", avatar), avatar);
}

TEST_F(LocalServerTest, AnAvatarIsInTheWorldOnceWhoeverSelectsItHoweverOften) {
    LocalServer server(folder);
    Caller watcher(server.address + "/game");
    watcher.Enter("watcher", "Wren");
    Caller first(server.address + "/game");
    const std::int64_t avatar = first.Enter("device");
    first.Ask(CGSelectAvatarRequestData{avatar});

    // A second connection of the same device enters while the first is still playing. The answer
    // names the avatar in play, and selecting it succeeds and throws the first connection out with
    // its own close code.
    Caller second(server.address + "/game");
    const std::string entry = second.Ask(CGEnterGameRequestData{"", 0, "device", 0, ""}).sParams;
    EXPECT_EQ(JsonHelper::GetInt64s(entry, GameConstants::PlayedKey), std::vector{avatar});
    EXPECT_EQ(second.Ask(CGSelectAvatarRequestData{avatar}).iAvatarID, avatar);
    while (!first.isClosed) Caller::Listen();
    EXPECT_EQ(first.closeCode, GameConstants::PlayedElsewhere);

    // Leaving for the avatar panel takes the avatar out of the world. The watcher's heartbeat then
    // lets him receive what was pushed to him up to that point.
    second.Ask(CGReturnAvatarPanelRequestData{});
    watcher.Ask(CGHeartBeatRequestData{});
    int present = 0;
    for (const GCMoveResultData& move : watcher.Pushed<GCMoveResultData>()) {
        if (!move.movingAvatar || move.movingAvatar->avatarID != avatar) continue;
        // An arrival adds 1, a departure takes 1 away and a plain move changes nothing. In, out,
        // in, out gives 1, 0, 1, 0; a second arrival without a departure would give 2, and a
        // second departure -1.
        present += int(move.bIn) - int(move.bOut);
        EXPECT_TRUE(present == 0 || present == 1);
    }
    // The last connection has left the world, so the avatar must not linger there for others.
    EXPECT_EQ(present, 0);
}

TEST_F(LocalServerTest, AvatarsOutliveACrashAndAFullDiskAndAreTheirPlayersOwn) {
    const std::filesystem::path file = folder / "server.json";
    std::int64_t avatar = 0;
    {
        LocalServer server(folder);
        Caller caller(server.address + "/game");
        // The loop below waits until the account is on the disk. Without it the kill could come
        // before the first save, and there would be nothing to find again.
        avatar = caller.Enter("device");
        while (engine::ReadFile(file).value_or("").find("device") == std::string::npos) Caller::Listen();
        // A directory under this name keeps a file from being created there, which stops the
        // saving as a full disk would.
        std::filesystem::create_directory(folder / "server.json.new");  // nothing new can be written any more
        caller.Ask(CGCreateAvatarRequestData{"Wren", 2});
        caller.Ask(CGHeartBeatRequestData{});
        // SIGKILL can't be handled, so the server gets no chance to save on its way out; what is
        // read next was written earlier.
        server.Stop(SIGKILL);
    }
    // Just the owner may read or write the file, as it holds the players' accounts.
    EXPECT_EQ(std::filesystem::status(file).permissions(), std::filesystem::perms(0600));
    LocalServer server(folder);
    Caller caller(server.address + "/game");
    caller.Ask(CGEnterGameRequestData{"", 0, "device", 0, ""});
    EXPECT_EQ(caller.Ask(CGSelectAvatarRequestData{avatar}).sNickName, "Rowan");
}

// One social account is seen from two sides: caller binds it, and other signs in with it from a
// different device to see which avatars it leads to.
TEST_F(LocalServerTest, ABoundSocialAccountLeadsToTheSameAvatarsUntilItIsTakenOff) {
    using enum GCBindAccountResult::EResult;
    const LocalServer server(folder);
    Caller caller(server.address + "/game"), other(server.address + "/game");
    const std::int64_t avatar = caller.Enter("device");
    const auto bind = [](Caller& who) {
        return who.Ask(CGBindAccountRequest{"facebook", R"({"user_id":"77"})"}).eResult;
    };
    // Signs other in with the social account and returns the newest avatar list. The bind sends
    // the id as the string "77" and this sends the number 77; both must mean the same account.
    // Earlier lists may still be among those pushed, hence back().
    const auto avatarsOf77 = [&] {
        other.Ask(CGEnterGameRequestData{"", 0, "another device", 0, R"({"uid":2,"fbid":77})"});
        other.Ask(CGHeartBeatRequestData{});  // what he is told comes after the answer
        return other.Pushed<GCAvatarListNotifyData>().back().avatarList;
    };
    EXPECT_TRUE(avatarsOf77().empty());
    EXPECT_EQ(bind(caller), Success);
    // An ASSERT, because the next line reads element 0.
    ASSERT_EQ(avatarsOf77().size(), 1u);
    EXPECT_EQ(avatarsOf77()[0].iAvatarID, avatar);
    // other must first become somebody without that social account; his attempt to bind it is then
    // refused, since it already belongs to caller.
    other.Ask(CGEnterGameRequestData{"", 0, "somebody else", 0, ""});
    EXPECT_EQ(bind(other), AlreadyBind);
    caller.Ask(CGUnbindAccountRequest{"facebook"});
    EXPECT_TRUE(avatarsOf77().empty());
}

// The JSON is cut off in the middle. The server must start all the same, take new players, and
// leave the old text untouched under another name.
TEST_F(LocalServerTest, ADamagedFileIsPutAside) {
    std::filesystem::create_directories(folder);
    // The temporary stream is closed at the end of this statement, so the text is on the disk
    // before the server starts.
    std::ofstream(folder / "server.json") << "{\"lastAvatarID\": 10";
    LocalServer server(folder);
    Caller caller(server.address + "/game");
    EXPECT_NE(caller.Enter("device"), 0);
    bool isKept = false;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        // Just the beginning of the name is fixed here; whatever the server appends to it is left
        // open.
        if (!entry.path().filename().string().starts_with("server.json.damaged")) continue;
        isKept = engine::ReadFile(entry.path()) == "{\"lastAvatarID\": 10";
    }
    EXPECT_TRUE(isKept);
}

// On Linux the whole loopback range reaches this machine, so a second loopback address stands in
// for another network interface: a server bound to the usual one alone can't be reached there.
TEST_F(LocalServerTest, IsHeardOnThisMachineAloneUntilToldOtherwiseAndTellsClientsTheAddressThatTheyUsed) {
    const auto elsewhere = [](const LocalServer& server) {
        // rfind finds the colon before the port, and substr keeps it: an address that ends in
        // ":7000" yields ":7000".
        return "ws://127.0.0.2" + server.address.substr(server.address.rfind(':'));
    };
    {
        LocalServer server(folder);
        EXPECT_FALSE(Caller(elsewhere(server)).isOpen);
    }
    LocalServer server(folder, "0.0.0.0");
    for (const std::string& address : {server.address, elsewhere(server)}) {
        Caller caller(address);
        ASSERT_TRUE(caller.isOpen);
        // The login answer must name the host by which this client came; a client from elsewhere
        // could do nothing with the server's own idea of its address.
        const std::string game = caller.Ask(CLEnterGameRequestData{1}).sGameServerIP;
        EXPECT_EQ(game, address + "/game");
        EXPECT_TRUE(Caller(game).isOpen);
    }
    server.Stop();
    // This address is from a block reserved for documentation, so no interface should have it. The
    // server can't listen there, and its address stays empty.
    EXPECT_EQ(LocalServer(folder, "192.0.2.1").address, "") << "this machine lacks it";
}

TEST_F(LocalServerTest, TellsTheTimeOnItsWallAndATourMaySetIt) {
    // The server process inherits the zone when it is started, so it is set before and removed
    // right after; the test's own clock isn't meant to change.
    setenv("TZ", "Asia/Shanghai", 1);
    LocalServer server(folder);
    unsetenv("TZ");
    Caller caller(server.address + "/game");
    // std::time counts in UTC and the server answers in wall time, so the difference is the zone's
    // offset: 8 * 3600 = 28800 seconds for Shanghai. An hour of tolerance is plenty for delays.
    const auto ahead = [&] { return caller.Ask(CGServerTimeRequestData{}).iTotalSeconds - std::time(nullptr); };
    constexpr int hour = 3600;
    EXPECT_LT(std::abs(ahead() - 8 * hour), hour);
    // The file gives the seconds ahead of UTC, here 86400, and it counts for a server that is
    // already running.
    std::ofstream(folder / "clock.txt") << 24 * hour;
    EXPECT_LT(std::abs(ahead() - 24 * hour), hour);
}

// A file named after the avatar tells the server what to give. It vanishes once it has been dealt
// with, which is what the loops wait for; one that isn't understood comes back with ".refused"
// added.
TEST_F(LocalServerTest, AvatarsGetWhatToursGiveThemAndKeepIt) {
    constexpr int sword = 410011, stones = 100005;
    std::int64_t avatar = 0;
    {
        LocalServer server(folder);
        Caller caller(server.address + "/game");
        avatar = caller.Enter("device");
        const std::string file = fmt::format("give-{}.txt", avatar);
        std::ofstream(folder / file) << fmt::format("level 3, item {} 150, mission 1003, item {}, Gold 77", stones,
                                                    sword);
        while (std::filesystem::exists(folder / file)) Caller::Listen();
        std::ofstream(folder / file) << "luck 7";
        while (std::filesystem::exists(folder / file)) Caller::Listen();
        EXPECT_TRUE(std::filesystem::exists(folder / (file + ".refused")));
    }
    // A new server and a new connection: what is checked from here on has been saved and loaded,
    // not just kept in memory.
    LocalServer server(folder);
    Caller caller(server.address + "/game");
    caller.ComeBack("device", avatar);
    caller.Ask(CGHeartBeatRequestData{});
    int held = 0;
    std::int64_t swordItem = 0;
    const GCBagCellUpdateData bag = caller.Pushed<GCBagCellUpdateData>().at(0);
    for (const auto& cell : bag.cells) {
        // The stones may be spread over several cells, so their counts are added up.
        if (cell.iContentID == stones) held += cell.iCount;
        if (cell.iContentID == sword) swordItem = cell.iItemID;
    }
    EXPECT_EQ(held, 150);
    const auto pieces = caller.Pushed<GCEquipParamUpdateNotify>();
    // The sword is found by the id of this one piece, not by its content id: the parameters pushed
    // must belong to the very item in the bag.
    EXPECT_NE(std::ranges::find(pieces, swordItem, &GCEquipParamUpdateNotify::itemID), pieces.end());
    // The file named mission 1003 alone, but 1001 and 1002 come with it, and 1004 is pushed as the
    // next one.
    EXPECT_EQ(caller.Pushed<GCMissionSyncNotify>().at(0).lMissionID, (std::vector{1001, 1002, 1003}));
    const auto missions = caller.Pushed<GCMissionUpdate>();
    EXPECT_NE(std::ranges::find(missions, 1004, &GCMissionUpdate::contentID), missions.end());
}

TEST_F(LocalServerTest, NamesAreShortReadableAndNobodyElses) {
    using enum GCCreateAvatarResultData::EGCCreateAvatarResult;
    LocalServer server(folder);
    Caller caller(server.address + "/game");
    caller.Enter("device", "Rowan");
    std::string longest;
    // The limit counts characters, not bytes: 24 of these take 72 bytes in UTF-8 and pass, while a
    // 25th is refused.
    for (int letter = 0; letter < 24; ++letter) longest += "林";
    const struct {
        std::string name;
        // Names are compared by how they look: case, blanks, dots and a digit in place of a letter
        // make no difference, so "R0 wan." collides with "Rowan". Characters that could imitate
        // others or hide are refused outright.
        GCCreateAvatarResultData::EGCCreateAvatarResult result;
    } cases[] = {{longest, CreateSucc},
                 {longest + "林", InvalidNickName},
                 {"青云 剑客", CreateSucc},
                 {"Zoë O'Neil-2", CreateSucc},
                 {"", InvalidNickName},
                 {" . ", InvalidNickName},
                 {"Ro\nwan", InvalidNickName},
                 {"Ro\u200Bwan", InvalidNickName},  // a blank without width
                 {"R\u043Ewan", InvalidNickName},   // a Cyrillic letter
                 {"\uFF32owan", InvalidNickName},   // a wide one
                 {"[ff0000]Ann", InvalidNickName},
                 {"rOwan", SameNickName},
                 {"R0 wan.", SameNickName},
                 {"0tto", SameNickName},  // who only seems to be a player
                 {"champion Hild", SameNickName},
                 {"勇士希尔德", SameNickName},  // she again
                 {"大牛", SameNickName},        // and Otto
                 {"The Adm1n", InvalidNickName},
                 {"Big Assh0le", InvalidNickName}};  // chat would mask it
    for (const auto& [name, result] : cases) {
        Caller newcomer(server.address + "/game");
        // Each name comes from a device of its own, so that no account gathers avatars and the
        // result depends on the name alone.
        newcomer.Ask(CGEnterGameRequestData{"", 0, "device of " + name, 0, ""});
        EXPECT_EQ(newcomer.Ask(CGCreateAvatarRequestData{name, 1}).iResult, result) << name;
    }
}

TEST_F(LocalServerTest, WhoHasYetToSignInHasNoAvatars) {
    LocalServer server(folder);
    Caller stranger(server.address + "/game");
    EXPECT_EQ(stranger.Ask(CGCreateAvatarRequestData{"Rowan", 1}).iAvatarID, 0);
    // An account name of 1000 characters is refused, and a refused sign-in must leave the stranger
    // as unknown as before.
    EXPECT_NE(stranger.Ask(CGEnterGameRequestData{"", 0, std::string(1000, 'x'), 0, ""}).iResult, 0);
    EXPECT_EQ(stranger.Ask(CGCreateAvatarRequestData{"Rowan", 1}).iAvatarID, 0);
    EXPECT_NE(stranger.Enter("device"), 0) << "the name is still free";
}

TEST_F(LocalServerTest, ASecondServerForTheSameFolderGivesTheFirstOnesAddressAndKeepsItThere) {
    LocalServer first(folder), second(folder);
    EXPECT_EQ(second.address, first.address);
    Caller player(second.address + "/game");
    const std::int64_t avatar = player.Enter("device");
    // The first starter tells the server to end, but the second still counts on it. The heartbeat
    // gives the signal time to arrive before IsRunning is asked.
    first.Tell(SIGTERM);
    player.Ask(CGHeartBeatRequestData{});
    EXPECT_TRUE(first.IsRunning());
    second.Stop();
    first.Stop();
    LocalServer third(folder);
    Caller back(third.address + "/game");
    EXPECT_EQ(back.ComeBack("device", avatar), avatar);
}

TEST_F(LocalServerTest, SavesIntoTheFolderThatItHoldsAndNotIntoOneInItsPlace) {
    const std::filesystem::path place = folder / "data", moved = folder / "moved";
    const auto has = [](const std::filesystem::path& where, const char* account) {
        return engine::ReadFile(where / "server.json").value_or("").find(account) != std::string::npos;
    };
    // In the first round the folder is renamed under the running server, in the second it is
    // deleted; each time a fresh server starts at the same path.
    for (const bool isDeleted : {false, true}) {
        LocalServer old(place);
        if (isDeleted) {
            std::error_code error;
            do std::filesystem::remove_all(place, error);
            while (error);  // the server has just written there
        } else {
            std::filesystem::rename(place, moved);
        }
        {
            // This scope ends the fresh server before its file is read below.
            const LocalServer fresh(place);
            EXPECT_NE(fresh.address, old.address);
            Caller(fresh.address + "/game").Enter("host", "Mia");
        }
        EXPECT_NE(Caller(old.address + "/game").Enter("friend", "Tom"), 0);
        // Stopped before the checks, so that they see the last thing it wrote.
        old.Stop();
        EXPECT_TRUE(has(place, "host"));
        EXPECT_FALSE(has(place, "friend"));
        // The second round leaves the moved folder alone, so it still holds what the first round
        // saved there.
        EXPECT_TRUE(has(moved, "friend"));
    }
}

TEST_F(LocalServerTest, WaitsForOneThatStartsHoweverLongAndEndsWhenNobodyCanFindIt) {
    const std::filesystem::path place = folder / "slow", address = place / "server.address";
    std::filesystem::create_directories(place);
    std::ofstream(address) << "ws://127.0.0.1:7000\n";  // it has crashed,
    // O_CLOEXEC keeps the descriptor, and with it the lock, out of the server processes that are
    // started below.
    const int game = open(address.c_str(), O_RDONLY | O_CLOEXEC);
    flock(game, LOCK_SH);  // and a game that it had is still there
    // The empty answer means there is no live server to join, in spite of the old address in the
    // file. From here on this process is the one that is starting a server.
    ASSERT_EQ(SharedFolder::Join(place), "");
    // It runs in a thread of its own because it has to wait until Invite is called below.
    auto joining = std::async(std::launch::async, [&] { return LocalServer(place).address; });

    const LocalServer lost(folder);
    // Without its address file the running server can't be found, so a newcomer to that folder
    // gives up with an empty address instead of waiting for good.
    std::filesystem::remove(folder / "server.address");
    EXPECT_EQ(LocalServer(folder).address, "") << "after a while";
    SharedFolder::Invite("ws://127.0.0.1:80");
    // The one who waited gets the address just published, not the one that the crash left behind.
    EXPECT_EQ(joining.get(), "ws://127.0.0.1:80");
    close(game);
}

TEST_F(LocalServerTest, GoesOnForFriendsWhenItsStarterHasGoneAndNotWithoutThem) {
    const auto begin = std::chrono::steady_clock::now();
    LocalServer server(folder);
    {
        {
            Caller guest(server.address + "/game");
            guest.Enter("guest", "Wren");
            // SIGHUP stands for the starter's departure; unlike SIGTERM below, it lets the server
            // go on while a guest is playing.
            server.Tell(SIGHUP);
            std::this_thread::sleep_for(std::chrono::milliseconds(1500));  // whoever still plays then is a friend
            for (int i = 0; i < 10; ++i) guest.Ask(CGHeartBeatRequestData{});
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(500));
        EXPECT_TRUE(Caller(server.address + "/login").isOpen) << "he may be signing in anew";
        EXPECT_EQ(LocalServer(folder).address, server.address) << "where its starter finds it again";
        server.Stop(SIGTERM);  // that is an order
    }
    LocalServer again(folder);
    { Caller(again.address + "/game").Enter("alone", "Ada"); }
    // The server should find nobody when the signal comes, so the loop below first waits until the
    // closing of Ada's connection has been reported.
    const auto hasGone = [] {
        return std::ranges::count(net::TakeArrivals(), net::Arrival::Kind::Closed, &net::Arrival::kind) > 0;
    };
    while (!hasGone()) net::WaitForArrivals(std::chrono::milliseconds(100));
    again.Stop(SIGHUP);
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::minutes(2)) << "it doesn't wait for anybody";
}

TEST_F(LocalServerTest, ListensWhereItDidTheLastTimeIfItCan) {
    LocalServer first(folder);
    const std::string address = first.address;
    // The address has to survive both an orderly end and a kill, which leaves no time to tidy up.
    for (const int end : {SIGTERM, SIGKILL}) {
        first.Stop(end);
        LocalServer again(folder);
        EXPECT_EQ(again.address, address);
        again.Stop(end);
    }
    const std::filesystem::path elsewhere = folder / "elsewhere";
    std::filesystem::create_directory(elsewhere);
    // The remembered address is taken by holder in the first case and unusable in the other two.
    // The server must then pick another and really listen there.
    for (const char* const last : {address.c_str(), "ws://127.0.0.1:-1", "damaged"}) {
        const LocalServer holder(folder);
        std::ofstream(elsewhere / "server.address") << last;
        const LocalServer other(elsewhere);
        EXPECT_NE(other.address, address);
        EXPECT_TRUE(Caller(other.address + "/game").isOpen) << last;
    }
}

}  // namespace
