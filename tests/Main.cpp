// Starts every test program. Its temporary folder, and what the game keeps on this machine, end with the run.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/Preferences.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    std::string folder = testing::TempDir() + "game-test-XXXXXX";
    if (!mkdtemp(folder.data())) return 2;
    setenv("TEST_TMPDIR", (folder + "/").c_str(), true);
    engine::Preferences::Open(folder + "/preferences");
    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    return result;
}
