// Shows pictures that the processor has drawn. The last step of each writes it into the window's own memory while the
// next one is made; so nothing is copied, and nothing waits.
#pragma once

#include <chrono>

#include "engine/OpenGl.h"

namespace engine {

class Presenter {
public:
    using Time = std::chrono::steady_clock::time_point;

    /// Without a window, pictures are finished, and nobody sees them.
    explicit Presenter(SDL_Window* window);
    ~Presenter();
    Presenter(const Presenter&) = delete;

    /// What is in the bound frame buffer. False where the window has no memory that takes it.
    bool Show(int width, int height);
    /// Returns when it can be seen. Then at the latest: it is seen before the next one is shown.
    void Finish(Time then = Time::max());

private:
    SDL_Window* const window;
    GLuint program = 0, array = 0;
    GLsync drawn = nullptr;
};

}  // namespace engine
