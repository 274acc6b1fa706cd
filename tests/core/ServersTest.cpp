// The lists of servers, and which of them the player finds chosen.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "core/Servers.h"
#include "engine/Preferences.h"

namespace {

TEST(Servers, ShowHowFullTheyAre) {
    // The share of players decides: 19 of 100 is still FREE, 20 is BUSY and 80 is FULL, also when
    // it is exceeded. A limit of 0 means BREAK, so it has to be handled apart from the share.
    const std::tuple<int, int, ServerState> cases[] = {{0, 100, ServerState::FREE},  {19, 100, ServerState::FREE},
                                                       {20, 100, ServerState::BUSY}, {79, 100, ServerState::BUSY},
                                                       {80, 100, ServerState::FULL}, {500, 100, ServerState::FULL},
                                                       {0, 0, ServerState::BREAK}};
    for (const auto& [players, limit, state] : cases) {
        EXPECT_EQ(Global::GetState({1, "One", players, limit}), state) << players << " of " << limit;
    }
}

TEST(Servers, TheLastOneIsChosenAgainAsLongAsItIsOpen) {
    const auto folder = std::filesystem::path(testing::TempDir()) / "servers";
    engine::Preferences::Open(folder);
    // The choice is made before any list is there; SetServerList then has to find it among the
    // servers.
    DataManager::ChooseServer(2);
    DataManager::SetServerList({{1, "One", 0, 100}, {2, "Two", 0, 100}, {3, "Three", 0, 100}});
    EXPECT_EQ(DataManager::curServerID(), 2);
    EXPECT_EQ(DataManager::AllServerList().front().sServerName, "Three") << "the newest comes first";
    // Server 2 now has the limit 0 and counts as BREAK. Server 1 is open but doesn't take its
    // place: the ID becomes -1.
    DataManager::SetServerList({{1, "One", 0, 100}, {2, "Two", 0, 0}});
    EXPECT_EQ(DataManager::curServerID(), -1);
    std::filesystem::remove_all(folder);
}

}  // namespace
