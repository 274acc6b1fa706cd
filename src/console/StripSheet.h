// Pictures of what moves, from left to right: ten lines with ten small pictures each, which look as the game does.
#pragma once

#include <filesystem>
#include <string>

#include "engine/Camera.h"
#include "engine/Canvas.h"

class StripSheet {
public:
    static constexpr int moments = 10;

    /// Saves into that folder as NAME-01.png and so on.
    StripSheet(std::filesystem::path folder, std::string name);

    /// Some ground, and a camera that looks at that place as in a fight: it sees so many units from below to above.
    static engine::Ref<engine::Camera> Stage(engine::Vector3 middle, float high, float distance = 26);

    /// The next small picture of the line.
    void Draw(const engine::Camera& eye);
    /// Ends the line; false when the picture was full and can't be saved.
    bool EndLine(const std::string& text);
    /// What is left.
    bool Save();

private:
    static constexpr int side = 200;  // of a small picture, in pixels

    const std::filesystem::path folder;
    const std::string name;
    engine::Canvas canvas;
    int line = 0, moment = 0, sheet = 0;
};
