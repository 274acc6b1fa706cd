// The player's window, and what he does in it.
#pragma once

#include "engine/Input.h"
#include "engine/Math.h"

struct SDL_Window;

namespace engine {

class Window {
public:
    /// Throws std::runtime_error when there can be none.
    Window(const char* title, int width, int height);
    ~Window();
    Window(const Window&) = delete;

    /// In pixels.
    Vector2 Size() const;
    /// Not while it is minimised.
    bool IsSeen() const;

    /// Tells what the player did since the last call. False when he closed the window.
    bool ReadInput(Input& input);

    SDL_Window* Handle() const { return window; }

private:
    SDL_Window* window = nullptr;
};

}  // namespace engine
