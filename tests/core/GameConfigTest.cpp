/*
 * Checks how settings are read from text, replaced by remote ones, and turned into paths, server
 * lists, version verdicts and prices. The fixture writes a conf.txt into a temporary folder, makes
 * that the content folder and runs GameConfig::Init. The settings belong to GameConfig as a class
 * and not to an object, so a test that reads them calls Init first and starts from known values.
 * InitRemote then works on top of what Init has read.
 */
#include "core/GameConfig.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "LogCapture.h"
#include "core/InitValueDefs.h"
#include "engine/Content.h"

namespace {

// Holds awkward input on purpose: blanks around the sign, a quoted value with another "=" in it, a
// carriage return, a server without an address and a server name that comes twice.
const std::string whole =
    "lang = enus\nversion=1.2.10\ncdn = \"http://a/b=c\"\r\nserver = One,ws://1; Two,ws://2;Bad;One,ws://3\n"
    "deploy=dev\nsdk=0\npartner=11\nchannelfix=7\ngameid=201\nchatlmt=20\nuiwait-dur=30\n";

class Config : public testing::Test {
protected:
    void Init(const std::string& conf) {
        const auto folder = std::filesystem::path(testing::TempDir()) / "conf";
        std::filesystem::create_directories(folder);
        std::ofstream(folder / "conf.txt") << conf;
        engine::SetContentFolder(folder);
        try {
            GameConfig::Init();
        } catch (...) {
            // The folder goes in both cases, and the exception is passed on because a test waits
            // for it.
            std::filesystem::remove_all(folder);
            throw;
        }
        std::filesystem::remove_all(folder);
    }
};

TEST_F(Config, LinesArePairsUnlessTheyAreCommentsOrHalfEmpty) {
    const struct {
        const char *line, *key, *value;
    } cases[] = {
        {"a = b", "a", "b"},   {" \"a\" = \"b=c\" \r", "a", "b=c"},
        {"  # a = b", "", ""}, {"// a = b", "", ""},
        {"a =", "", ""},       {"= b", "", ""},
        {"a b", "", ""},       {"", "", ""},
    };
    for (const auto& [line, key, value] : cases) {
        std::string foundKey, foundValue;
        // An empty key in the table marks a line that must be refused. The two outputs then stay
        // empty as well.
        EXPECT_EQ(GameConfig::GetEquationKV(line, foundKey, foundValue), *key != 0) << line;
        EXPECT_EQ(foundKey, key) << line;
        EXPECT_EQ(foundValue, value) << line;
    }
}

TEST_F(Config, EverythingDownloadedLiesBelowAPathMadeOfTheSettings) {
    Init(whole);
    EXPECT_EQ(GameConfig::GetCDNPath(), "http://a/b=c/dev/android/v1.2.10/appstore/7/201/");
    // "Bad" has no address and is left out; of the two entries called "One" the first stays.
    EXPECT_EQ(GameConfig::GetServerList(), (GameConfig::ServerList{{"One", "ws://1"}, {"Two", "ws://2"}}));
    GameConfig::InitRemote("gameid = 3\nchatlmt = many\nuiwait-dur = 5");
    EXPECT_TRUE(GameConfig::GetCDNPath().ends_with("/3/"));
    // "many" is no number, so the 20 from the file remains, while gameid and uiwait-dur are
    // replaced.
    EXPECT_EQ(GameConfig::GetChatLimit(), 20);
    EXPECT_EQ(GameConfig::GetUIWaitDur(), 5);
    EXPECT_TRUE(GameConfig::GetServerList().empty());
    GameConfig::InitRemote("gameid = -3");
    // The negative number is refused and the last good one stays, which is the remote 3 and not
    // the 201 of the file.
    EXPECT_EQ(GameConfig::GetGameId(), 3);
}

TEST_F(Config, AMissingNumberOrARepeatedKeyStopsTheStart) {
    // The text ends with a line break, so the added "sdk = 1" is a second line with that key. The
    // last case cuts off all before "partner", the first sdk included, so its key is not a
    // repeated one.
    for (const std::string& conf :
         {std::string(), whole + "sdk = 1", "sdk = x\n" + whole.substr(whole.find("partner"))}) {
        EXPECT_THROW(Init(conf), std::runtime_error) << conf;
    }
}

TEST_F(Config, VersionsAreComparedPartByPart) {
    Init(whole);  // 1.2.10
    const LogCapture log;
    // 1 means that the remote version is newer, 0 that it is equal or older, 2 that it cannot be
    // compared. In 1.1.9999 the middle part decides, 1 against 2, however large the last one is.
    for (const auto& [remote, result] :
         {std::pair{"1.3.0", 1}, {"1.2.10", 0}, {"1.1.9999", 0}, {"1.2", 2}, {"1.x.3", 2}}) {
        GameConfig::InitRemote(std::string("version = ") + remote);
        EXPECT_EQ(GameConfig::CheckVersion(), result) << remote;
    }
}

TEST_F(Config, TheEditionSetsItsPricesOnceAndArenaRewardsFollowTheLevel) {
    Init(whole);
    InitValueDefs::Init();
    EXPECT_EQ(InitValueDefs::cReviveCost, 1000);
    int gold = 0, prestige = 0;
    InitValueDefs::ArenaChallangeReward(1, true, gold, prestige);
    EXPECT_EQ(std::pair(gold, prestige), std::pair(3850, 100));
    InitValueDefs::ArenaChallangeReward(10, false, gold, prestige);
    // The outputs are overwritten, not added to: prestige is 50 and not 150.
    EXPECT_EQ(std::pair(gold, prestige), std::pair(4360, 50));
}

}  // namespace
