// Starts every test program. What the game keeps on this machine goes to a folder that ends with the run.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/Preferences.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    std::string folder = testing::TempDir() + "game-test-XXXXXX";
    if (!mkdtemp(folder.data())) return 2;
    engine::Preferences::Open(folder);
    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    return result;
}
