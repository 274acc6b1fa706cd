// The command line.
#pragma once

#include <string>

struct Options {
    bool isHeadless = false;
    int frames = 0;  // 0: until the end
    int width = 1280, height = 720;
    std::string tour, gallery, strips, places, content = "content", data;

    /// What is a setting of the game goes to GameConfig at once. False when the command line can't be understood; then
    /// the player was told what there is.
    bool Read(int argc, char** argv);
};
