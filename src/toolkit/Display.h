// What the player sees of the game: the scene and the screens, in the window or in saved pictures.
#pragma once

#include <filesystem>
#include <memory>

#include "engine/Canvas.h"
#include "engine/Window.h"

class Display {
public:
    /// Without a title there is no window, and OpenGL isn't needed before the first picture is saved.
    Display(const char* title, int width, int height);

    void ReadInput(engine::Input& input);

    /// Both do nothing while there is no window to be seen and no picture to be saved.
    void Draw();
    void Present();
    /// Returns when the last one can be seen, and then at the latest.
    void FinishPicture(std::chrono::steady_clock::time_point then);

    /// What is drawn on now; nothing when nobody would see it.
    engine::Canvas* Canvas() const { return IsDrawn() ? canvas.get() : nullptr; }

    /// As soon as this frame is drawn, with all that the player sees of it.
    void SavePicture(const std::filesystem::path& file);

private:
    bool IsSeen() const { return window && window->IsSeen(); }
    bool IsDrawn() const { return IsSeen() || !picture.empty(); }

    const int width, height;
    std::unique_ptr<engine::Window> window;
    std::unique_ptr<engine::Canvas> canvas;
    std::filesystem::path picture;  // where this frame is to be saved
};
