#include "engine/Preferences.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <functional>
#include <stdexcept>

#include "LogCapture.h"

using namespace engine;

namespace {

class PreferencesFile : public testing::Test {
protected:
    void SetUp() override { Preferences::Open(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }

    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "prefs";
};

TEST_F(PreferencesFile, KeepEveryKindOfValueOverARestart) {
    Preferences::SetInt("LastServerId", -3);
    Preferences::SetInt64("PacketStatisticRef", 1LL << 60);
    Preferences::SetFloat("Sound", 0.1f);
    Preferences::SetText("odd\tkey", "a\nb\\n\tc");
    EXPECT_TRUE(Preferences::Save());
    Preferences::SetInt("lost", 1);
    Preferences::Open(folder);
    EXPECT_EQ(Preferences::GetInt("LastServerId", -1), -3);
    EXPECT_EQ(Preferences::GetInt64("PacketStatisticRef"), 1LL << 60);
    EXPECT_EQ(Preferences::GetFloat("Sound"), 0.1f);
    EXPECT_EQ(Preferences::GetText("odd\tkey"), "a\nb\\n\tc");
    EXPECT_EQ(Preferences::GetInt("odd\tkey", 7), 7);
    EXPECT_FALSE(Preferences::Has("lost"));
}

TEST_F(PreferencesFile, ADamagedFileIsSetAsideAndItsCopyTaken) {
    const std::string device = Preferences::GetOrKeep("DeviceId", "mine");
    std::filesystem::resize_file(folder / "preferences", 9);
    const LogCapture log;
    Preferences::Open(folder);
    EXPECT_TRUE(log.Has("set aside as"));
    EXPECT_EQ(Preferences::GetOrKeep("DeviceId", "another"), device);
    std::filesystem::remove(folder / "preferences");
    Preferences::Open(folder);
    EXPECT_EQ(Preferences::GetOrKeep("DeviceId", "another"), device);
    int kept = 0;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        kept += file.path().string().find("damaged") != std::string::npos;
    }
    EXPECT_EQ(kept, 1);
}

TEST_F(PreferencesFile, LoseNothingWhenTheFileIsDamagedOrGoneWhileTheGameRuns) {
    Preferences::SetText("receipt", "paid");
    ASSERT_TRUE(Preferences::Save());
    const std::function<void()> mishaps[] = {[&] { std::filesystem::resize_file(folder / "preferences", 9); },
                                             [&] { std::filesystem::remove(folder / "preferences"); },
                                             [&] { std::filesystem::remove_all(folder); }};
    for (int i = 0; const auto& mishap : mishaps) {
        mishap();
        Preferences::SetInt("latest", ++i);
        EXPECT_TRUE(Preferences::Save());
        Preferences::Open(folder);
        EXPECT_EQ(Preferences::GetText("receipt"), "paid") << i;
        EXPECT_EQ(Preferences::GetInt("latest"), i);
    }
}

TEST_F(PreferencesFile, FollowTheirFolderWhereverItIsMoved) {
    const std::filesystem::path moved = folder.string() + "-moved";
    std::filesystem::rename(folder, moved);
    Preferences::SetText("receipt", "paid");
    EXPECT_TRUE(Preferences::Save());
    EXPECT_FALSE(std::filesystem::exists(folder));
    Preferences::Open(moved);
    EXPECT_EQ(Preferences::GetText("receipt"), "paid");
    std::filesystem::remove_all(moved);
}

TEST_F(PreferencesFile, TheFirstOfTwoClientsDecidesWhatNeverChanges) {
    const pid_t other = fork();
    ASSERT_GE(other, 0);
    if (other == 0) _exit(Preferences::GetOrKeep("DeviceId", "first") != "first");
    int result = -1;
    waitpid(other, &result, 0);
    EXPECT_EQ(result, 0);
    EXPECT_EQ(Preferences::GetOrKeep("DeviceId", "second"), "first") << "though it wasn't there at the start";
}

/// Another client on the same file, which saves without end. Comes back when it has saved once.
pid_t StartClient(const std::string& key) {
    int hasSaved[2];
    if (pipe(hasSaved) != 0) throw std::runtime_error("no pipe");
    const pid_t client = fork();
    if (client < 0) throw std::runtime_error("no client");  // killing -1 would kill everything on the machine
    if (client == 0) {
        for (int i = 0;; ++i) {
            Preferences::SetText(key, std::string(5000, char('a' + i % 26)));
            Preferences::Save();
            if (i == 0) close(hasSaved[1]);
        }
    }
    close(hasSaved[1]);
    char nothing;
    EXPECT_EQ(read(hasSaved[0], &nothing, 1), 0);
    close(hasSaved[0]);
    return client;
}

TEST_F(PreferencesFile, SurviveTwoClientsAtOnceThatAreKilledAtAnyMoment) {
    Preferences::SetText("receipt", "paid");
    ASSERT_TRUE(Preferences::Save());
    for (int round = 0; round < 20; ++round) {
        const pid_t clients[] = {StartClient("client0"), StartClient("client1")};
        usleep(useconds_t(700 * round));
        for (const pid_t client : clients) kill(client, SIGKILL);
        for (const pid_t client : clients) waitpid(client, nullptr, 0);
        const LogCapture log;
        Preferences::Open(folder);
        ASSERT_TRUE(log.Lines().empty());
        ASSERT_EQ(Preferences::GetText("receipt"), "paid");
        ASSERT_EQ(Preferences::GetText("client0").size(), 5000u);
        ASSERT_EQ(Preferences::GetText("client1").size(), 5000u);
    }
}

}  // namespace
