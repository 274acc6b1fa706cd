// Shows finished pictures. Where the processor draws, its other cores finish a picture and hand it to the desktop,
// which takes as long as the game itself; so that happens while the next one is made.
#pragma once

#include <functional>
#include <future>

#include "engine/OpenGl.h"

namespace engine {

class Presenter {
public:
    /// Shares what the current context has. Without a window, pictures are finished, and nobody sees them.
    explicit Presenter(SDL_Window* window);
    ~Presenter();
    Presenter(const Presenter&) = delete;

    /// Not every desktop lets somebody else draw into the window.
    bool IsAble() const { return isAble; }

    /// A render buffer with all that was drawn into it up to now. It must stay as it is until Wait has returned.
    void Show(GLuint colors, int width, int height);
    /// Until what was shown last is out of its buffer.
    void Wait();

private:
    /// In a thread of its own; false when that doesn't get the window.
    std::future<bool> WithWindow(std::function<void()> draw) const;
    void ShowInWindow(GLuint colors, int width, int height) const;

    SDL_Window* const window;
    void* context = nullptr;  // of the window
    bool isAble = true;
    GLsync drawn = nullptr;
    std::future<bool> showing;
};

}  // namespace engine
